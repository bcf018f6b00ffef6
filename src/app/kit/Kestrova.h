#pragma once

#include "platform/io/LoadQueue.h"
#include "platform/time/Scope.h"

class Main;

// Icons by id, and tooltips. Every screen has its own, so what a closing screen clears is its own.
class Kestrova {
public:
    explicit Kestrova(Main& main) : main(main) {}

    // Shows an item, skill, pet, pose or amount of money ("wpn_1", "material_69:3", "gold_500") with its tooltip, in a
    // reward slot: a clip with `rewardIcon` and `skillIcon`, each with an `iconHolder`.
    void loadItemIcon(const Clip& slot, const QString& rewardId);
    // The same straight into a holder, from that symbol of the id's movie; the holder's parent gets the tooltip.
    void loadItemIcon(const Clip& holder, const QString& rewardId, const QString& className);

    // Puts a symbol of the movie folder/name.swf into the holder, in place of what it holds or waits for.
    void loadIconSWF(const QString& folder, const QString& name, const Clip& holder, const QString& symbol = "icon");

    void showDynamicTooltip(const Clip& target, const QString& html);
    void clearDynamicTooltip(const Clip& target);

    void clearLoader() { loader.clear(); }
    void clearEventListener();

private:
    void showId(const QString& rewardId, const Clip& holder, const QString& symbol, const Clip& hoverTarget);
    void explain(const Clip& target, const Value& tooltip);

    Main& main;
    LoadQueue loader;
    Scope hovering;
    bool showsTooltip = false;
};

// For a grid whose frame n holds the slots prefix0 to prefix n-1: shows as many as there are rewards, or as it can, and
// answers each with its reward.
std::vector<std::pair<Clip, QString>> layOutSlots(const Clip& grid, const QString& prefix, const QStringList& rewards);

// The clip into which the icon of a slot goes, wherever the slot's art keeps it.
Clip iconHolderOf(const Clip& slot);

// For a screen that loads the movies of its icons itself, as a paged list does.
// The movie of an item, a skill or a pet; a count behind the id is left out, and the player's gender filled in.
QString moviePathOf(const QString& id);
// Puts a symbol of the movie into the holder, in place of what it holds or waits for, and answers it; nothing if the
// movie lacks it. It moves only if the player lets icons move.
Clip placeIcon(const Loaded& movie, const Clip& holder, const QString& symbol = "icon");
