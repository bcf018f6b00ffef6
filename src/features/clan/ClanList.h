#pragma once

#include "features/clan/ClanScreen.h"
#include "features/groups/PickList.h"

// A list of clans of which one is chosen, to join or to attack. It is searched by id: in the list, and then on the
// server, whose finds stand in for the list until an empty search brings it back.
class ClanList : public ClanScreen {
protected:
    struct Kind {
        QString className;
        int rows;
        Request (ClanService::*list)() const;
        Request (ClanService::*search)(GroupService::Step id) const;
        bool tellsOfEmptyList = false;
    };

    ClanList(Main& main, const Kind& kind);

    void getClanTable(int page = 1);
    virtual bool mayChoose(const Value&) { return true; }

    const Clip panel = clip["panel"];
    PickList rows;

private:
    void onClans(bool isSearch, int page, const Value& reply);
    void onSearch();
    void changePage(int by);
    void displayClans(int page);
    void displayClan(int id);

    const Kind kind;
    Value clans, clansTmp; // on show, and the whole list while finds stand in for it
    int current_page = 0;
};

// The notice board of the clans that take members.
class ClanRequest : public ClanList {
public:
    explicit ClanRequest(Main& main);

private:
    void onRequest();
    void onRequested(const Value& reply);
    void onClosePanel();
};
