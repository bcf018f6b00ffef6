/*
 * Fills a panel with pet icons in four ranks, taken from the dragon_hunt game data. On closing it
 * goes back to the combination screen if that screen had opened it.
 */
#include "features/pets/DragonHuntReward.h"

#include "Storage/GameData.h"

DragonHuntReward::DragonHuntReward(Main& main, Clip content) : Screen(main, std::move(content))
{
    const Clip panelMC = clip["panelMC"];
    onClick(panelMC["btnClose"], &DragonHuntReward::closePanel);
    // rank counts along with the keys, so "rank_ii" fills the slots whose prefix is "IconMc2_",
    // with index starting at 0.
    for (int rank = 1; const char* key : {"rank_i", "rank_ii", "rank_iii", "rank_iv"}) {
        const Value pets = GameData.get("dragon_hunt")["pets"][key];
        const QString prefix = QString("IconMc%1_").arg(rank++);
        for (int index = 0; index < pets.size(); ++index)
            icons.loadItemIcon(panelMC.numbered(prefix, index), pets[index].toString());
    }
}

void DragonHuntReward::closePanel()
{
    destroy();
    // Reading the flag also clears it, so a later visit that did not come from the combination
    // closes without opening that screen.
    if (std::exchange(DragonHuntRewardState.returnToCombine, false))
        main.loadExternalSwfPanel("PetCombination");
}
