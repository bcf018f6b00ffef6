#pragma once

#include "features/groups/GroupScreen.h"
#include "features/groups/PickList.h"

// What a player without a crew sees: founding one, or asking one to take them in.
class CrewCreate : public GroupScreen {
public:
    CrewCreate(Main& main, Clip content);

private:
    void askToCreate();
    void create();
    void onCreated();
    void enterCrew(const Value& reply);
    void enterIfMember();

    void openList(int page = 1);
    void onList(int page, const Value& reply);
    void closeList();
    void onPick();
    void sendRequest();
    void search();
    void onFound(const Value& reply);
    void resetSearch();

    const Clip panelMC, listMC;
    PickList crews;
    Value allCrews;
    int selectedCrewId = 0;
    bool hasAsked = false;
};
