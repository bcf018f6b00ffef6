// The set of skills, its presets, and the two academies. The numbers are in world/rules/skills.json.
#include "server/Developer.h"
#include "server/Service.h"
#include "server/common/SkillSets.h"

namespace server::skillsService {
namespace {

// ---- The set and its presets

QStringList checkedSet(const Player& player, Call& call, const Value& text)
{
    // Without the option an empty text would become a set with one nameless skill. This way it is
    // an empty set.
    const QStringList set = text.toString().split(u',', Qt::SkipEmptyParts);
    // The set in use goes along for comparison. Both callers store the result only after this
    // check.
    checkSkillSet(call, player, set, player.state["equipped_skills"]);
    return set;
}

// [.., ids joined by ","]
Value equipSkillSet(Player& player, Call& call)
{
    player.state.set("equipped_skills", checkedSet(player, call, call[2]));
    return success();
}

Value getSkillSets(Player& player, Call&)
{
    Value presets = Value::list();
    // Skills that the player no longer owns are left out of the answer. The stored preset isn't
    // touched.
    for (const auto& [id, set] : skillPresetsOf(player).fields())
        presets.push(
            Value::record({{"id", id.toInt()}, {"skills", stillOwned(player, set.toStringList()).join(u',')}}));
    return success({{"skillsets", presets}});
}

// A new preset holds the set that is in use.
Value createSkillSet(Player& player, Call& call)
{
    const Value rules = call.world.rules("skills")["presets"];
    const int held = skillPresetsOf(player).size();
    require(held < rules["most"].toInt(), "You have all the presets there are.");
    // With two free presets, the first to cost tokens is the third, when two are already held.
    if (held >= rules["freeOfCharge"].toInt())
        player.pay("tokens_" + QString::number(forAccountOf(player, rules["tokens"])));
    // Ids run from 1 without gaps, so the count plus one is unused; deleting presets would break
    // this. The copy keeps the preset apart from later changes to the set in use.
    skillPresetsOf(player).set(QString::number(held + 1), player.state["equipped_skills"].copy());
    return getSkillSets(player, call);
}

// [.., preset, ids joined by ","]; what is saved is also equipped.
Value saveSkillSet(Player& player, Call& call)
{
    // Storing under an unknown id would create a preset, past the limit and without payment.
    require(skillPresetsOf(player).has(call[2].toString()), "You have no such preset.");
    // One check covers both uses, so nothing is saved that couldn't also be equipped.
    const QStringList set = checkedSet(player, call, call[3]);
    skillPresetsOf(player).set(call[2].toString(), set);
    player.state.set("equipped_skills", set);
    return getSkillSets(player, call);
}

// ---- The academies

// The game has its own words for these.
enum Status { Owned = 2, TooDear, WrongElement, LevelTooLow, PremiumOnly, NotTaught = 8 };

bool isTaught(Call& call, const QString& id)
{
    // The catalogue is split into shelves, and it is enough for one of them to hold the skill.
    return std::ranges::any_of(call.world.table("gamedata")["academy"]["data"].fields(),
                               [&](const Value::Field& shelf) { return shelf.value.contains(id); });
}

// The first skill of a new element takes a free place for it. The types up to 5 are elements.
void takeUpElement(Player& player, Call& call, int type)
{
    constexpr int lastElement = 5;
    // Works on a copy and writes it back at the end, so a refusal leaves the player's elements as
    // they were.
    std::vector<Value> elements(player.state["elements"].begin(), player.state["elements"].end());
    if (type > lastElement || player.state["elements"].contains(type))
        return;
    // A 0 is a free place and the first one is used: 3, 0, 0 becomes 3, 5, 0 for a skill of type
    // 5. The limit must not exceed the number of places, because the search below counts on
    // finding a 0.
    const auto taken = std::ranges::count_if(elements, [](const Value& element) { return element.toInt() != 0; });
    require(taken < forAccountOf(player, call.world.rules("skills")["elements"]),
            "You have no room for another element.", WrongElement);
    *std::ranges::find(elements, 0, &Value::toInt) = type;
    player.state.set("elements", Value::list(elements));
}

Value withElements(Value data, const Player& player)
{
    // The game counts the places from 1, so index 0 goes out as character_element_1.
    for (int place = 0; place < 3; ++place)
        data.set("character_element_" + QString::number(place + 1), player.state["elements"][place].toInt());
    return data;
}

// [session key, character id, skill]
Value buySkill(Player& player, Call& call)
{
    const QString id = call[2].toString();
    const Value skill = call.world.table("skills")[id];
    // The game shows its own words for each status, so the order of these checks decides which
    // reason a player sees when several apply.
    require(isTaught(call, id), "The academy doesn't teach that.", NotTaught);
    require(!ownsItOrAHigherRank(player, call, id), "You know that already.", Owned);
    require(player.isPremium() || !skill["premium"].toBool(), "That is taught to emblem holders only.", PremiumOnly);
    // Does nothing for a type that isn't an element or that the player has already.
    takeUpElement(player, call, skill["type"].toInt());
    require(player.level() >= skill["level"].toInt(), "Your level is too low for that.", LevelTooLow);

    // A gold price above 0 decides for gold. Everything else is paid in tokens, also a skill whose
    // gold price is missing.
    const QString currency = skill["price_gold"].toInt() > 0 ? "gold" : "tokens";
    const Value price = skill["price_" + currency];
    // Asked before paying so that the answer can carry TooDear, which the game knows how to show.
    require(player.amountOf(currency) >= price.toInt64(), "You can't pay for that.", TooDear);
    player.pay(currency + u'_' + price.toString());
    player.grant(id);

    // Read after the payment, so these are the new balances. Gold goes out as text and tokens as a
    // number.
    Value data = Value::record(
        {{"character_gold", QString::number(player.amountOf("gold"))}, {"account_tokens", player.amountOf("tokens")}});
    return success({{"data", withElements(data, player)}});
}

// [.., skill]; out of the library's book, for nothing.
Value learnSkill(Player& player, Call& call)
{
    requireDeveloper(player);
    const QString id = call[2].toString();
    const Value skill = call.world.table("skills")[id];
    // The academy's shelves aren't asked here: any skill that belongs in a set can be learned.
    require(belongsInSet(skill), "That can't be learned from a book.");
    require(!ownsItOrAHigherRank(player, call, id), "You already own this skill.", Owned);
    takeUpElement(player, call, skill["type"].toInt());
    require(player.level() >= skill["level"].toInt(), "Your level is too low for that.", LevelTooLow);
    player.grant(id);
    // The elements are sent along because the skill may just have taken a free place.
    return success({{"result", "You have learned " + skill["name"].toString() + "."},
                    {"data", withElements(Value::record(), player)}});
}

// [.., the next rank]
Value upgradeSkill(Player& player, Call& call)
{
    const QString id = call[2].toString();
    const Value skill = call.world.table("skills")[id];
    // Each higher rank names the skill that it follows. A skill of the first rank names none and
    // can't be reached by this call.
    const QString before = skill["follows"].toString(), name = skill["name"].toString();
    require(!before.isEmpty(), "No skill can be raised to that.");
    // Has to precede the next check. Raising a skill takes the lower rank away, so its owner would
    // otherwise be told to learn that one first.
    require(!ownsItOrAHigherRank(player, call, id), "You know " + name + " already.");
    require(player.amountOf(before) > 0, "Learn " + call.world.table("skills")[before]["name"].toString() + " first.");
    require(player.level() >= skill["level"].toInt(), name + " needs level " + skill["level"].toString() + ".");
    player.pay("tokens_" + skill["price_tokens"].toString());
    // The new rank takes the place of the old one, so the player never holds both from this call.
    replaceSkill(player, before, id);

    // Read after the replacement, which may have changed the equipped set. The game gets the same
    // text under both keys.
    const QString set = player.state["equipped_skills"].toString();
    return success({{"result", "You have learned " + name + "."},
                    {"account_tokens", player.amountOf("tokens")},
                    {"character_skills", set},
                    {"character_set_skills", set}});
}

// Only buySkill is marked keyFirst, as its arguments begin with the session key.
const Service service("CharacterService", {{"equipSkillSet", equipSkillSet},
                                           {"getSkillSets", getSkillSets},
                                           {"createSkillSet", createSkillSet},
                                           {"saveSkillSet", saveSkillSet},
                                           {"learnSkill", learnSkill},
                                           {"buySkill", buySkill, keyFirst}});
const Service advanced("AdvanceAcademy", {{"upgradeSkill", upgradeSkill}});

} // namespace
} // namespace server::skillsService
