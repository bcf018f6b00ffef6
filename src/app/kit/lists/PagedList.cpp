#include "app/kit/lists/PagedList.h"

#include "app/kit/GF.h"
#include "app/kit/ToolTip.h"
#include "platform/display/QuickTaps.h"

PagedList::PagedList(Screen& screen, Setup given)
    : ScreenPart(screen), setup(std::move(given)), pager(int(setup.slots.size())), rows(setup.slots.size())
{
    const Controls& names = setup.controls;
    wire(names.previous, Waiting::Arrows, [this] { goTo(page() - 1); });
    wire(names.next, Waiting::Arrows, [this] { goTo(page() + 1); });
    takeQuickTaps(control(names.previous));
    takeQuickTaps(control(names.next));
    wire(names.go, Waiting::Jump, [this] { goTo(control(setup.controls.entry).text().toInt()); });
    wire(names.find, Waiting::Search, [this] { search(); });
    wire(names.clear, Waiting::Search, [this] { clearSearch(); });
    control(names.entry).allowCharacters("0-9");
    control(names.nothing).hide(); // nobody has said yet what there is

    for (int place = 0; place < pager.perPage; ++place) {
        const Clip slot = setup.slots[size_t(place)];
        setup.looks.followPointer(slot, scope);
        if (!setup.tooltip)
            continue;
        scope.on(slot, Event::RollOver, [this, place](Event&) { explain(place); });
    }
    emptySlots();
    showPageNumber();
}

void PagedList::wire(const QString& button, Waiting level, Main::Action action)
{
    onClick(control(button), [this, level, action] { unlessWaiting(level, action); });
}

void PagedList::unlessWaiting(Waiting level, const Main::Action& action) const
{
    const bool isBusy = setup.isBusy && setup.isBusy();
    if (!isBusy && (!isFilling() || setup.waiting < level))
        action();
}

void PagedList::onRowClick(const QString& path, Handler handler)
{
    for (int place = 0; place < pager.perPage; ++place) {
        const Clip slot = setup.slots[size_t(place)];
        onClick(path.isEmpty() ? slot : slot[path], [this, place, handler] {
            if (const Row* row = rowAt(place))
                handler(Row(*row)); // which may fill the page again
        });
    }
}

void PagedList::explain(int place)
{
    if (const Row* row = rowAt(place))
        main.tooltip().show(setup.tooltip(row->entry), {.fixedWidth = 350, .isTitled = true}, row->slot);
}

const PagedList::Row* PagedList::rowAt(int place) const
{
    if (place < 0 || place >= pager.perPage)
        return nullptr;
    const auto& row = rows[size_t(place)];
    return row && row->slot.isVisible() ? &*row : nullptr;
}

void PagedList::mark(int place)
{
    for (int each = 0; each < pager.perPage; ++each)
        setup.looks.show(setup.slots[size_t(each)], each == place);
}

void PagedList::show(const Value& entries, int page)
{
    whole = entries;
    list(whole, page);
}

void PagedList::list(const Value& entries, int page)
{
    listed = entries;
    pager.reset(listed.size(), page);
    refresh();
}

void PagedList::goTo(int page)
{
    if (!pager.has(page))
        return;
    pager.goTo(page);
    refresh();
}

// Always over the whole list, never over the hits of an earlier search.
void PagedList::search()
{
    const QString words = control(setup.controls.words).text();
    if (words.isEmpty() && !setup.emptySearchShowsAll)
        return;
    if (setup.search) {
        if (const Value hits = setup.search(words); !hits.isMissing())
            list(hits);
        return;
    }
    Value hits = Value::list();
    for (const Value& entry : whole)
        if ((setup.searchIn ? setup.searchIn(entry) : entry.toString()).contains(words, Qt::CaseInsensitive))
            hits.push(entry);
    list(hits);
}

void PagedList::clearSearch()
{
    control(setup.controls.words).setText("");
    control(setup.controls.entry).setText("");
    list(whole);
}

void PagedList::refresh()
{
    filler.stop();
    pager.reset(listed.size(), page()); // the screen may have taken entries out
    emptySlots();
    showPageNumber();
    control(setup.controls.nothing).setVisible(listed.isEmpty());
    if (setup.beforePage)
        setup.beforePage();

    for (int place = 0; place < pager.perPage; ++place)
        standFor(setup.slots[size_t(place)], listed[pager.indexAt(place)]);
    if (setup.movie) {
        QStringList paths;
        for (int place = 0; place < pager.shown(); ++place)
            paths << setup.movie(listed[pager.indexAt(place)]);
        return filler.fill(paths, std::bind_front(&PagedList::fillSlot, this), setup.afterPage);
    }
    for (int place = 0; place < pager.shown(); ++place)
        fillSlot(place, {});
    if (setup.afterPage)
        setup.afterPage();
}

void PagedList::emptySlots()
{
    std::ranges::fill(rows, std::nullopt);
    mark(-1);
    for (const Clip& slot : setup.slots) {
        slot.hide();
        if (const Clip holder = iconHolderOf(slot); setup.movie && holder != slot)
            GF::removeAllChild(holder);
    }
}

void PagedList::showPageNumber()
{
    const int pages = std::max(pager.pages(), setup.emptyHasNoPages ? 0 : 1);
    control(setup.controls.page).setText(QString::number(page()) + setup.separator + QString::number(pages));
    if (setup.hidesIdleArrows) {
        control(setup.controls.previous).setVisible(pager.has(page() - 1));
        control(setup.controls.next).setVisible(pager.has(page() + 1));
    }
}

void PagedList::fillSlot(int place, const Loaded& movie)
{
    if (!movie.ok() && !setup.showsFailed)
        return;
    const Row row{setup.slots[size_t(place)], listed[pager.indexAt(place)], place, pager.indexAt(place), movie};
    rows[size_t(place)] = row;
    row.slot.show();
    setup.show(row);
}
