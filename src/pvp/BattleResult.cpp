/*
 * Shows how a battle ended and credits the rewards to the local Character, all while the popup is
 * being constructed. The winner's id is compared with that of this side's fighter, and the art
 * chosen by it is kept in outcome, where everything later is written. Both buttons destroy the
 * popup; only then does onDestroy() end the battle, so the constructor can still read names and
 * ids from it.
 */
#include "pvp/BattleResult.h"

#include "Storage/Character.h"
#include "app/kit/Grants.h"
#include "app/kit/RewardSlot.h"
#include "pvp/Hub.h"
#include "pvp/battle/Battle.h"
#include "pvp/battle/CharacterManager.h"
#include "pvp/battle/Fighter.h"
#include "pvp/battle/PvPBattleManager.h"

namespace pvp {
namespace {

// For who watches, the host's.
int ownFighter()
{
    const Battle* battle = PvPBattleManager.getBattle();
    return battle && battle->hub.character ? battle->hub.character->getID() : Character.char_id.toInt();
}

// For who watches, since neither victory nor defeat is theirs. Empty for a fighter.
QString whoHasBeatenWhom(const Value& winner)
{
    const Battle* battle = PvPBattleManager.getBattle();
    if (!battle || !battle->isSpectator)
        return {};
    const Fighter *host = battle->fighter(combat::Team::Enemy), *guest = battle->fighter(combat::Team::Player);
    if (!host || !guest)
        return {};
    const QString names[]{host->character_manager.getName(), guest->character_manager.getName()};
    // The host's id puts names[0] first; any other id names the guest as the winner.
    const bool hasHostWon = winner.toInt() == host->character_manager.getID();
    return names[hasHostWon ? 0 : 1] + " has beaten " + names[hasHostWon ? 1 : 0] + ".";
}

} // namespace

BattleResult::BattleResult(Main& main, const Value& result) : Screen(main, "PvPBattleResult")
{
    // Tested for none first, so that a result without a winner can't count as a victory.
    const bool won = !result["id"].isNone() && result["id"].toInt() == ownFighter();
    outcome = clip[won ? "victoryMC" : "defeatMC"];
    clip[won ? "defeatMC" : "victoryMC"].hide();
    for (const char* button : {"btn_close", "btn_claim"})
        onClick(outcome[button], &BattleResult::destroy);
    if (const QString words = whoHasBeatenWhom(result["id"]) + result["note"].toString(); !words.isEmpty())
        outcome["saysTxt"].setText(words);
    outcome["txt_trophy"].setText(result["trophy"].orElse(0).toString());
    takeRewards(result["rewards"]);
    // Comes after the reward has been added: xp and level from the server are what the player has
    // now, and adding the reward on top of them would count it twice.
    takeExperience(result);
}

void BattleResult::takeRewards(const Value& rewards)
{
    const QStringList further = rewards["etc"].toStringList();
    outcome["amountsMC"].setVisible(rewards.isRecord());
    outcome["nothingMC"].setVisible(further.isEmpty());
    for (const auto& [slot, reward] : layOutSlots(outcome["furtherMC"], "iconMc_", further))
        showReward(icons, slot, reward);
    // The reward slots and the "nothing" text are already set here, so a result without a rewards
    // record skips just the amounts and the crediting.
    if (!rewards.isRecord())
        return;

    outcome["amountsMC.goldMc.txt"].setText(rewards["gold"].toInt64());
    outcome["amountsMC.xpMc.txt"].setText(rewards["xp"].toInt64());
    outcome["amountsMC.txt_coin"].setText(rewards["points"].toInt64());
    Character.addPvpPoints(rewards["points"].toInt());
    Character.addRewards(rewards["etc"]);
    Character.addGold(rewards["gold"].toInt64());
    Character.addXp(rewards["xp"].toInt64());
}

void BattleResult::onDestroy()
{
    PvPBattleManager.endBattle();
}

} // namespace pvp
