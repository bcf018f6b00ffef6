/*
 * Lets the player build a list of steps by clicking chips: one in the available tray appends its
 * step, one in the order tray removes itself. Both end in save, which stores the list and has
 * autoRefreshPanel rebuild the two trays, so that the places of the chips and the indexes of the
 * list agree. What can be chosen is gathered once, when the sheet opens. The order holds keys
 * only; labels and names are looked up at each redraw.
 */
#include "Combat/controls/AutoOrderEditor.h"

#include "Combat/controls/AutoOrder.h"
#include "Storage/Character.h"
#include "Storage/Lists.h"
#include "Storage/SkillLevels.h"
#include "Storage/SkillLibrary.h"
#include "platform/display/QuickTaps.h"

namespace {

using OrderEntry = AutoOrderEditor::Entry;

constexpr int longestOrder = 20;
constexpr double narrowChip = 54, wideChip = 64, chipHeight = 52, chipGap = 8, trayWidth = 1000;

QStringList autoSplit(const QString& list)
{
    // Blank parts and the word "null" are dropped: " a, null,,b" gives a and b.
    QStringList parts;
    for (const QString& part : list.split(','))
        if (const QString word = part.trimmed(); !word.isEmpty() && word != u"null")
            parts << word;
    return parts;
}

QString nameOrId(const Value& name, const QString& id)
{
    return name.toBool() && name != "null" ? name.toString() : id;
}

QString autoLibName(const QString& id)
{
    return nameOrId(SkillLibrary.getSkillInfo(id)["skill_name"], id);
}

// All that can be a step: the class skill, the equipped skills, the active talents and the equipped sage skills.
std::vector<OrderEntry> autoEntries()
{
    std::vector<OrderEntry> entries;
    // Numbers run separately for each kind, so labels read S1, S2, T1, SS1, while the key with the
    // skill's id is what gets saved.
    QHash<QString, int> counts;
    const auto add = [&](const QString& kind, const QString& id, const QString& name) {
        entries.push_back({kind + ':' + id, kind + QString::number(++counts[kind]), name});
    };

    for (const QString& id : autoSplit(Character.character_class))
        entries.push_back({"C", "C", autoLibName(id)});
    for (const QString& id : autoSplit(Character.character_equipped_skills))
        add("S", id, autoLibName(id));
    for (const QString& learned : autoSplit(Character.character_talent_skills)) {
        const auto [id, level] = lists::entryOf(learned);
        // A talent without a cooldown at its level is left out.
        if (const Value talent = TalentSkillLevel.getTalentSkillLevels(id, level); talent["skill_cooldown"].toInt() > 0)
            add("T", id, nameOrId(talent["talent_skill_name"], id));
    }
    for (const QString& id : autoSplit(Character.character_equipped_senjutsu_skills)) {
        // The level asked for is at least 1, even if the learned list gives 0.
        const int level = std::max(1, lists::numberOf(Character.character_senjutsu_skills, id));
        add("SS", id, nameOrId(SenjutsuSkillLevel.getSenjutsuSkillLevels(id, level)["name"], id));
    }
    return entries;
}

OrderEntry autoEntryFor(const QString& key, const std::vector<OrderEntry>& entries)
{
    const auto found = std::ranges::find(entries, key, &OrderEntry::key);
    // A saved step whose skill is no longer equipped keeps its place under a "?" chip, so the
    // player can see and remove it.
    return found != entries.end() ? *found : OrderEntry{key, "?", "(tidak ter-equip lagi, dilewati)"};
}

const char* chipKind(const QString& label)
{
    // SS needs its own test because a plain S falls through to "skill", as does the "?" of a lost
    // step.
    return label == u"C" ? "class" : label.startsWith(u"SS") ? "sage" : label.startsWith('T') ? "talent" : "skill";
}

} // namespace

AutoOrderEditor::AutoOrderEditor(Main& main)
    : Screen(main, "AutoOrderEditor"), editor(clip["editor"]), available(autoEntries()),
      order(autoGetOrder(main.runtime.stores)), chipEvents(main.runtime.sound)
{
    clip["shade"].setPointerEnabled(false);
    onClick(editor["btn_clear"], &AutoOrderEditor::clear);
    onClick(editor["btn_done"], &AutoOrderEditor::destroy);
    on(editor["sheet"], Event::Press, [this] { editor.startDrag(); });
    on(editor, Event::Release, [this] { editor.stopDrag(); });
    autoRefreshPanel();
}

void AutoOrderEditor::add(const QString& key)
{
    if (order.size() >= longestOrder)
        return editor["infoTxt"].setText("Maksimal 20 langkah.");
    order << key;
    save();
}

void AutoOrderEditor::remove(int step)
{
    order.removeAt(step);
    // The later steps move up by one, so the old index could point at another step; the search
    // restarts at the first. Adding at the end shifts nothing and needs no reset.
    AutoPlay.autoPtr = 0;
    save();
}

void AutoOrderEditor::clear()
{
    order.clear();
    AutoPlay.autoPtr = 0;
    save();
}

void AutoOrderEditor::save()
{
    autoSaveOrder(main.runtime.stores, order);
    autoRefreshPanel();
}

void AutoOrderEditor::autoRefreshPanel()
{
    std::vector<Entry> steps;
    QStringList labels;
    for (const QString& key : std::as_const(order))
        labels << steps.emplace_back(autoEntryFor(key, available)).label;

    // The old chips' listeners go before new chips are laid out, or they would pile up with each
    // redraw.
    chipEvents.removeAllEventListeners();
    layOut(editor["available"], available, [this](int place) { add(available[place].key); });
    std::ranges::for_each(editor["available"].children(), takeQuickTaps);
    layOut(editor["order"], steps, [this](int step) { remove(step); });
    editor["infoTxt"].setText(order.isEmpty() ? "Urutan kosong: mode pintar (talent/senjutsu dulu, lalu skill acak)."
                                              : "Urutan: " + labels.join(" > "));
}

// From left to right, and on in a second line. A chip is named by its place: "chip_0".
void AutoOrderEditor::layOut(const Clip& tray, const std::vector<Entry>& chips, const std::function<void(int)>& onChip)
{
    tray.removeChildren();
    QPointF next;
    for (int place = 0; place < std::ssize(chips); ++place) {
        const Entry& entry = chips[place];
        // Two characters fit the narrow chip; SS1 and S10 take the wide one.
        const bool isWide = entry.label.size() > 2;
        const double width = isWide ? wideChip : narrowChip;
        // Sixteen narrow chips fill a line: the last starts at 15 * 62 = 930 and ends at 984. The
        // next would end at 1046, so it goes to x 0, y 60.
        if (next.x() + width > trayWidth)
            next = {0, next.y() + chipHeight + chipGap};

        const Clip chip = tray.add(main.create(isWide ? "AutoChipWide" : "AutoChip"));
        chip.setName("chip_" + QString::number(place));
        chip.moveTo(next.x(), next.y());
        chip["face"].gotoAndStop(chipKind(entry.label));
        chip["label"].setText(entry.label);
        next.rx() += width + chipGap;

        chipEvents.addListener(chip, Event::Click, [onChip, place](Event&) { onChip(place); });
        chipEvents.addListener(chip, Event::RollOver,
                               [this, entry](Event&) { editor["infoTxt"].setText(entry.label + " = " + entry.name); });
    }
}
