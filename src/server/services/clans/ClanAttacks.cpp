// Attacks on other clans: a quick one is decided by strength, a manual one is a battle against real members.
#include "platform/data/Integrity.h"
#include "server/Service.h"
#include "server/common/Battle.h"
#include "server/services/clans/ClanMember.h"
#include "server/services/groups/Rules.h"

namespace server::clanAttacksService {
namespace {

using namespace groups;

constexpr int quickCodeLength = 24;

Value opponents(Player&, Call& call)
{
    const ClanWar war = ClanWar::settled(call);
    Value entries = Value::list();
    for (const Group& clan : war.standings())
        if (entries.size() < war.rules["listed"].toInt())
            entries.push(war.entry(clan));
    return Value::record({{"clans", entries}});
}

Value searchOpponent(Player&, Call& call)
{
    const ClanWar war = ClanWar::settled(call);
    const std::optional<Group> clan = Group::find(call, GroupKind::Clan, call[0]);
    return Value::record({{"clans", clan ? Value::list({war.entry(*clan)}) : nullptr}});
}

// An attack on the clan that the path names, met by those of its members who are nearest to the attacker's level.
struct Attack {
    Attack(Player& player, Call& call, int mostDefenders)
        : war(ClanWar::settled(call)), member(player, call), target(Group::byId(call, GroupKind::Clan, call[0]))
    {
        require(target.id != member.clan.id, "You can not attack own clan!", NotAllowed);
        std::vector<std::pair<int, int>> levelsAndIds;
        for (const Player& defender : target.members())
            levelsAndIds.emplace_back(defender.level(), defender.id);
        // Sorted by distance from the attacker's level, where ties keep the order of members().
        // For an attacker of level 20, members of 15, 22 and 30 are 5, 2 and 10 away, so the one
        // of 22 comes first. A clan smaller than mostDefenders sends everybody.
        std::ranges::stable_sort(levelsAndIds, {}, [&](auto each) { return std::abs(each.first - player.level()); });
        levelsAndIds.resize(std::min<size_t>(levelsAndIds.size(), mostDefenders));
        for (const auto& [level, id] : levelsAndIds) {
            defenders.push(id);
            // These parts add up to the average level: 22 and 15 give 11 + 7.5 = 18.5. Without the
            // cast the division would drop the halves.
            defendersLevel += double(level) / levelsAndIds.size();
        }
    }

    double strength(const Group& clan, double level) const
    {
        const Value levels = clan.state["buildings"];
        const int built = levels["hot_spring"].toInt() + levels["temple"].toInt() + levels["training_hall"].toInt();
        return level * (1 + built * war.rules["strengthPerLevel"].toNumber());
    }

    // Stamina goes first, so that a refusal for want of it leaves the score untouched, and the
    // `stamina` that win reports is already the reduced amount.
    Value winWithoutBattle(double part)
    {
        member.spendStamina();
        return member.win(war, war.worthOf(defendersLevel) * part)
            .set("opponent_name", target.name())
            .set("opponent_reputation", war.reputation(target));
    }

    ClanWar war;
    ClanMember member;
    const Group target;
    Value defenders = Value::list();
    double defendersLevel = 0;
};

// [clan] {code}. The same code again is the same attack.
Value quickAttack(Player& player, Call& call)
{
    const QString code = call.body["code"].toString();
    requireIntact(code.size() == quickCodeLength);
    // This is the stored note itself, so what is set on it below is there for the next request. It
    // holds the latest code alone, and a repeat of that code gets the kept reply without new
    // stamina or score.
    Value last = player.notes("clan_quick_attack");
    if (last["code"] != code) {
        Attack attack(player, call, 1);
        const double odds =
            attack.strength(attack.member.clan, player.level()) / attack.strength(attack.target, attack.defendersLevel);
        // Strengths of 30 to 40 bring 0.75 of the worth; 60 to 40 would be 1.5 and is cut to 1. A
        // much weaker clan still gets leastPart, which must not exceed 1 for std::clamp.
        last.set("code", code)
            .set("reply", attack.winWithoutBattle(std::clamp(odds, attack.war.rules["leastPart"].toNumber(), 1.0)));
    }
    return last["reply"];
}

void checkRecruits(const Player& player, const Attack& attack, const Value& recruits)
{
    // The attacker is in the set from the start, so a recruit named twice, or the attacker named
    // as one, leaves it smaller than the list plus 1. Recruits 7 and 7 make a team of 2 where 3
    // are expected.
    QSet<int> team{player.id};
    for (const Value& id : recruits)
        team << attack.member.clan.member(id).id;
    require(team.size() == recruits.size() + 1 && recruits.size() <= attack.war.rules["mostRecruits"].toInt(),
            "Take at most " + attack.war.rules["mostRecruits"].toString() + " other members along.", BadInput);
}

// [clan] {recruits}
Value startManualAttack(Player& player, Call& call)
{
    cancelUnenteredBattle(player, ClanMember::battleMode);
    Attack attack(player, call, call.world.rules("clan-war")["defenders"].toInt());
    checkRecruits(player, attack, call.body["recruits"]);
    // An attacker this far above the defenders' average gets the full worth without a battle,
    // though stamina is still spent. With a limit of 20, level 40 against 18.5 is 21.5 ahead and
    // wins at once.
    if (player.level() - attack.defendersLevel >= attack.war.rules["surrenderLevels"].toInt()) {
        Value result = attack.winWithoutBattle(1);
        return result.set("finished", true).set("clan_win_total_rep", result["reputation"]);
    }
    // The worth is fixed here and kept in the battle's terms, so a change among the defenders
    // before the finish doesn't alter it. The name is kept too, for a clan that is gone by then.
    const double worth = attack.war.worthOf(attack.defendersLevel) * attack.war.rules["battleFactor"].toNumber();
    const Value terms = Value::record({{"clan", attack.target.id}, {"name", attack.target.name()}, {"worth", worth}});
    const QString code = openBattle(
        player, call, {.mode = ClanMember::battleMode, .terms = terms, .energy = attack.member.spendStamina()});
    return Value::record({{"battle_id", code}, {"enemies", attack.defenders}});
}

// {id, stats, code, hash, turns, dmg, tsig}. The other clan may have been disbanded meanwhile.
Value finishManualAttack(Player& player, Call& call)
{
    const Value body = call.body;
    requireIntact(body["tsig"] == integrityValue({body["id"], body["code"], body["turns"], body["dmg"]}));
    const BattleFinish finish{ClanMember::battleMode, body["code"], body["hash"], body["stats"]};
    return settleBattle(player, finish, [&](const Value& battle) {
        // Settled anew, since a season may have ended during the battle: the points go to the
        // season running at the finish, and battle load and booster are those of that moment too.
        ClanWar war = ClanWar::settled(call);
        const Value terms = battle["terms"];
        const std::optional<Group> target = Group::find(call, GroupKind::Clan, terms["clan"]);
        return ClanMember(player, call)
            .win(war, terms["worth"].toNumber())
            .set("opponent_name", terms["name"])
            .set("opponent_reputation", target ? war.reputation(*target) : 0);
    });
}

const WebService web("/clan/battle", {{"/opponents", opponents},
                                      {"/opponents/*", searchOpponent},
                                      {"/quick/*", quickAttack},
                                      {"/manual/start/*", startManualAttack},
                                      {"/manual/finish", finishManualAttack}});

} // namespace
} // namespace server::clanAttacksService
