// Talents and sage skills that roll in an attack, and act on the outcome.
#include "Combat/rules/effects/Effects.h"
#include "Combat/rules/fighters/CharacterModel.h"
#include "Combat/rules/reactions/Reactions.h"
#include "Combat/rules/reactions/Steps.h"

namespace combat {
namespace {

// Ids of talents, each looked up through the fighter's talent(). The sage skills below go through
// senjutsu() instead, so an id moved from one list to the other would find no record.
constexpr Key COPY_TALENT = u"skill_1018", GENJUTSU_REBOUND_TALENT = u"skill_1019", WEAKEN_TALENT = u"skill_1030",
              SILHOUETTE_TALENT = u"skill_1036", FREEZE_TALENT = u"skill_1042", POISON_CHAOS_TALENT = u"skill_1101",
              WOLFRAM_TALENT = u"skill_1107", CRYSTAL_TALENT = u"skill_1110", LIGHT_MATTER_TALENT = u"skill_1113",
              DARK_MATTER_TALENT = u"skill_1116";
// The toad's id is also compared with the skill in use, in checkForPowerofToad.
constexpr Key STEAL_SAGE_SKILL = u"skill_3005", TOAD_POWER_SAGE_SKILL = u"skill_3009",
              SHEDDING_SAGE_SKILL = u"skill_3107";

// The skill that a character has equipped, and the one with which it then counters.
constexpr std::pair<Key, const char*> counterSkills[] = {{u"skill_7036", "skill_7038"}, {u"skill_7037", "skill_7039"}};

// Without the level record there is no roll.
bool winsLevelRoll(Fighter& fighter, const Value& level, const char* chance)
{
    // The field is a parameter because the records name their chance differently: "chance",
    // "resist_debuff_chance" or "trigger_chance".
    return level.isRecord() && fighter.fight.dice.chance(level[chance].toNumber());
}

// Nor is there one without the stat.
bool winsPassiveRoll(Fighter& fighter, Key field)
{
    // The stat is rounded before the test, so one that rounds to 0 takes no number from the dice.
    const int chance = roundOf(talentStat(fighter, field));
    return chance > 0 && fighter.fight.dice.chance(chance);
}

// The two chances add up: 10 from the talent and 5 from the passive stat make 15. A fighter with
// the stat alone still has that part.
double chanceWithPassive(Fighter& fighter, Key talent, Key field)
{
    return fighter.talent(talent)["chance"].toNumber() + roundOf(talentStat(fighter, field));
}

// Both ways to freeze in checkFreezeEnemy end here, so they differ in their number of turns and
// share the fixed 80 percent.
void freezeByTalent(Fighter& defender, int duration)
{
    defender.effects_manager.addDebuff(
        Effect::of({{"effect", "frozen"}, {"duration", duration}, {"amount", 80}, {"calc_type", "percent"}}));
}

// The skills that can be stolen from it.
QStringList checkEnemiesSkill(const CharacterModel& victim)
{
    // A list that is set wins even if it is empty, and then there is nothing to steal.
    return victim.skills_with_cooldown ? *victim.skills_with_cooldown : victim.character_manager.getEquippedSkills();
}

} // namespace

// ---- Skills that answer an attack.

bool checkCopySkill(Fighter& defender, const QString& skillId)
{
    Fight& fight = defender.fight;
    // These conditions come before the roll, so a defender that can't copy takes nothing from the
    // dice.
    const bool canCopy = defender.isCharacter() && !fight.vars.revived(defender.place) &&
                         !defender.effects_manager.isUnder(Effects::Trait::Lock);
    const bool copies = canCopy && fight.dice.chance(chanceWithPassive(defender, COPY_TALENT, u"copy_jutsu_chance"));
    // Written on a lost roll too, so that an id left by an earlier steal or counter doesn't pass
    // for a copied skill.
    fight.vars.COPY_SKILL_ID_SAVE = copies ? skillId : QString();
    return copies;
}

// There is no roll for success: with the sage skill, a character to rob and no blocking effect,
// the steal works. Chance picks the skill alone, and the caller finds it in COPY_SKILL_ID_SAVE.
bool checkStealJutsu(Fighter& attacker)
{
    Fight& fight = attacker.fight;
    CharacterModel* victim = fight.defender_model ? fight.defender_model->asCharacter() : nullptr;
    const Value level = attacker.senjutsu(STEAL_SAGE_SKILL);
    if (!victim || victim->effects_manager.hadAny({u"unyielding", u"debuff_resist"}) || !level.isRecord())
        return false;

    const QStringList candidates = checkEnemiesSkill(*victim);
    if (candidates.isEmpty())
        return false;
    // With 4 candidates a random 0.6 gives 2.4, so index 2. An index outside the list yields an
    // empty string, which the next test turns away.
    const QString stolen = candidates.value(floorOf(fight.dice.random() * double(candidates.size())));
    if (stolen.isEmpty())
        return false;
    // The victim loses the skill for the record's figure plus 1: a setCooldown of 2 is set as 3.
    victim->actions_manager.setCooldown(cut(level["setCooldown"].toNumber() + 1), stolen);
    fight.vars.COPY_SKILL_ID_SAVE = stolen;
    return true;
}

bool dealCounterSkill(Fighter& defender)
{
    const CharacterModel* character = defender.asCharacter();
    if (!character || !defender.hadEffect(u"counter_effect"))
        return false;
    // The order of the table decides if both skills are equipped: the first match is taken and the
    // search ends.
    for (const auto& [equipped, counter] : counterSkills)
        if (character->character_manager.getSpecificSkill(equipped)) {
            defender.fight.vars.COPY_SKILL_ID_SAVE = counter;
            return true;
        }
    return false;
}

// ---- Against debuffs.

bool checkReboundEffects(Fighter& defender)
{
    if (!defender.isCharacter())
        return false;
    const double chance = chanceWithPassive(defender, GENJUTSU_REBOUND_TALENT, u"genjutsu_rebound_chance");
    // The roll comes before the question about revival, so a revived defender uses up a number and
    // still rebounds nothing.
    return chance > 0 && defender.fight.dice.chance(chance) && !defender.fight.vars.revived(defender.place);
}

void getDebuffResistByTalent(Fighter& defender)
{
    // A lost roll leaves the flag as it was; it isn't cleared here.
    if (winsLevelRoll(defender, defender.talent(CRYSTAL_TALENT), "resist_debuff_chance"))
        defender.debuff_resist = true;
}

bool tfRollDebuffResist(Fighter& target, const Effect& debuff)
{
    // Unlike getDebuffResistByTalent, this answers for the one debuff and stores nothing on the
    // fighter. Instant effects can't be resisted this way.
    return debuff && !Effects::isInstant(debuff.key()) && winsPassiveRoll(target, u"debuff_resist_chance");
}

bool tfRollDebuffRebound(Fighter& target, const Effect& debuff)
{
    Fighter* receiver = target.fight.attacker_model;
    // A debuff that is already marked as thrown back isn't thrown again, and one that the attacker
    // has put on itself has nobody else to go to.
    if (!debuff || debuff.flag("tf_rebounded") || Effects::isInstant(debuff.key()) || !receiver || receiver == &target)
        return false;
    if (!winsPassiveRoll(target, u"debuff_rebound_chance"))
        return false;
    // The mark sits on the caller's own record just while the receiver takes the debuff. It must
    // come off afterwards, or the same record could not rebound in a later use.
    debuff.set("tf_rebounded", true);
    receiver->effects_manager.addDebuff(debuff);
    debuff.remove("tf_rebounded");
    return true;
}

// An attacker that is poisoned has been poisoned by the defender.
void getChanceToInflictChaosByTalent(Fighter& target)
{
    const Fight& fight = target.fight;
    Fighter* poisoner = fight.attacker_model == &target ? fight.defender_model : fight.attacker_model;
    CharacterModel* holder = poisoner ? poisoner->asCharacter() : nullptr;
    if (!holder)
        return;
    const Value level = holder->talent(POISON_CHAOS_TALENT);
    // The roll and the figures are the poisoner's, while the chaos lands on the poisoned target.
    if (!winsLevelRoll(*holder, level, "chance"))
        return;
    target.effects_manager.addDebuff(
        Effect::of({{"effect", "chaos"}, {"add_in_array", true}, {"duration", level["chaos_duration"].toInt()}}));
    // No life is restored here: the amount is left on the holder, replacing what was there.
    holder->ultimate_string = level["hp_recover"].toInt();
}

// ---- The defender's, in a hit.

bool checkForShedding(Fighter& defender)
{
    const Value level = defender.senjutsu(SHEDDING_SAGE_SKILL);
    if (!level.isRecord())
        return false;
    const HealthManager& health = defender.health_manager;
    // The share is cut to a whole percent and has to exceed sp_req: 199 of 300 is 66.3, so 66,
    // which fails a requirement of 66. The test for 0 avoids a division by zero.
    const int percent = health.max_sp == 0 ? 0 : cut(double(health.current_sp) / health.max_sp * 100);
    // Sage mode replaces the requirement of SP but not the roll, which comes last and is skipped
    // if neither holds.
    return (percent > level["sp_req"].toNumber() || defender.hadEffect(u"sage_mode")) &&
           winsLevelRoll(defender, level, "trigger_chance");
}

void calculateChanceFromTalent_Wolfram(Fighter& defender, int damage)
{
    const Value level = defender.talent(WOLFRAM_TALENT);
    // The hit must exceed damage_count: with 500, a hit of 500 gives nothing and one of 501 can.
    // The roll is made first, so a weak hit uses up a number as well.
    if (!winsLevelRoll(defender, level, "chance") || damage <= level["damage_count"].toNumber())
        return;
    defender.effects_manager.addBuff(Effect::of({{"passive", false},
                                                 {"type", "Buff"},
                                                 {"target", "self"},
                                                 {"is_debuff", false},
                                                 {"effect", "wolfram"},
                                                 {"effect_name", "Wolfram"},
                                                 {"duration", 1},
                                                 {"amount", level["reduce_damage_taken"].toNumber()},
                                                 {"calc_type", "percent"}}));
}

void tfOnHitTaken(Fighter& defender, Fighter& attacker)
{
    const CharacterModel* character = defender.asCharacter();
    if (!character)
        return;
    // Each learned talent is handled by itself, so one hit can set off several.
    for (const Value& level : character->character_manager.talentRecords) {
        const Effect trigger(level["on_hit_taken"]);
        if (!trigger || trigger.key().isEmpty())
            continue;
        // Any target other than "self", or none at all, means the attacker, who then gets the
        // effect as a debuff.
        const bool onSelf = trigger.text("target") == u"self";
        // The chance is handed on and not rolled here. A record that leaves fields out gets a
        // chance of 100, 2 turns and "percent".
        checkPassiveEffectToActiveAfterBeingHit(onSelf ? defender : attacker,
                                                {.chance = chanceOrCertain(trigger),
                                                 .duration = trigger["duration"].orElse(2).toInt(),
                                                 .amount = trigger.whole("amount"),
                                                 .calc_type = trigger["calc_type"].orElse("percent").toString(),
                                                 .effect = trigger.key(),
                                                 .isDebuff = !onSelf,
                                                 .name = trigger.name()});
    }
}

// ---- The attacker's, in a hit.

void checkForPowerofToad(Fighter& attacker, Fighter& defender)
{
    if (attacker.fight.vars.SKILL_USED_ID != TOAD_POWER_SAGE_SKILL)
        return;
    // The loss is measured by the attacker's maximum life, not the defender's: an amount of 10
    // with 2000 HP takes 200.
    if (const Value level = attacker.senjutsu(TOAD_POWER_SAGE_SKILL); level.isRecord())
        defender.health_manager.reduceHealth(
            cut(attacker.health_manager.getMaxHP() * (level["amount"].toNumber() / 100)), "Power of Toad -");
}

bool handleLightMatter(Fighter& attacker)
{
    // It just answers whether the roll is won; inflicting the injury is left to the caller.
    // Fighters that aren't characters don't roll.
    return attacker.isCharacter() &&
           attacker.fight.dice.chance(attacker.talent(LIGHT_MATTER_TALENT)["internal_injury_chance"].toNumber());
}

bool handleDarkMatter(Fighter& attacker)
{
    return attacker.isCharacter() &&
           attacker.fight.dice.chance(attacker.talent(DARK_MATTER_TALENT)["disable_chance"].toNumber());
}

void checkCapture(Fighter& defender, Fighter& attacker)
{
    const Value level = attacker.talent(SILHOUETTE_TALENT);
    // The effect that raises the chance counts only together with the talent: 20 and 10 make 30,
    // but without the record the chance is 0.
    const double chance =
        level.isRecord() ? level["chance"].toNumber() + attacker.getEffect(u"increase_silhouette_chance").amount() : 0;
    // The dice are rolled before resistance is asked about. The capture lasts one turn less than
    // the record says, so 3 becomes 2.
    if (defender.fight.dice.chance(chance) && !defender.effects_manager.hasDebuffResist())
        defender.effects_manager.addDebuff(Effect::of({{"effect", "capture"},
                                                       {"amount", level["amount"].toNumber()},
                                                       {"calc_type", "percent"},
                                                       {"duration", cut(level["duration"].toNumber() - 1)}}));
}

void checkWeakenEnemy(Fighter& defender, Fighter& attacker)
{
    const Value level = attacker.talent(WEAKEN_TALENT);
    // The chance must be above the number rolled: 20 beats 19 but not 20. The number is drawn even
    // if the attacker lacks the talent.
    if (level["chance"].toNumber() > defender.fight.dice.roll())
        defender.effects_manager.addDebuff(Effect::of({{"effect", "weaken"},
                                                       {"duration", level["duration"].toInt()},
                                                       {"amount", level["amount"].toNumber()},
                                                       {"calc_type", "percent"}}));
}

void checkFreezeEnemy(Fighter& defender, Fighter& attacker)
{
    const Value level = attacker.talent(FREEZE_TALENT);
    // The passive stat gets its roll only after the talent's is lost, so a hit freezes once at
    // most. Its duration is raised to 1 if the stat gives less.
    if (level["chance"].toNumber() > defender.fight.dice.roll())
        freezeByTalent(defender, level["duration"].toInt());
    else if (winsPassiveRoll(attacker, u"freeze_chance"))
        freezeByTalent(defender, std::max(1, roundOf(talentStat(attacker, u"freeze_duration"))));
}

} // namespace combat
