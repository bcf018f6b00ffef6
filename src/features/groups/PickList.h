#pragma once

#include "app/kit/lists/PagedList.h"

// A paged list of records of which the player picks one, or a few: clans, crews, members, applicants. A pick is kept by
// its id, so it stays on the same record when the list is loaded anew, and is gone if that record is.
//
//     PickList members{*this, {.rows = numberedClips(clip, "member_", 12),
//                              .controls = {clip},
//                              .texts = {{"member_name", "name"}, {"member_level", "level"}},
//                              .idField = "char_id"}};
class PickList : public PagedList {
public:
    struct Setup {
        std::vector<Clip> rows; // `list-row`s
        Controls controls;      // the arrows and the page; searching is the screen's business

        std::vector<std::pair<QString, QString>> texts; // a text of the row, and the field that it shows
        Handler show;                                   // for what else a row shows

        QString idField = "id";
        int most = 1; // 1: a tap replaces the pick; more: a tap picks or unpicks
        bool pagingKeepsPicks = true;
        std::function<bool(const Value& entry)> mayPick; // if not, and one is the most, none is picked
        Main::Action changed;                            // after a tap

        bool emptyHasNoPages = false;
        QString separator = "/";
    };

    PickList(Screen& screen, Setup setup);

    Value picked() const { return allPicked()[0]; } // missing if none is
    Value allPicked() const;                        // in the order picked
    void unpick();

private:
    PagedList::Setup paging(const Setup& given);
    void showRow(const Row& row);
    void tap(const Row& row);
    void markPicks();

    const Setup picking;
    QStringList ids;
};
