#pragma once

#include "app/kit/lists/PagedList.h"

// The mission room as it was: a row of doors, and behind each a ledger. No screen opens it.
class OldMissionRoom : public Screen {
public:
    struct Category;

    explicit OldMissionRoom(Main& main);

private:
    void showCategories();
    void showPlayer(const Clip& card);
    void removeRecruits();
    void onRecruitsRemoved(const Value& reply);

    void openCategory(const Category* category);
    void showMission(const PagedList::Row& row);
    void selectMission(const PagedList::Row& row);
    void markSelected();

    std::optional<PagedList> missions; // while the ledger is open
    QString selectedMission;
};
