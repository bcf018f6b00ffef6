#pragma once

#include "features/exam/ExamBattles.h"
#include "features/exam/ExamStage.h"
#include "features/stages/WalkableMaps.h"

#include <set>

// A stage that is a table: what is said, who is fought and, if it is walked, what stands on its maps. A text is meant
// by its index in `textArr`, a battle by its place in `battles`, from 1.
class StoryStage : public ExamStage {
public:
    // Without a map it follows at once on what went before. On one, its enemy stands in the holder, or whomever the art
    // has put there, until it is met.
    struct Battle {
        QString name; // a row of ExamBattles.cpp
        int map = 0;
        QString holder = "enemy_mc";
        std::vector<int> after = {};   // the battles that must be won before it appears
        std::vector<Words> words = {}; // said first
        QRectF region = {};            // where it is met, if not at the holder
    };

    static constexpr int theEnd = 0; // a stage without an exit there ends with its last battle

    struct Exit {
        int map;
        QString element;
        int to;
        std::vector<int> needs = {};     // the battles that open it
        QString locked = {};             // what a toast says until then
        std::vector<Words> refusal = {}; // or what somebody says; without either, one walks through it
        std::vector<Words> words = {};   // said to whoever takes it
        QRectF region = {};
    };

    // Shown after the closing words. It is a clip of the stage's movie, or has a movie of its own.
    struct Certificate {
        QString movie, name, rank;
    };

    struct Plan {
        QStringList textArr;
        std::vector<Words> opening, closing, failure;
        std::vector<Battle> battles;
        std::vector<Exit> exits;
        std::map<int, std::vector<Words>> arrivals; // said when that map is entered
        WalkableMaps::Gait gait;
        std::map<int, WalkableMaps::Gait> gaits; // of the maps that differ
        QString counter;                         // "Scrolls %1 / 2": the battles won, in each map's `scrollTxt`
        QString scene;                           // in place of a movie, a clip of the game's own art
        std::optional<Certificate> certificate;
        QString service;                          // the exam's
        Value (*report)(const StoryStage& stage); // what it gets
    };

    StoryStage(Main& main, Clip content, const Plan* plan);

    bool hasWon(int battle) const { return won.contains(battle); }
    int winCount() const { return int(won.size()); }
    void win(int battle);

    const Plan& plan;
    std::optional<WalkableMaps> maps;

protected:
    virtual void fight(int battle); // it has been met, and what comes first has been said
    void battleWon() override { win(current); }
    void showFailDialog() override;

private:
    void addPlayer();
    void goOnAfter(int battle); // 0: after the opening words
    void meet(int battle);

    void showFinalDialog();
    void showCertificate();
    void unroll(const Clip& panelMC);
    void finishExam();

    void hideMaps() override;
    void showMap() override;
    void hideProps();
    void addMaps();
    std::vector<WalkableMaps::Spot> spotsOf(int map);
    bool isDue(int battle) const;
    void leaveBy(const Exit& exit);
    Main::Action refusalAt(const Exit& exit);
    void enter(int map);
    void populate();

    std::set<int> won;
    int current = 0; // the battle that was met last
    LoadQueue loader{1};
};

// A stage with a movie is built from that, the others from their scene.
void addStoryStage(Registry& registry, const QString& className, const StoryStage::Plan& plan);
