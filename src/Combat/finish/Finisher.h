#pragma once

#include "Combat/finish/Finish.h"

// One battle's finish, while it is being dispatched.
class Finisher {
public:
    Finisher(Main& main, const Outcome& outcome);

    void dispatch();

private:
    void finishWorldBoss();
    void finishWon();
    void finishLost();
    void finishMission();
    void finishClanBattle();
    void finishCrewBattle();

    // EventFinishes.cpp
    void finishEvent();
    void finishHanami();
    void finishThanksgivingSpecial();
    void finishValentineSpecial();
    void finishDelivery();
    void finishAfterDialogue(const char* method, int battles, const char* dialogue);
    Value orderA() const;
    Value orderB() const;

    // ExamFinishes.cpp
    void finishExam();
    bool hasFailDialog() const;

    void send(const QString& method, const Value& arguments);
    void goOn(const QString& continuation, const Value& argument = {});
    void carryOverTo(const QString& continuation, const Value& argument = {}); // with the team as it stands
    void showNoRewards();

    Main& main;
    LauncherState& exam;
    const Outcome& outcome;

    // What the requests are made of.
    const Value id, key, code, damage;
    const Value report; // JSON: the turns, the damage, and the player's actions
    const Value digest;
};
