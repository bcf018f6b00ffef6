// How a character that the computer plays chooses its command.
#include "legacy/client/base/SkillLevel.h"
#include "legacy/client/battle/Battle.h"
#include "legacy/client/data/BattleData.h"
#include "legacy/client/data/BloodlineData.h"
#include "legacy/client/data/SenjutsuData.h"
#include "legacy/client/data/SkillData.h"
#include "legacy/client/objects/AICharacter.h"
#include "legacy/client/shell/Party.h"
#include "legacy/client/shell/State.h"
#include "legacy/utils/NumberUtil.h"

namespace legacy {

// The first way that it takes is its command. If that is refused then, it passes: its last action is over.
void AICharacter::aiAction()
{
    // Set beforehand because the ways don't look at what setPlayerCommand answers: they report
    // true even for a refused command, and then this one stands.
    setCommand("pass");
    using Way = bool (AICharacter::*)();
    constexpr Way ways[] = {
        &AICharacter::attackBound,  &AICharacter::passSealed, &AICharacter::useBloodline, &AICharacter::useSecret,
        &AICharacter::useSageSkill, &AICharacter::useSkill,   &AICharacter::charge,
    };
    // The search stops at the first way that answers true, so the order of the table is the order
    // of preference: bonds and seals before any skill, charging last. The plain attack is for when
    // all have declined.
    if (std::ranges::none_of(ways, [this](Way way) { return (this->*way)(); }))
        setPlayerCommand("weapon_attack");
}

// ---- What it can't help

bool AICharacter::attackBound()
{
    // One of these is enough. As this way comes first, a bound character attacks even if it is
    // sealed as well.
    constexpr const char* bonds[] = {BattleData::EFFECT_BUNDLE, BattleData::SKILL_377,
                                     BattleData::EFFECT_MERIDIANS_SEAL, BattleData::EFFECT_ECSTATIC_SOUND};
    const bool isBound = std::ranges::any_of(bonds, [this](const char* bond) { return isBattleDebuffActive(bond); });
    if (isBound)
        setPlayerCommand("weapon_attack");
    return isBound;
}

bool AICharacter::passSealed()
{
    // One of the two is kept as a debuff and the other as a buff, so each needs its own query.
    const bool isSealed = isBattleDebuffActive(BloodlineData::EFFECT_MERIDIAN_BLOCK) ||
                          isBattleBuffActive(BloodlineData::EFFECT_SKIP_DEAD_CLEAR_DEBUFF);
    if (isSealed)
        setPlayerCommand("pass");
    return isSealed;
}

// ---- Skills of all kinds. Of each it draws as many as it has, also the same one again, and takes the first that it
// can pay for and feels like.

static int drawFrom(const Value& list)
{
    // The result is used as an index at once. The callers' loops don't run for an empty list, so
    // there is something to draw from.
    return int(NumberUtil::randomNumber(0, list.size()));
}

bool AICharacter::isWilling(const QString& skillId, unsigned pool, double cost) const
{
    // A fresh draw for each try, so a usable skill may still be turned down. If the numbers are
    // spread evenly from 0 to 1, three usable draws in a row are all declined one time in eight.
    const bool wants = NumberUtil::getRandom() > 0.5;
    return wants && !isBattleSkillCooldown(skillId) && pool >= cost;
}

// Of these skills one waits for another to take effect, and one is never used.
bool AICharacter::useBloodline()
{
    const auto isTimely = [this](const QString& number) {
        return number == "1010" ? isBattleBuffActive(BloodlineData::EFFECT_EXTREME + QString(".skill1009"))
                                : number != "1022";
    };
    // With noBloodline set the list isn't even looked at, and the choice passes on to useSecret.
    return !noBloodline && useTalent(getBloodlineListArr(), isTimely);
}

bool AICharacter::useSecret()
{
    return useTalent(getSecretListArr(), [](const QString&) { return true; });
}

// Serves bloodline and secret skills alike, as both are looked up in the same tables. The learned
// entry gives the number and level, the table the rest; isTimely can hold back a skill that is
// otherwise affordable.
bool AICharacter::useTalent(const Value& learned, const std::function<bool(const QString& number)>& isTimely)
{
    const GameTables& tables = the<GameTables>();
    for (int tries = learned.size(); tries > 0; --tries) {
        const int place = drawFrom(learned);
        const QString number = learned[place]["skill_id"].toString();
        const Value skill = tables.BLOODLINE_SKILL_DATA["bloodline_skill" + number];
        const Value level = SkillLevel::of(skill, learned[place]["level"]);
        // The cost grows with the character: the table holds a percentage of its level, not an
        // amount.
        const int cost = shareOfLevel(level["skill_cp"]);
        if (!isWilling(skill["skill_id"].toString(), cp(), cost) || !isTimely(number))
            continue;
        Value record = talentRecord(skill, level);
        record.set("cp", cost);
        record.set("bloodline_id", skill["bloodline_id"]);
        record.set("bloodline_type", tables.BLOODLINE_DATA["bloodline" + skill["bloodline_id"].toString()]["type"]);
        // The place is the one in the learned list as it was passed in, so that list must not be
        // filtered or reordered on the way here.
        setPlayerCommand("bloodline", place, record);
        return true;
    }
    return false;
}

bool AICharacter::useSageSkill()
{
    // Learned skills count only if they are equipped, too. The draw and the place given to the
    // command refer to this shorter list, not to the learned one.
    Value equipped = Value::list();
    for (const Value& learned : getSenjutsuListArr())
        if (getData(DBCharacterData::SENJUTSU).contains("senjutsu_skill" + learned["skill_id"].toString()))
            equipped.push(learned);

    for (int tries = equipped.size(); tries > 0; --tries) {
        const int place = drawFrom(equipped);
        const QString number = equipped[place]["skill_id"].toString();
        const Value skill = the<GameTables>().SENJUTSU_SKILL_DATA["senjutsu_skill" + number];
        const Value level = SkillLevel::firstOf(skill, equipped[place]["level"]);
        // In sennin mode everything is free, also number 3000, as that case is tested first.
        // Otherwise 3000 costs the whole maximum, so it needs a full pool; the others have a fixed
        // price that doesn't depend on the character's level.
        const int cost = isBattleBuffActive(SenjutsuData::EFFECT_SENNIN_MODE) ? 0
                         : number == "3000"                                   ? int(maxSP())
                                                                              : level["skill_sp"].toInt();
        if (!isWilling(skill["skill_id"].toString(), sp(), cost))
            continue;
        Value record = talentRecord(skill, level);
        record.set("sp", cost);
        record.set("senjutsu_id", skill["senjutsu_id"]);
        setPlayerCommand("senjutsu", place, record);
        return true;
    }
    return false;
}

// As the buttons of the command bar have it.
Value AICharacter::talentRecord(const Value& skill, const Value& level) const
{
    const QString id = skill["skill_id"].toString();
    // The id is kept in two forms: "skill12" stays as the id and gives "12" as the dbid. The
    // damage is already worked out for this character's level, while the effect is the table's
    // whole entry for the skill's level. The caller adds the cost and the family of the skill.
    Value record = Value::record({{"id", id},
                                  {"dbid", QString(id).remove("skill")},
                                  {"swfName", skill["swf_name"]},
                                  {"posType", skill["postype"]},
                                  {"gold", 0},
                                  {"crystal", 0},
                                  {"train_time", 0},
                                  {"damage", shareOfLevel(level["skill_damage"])},
                                  {"effect", level},
                                  {"level", level["skill_level"]}});
    for (const char* field : {"name", "rarity", "description", "cooldown", "tooltip", "type", "premium", "vendor"})
        record.set(field, skill[field]);
    return record;
}

int AICharacter::shareOfLevel(const Value& percent) const
{
    // Fractions are cut off: 150 percent at level 40 gives 60, but 50 percent at level 7 gives 3.
    return int(getLevel() * percent.toNumber() / 100);
}

bool AICharacter::useSkill()
{
    const Value equipped = getSkillListArr();
    for (int tries = equipped.size(); tries > 0; --tries) {
        const int place = drawFrom(equipped);
        const Value skill = the<GameTables>().SKILL_DATA[equipped[place].toString()];
        const QString effect = skill["effect"]["type"].toString();
        // A healing skill waits until at most 80 percent is left: of 1000 HP, 801 is too early and
        // 800 is not.
        const bool healsTooEarly = effect == SkillData::EFFECT_TYPE_HEAL && hp() > 0.8 * maxHP();
        if (!isWilling(equipped[place].toString(), cp(), skill["cp"].toNumber()) || healsTooEarly)
            continue;
        // Healing a teammate needs a target, which must be set before the command is given. If
        // nobody is hurt the next draw is tried. This branch doesn't ask about the background.
        if (effect == BattleData::EFFECT_HEAL_MEMBER) {
            const FighterPtr hurt = hurtTeammate();
            if (!hurt)
                continue;
            the<Battle>().setDefender(hurt);
        } else if (isForbiddenHere(skill)) {
            // Ends the whole search, not just this draw, so charging or a plain attack follows.
            return false;
        }
        setPlayerCommand("skill", place);
        return true;
    }
    return false;
}

// By the battle's background.
bool AICharacter::isForbiddenHere(const Value& skill) const
{
    const QString stage = the<Battle>().getBattleBackground().name(), type = skill["type"].toString();
    // The first two look for the kind within the skill's type; the third looks the type up among
    // all the ninjutsu types.
    return (stage == "noTaijutsu" && type.contains(SkillData::TYPE_TAIJUTSU)) ||
           (stage == "noGenjutsu" && type.contains(SkillData::TYPE_GENJUTSU)) ||
           (stage == "noNinjutsu" && SkillData::ALL_NINJUTSU_TYPES.contains(type));
}

// Returns the first teammate below 80 percent, not the one hurt worst, or null if there is none.
// The character itself and the dead don't count.
FighterPtr AICharacter::hurtTeammate() const
{
    const Battle& battle = the<Battle>();
    std::vector<FighterPtr> team = friendly ? battle.partyArr : battle.enemyArr;
    // The main character is added in front and so is considered before the others. The team is a
    // copy, so the battle's own list doesn't change.
    if (friendly)
        team.insert(team.begin(), the<Party>().getMainChar());
    const auto isHurt = [this](const FighterPtr& member) {
        return member && !member->isDead && member.get() != this && member->hp() < 0.8 * member->maxHP();
    };
    const auto hurt = std::ranges::find_if(team, isHurt);
    return hurt == team.end() ? nullptr : *hurt;
}

// ---- Without any

bool AICharacter::charge()
{
    // One draw serves both conditions, so less CP makes charging likelier. With a maximum of 300,
    // below 150 it takes a draw above 0.5, below 100 one above 0.3 will do.
    const double whim = NumberUtil::getRandom();
    const bool charges = (whim > 0.5 && cp() < maxCP() / 2.0) || (whim > 0.3 && cp() < maxCP() / 3.0);
    if (charges)
        setPlayerCommand("charge");
    return charges;
}

} // namespace legacy
