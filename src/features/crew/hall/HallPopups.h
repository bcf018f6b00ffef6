// What the profile page of the crew's hall opens. Each stands within the hall, and closes with it.
#pragma once

#include "features/groups/GroupScreen.h"

class CrewHall;

// A new name, or room for more members.
class CrewManagement : public GroupScreen {
public:
    CrewManagement(Main& main, CrewHall& hall);

private:
    void crewRenameConfirmation();
    void onCrewRename(const QString& name);
    void openIncreaseMember();
    void showIncrease();
    void onIncreaseMember();
    void finish();

    CrewHall& hall;
    const Clip renameMC = clip["renameMC"], increaseMC = clip["increaseMC"];
};

// Leaving; for the master, disbanding. It takes a typed word and a confirmation.
class CrewQuit : public GroupScreen {
public:
    CrewQuit(Main& main, CrewHall& hall);

private:
    Screen::PendingCall getCrew();
    void show();
    void secondQuitConfirm();
    void quitAMF();

    CrewHall& hall;
};

class DamageBonusTable : public Screen {
public:
    explicit DamageBonusTable(Main& main);
};
