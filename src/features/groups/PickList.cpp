/*
 * Keeps the picks as a list of ids and draws everything from it. A tap changes that list,
 * markPicks then redraws the marks on the page in view, and the owner is told last, so it already
 * finds the new picks.
 */
#include "features/groups/PickList.h"

// The base is built first, so `setup` is still whole when paging() reads it; only then is it moved
// into `picking`.
PickList::PickList(Screen& screen, Setup setup) : PagedList(screen, paging(setup)), picking(std::move(setup))
{
    onRowClick({}, [this](const Row& row) { tap(row); });
}

PagedList::Setup PickList::paging(const Setup& given)
{
    Controls controls = given.controls;
    controls.find = controls.clear = {};
    return {.slots = given.rows,
            .controls = controls,
            .show = [this](const Row& row) { showRow(row); },
            .afterPage = [this] { picking.pagingKeepsPicks ? markPicks() : unpick(); },
            .emptyHasNoPages = given.emptyHasNoPages,
            .separator = given.separator};
}

void PickList::showRow(const Row& row)
{
    for (const auto& [text, field] : picking.texts)
        row.slot[text].setText(row.entry[field].toString());
    if (picking.show)
        picking.show(row);
}

void PickList::tap(const Row& row)
{
    const QString id = row.entry[picking.idField].toString();
    if (picking.most == 1)
        ids.clear();
    // The removal is tried first, so at a limit of 3 with three picked, a fourth tap adds nothing
    // but a picked row can still be unpicked.
    if (!ids.removeOne(id) && ids.size() < picking.most && (!picking.mayPick || picking.mayPick(row.entry)))
        ids << id;
    markPicks();
    if (picking.changed)
        picking.changed();
}

void PickList::markPicks()
{
    for (int place = 0; place < std::ssize(picking.rows); ++place)
        if (const Row* row = rowAt(place))
            Looks().show(row->slot, ids.contains(row->entry[picking.idField].toString()));
}

Value PickList::allPicked() const
{
    const Value listed = entries();
    Value found = Value::list();
    for (const QString& id : ids) {
        const auto entry =
            std::ranges::find(listed, id, [this](const Value& each) { return each[picking.idField].toString(); });
        // An id that is no longer listed is left out of the answer, though it stays in `ids`.
        if (entry != listed.end())
            found.push(*entry);
    }
    return found;
}

void PickList::unpick()
{
    ids.clear();
    markPicks();
}
