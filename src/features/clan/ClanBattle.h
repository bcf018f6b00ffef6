// The road to an attack: three popups, each a child of the one before.
#pragma once

#include "features/clan/ClanList.h"

// Whom to attack.
class ClanBattle : public ClanList {
public:
    explicit ClanBattle(Main& main);

private:
    bool mayChoose(const Value& clan) override;
    void onFightPopup();
};

// Quickly, or in person.
class ClanBattleMode : public ClanScreen {
public:
    ClanBattleMode(Main& main, ClanBattle& opponents, const Value& target);

private:
    void onQuick();
    void onQuickResult(const Value& result);
    void onManual();
    void updateDisplay();
    void startClanBattle();
    void startClanBattleRes(const Value& reply);

    ClanBattle& opponents;
};

// Who comes along.
class ClanRecruitManual : public GroupScreen {
public:
    ClanRecruitManual(Main& main, Main::Action fight);

private:
    void onPicked();
    void gotoBattleMode();
    void onDestroy() override;

    const Main::Action fight;
    PickList members;
};
