// A stage of a rank exam: people speak, somebody is fought, and if all goes well the stage reports itself to the exam's
// service. A map to walk on is a member (features/stages/WalkableMaps.h). How far it has come, only the stage knows:
// who loses or leaves begins it anew.
#pragma once

#include "Storage/Character.h"
#include "features/stages/StageLoad.h"

class ExamStage : public Screen {
public:
    // A clip of the stage that plays itself, from one frame to another.
    struct Scene {
        QString clip;
        int first = 1, last = 1;
    };

    // One box: texts of the stage's table by their index, a tap each. Or a scene in place of it.
    struct Words {
        std::vector<int> texts;
        QString speaker; // a portrait of the dialogue box, or a person whom the stage's movie brings; nobody if empty
        Scene scene = {};
    };

    // The stage that stands goes on with one of the two that follow.
    static void goOnAfterBattle(Main& main, bool won);
    virtual void battleWon() {}
    virtual void showFailDialog() { backToVillage(); }

protected:
    ExamStage(Main& main, Clip content, QStringList textArr)
        : Screen(main, std::move(content)), textArr(std::move(textArr))
    {
    }

    // Nothing in the stage can be touched meanwhile. Its art may follow what is said: it jumps to "line_4" as the fifth
    // text begins a box.
    void showDialogue(std::vector<Words> chain, Main::Action then = {});

    void startBattle(const QString& battle); // of the table in ExamBattles.cpp; the map hides meanwhile
    virtual void hideMaps() {}
    virtual void showMap() {}

    void playSound(const QString& name) const; // an effect of art/sounds

    // Reports the stage as passed. A lost connection is tried again, and any other failure is told; then it is back to
    // the village. One that was begun as a mission is reported and paid like a battle instead.
    void finishStage(const QString& method, const Value& arguments);
    void backToVillage();

    const QStringList textArr;

private:
    const bool isMission = StageState.isMission;
    const bool endsExam = StageState.endsExam;
    const player::BattleKind mission = Character.battle; // as which it is reported; its battles take that place

    void play(const Scene& scene, const Main::Action& then);
};
