/*
 * Books what an attack costs and brings a clan member. Callers spend stamina first and then pass
 * the worth of the attack to win, which turns it into reputation for clan and member and prestige
 * for the player. win also raises today's count of attacks, from which rewardPercent takes the
 * share paid for the next one.
 */
#include "server/services/clans/ClanMember.h"

#include "server/common/Marks.h"
#include "server/services/daily/Attendance.h"
#include "server/services/groups/Rules.h"

namespace server {

ClanMember::ClanMember(Player& player, Call& call)
    : clan(Group::of(call, GroupKind::Clan, player)), player(player), call(call), rules(call.world.rules("clan-war"))
{
}

Value ClanMember::record()
{
    const Value most = rules["battleLoad"]["most"];
    return clan.memberRecord(player)
        .set("prestige", player.amountOf("prestige"))
        .set("prestige_boost", boosterSeconds())
        .set("battle_load", std::min(player.today()["clan_attacks"].toInt(), most.toInt()))
        .set("battle_load_max", most)
        .set("battle_load_reward", rewardPercent());
}

// The last step reached counts, so the steps have to run from low load to high. With steps at 10
// and 20, 25 attacks reach both and take the percent of the second; below 10 it stays 100.
int ClanMember::rewardPercent()
{
    int percent = 100;
    for (const Value& step : rules["battleLoad"]["steps"])
        if (player.today()["clan_attacks"].toInt() >= step["load"].toInt())
            percent = step["percent"].toInt();
    return percent;
}

qint64 ClanMember::boosterSeconds()
{
    return secondsUntil(call, player.notes("clan_booster"), "until", rules["booster"]["seconds"].toInt64());
}

void ClanMember::buyBooster()
{
    require(boosterSeconds() == 0, "Your prestige booster is still burning.", groups::NotAllowed);
    charge(player, rules["booster"]["price"]);
    player.notes("clan_booster").set("until", call.now.toSecsSinceEpoch() + rules["booster"]["seconds"].toInt64());
}

SpentEnergy ClanMember::spendStamina()
{
    attend(player, call);
    return clan.stamina(player).spend(rules["stamina"].toInt(), "Out of stamina!", groups::NotAllowed);
}

Value ClanMember::win(ClanWar& war, double worth)
{
    // The percent is read before this attack is counted. A worth of 12.5 at 50 percent is 6.25, so
    // 6, and a gain that rounds to 0 is lifted to 1.
    const int gain = std::max(1, qRound(worth * rewardPercent() / 100));
    const int boost = boosterSeconds() > 0 ? rules["booster"]["factor"].toInt() : 1;
    const int prestige = gain * rules["prestigePerPoint"].toInt() * boost;
    war.score(clan, player, gain);
    player.grant("prestige_" + QString::number(prestige));
    player.today().set("clan_attacks", player.today()["clan_attacks"].toInt() + 1);
    return Value::record({{"gain", gain},
                          {"prestige", prestige},
                          {"reputation", war.reputation(clan)},
                          {"stamina", clan.stamina(player).amount()}});
}

} // namespace server
