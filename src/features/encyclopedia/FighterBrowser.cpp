/*
 * Fills a two-page book: a paged list draws each fighter from its movie, and the chosen one gets a
 * name, a portrait and a preview beside it. What sets one book apart comes in as a Kind. Turning a
 * page deselects before and picks the first row after, so the right page follows the left. The
 * first page is left to the derived constructor, because onSelected and onDeselected are virtual
 * and would not reach the derived book from this one.
 */
#include "features/encyclopedia/FighterBrowser.h"

#include "Storage/NpcInfo.h"
#include "app/kit/GF.h"

// The base reads given.art before given is moved into kind, and fighters is declared last, so kind
// and panelMC are ready when its settings use them.
FighterBrowser::FighterBrowser(Main& main, Kind given)
    : Screen(main, given.art), kind(std::move(given)),
      fighters(*this, {.slots = numberedClips(panelMC, "item_", 9),
                       .controls = {panelMC},
                       .movie = [this](const Value& id) { return kind.folder + "/" + id.toString() + ".swf"; },
                       .show = std::bind_front(&FighterBrowser::showFighter, this),
                       .tooltip =
                           [this](const Value& id) {
                               // The description is read straight from the record because its name
                               // carries no prefix, unlike the name and level that go through
                               // fact.
                               return fighterTooltip(fact(id, "name"), kind.word, fact(id, "level"),
                                                     kind.record(id.toString())["description"]);
                           },
                       .beforePage = [this] { deselect(); },
                       .afterPage = [this] { selectFirst(); },
                       .searchIn = [this](const Value& id) { return fact(id, "name").toString(); },
                       .emptySearchShowsAll = true,
                       .waiting = kind.waiting})
{
    onClick(panelMC["btn_close"], &FighterBrowser::destroy);
    onClick(panelMC["btn_preview"], [this] { preview.open(kind.folder, selectedId, kind.record(selectedId)); });
    fighters.onRowClick("", std::bind_front(&FighterBrowser::select, this));
    preview.failed = [this] { fighters.refresh(); };
}

Value FighterBrowser::fact(const Value& id, const QString& field) const
{
    return kind.record(id.toString())[kind.prefix + "_" + field];
}

void FighterBrowser::showFighter(const PagedList::Row& row) const
{
    const auto place = [&](const QString& symbol) {
        return bool(placeIcon(row.movie, row.slot["iconHolder"], symbol));
    };
    // any_of stops at the first symbol that could be placed, so the order of thumbnails is the
    // order of preference; a movie with none of them hides its slot.
    row.slot.setVisible(std::ranges::any_of(kind.thumbnails, place));
    row.slot["lvlTxt"].setText(fact(row.entry, "level").toString());
    row.slot.find("emblemMC").setVisible(fact(row.entry, "emblem").toBool());
}

void FighterBrowser::selectFirst()
{
    // An empty page has no row 0, and then nobody stays selected.
    if (const PagedList::Row* first = fighters.rowAt(0))
        select(*first);
}

void FighterBrowser::select(const PagedList::Row& row)
{
    // After a page turn this is the second deselect in a row, so onDeselected has to bear being
    // called with nothing chosen.
    deselect();
    selectedId = row.entry.toString();
    panelMC[kind.prefix + "_name"].setText(fact(row.entry, "name").toString());
    panelMC[kind.prefix + "_name"].show();
    panelMC["btn_preview"].show();
    placeIcon(row.movie, panelMC[kind.prefix + "_mc"], kind.portrait);
    onSelected(row);
}

void FighterBrowser::deselect()
{
    selectedId.clear();
    if (clip["preview"].isVisible()) // one that is on its way outlasts the end of the page
        preview.close();
    GF::removeAllChild(panelMC[kind.prefix + "_mc"]);
    for (const QString& part : QStringList{kind.prefix + "_name", "btn_preview"})
        panelMC[part].hide();
    onDeselected();
}

QString fighterTooltip(const Value& name, const QString& word, const Value& level, const Value& description,
                       const QString& extraLine)
{
    // With a level of 5 the lines are name, word in brackets, blank, "Level: 5", blank,
    // description.
    QStringList lines{name.toString(), "(" + word + ")", ""};
    if (!level.isNone())
        lines << "Level: " + level.toString();
    if (!extraLine.isEmpty())
        lines << extraLine;
    return (lines << "" << description.toString()).join('\n');
}

Encyclopedia_Npc::Encyclopedia_Npc(Main& main)
    : FighterBrowser(main, {.art = "Encyclopedia_Npc",
                            .word = "Npc",
                            .folder = "npcs",
                            .prefix = "npc",
                            .ids = [] { return NpcInfo.getEncyIds(); },
                            .record = [](const QString& id) { return NpcInfo.getNpcStats(id); }})
{
    showFirstPage();
}
