// The paths that are the same below /clan and /crew. Only some replies differ.
#include "server/Reward.h"
#include "server/Service.h"
#include "server/common/Mail.h"
#include "server/services/clans/ClanWar.h"
#include "server/services/groups/Rules.h"

namespace server::groupsService {
namespace {

using namespace groups;

// Answers the same paths for clans and for crews, with `kind` settled at compile time. Most
// handlers find their group anew, by an id in the path or by the player who calls, and hand the
// work to Group, which refuses what isn't allowed; what remains here is the shape of the reply.
// Publishing an announcement and the two stamina paths are worked out here instead, on the group's
// state, its rules and the player's notes.
template <GroupKind kind>
struct Paths {
    static constexpr bool isClan = kind == GroupKind::Clan;

    // Clans get a bare string and crews a record, to which a handler can still add fields, as
    // `refillStamina` does with `data`.
    static Value ok() { return isClan ? "ok" : Value::record({{"status", "ok"}}); }
    static Value result(const QString& text) { return Value::record({{"result", text}}); }

    // A list of clans also has their reputation.
    static Value listed(Call& call, const std::vector<Group>& groups)
    {
        // Settled once, ahead of the loop, so that every entry in one reply comes from the same
        // state of the war. For crews it stays empty, and the plain entry is used.
        const std::optional<ClanWar> war = isClan ? std::optional(ClanWar::settled(call)) : std::nullopt;
        Value entries = Value::list();
        for (const Group& group : groups)
            entries.push(war ? war->entry(group) : group.entry());
        return Value::record({{wordFor(kind) + u's', entries}});
    }

    // {name}
    static Value create(Player& player, Call& call)
    {
        Group::found(call, kind, player, call.body["name"].toString());
        return ok();
    }

    // {name}
    static Value rename(Player& player, Call& call)
    {
        Group::of(call, kind, player).rename(player, call.body["name"].toString());
        // A crew's renaming is answered with null, not with the usual record.
        return isClan ? ok() : nullptr;
    }

    static Value available(Player&, Call& call)
    {
        std::vector<Group> open = Group::all(call, kind);
        // A group with as many members as `max_members` drops out: 20 of 20 is left out, 19 of 20
        // stays. `search` doesn't filter, so a full group can still be looked up by its id.
        std::erase_if(open, std::mem_fn(&Group::isFull));
        return listed(call, open);
    }

    static Value search(Player&, Call& call)
    {
        const std::optional<Group> group = Group::find(call, kind, call[0]);
        // An id that fits no group isn't refused: the reply has null where the list would be.
        return group ? listed(call, {*group}) : Value::record({{wordFor(kind) + u's', nullptr}});
    }

    static Value apply(Player& player, Call& call)
    {
        Group group = Group::byId(call, kind, call[0]);
        // `apply` answers true only where the player was admitted on the spot; otherwise the
        // request waits for somebody's decision.
        const Value told = result(group.apply(player) ? group.name() + " has accepted you. Come in from the village."
                                                      : "Your request has been sent to " + group.name() + ".");
        return isClan ? told : Value::record({{"data", told}});
    }

    static Value requests(Player& player, Call& call)
    {
        Group group = Group::of(call, kind, player);
        // Checked before `applicantsFor`, which doesn't check it and does more than read: it adds
        // villagers to the requests and notes for this reader whom they have seen.
        group.requireRight(player, Right::Accept);
        Value records = Value::list();
        for (const Player& applicant : group.applicantsFor(player)) {
            const Value elements = applicant.state["elements"];
            records.push(Value::record({{"char_id", applicant.id},
                                        {"name", nameOf(applicant)},
                                        {"level", applicant.level()},
                                        {"emblem", int(applicant.isPremium())},
                                        {"element_1", elements[0].toInt()},
                                        {"element_2", elements[1].toInt()},
                                        {"element_3", elements[2].toInt()}}));
        }
        return Value::record({{"requests", records}, {"total", records.size()}});
    }

    static Value accept(Player& player, Call& call)
    {
        Group::of(call, kind, player).accept(player, call[0]);
        return result("accepted");
    }

    static Value reject(Player& player, Call& call)
    {
        Group::of(call, kind, player).reject(player, call[0]);
        return result("rejected");
    }

    static Value rejectAll(Player& player, Call& call)
    {
        // No id is passed: Group works from the list that `requests` noted for this player, so
        // whoever asked after that stays open.
        Group::of(call, kind, player).rejectAll(player);
        return result("rejected");
    }

    static Value quit(Player& player, Call& call)
    {
        Group::of(call, kind, player).quit(player);
        return result("left");
    }

    static Value donate(Player& player, Call& call, const QString& currency)
    {
        Group::of(call, kind, player).donate(player, currency, call[0]);
        // Read after the donation, so these are the player's own remaining gold and tokens, not
        // the treasury's.
        return Value::record({{"g", player.amountOf("gold")}, {"t", player.amountOf("tokens")}});
    }
    // The paths name the currency, while a handler takes only player and call; these two fill it
    // in.
    static Value donateGold(Player& player, Call& call) { return donate(player, call, "gold"); }
    static Value donateTokens(Player& player, Call& call) { return donate(player, call, "tokens"); }

    static Value history(Player& player, Call& call)
    {
        return Value::record({{"histories", Group::of(call, kind, player).history()}});
    }

    // The saved announcement goes by post to all the other members, once to each.
    static Value publish(Player& player, Call& call)
    {
        Group group = Group::of(call, kind, player);
        group.requireRight(player, Right::Announce);
        const QString text = group.state["announcement"].toString();
        require(!text.trimmed().isEmpty(), "Save an announcement first.", BadInput);
        // `published` is the text that `readers` belongs to. Another text starts with no readers,
        // while the same text goes on with the old list and so reaches only those who have joined
        // since.
        if (group.state["published"] != text)
            group.state.set("published", text).set("readers", Value::list());
        Value readers = group.state["readers"].orElse(Value::list());
        // Tells afterwards whether anybody was added. With 4 readers and one newcomer the list
        // grows to 5 and the call succeeds; called again, it stays at 5 and is refused as
        // published already. If it was 0 and stays 0, the player is alone.
        const int before = readers.size();
        for (const Player& member : group.members()) {
            if (member.id == player.id || readers.contains(member.id))
                continue;
            // Villagers count as readers though no letter is sent to them, so publishing succeeds
            // once even where all the others are villagers.
            readers.push(member.id);
            if (!member.isVillager())
                mail::send(call, member.id, {.sender = nameOf(player), .title = "From " + group.name(), .body = text});
        }
        group.state.set("readers", readers);
        require(readers.size() > before,
                before ? "This announcement has been published already." : "Nobody else is here to read it yet.",
                NotAllowed);
        return ok();
    }

    static Value raiseStamina(Player& player, Call& call)
    {
        const Group group = Group::of(call, kind, player);
        const Value rule = group.rules()["stamina"];
        const int most = group.stamina(player).most, step = rule["step"].toInt();
        // Compared before anything is charged, so a player who is at the limit pays nothing.
        require(most < rule["most"].toInt(), "Your stamina is as high as it can be.", NotAllowed);
        charge(player, rule["stepPrice"]);
        group.stamina(player).add(step);
        // Noted under "clan" or "crew", so what is bought for one leaves the other's maximum as it
        // was.
        player.notes("max_stamina").set(group.word(), most + step);
        return ok();
    }

    // For a roll, or else for tokens. The clan's screen books a price for every "ok", so it is refused when full.
    static Value refillStamina(Player& player, Call& call)
    {
        enum CurrencyType { Nothing, Tokens, Roll };
        const Group group = Group::of(call, kind, player);
        const Value rule = group.rules()["refill"];
        // How much was really restored decides the rest: with 0 a clan member is refused, and a
        // crew member gets a normal reply without being charged.
        const int restored = group.stamina(player).restore(rule["amount"].toInt());
        require(restored > 0 || !isClan, "Your stamina is full.", NotAllowed);

        const bool hasRoll = player.amountOf(rule["food"].toString()) > 0;
        // A roll goes before tokens whenever the player has one. The same text is charged and then
        // read as the cost, so the reply names what was taken.
        const QString price = rule[hasRoll ? "food" : "price"].toString();
        if (restored > 0)
            charge(player, price);
        const Reward cost = Reward::read(price);
        // For a crew member who was full this gives currency_type 0, currency_used 0 and
        // restored_stamina 0. Otherwise the type is 2 for a roll and 1 for tokens; the enum's
        // order is what the client receives, so it mustn't be rearranged.
        const Value paid = Value::record({{"currency_type", int(!restored ? Nothing
                                                                : hasRoll ? Roll
                                                                          : Tokens)},
                                          {"currency_used", restored ? cost.amount : 0},
                                          {"currency_remaining", player.amountOf(cost.id)},
                                          {"restored_stamina", restored}});
        return isClan ? ok() : ok().set("data", paid);
    }

    // Each `*` stands for one piece of the path, which the handlers read as `call[0]`.
    const WebService web{u'/' + wordFor(kind),
                         {{"/create", create},
                          {"/rename", rename},
                          {"/request/available", available},
                          {"/request/available/*", search},
                          {"/player/request/*", apply},
                          {"/request/all", requests},
                          {"/request/*/accept", accept},
                          {"/request/*/reject", reject},
                          {"/request/all/reject", rejectAll},
                          {"/player/quit", quit},
                          {"/player/donate/*/golds", donateGold},
                          {"/player/donate/*/tokens", donateTokens},
                          {"/history", history},
                          {"/announcement/publish", publish},
                          {"/player/stamina/upgrade-max", raiseStamina},
                          {"/player/stamina/refill", refillStamina}}};
};

// Building these two objects is what creates the handlers and their tables for /clan and /crew.
// Another kind of group would need an object of its own.
const Paths<GroupKind::Clan> clanPaths;
const Paths<GroupKind::Crew> crewPaths;

} // namespace
} // namespace server::groupsService
