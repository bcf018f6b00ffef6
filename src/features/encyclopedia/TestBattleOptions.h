#pragma once

#include "app/kit/lists/PagedList.h"

// Where a test battle is fought, how hard, and who commands the player's friends. Nothing counts until it is saved.
class TestBattleOptions : public ScreenPart {
public:
    TestBattleOptions(Screen& screen, const Clip& optionMC, Main::Action saved);

    void openOption();
    void closeOption();

private:
    void showBackground(const PagedList::Row& row) const;
    void selectMission(const PagedList::Row& row);
    void setControllable(bool wanted);
    void setDifficulty(int position);
    void saveBattleOption();

    const Clip optionMC;
    const Main::Action saved;
    PagedList backgrounds;
    QString selectedMission;
    int selectedDiff = 0;
    bool controllable = false;
};
