/*
 * Shows the buffs and debuffs of the encyclopedia's data on two screens that share one table of
 * chapters and one filter by name. In the paged book, a tab lists its first category, a category
 * button narrows the list, and a search runs through the whole tab; the sorted result goes to the
 * paged list, which calls back for the title and the rows. In the scroll, a tab or a search
 * rebuilds one long HTML text in the order of the data. The tab number is the index into the
 * chapter table on both screens, so table and buttons must keep the same order.
 */
#include "features/encyclopedia/EffectBooks.h"

#include "Storage/GameData.h"

namespace {

// The name is the button's label and, in lower case, the value sought in an effect's "category":
// "Offense" finds "offense". Renaming a label therefore changes the filter too.
struct EffectCategory {
    QString name, color;
};

// The first category takes everything.
const struct EffectChapter {
    // The key picks the list in the game data, the word ends the page title, as in "Offense Buff",
    // and scrollColor is used by the scroll alone.
    QString key, word, scrollColor;
    std::vector<EffectCategory> categories;
} effectChapters[]{
    {"buffs",
     "Buff",
     "#00ff00",
     {{"All", "#66ff33"}, {"Offense", "#ff3838"}, {"Defense", "#ff9900"}, {"Hybrid", "#cc66ff"}}},
    {"debuffs",
     "Debuff",
     "#ff0000",
     {{"All", "#ff3838"},
      {"Offense", "#ff3838"},
      {"Defense", "#ff9900"},
      {"Control", "#cc66ff"},
      {"Hybrid", "#cc66ff"}}},
};
// As many as the longest chapter has: debuffs fill five buttons, buffs four.
constexpr int effectCategoryButtons = 5;

std::vector<Value> effectsNamedWith(int tab, const QString& words)
{
    std::vector<Value> found;
    // The list is held by name for the whole loop, so the references into it do not hang on a
    // temporary of the lookup.
    for (const Value all = GameData.get("encyclopedia")["effect"][effectChapters[tab].key]; const Value& effect : all)
        if (effect["name"].toString().contains(words, Qt::CaseInsensitive))
            found.push_back(effect);
    return found;
}

Value effectsByName(std::vector<Value> effects)
{
    // Lower case keeps capitals from sorting ahead of small letters, and the stable sort leaves
    // effects of equal name in the order of the data.
    std::ranges::stable_sort(effects, {}, [](const Value& effect) { return effect["name"].toString().toLower(); });
    return Value::list(std::move(effects));
}

QString inEffectInk(const QString& color, const QString& text)
{
    // Both values go in with one call, so a "%1" inside a name is not taken for a placeholder. The
    // escaping lets a "<" in a name be seen as such.
    return QString("<font color=\"%1\">%2</font>").arg(color, text.toHtmlEscaped());
}

// A text that is too tall is set smaller until it fits both ways; one that is only too wide stays.
void adjustDescriptionFontSize(const Clip& field, const QString& html)
{
    constexpr int usualSize = 20, smallestSize = 8;
    const auto setSize = [&](int size) { field.changeText([=](movie::Text& text) { text.format.size = size; }); };
    const QSizeF room = field.textSettings().box.size();
    // Fractions are dropped on both sides, so a text 60.7 high still fits a box of 60.2.
    const auto isTooTall = [&] { return int(field.textSize().height()) > int(room.height()); };
    const auto isTooWide = [&] { return int(field.textSize().width()) > int(room.width()); };

    // Slots are used again from page to page, so a size shrunk for the last text must be undone
    // before this one is measured.
    setSize(usualSize);
    field.setHtml(html);
    // Height alone starts the shrinking, but once started it goes on until the width fits too. It
    // stops at 8 even if the text still overflows.
    if (isTooTall())
        for (int size = usualSize; size > smallestSize && (isTooTall() || isTooWide());)
            setSize(--size);
}

} // namespace

EncyclopediaEffect::EncyclopediaEffect(Main& main, Clip content)
    : Screen(main, std::move(content)),
      effects(*this, {.slots = numberedClips(panelMC["content"], "effect_", 8),
                      .controls = {.art = panelMC, .clear = ""}, // which here returns to a category
                      .show = std::bind_front(&EncyclopediaEffect::showEffect, this),
                      .beforePage = [this] { showTitle(); },
                      .search = std::bind_front(&EncyclopediaEffect::searchEffect, this),
                      .emptySearchShowsAll = true}),
      tabs(*this, {.tabs = namedClips(panelMC, {"btn_buff", "btn_debuff"}),
                   .chosen = std::bind_front(&EncyclopediaEffect::changeTab, this)}),
      categories(*this, {.tabs = numberedClips(panelMC, "btn_", effectCategoryButtons),
                         .chosen = std::bind_front(&EncyclopediaEffect::sortEffect, this)})
{
    onClick(panelMC["btn_close"], &EncyclopediaEffect::destroy);
    // A search has already set the category to 0, so clearing after one lists the whole tab.
    // Without a search in between, the chosen category is listed again.
    onClick(panelMC["btn_clearSearch"], [this] {
        panelMC["txt_search"].setText("");
        sortEffect(selectedCategory);
    });
    // Comes last, because the choice leads to changeTab, which needs the list and both rows of
    // buttons.
    tabs.choose(0);
}

void EncyclopediaEffect::changeTab(int tab)
{
    // Hiding first matters on the way from debuffs to buffs, where the fifth button has no
    // category.
    for (int place = 0; place < effectCategoryButtons; ++place)
        categories[place].hide();
    for (int place = 0; const EffectCategory& category : effectChapters[tab].categories) {
        categories[place].show();
        categories[place++]["txt"].setText(category.name);
    }
    // No category button is marked after a change of tab, although category 0 is what gets listed.
    categories.mark(-1);
    sortEffect(0);
}

void EncyclopediaEffect::sortEffect(int category)
{
    // Set before the list is shown, since the title and the rows take their color from it.
    selectedCategory = category;
    std::vector<Value> listed = effectsNamedWith(tabs.current(), "");
    const QString wanted = effectChapters[tabs.current()].categories[size_t(category)].name.toLower();
    if (category != 0)
        std::erase_if(listed, [&](const Value& effect) { return effect["category"].toString() != wanted; });
    effects.show(effectsByName(std::move(listed)));
}

// Through all categories of the tab.
Value EncyclopediaEffect::searchEffect(const QString& words)
{
    // Matches may belong to any category, so title and rows go back to the first category's color
    // before the page is drawn.
    selectedCategory = 0;
    categories.mark(0);
    return effectsByName(effectsNamedWith(tabs.current(), words));
}

QString EncyclopediaEffect::inCategoryColor(const QString& text) const
{
    // The color is that of the chosen category, not of the effect: under "All" an offense buff is
    // #66ff33, and only under "Offense" #ff3838.
    return inEffectInk(effectChapters[tabs.current()].categories[size_t(selectedCategory)].color, text);
}

void EncyclopediaEffect::showTitle() const
{
    const EffectChapter& chapter = effectChapters[tabs.current()];
    const QString title = inCategoryColor(chapter.categories[size_t(selectedCategory)].name + " " + chapter.word);
    panelMC["content.txt_title_0"].setHtml(title);
    panelMC["content.txt_title_1"].setHtml(title);
}

void EncyclopediaEffect::showEffect(const PagedList::Row& row) const
{
    row.slot["txt_effect_title"].setHtml(inCategoryColor(row.entry["name"].toString()));
    adjustDescriptionFontSize(row.slot["txt_effect_description"], row.entry["description"].toString());
}

EffectScroll::EffectScroll(Main& main) : Screen(main, "Encyclopedia_Effect")
{
    const Clip bar = clip["scrollBar"];
    // The space of text and bar together is measured before either moves into the pane, which then
    // takes exactly that place.
    const QRectF room = effectTxt.boundsIn(clip) | bar.boundsIn(clip);
    pane.emplace(room.size(), bar);
    pane->setDirections(Qt::Vertical);
    pane->content.add(effectTxt).moveTo(0, 0);
    clip.add(pane->clip).moveTo(room.x(), room.y());

    onClick(clip["btn_close"], &EffectScroll::destroy);
    onClick(clip["btn_search"], [this] { showEffects(clip["txt_search"].text()); });
    onClick(clip["btn_clearSearch"], &EffectScroll::clearSearch);
    for (int tab = 0; const Clip& button : tabs)
        onClick(button, &EffectScroll::changeTab, tab++);
    // Needs the pane, which showEffects updates and scrolls.
    changeTab(0);
}

void EffectScroll::changeTab(int tab)
{
    // The old glow goes before the new one comes. On the first call both are the same button, and
    // the other order would leave it without a glow.
    tabs[size_t(selectedTab)].setFilters({});
    tabs[size_t(tab)].setFilters({Glow{Qt::yellow, 6, 6, 1000}});
    selectedTab = tab;
    showEffects("");
}

void EffectScroll::clearSearch()
{
    clip["txt_search"].setText("");
    showEffects("");
}

void EffectScroll::showEffects(const QString& words)
{
    QStringList entries;
    // An entry ends in a line break and the join adds another, which leaves a blank line between
    // effects.
    for (const Value& effect : effectsNamedWith(selectedTab, words))
        entries << inEffectInk(effectChapters[selectedTab].scrollColor, effect["name"].toString()) + "\n" +
                       effect["description"].toString() + "\n";
    effectTxt.setHtml(entries.join('\n'));
    clip["emptyMC"].setVisible(entries.isEmpty());
    // The pane takes in the new height of the text first, and then returns to the top, so a new
    // list is not entered halfway down.
    pane->update();
    pane->scrollTo({});
}
