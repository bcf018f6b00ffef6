/*
 * Turns reward ids such as "wpn_1" into icons and hover texts. The part before the first
 * underscore picks the route: currencies and "ani" ids are created through main at once, while the
 * rest wait for a movie from the folder of their kind and go through placeIcon when it arrives. A
 * number kept on the holder rises with each filling, so a late load can tell that it has been
 * overtaken. Hover handlers share one scope and the flag showsTooltip, which tells the clearing
 * methods whether a tooltip shown from here is still up.
 */
#include "app/kit/Kestrova.h"

#include "Storage/Character.h"
#include "Storage/Reward.h"
#include "app/Log.h"
#include "app/Main.h"
#include "app/kit/GF.h"
#include "app/kit/ItemTexts.h"
#include "app/kit/RewardSlot.h"
#include "app/kit/ToolTip.h"
#include "platform/display/Stage.h"

namespace {

// The game's own art has a symbol for each of these; everything else is a movie of its own.
bool isCurrency(const QString& kind)
{
    static const QStringList currencies{"tokens", "gold", "tp", "ss", "prestige", "merit", "pvp", "emblem", "xp"};
    return currencies.contains(kind);
}

QString folderOf(const QString& kind)
{
    static const QHash<QString, QString> folders{
        {"skill", "skills"},       {"sen", "skills"},           {"pet", "pets"},
        {"material", "materials"}, {"essential", "essentials"}, {"item", "consumables"}};
    return folders.value(kind, "items");
}

// Empties a holder and outdates the load that it may be waiting for. Answers the number of this filling.
int vacate(const Clip& holder)
{
    // The number is a property of the clip and not of a Kestrova, so fillings by other screens or
    // by placeIcon outdate a pending load as well.
    GF::removeAllChild(holder);
    const int filling = holder.property("filling").toInt() + 1;
    holder.setProperty("filling", filling);
    return filling;
}

} // namespace

QString moviePathOf(const QString& id)
{
    // For "material_69:3" the kind is "material" and the id without its count "material_69", which
    // gives "materials/material_69.swf" if the gender changes nothing. A kind without an entry,
    // such as "wpn", falls back to "items".
    return folderOf(id.section('_', 0, 0)) + "/" + withGender(id.section(':', 0, 0), Character.character_gender) +
           ".swf";
}

Clip placeIcon(const Loaded& movie, const Clip& holder, const QString& symbol)
{
    // Raises the number again, so a load still under way for this holder is dropped when it comes.
    // The holder stays empty if the symbol turns out to be missing.
    vacate(holder);
    Clip picture = movie.movie ? Clip::of(*movie.movie, symbol) : Clip();
    if (!picture)
        picture = movie.content.find(symbol);
    if (!picture) {
        Log::warning("Kestrova", movie.path + " has no " + symbol);
        return {};
    }

    if (picture.hasLabel("standby"))
        picture.loopAtEndOf("standby");
    // Comes after the loop is set up, so the player's setting has the last word.
    if (!Character.play_items_animation)
        picture.stopAll();
    return holder.add(picture);
}

std::vector<std::pair<Clip, QString>> layOutSlots(const Clip& grid, const QString& prefix, const QStringList& rewards)
{
    // Five rewards on a grid of three frames give three slots, and the last two rewards are left
    // out. Without rewards the grid is hidden and the answer is empty.
    const int count = std::min(int(rewards.size()), grid.totalFrames());
    grid.setVisible(count > 0);
    // Has to precede the lookups below, because the frame decides which slots exist.
    grid.gotoAndStop(count);
    std::vector<std::pair<Clip, QString>> slots;
    for (int index = 0; index < count; ++index)
        slots.emplace_back(grid.numbered(prefix, index), rewards[index]);
    return slots;
}

Clip iconHolderOf(const Clip& slot)
{
    // The first name that the slot has wins, so the order matters. A match may be a mere frame
    // around a further `iconHolder`, which is then preferred; a slot with none of these names
    // takes the icon itself.
    for (const char* path : {"iconHolder", "holder", "skillIconMc", "iconMC", "iconMc", "icon", "skillIcon"})
        if (const Clip inner = slot.find(path))
            return inner.find("iconHolder") ? inner["iconHolder"] : inner;
    return slot;
}

void Kestrova::loadItemIcon(const Clip& slot, const QString& rewardId)
{
    const bool isSkill = folderOf(rewardId.section('_', 0, 0)) == "skills";
    const Clip chosen = slot[isSkill ? "skillIcon" : "rewardIcon"];
    // A reused slot may still show the other kind from its last filling.
    slot.find(isSkill ? "rewardIcon" : "skillIcon").hide();
    chosen.show();
    chosen.gotoAndStop(1);
    chosen.find("colorType").gotoAndStop(1);
    showId(rewardId, chosen["iconHolder"], "icon", slot);
}

void Kestrova::loadItemIcon(const Clip& holder, const QString& rewardId, const QString& className)
{
    showId(rewardId, holder, className, holder.parent());
}

void Kestrova::showId(const QString& rewardId, const Clip& holder, const QString& symbol, const Clip& hoverTarget)
{
    // The count is cut off before the gender is filled in, so "material_69:3" is looked up and
    // explained as "material_69".
    const QString id = withGender(rewardId.section(':', 0, 0), Character.character_gender);
    const QString kind = id.section('_', 0, 0);
    // Set before any icon is there, so the tooltip works while the movie loads and also if it
    // fails.
    explain(hoverTarget, Value::record({{"id", id}}));

    if (isCurrency(kind)) {
        vacate(holder);
        // "gold_500" creates the symbol "gold" and writes "500" into its text.
        setTagText(holder.add(main.create(kind)).find("txt"), id.section('_', 1, 1));
    } else if (kind == "ani") {
        vacate(holder);
        holder.add(main.create(id));
    } else {
        loadIconSWF(folderOf(kind), id, holder, symbol);
    }
}

void Kestrova::loadIconSWF(const QString& folder, const QString& name, const Clip& holder, const QString& symbol)
{
    // The capture calls vacate as the load is queued, which empties the holder at once. If one
    // load is given number 4 and a second one 5, the first finds 5 on arrival and leaves the
    // holder alone, whichever comes first.
    loader.add({folder + "/" + name + ".swf"}, [=, filling = vacate(holder)](const Loaded& loaded) {
        if (!loaded.ok())
            Log::warning("Kestrova", loaded.error);
        else if (holder.property("filling").toInt() == filling)
            placeIcon(loaded, holder, symbol);
    });
}

void Kestrova::showDynamicTooltip(const Clip& target, const QString& html)
{
    explain(target, Value::record({{"text", html}}));
}

void Kestrova::clearDynamicTooltip(const Clip& target)
{
    hovering.off(target);
    // Nobody is left to hear the pointer leave.
    if (showsTooltip && target.covers(Stage::current().pointer())) {
        showsTooltip = false;
        main.tooltip().hide();
    }
}

// An item's text is made when the pointer arrives, so that what it says is owned is true.
void Kestrova::explain(const Clip& target, const Value& tooltip)
{
    // Slots are filled again and again; without this, handlers from the earlier filling would
    // answer the pointer too.
    hovering.off(target);
    hovering.on(target, Event::RollOver, [this, tooltip](Event& event) {
        showsTooltip = true;
        if (tooltip.has("id"))
            main.tooltip().show(itemTooltip(tooltip["id"].toString()), {.fixedWidth = 350, .isTitled = true},
                                event.current);
        else
            main.tooltip().show(tooltip["text"].toString(), {.fixedWidth = 300}, event.current);
    });
    hovering.on(target, Event::RollOut, [this](Event&) {
        showsTooltip = false;
        main.tooltip().hide();
    });
}

void Kestrova::clearEventListener()
{
    hovering.clear();
    if (std::exchange(showsTooltip, false))
        main.tooltip().hide();
}
