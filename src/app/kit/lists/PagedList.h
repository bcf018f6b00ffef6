#pragma once

#include "app/kit/lists/Looks.h"
#include "app/kit/lists/Pager.h"
#include "app/kit/lists/SlotFiller.h"

// A list shown a page at a time: its slots, the arrows, the page's number, the jump to a page and the search.
//
//     PagedList wares{*this, {.slots = numberedClips(clip, "item_", 15),
//                             .controls = {clip},
//                             .movie = [](const Value& id) { return moviePathOf(id.toString()); },
//                             .show = std::bind_front(&BaseShop::showWare, this)}};
//     wares.show(ids);
class PagedList : public ScreenPart {
public:
    // An entry in its slot.
    struct Row {
        Clip slot;
        Value entry;
        int place = 0; // on the page
        int index = 0; // in the list on show
        Loaded movie;
    };
    using Handler = std::function<void(const Row&)>;

    // The art has those that the screen offers. One without a name is left to the screen.
    struct Controls {
        Clip art;
        QString previous = "btn_prev", next = "btn_next", page = "txt_page";
        QString entry = "txt_goToPage", go = "btn_to_page";
        QString words = "txt_search", find = "btn_search", clear = "btn_clearSearch";
        QString nothing = "emptyMC"; // what stands in place of a list without entries
    };

    // Which controls do nothing while a page is being filled; each includes those before it. Any other drops the fill.
    enum class Waiting { None, Arrows, Jump, Search };

    struct Setup {
        std::vector<Clip> slots;
        Controls controls;

        // The path of an entry's movie. With it the slots appear one by one, and that of a failed movie stays hidden.
        std::function<QString(const Value& entry)> movie;
        Handler show; // the slot is visible by then; hiding it leaves the entry out
        std::function<QString(const Value& entry)> tooltip;
        Main::Action beforePage, afterPage;

        // The search keeps the entries whose text contains the words, in any case; or else `search` answers the hits,
        // or nothing if the list is to stay as it is.
        std::function<QString(const Value& entry)> searchIn;
        std::function<Value(const QString& words)> search;
        bool emptySearchShowsAll = false; // or does nothing

        Waiting waiting = Waiting::None;
        std::function<bool()> isBusy; // while it says so, all controls are ignored
        bool showsFailed = false;     // `show` also gets the entries whose movie has failed
        bool hidesIdleArrows = false;
        bool emptyHasNoPages = false; // "1/0" in place of "1/1"
        QString separator = "/";
        Looks looks;
    };

    PagedList(Screen& screen, Setup setup);

    // Another list, whatever was searched for. The page is held within its pages.
    void show(const Value& entries, int page = 1);
    void refresh();      // fills the same page again
    void goTo(int page); // of the list on show; a page that it lacks changes nothing

    // For a click on that element of any slot; without a path, on the slot itself.
    void onRowClick(const QString& path, Handler handler);
    void mark(int place); // as the selected one, until the page is filled again; -1 for none

    const Row* rowAt(int place) const; // null while its slot shows nothing
    Value entries() const { return listed; }
    int page() const { return pager.page(); }
    bool isFilling() const { return filler.isFilling(); }

private:
    Clip control(const QString& name) const { return name.isEmpty() ? Clip() : setup.controls.art.find(name); }
    void unlessWaiting(Waiting level, const Main::Action& action) const;
    void wire(const QString& button, Waiting level, Main::Action action);
    void explain(int place);
    void list(const Value& entries, int page = 1);
    void search();
    void clearSearch();
    void emptySlots();
    void showPageNumber();
    void fillSlot(int place, const Loaded& movie);

    const Setup setup;
    Pager pager;
    SlotFiller filler{screen};
    Value whole, listed; // the second is what a search has left
    std::vector<std::optional<Row>> rows;
};
