// A clan's own paths, apart from its attacks. Those that it shares with the crews are in Groups.cpp.
#include "server/Service.h"
#include "server/common/Battle.h"
#include "server/common/Mail.h"
#include "server/common/Season.h"
#include "server/services/clans/ClanMember.h"
#include "server/services/groups/Rules.h"

namespace server::clansService {
namespace {

using namespace groups;

Group clanOf(Player& player, Call& call)
{
    return Group::of(call, GroupKind::Clan, player);
}

Value done()
{
    return Value::record({{"result", "done"}});
}

Value ownClan(Player& player, Call& call)
{
    const ClanWar war = ClanWar::settled(call);
    // Done before the member's record is read, so the reply shows the state after the
    // cancellation.
    cancelUnenteredBattle(player, ClanMember::battleMode);
    ClanMember member(player, call);
    const Value record = member.clan.recordFor(player)
                             .set("reputation", war.reputation(member.clan))
                             .set("banner", crestOf(call, member.clan.id));
    return Value::record({{"clan", record}, {"char", member.record()}});
}

// Unlike ownClan this doesn't settle the war, since nothing that ClanMember::record adds comes
// from the standings.
Value stamina(Player& player, Call& call)
{
    return Value::record({{"char", ClanMember(player, call).record()}});
}

Value members(Player& player, Call& call)
{
    // Settled before the members are read, so that the villagers among them show the reputation
    // they have won by now.
    const ClanWar war = ClanWar::settled(call);
    const Group clan = clanOf(player, call);
    Value records = Value::list();
    for (Player& member : clan.members())
        records.push(clan.memberRecord(member).set("reputation", war.reputation(clan, member)));
    return Value::record({{"members", records}});
}

Value invite(Player& player, Call& call)
{
    clanOf(player, call).invite(player, call[0]);
    return "ok";
}

Value kick(Player& player, Call& call)
{
    clanOf(player, call).kick(player, call[0]);
    return done();
}

Value promote(Player& player, Call& call)
{
    clanOf(player, call).promoteElder(player, call[0]);
    return done();
}

Value swapMaster(Player& player, Call& call)
{
    Group clan = clanOf(player, call);
    // The elder is the one who takes over, so a clan without one is refused before handOver gets
    // an empty id.
    require(clan.state["elder"].toBool(), "Your clan has no elder.", NotAllowed);
    clan.handOver(player, clan.state["elder"]);
    return done();
}

// The game names a building "clan_" and its field.
Value upgradeBuilding(Player& player, Call& call)
{
    // Takes everything after the first underscore, so "clan_hot_spring" gives "hot_spring".
    // Limited to a single part it would give "hot".
    clanOf(player, call).upgradeBuilding(player, call[0].toString().section(u'_', 1));
    return done();
}

Value enlarge(Player& player, Call& call)
{
    return Value::record({{"max_members", clanOf(player, call).enlarge(player)}});
}

// {announcement}
Value announce(Player& player, Call& call)
{
    clanOf(player, call).announce(player, call.body["announcement"].toString());
    return done();
}

Value boostPrestige(Player& player, Call& call)
{
    ClanMember member(player, call);
    // Refuses while an earlier booster burns. The tokens and seconds below are read after the
    // purchase, so they show the balance left and the full time.
    member.buyBooster();
    return Value::record({{"tokens", player.amountOf("tokens")},
                          {"prestige_boost", member.boosterSeconds()},
                          {"result", "The incense is lit. Your attacks bring more prestige."}});
}

// {season, amount}: the onigiri that a member has been given in this season.
Value giftsOf(Player& member, Call& call)
{
    Value gifts = member.notes("clan_gifts");
    // The count starts anew when it is first asked for in another season, so nothing has to reset
    // it when a season ends. The notes are the stored record, so a caller can write to what this
    // answers.
    if (const int season = Season(call).number; gifts["season"] != season)
        gifts.set("season", season).set("amount", 0);
    return gifts;
}

Value giftLimit(Player& player, Call& call)
{
    const Group clan = clanOf(player, call);
    // giveOnigiri calls this method before it charges, so this refusal guards the giving as well
    // as the asking.
    clan.requireRight(player, Right::Gift);
    Player member = clan.member(call[0]);
    const Value given = giftsOf(member, call)["amount"], most = call.world.rules("clan-war")["gift"]["mostPerSeason"];
    return Value::record(
        {{"info", "Received this season: " + given.toString() + " / " + most.toString()}, {"onigiri", given}});
}

// [member, amount]. They go by post, so that the receiver's game learns of them.
Value giveOnigiri(Player& player, Call& call)
{
    const Value rule = call.world.rules("clan-war")["gift"];
    // giftLimit is called for its checks of right and membership as much as for its figure. With
    // 20 received and 30 to give, the total is 50, and that is what the season's limit is held
    // against. The refusals below all come before the charge.
    const qint64 amount = positiveAmount(call[1]), total = amount + giftLimit(player, call)["onigiri"].toInt64();
    require(player.isPremium(), "Must be Permanent Emblem User!", NotAllowed);
    require(amount % rule["step"].toInt() == 0, "Onigiri come in boxes of " + rule["step"].toString() + ".", BadInput);
    require(total <= rule["mostPerSeason"].toInt64(), "That is more than a member may be given in a season.",
            NotAllowed);
    // In whole tokens: 30 onigiri at 2 each cost 60, and a tax of 5 percent adds 60 * 5 / 100 = 3,
    // so the price is 63. Fractions of a token are dropped, so a tax of 0.5 is 0.
    const qint64 cost = amount * rule["tokensEach"].toInt(), price = cost + cost * rule["taxPercent"].toInt() / 100;
    charge(player, "tokens_" + QString::number(price));

    Group clan = clanOf(player, call);
    Player member = clan.member(call[0]);
    // Stores the sum worked out above, which already contains what was given before; adding it to
    // the old amount would count that twice.
    giftsOf(member, call).set("amount", total);
    const QString food = clan.rules()["refill"]["food"].toString() + u':' + QString::number(amount);
    if (member.isVillager())
        member.grant(food);
    else
        mail::send(call, member.id,
                   {.sender = nameOf(player), .title = "Onigiri", .body = "For the clan's war.", .rewards = food});
    clan.log(QString("%1 gave %2 %3 onigiri.").arg(nameOf(player), nameOf(member), QString::number(amount)));
    // Asked again after the sum was stored, so the text shows the new total.
    return giftLimit(player, call).set("amount", amount).set("price", price);
}

Value winners(Player&, Call& call)
{
    // Settling first puts the winner of a season that has just ended into the list.
    return Value::record({{"histories", ClanWar::settled(call).winners()}});
}

Value rewardsBanner(Call& call)
{
    return Value::record({{"data", Value::record({{"url", call.assetUrl("banners/clan-rewards.png")},
                                                  {"title", "Clan Rewards"},
                                                  {"action", "open:menu"},
                                                  {"menu", "Panels.ClanWarLeaderboard"}})}});
}

// The stars of a path reach the handler as call[0] and call[1] in their order, so giveOnigiri
// finds the member first and the amount second. Two of the paths share one handler, members.
const WebService web("/clan", {{"/player/clan", ownClan},
                               {"/player/stamina", stamina},
                               {"/player/clan-members", members},
                               {"/battle/defenders", members},
                               {"/invite-character/*", invite},
                               {"/member/*/kick", kick},
                               {"/member/*/promote-elder", promote},
                               {"/swap-master", swapMaster},
                               {"/upgrade-building/*", upgradeBuilding},
                               {"/member/increase-max-members", enlarge},
                               {"/announcement/save", announce},
                               {"/player/boost-prestige", boostPrestige},
                               {"/member/*/onigiri/limit", giftLimit},
                               {"/member/*/onigiri/gift/*", giveOnigiri},
                               {"/season-histories", winners}});
const WebService page("/api/clan", {{"/rewards", rewardsBanner}});

} // namespace
} // namespace server::clansService
