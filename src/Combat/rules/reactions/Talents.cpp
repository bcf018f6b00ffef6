// The figures of talents and sage skills: stats, costs and recoveries.
#include "Combat/rules/reactions/Talents.h"

#include "Combat/rules/fighters/CharacterModel.h"
#include "Combat/rules/reactions/Steps.h"

namespace combat {
namespace {

// Each of these is read by two functions below, one for the cost in CP and one for the cooldown.
constexpr Key FUTURE_VISION_TALENT = u"skill_1057", THRIFT_SAGE_SKILL = u"skill_3101";

// A fighter without the talent has to read as 0 here, because the callers add or return the figure
// without a test of their own.
double talentFigure(const Fighter& fighter, Key id, const char* field)
{
    return fighter.talent(id)[field].toNumber();
}

// Each skill is asked about once a battle: true at that time.
bool registerOnce(QStringList& asked, const QString& skillId)
{
    // Asking is what uses up the chance, as the id is noted here whatever the caller then decides.
    // An empty id is refused and not noted.
    if (skillId.isEmpty() || asked.contains(skillId))
        return false;
    asked << skillId;
    return true;
}

// Only the first of these talents counts.
double ownMaxHpOfTalent(const Fighter& fighter, int base)
{
    // The same field has three meanings. For the first talent it is a percentage of the base, so
    // 10 with 2000 gives 200; for the second it is plain points; for the third it is a percentage
    // of maximum CP, so 10 with 1500 gives 150.
    constexpr const char* field = "increase_max_hp";
    if (const Value level = fighter.talent(u"skill_1003"); level.isRecord())
        return base * level[field].toNumber() / 100;
    if (const Value level = fighter.talent(u"skill_1046"); level.isRecord())
        return level[field].toNumber();
    return fighter.health_manager.max_cp * talentFigure(fighter, u"skill_1052", field) / 100;
}

double ownMaxCpOfTalent(const Fighter& fighter)
{
    // The order is the priority. The first talent that is learned ends the search, even if its own
    // figure is 0.
    for (const Key id : {Key(u"skill_100001"), Key(u"skill_1061"), Key(u"skill_1010")})
        if (const Value level = fighter.talent(id); level.isRecord())
            return level["increase_max_cp"].toNumber();
    return 0;
}

int regenerationOf(Fighter& fighter, Key field, int maximum)
{
    // Flat points and a share of the maximum are added before rounding: 20 points and 5 percent of
    // 1000 give 70.
    return roundOf(talentStat(fighter, field, Calc::Number) + talentStat(fighter, field, Calc::Percent, maximum));
}

double percentFilled(int current, int maximum)
{
    // The factor 100.0 keeps the fraction, which division of whole numbers would drop: 1 of 3 is
    // 33.3. An empty maximum counts as 0 percent.
    return maximum == 0 ? 0 : current * 100.0 / maximum;
}

} // namespace

double tfTalentSum(Fighter& fighter, const char* field, std::initializer_list<Key> excluded)
{
    const CharacterModel* character = fighter.asCharacter();
    if (!character)
        return 0;
    const CharacterManager& manager = character->character_manager;
    double sum = 0;
    // Records and skills are matched by index, so both lists must keep the same order and length.
    // The id comes from one and the figure from the other.
    for (size_t index = 0; index < manager.talentRecords.size(); ++index)
        if (!isAmong(manager.getTalentsSkills()[index].id, excluded))
            sum += manager.talentRecords[index][field].toNumber();
    return sum;
}

// ---- Stats.

double getIncreaseMaxHPByTalent(Fighter& fighter, int base)
{
    // The talent's own part loses its fraction, while the passive part keeps it.
    return cut(ownMaxHpOfTalent(fighter, base)) + talentStat(fighter, u"max_hp", Calc::Percent, base);
}

double getIncreaseMaxHPBySenjutsu(Fighter& fighter, int base)
{
    return percentOf(base, fighter.senjutsu(u"skill_3001")["increase_max_hp"].toNumber()) + maxHpBonus(fighter, base);
}

double getIncreaseMaxCPByTalent(Fighter& fighter)
{
    // The three parts are percentages, so they are added without a pool, unlike the points of life
    // above.
    return ownMaxCpOfTalent(fighter) + maxCpPct(fighter) + talentStat(fighter, u"max_cp", Calc::Percent);
}

double getIncreasePurifyByTalent(Fighter& fighter)
{
    const HealthManager& health = fighter.health_manager;
    const double passive = talentStat(fighter, u"purify");
    // The first of the two that is learned decides, CP before life. With neither, the fixed figure
    // of another talent is used.
    const std::pair<Key, int> byPool[] = {{u"skill_1051", health.max_cp}, {u"skill_1102", health.getMaxHP()}};
    for (const auto& [id, pool] : byPool)
        if (const Value level = fighter.talent(id); level.isRecord()) {
            // This much of the pool is worth one point of chance: 1500 CP at 100 a point gives 15.
            // A record without the figure would divide by zero, hence the test.
            const double perPoint = level["purify_chance_on"].toNumber();
            return perPoint == 0 ? 0 : roundOf(pool / perPoint) + passive;
        }
    return talentFigure(fighter, u"skill_1061", "increase_purify_chance") + passive;
}

int checkForIncreasePurifyFromHPPercentage(Fighter& fighter)
{
    const HealthManager& health = fighter.health_manager;
    // The pool that counts is CP, and exactly half is low enough: 50 of 100 passes, 51 doesn't.
    // The answer is then the full 100, with no steps between.
    const bool isLow = health.current_cp <= health.max_cp / 2.0;
    return fighter.isCharacter() && isLow && fighter.hadEffect(u"cp_shield_and_increase_purify") ? 100 : 0;
}

double getIncreaseAgilityByTalent(Fighter& fighter)
{
    return talentFigure(fighter, u"skill_1003", "increase_agility");
}

double getFlatAgilityByTalent(Fighter& fighter)
{
    const Value level = fighter.talent(u"skill_1119");
    const double lifePerStep = level["max_hp_count"].toNumber();
    // Agility comes by steps of maximum life: 3000 HP at 1000 a step makes 3, which at 2 agility
    // each gives 6. The passive points are added to that.
    const int steps = lifePerStep == 0 ? 0 : roundOf(fighter.health_manager.max_hp / lifePerStep);
    return steps * level["increase_agility"].toNumber() + talentStat(fighter, u"agility", Calc::Number);
}

double getIncreaseAccuracyByTalent(Fighter& fighter)
{
    // This talent also feeds the dodge below, from another field. Its part is cut to a whole
    // number and the passive part isn't.
    return cut(talentFigure(fighter, u"skill_1006", "increase_accuracy")) + talentStat(fighter, u"accuracy");
}

double getIncreaseDodgeByTalent(Fighter& fighter)
{
    return cut(talentFigure(fighter, u"skill_1006", "increase_dodge")) + talentStat(fighter, u"dodge");
}

int getIgnoreDodgeBySenjutsu(Fighter& attacker)
{
    return roundOf(attacker.senjutsu(u"skill_3104")["ignore_dodge"].toNumber());
}

double getIncreaseChargeCPByTalent(Fighter& fighter)
{
    return talentFigure(fighter, u"skill_1010", "increase_charge");
}

double getResistPoisonPrcByTalent(Fighter& fighter)
{
    const CharacterModel* character = fighter.asCharacter();
    // Having learned the talent is enough for the full 100; no figure of its level is read.
    return character && character->character_manager.hasTalentSkill(u"skill_1025") ? 100 : 0;
}

// ---- Costs and cooldowns.

double getReduceTaijutsuImprove(Fighter& fighter)
{
    return talentFigure(fighter, u"skill_1001", "amount_deduct");
}

bool noCPCostFromTalent(Fighter& fighter)
{
    const Value level = fighter.talent(FUTURE_VISION_TALENT);
    // Each call rolls anew and a win shows its text at once, so ask once for each cost that is
    // really paid.
    if (!level.isRecord() || !fighter.fight.dice.chance(level["chance"].toNumber()))
        return false;
    fighter.createDisplay("Future Vision");
    return true;
}

int getCpReductionBySenjutsu(Fighter& fighter)
{
    return fighter.senjutsu(THRIFT_SAGE_SKILL)["reduce_cp_cost"].toInt();
}

int getCooldownDecreaseForSkills(Fighter& fighter)
{
    return cut(talentFigure(fighter, u"skill_100001", "cooldown_decrease"));
}

bool getCooldownReduceFromTalent(Fighter& fighter, const QString& skillId)
{
    if (!fighter.isCharacter())
        return false;
    const Value level = fighter.talent(FUTURE_VISION_TALENT);
    // The roll is made before the skill's id is looked up, so a repeated question still takes a
    // number from the dice.
    const bool isWon = level.isRecord() && fighter.fight.dice.chance(level["cooldown_chance"].toNumber());
    // Registering stands first so that a lost roll is noted as well; the other way round, a skill
    // could be asked about until it won.
    if (!registerOnce(fighter.talents.cooldownListFromTalent, skillId) || !isWon)
        return false;
    fighter.createDisplay("Cooldown Reduction");
    return true;
}

int getCooldownReduceFromSenjutsu(Fighter& fighter, const QString& skillId)
{
    const CharacterModel* character = fighter.asCharacter();
    if (!character)
        return 0;
    const bool isHeld = std::ranges::any_of(
        character->actions_manager.character_senjutsu_passive_skills_mc,
        [](const ActionsManager::Passive& passive) { return passive.item_id == THRIFT_SAGE_SKILL; });
    // The record counts only if the skill is among the passives held by the actions manager.
    const int decrease = isHeld ? fighter.senjutsu(THRIFT_SAGE_SKILL)["cooldown_decrease"].toInt() : 0;
    // Here too the skill is noted first, even if there is no decrease to give.
    if (!registerOnce(fighter.talents.cooldownListFromSenjutsu, skillId) || decrease <= 0)
        return 0;
    fighter.createDisplay("Cooldown Reduction");
    return decrease;
}

// ---- Recovery. Where a talent helps only while a pool is low, its `chance` is that share of the pool.

int checkRecoverHPFromTalent(Fighter& fighter)
{
    if (!fighter.isCharacter())
        return 0;
    const HealthManager& health = fighter.health_manager;
    const auto amountOf = [&](Key id) { return std::trunc(talentFigure(fighter, id, "amount")); };
    // The cut percentage must be below the talent's figure: with 30, 299 of 1000 HP is low and 300
    // isn't. Without the talent the figure is 0, and life is not below that.
    const bool isLow =
        cut(percentFilled(health.current_hp, health.getMaxHP())) < talentFigure(fighter, u"skill_1046", "chance");
    // Just one of the talents depends on low life; the other two and the regeneration come at any
    // level of it.
    return cut(amountOf(u"skill_1045") + (isLow ? amountOf(u"skill_1046") : 0) + amountOf(u"skill_1051") +
               regenerationOf(fighter, u"hp_regen", health.getMaxHP()));
}

int checkRecoverCPFromTalent(Fighter& fighter)
{
    if (!fighter.isCharacter())
        return 0;
    const HealthManager& health = fighter.health_manager;
    const Value level = fighter.talent(u"skill_1052");
    const bool isLow = percentFilled(health.current_cp, health.max_cp) < level["chance"].toNumber();
    // Regeneration is given in any case. The talent adds a share of the maximum, not of what is
    // left: 5 percent of 1000 CP is 50.
    return cut(regenerationOf(fighter, u"cp_regen", health.max_cp) +
               (isLow ? health.max_cp * level["amount"].toNumber() / 100 : 0));
}

double getRecoverHPPercectByTalent(Fighter& fighter)
{
    return talentFigure(fighter, u"skill_1024", "recover_after_half_hp");
}

int getRecoverWhenHPReducedByTalent(Fighter& fighter)
{
    const Value level = fighter.talent(u"skill_1054");
    return level.isRecord() && fighter.fight.dice.chance(level["chance"].toNumber()) ? level["recover_hp"].toInt() : 0;
}

ChanceAndAmount getChanceToRecoverPercentHPCP(Fighter& fighter)
{
    const Value level = fighter.talent(u"skill_1033");
    // Nothing is rolled here, so the caller has to roll the chance before using the amount.
    return {level["chance"].toNumber(), level["amount"].toNumber()};
}

} // namespace combat
