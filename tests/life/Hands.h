#pragma once

#include "features/exam/StageHands.h"

namespace life {

// What a player does on the screens, from the village and back to it.
class Hands : public StageHands {
protected:
    void tap(const QString& path, int milliseconds = 1000);

    // Missions.cpp. Both answer whether it was won.
    bool fightMission(const QString& id);  // through the mission room, on auto battle
    bool settleMission(const QString& id); // the same fight by the rules alone

    // Belongings.cpp
    void collectGifts(); // today's stamp, and a newcomer's present
    void buy(const QString& item);
    void wear(const QString& item);
    void buyPet(const QString& kind); // and takes it along
    void hire(const QString& npc);

    // Training.cpp
    void spendPoints(const QString& element); // all that are free
    void learn(const QString& skill);
    void useSkills(const QStringList& skills);
    void discoverTalent(const QString& talent);
    void learnSageMode(); // the first on offer
    void useSageSkills(); // as many as the level allows
    // Raise what the points pay for, from the root on.
    void trainTalents();
    void trainSageSkills();

    // Exams.cpp
    bool sitStage(const Exam& exam, int stage); // answers whether it was passed
    void claimPromotion(const Exam& exam);

private:
    // Looks now and then, for ten minutes at most. A look at every frame takes longer than the battle.
    void waitUntil(const std::function<bool()>& holds);

    struct Defeat {}; // thrown out of whatever the player was about to do in the exam

    void turnTo(const QString& list, int page, const char* next, const char* number);
    void growTree(const QString& tree, int skills);
    void lightAutoBattle();
    bool takeSpoils();
    void acceptReward();

    QStringList endBattle(bool won = true) override;
    void playStage(const Exam& exam, int stage);
    void playChuninStage(int stage);
    void playJouninStage(int stage);
    void hearAndFight();
    void takeCertificate();
};

} // namespace life
