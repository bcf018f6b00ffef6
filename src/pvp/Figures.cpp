/*
 * Draws a fighter's figure from sets of clothing, or from an empty Outfit if the local Character
 * is a stickman.
 */
#include "pvp/Figures.h"

#include "Storage/Character.h"
#include "app/figures/OutfitManager.h"
#include "app/kit/PlayerArt.h"
#include "pvp/battle/CharacterManager.h"

namespace pvp {

// The PvP server knows no colour of skin.
void showOwnFigure(Main& main, const Clip& holder, const CharacterManager& fighter)
{
    Outfit looks = Outfit::ofSets(fighter.character["character_sets"]);
    // Filled in from the local Character, which is possible just for the own figure.
    looks.skin_colors = Character.character_color_skin;
    showFigure(main, holder, Character.is_stickman ? Outfit() : looks);
}

void showOthersFigure(Main& main, const Clip& holder, const Value& sets)
{
    // The local player's flag decides here too, whoever is drawn.
    showFigure(main, holder, Character.is_stickman ? Outfit() : Outfit::ofSets(sets));
}

} // namespace pvp
