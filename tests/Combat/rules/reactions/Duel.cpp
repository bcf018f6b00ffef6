/*
 * Builds a battle between two fighters in the middle of an attack, and turns what an act does to
 * them into short strings that a table of cases can list. The constructor enters the attacker,
 * then the defender, and writes the blow into the battle's variables. Effects that a fighter holds
 * from the start go into known, and outcome() reports an effect as gained when it isn't there yet.
 * expectOutcomes() ties this together, with a fresh battle for each row.
 */
#include "Combat/rules/reactions/Duel.h"

#include "Combat/rules/effects/Effects.h"

namespace combat {

// The order of the members matters: known is declared before the two references, so it exists when
// enter() fills it.
Duel::Duel(const Duelist& attacking, const Duelist& defending, const Blow& blow)
    : attacker(enter(Team::Player, attacking)), defender(enter(Team::Enemy, defending))
{
    facing(attacker, defender);
    if (blow.isWeapon)
        vars.ATTACK_TYPE = BattleVars::AttackType::Weapon;
    else if (blow.skillType != 0)
        vars.ATTACK_TYPE = BattleVars::AttackType::Skill;
    vars.SKILL_USED_TYPE = blow.skillType;
    vars.SKILL_USED_ID = blow.skillId;
    vars.IS_CRITICAL = blow.isCritical;
    texts();
}

// The two sides learn different levels, so that their records can differ.
QString Duel::learn(const QString& file, const char* levels)
{
    QStringList entries;
    for (auto [id, level] : parsed(levels).fields()) {
        // Runs before its own character has joined, so skill_8 becomes skill_8:1 for the first on
        // the player's side, and skill_8:2 for a character that comes after.
        entries << id + (fight.character_team_players.empty() ? ":1" : ":2");
        addRecord(file, level.set("id", entries.last()));
    }
    return entries.join(',');
}

Fighter& Duel::enter(Team team, const Duelist& duelist)
{
    Fighter& fighter = duelist.isCreature ? static_cast<Fighter&>(enemy(duelist.fields, team))
                                          : character(team, {.points = duelist.fields,
                                                             .weapon = duelist.weapon,
                                                             .back = duelist.back,
                                                             .accessory = duelist.accessory,
                                                             .skills = duelist.skills,
                                                             .talents = learn("talents", duelist.talents),
                                                             .sageSkills = learn("senjutsu", duelist.sage),
                                                             .more = duelist.more});
    HealthManager& health = fighter.health_manager;
    // Set after the build, so that points, gear and talents can't shift the pools: 2 percent of a
    // maximum is 20 in every table.
    health.max_hp = health.max_cp = health.max_sp = 1000;
    health.current_hp = health.current_cp = health.current_sp = 500;

    for (const Effect& effect : effectsIn(parsed(duelist.holds))) {
        if (!effect.has("duration"))
            effect.set("duration", 2);
        EffectsManager& held = fighter.effects_manager;
        (Effects::isDebuff(effect.key()) ? held.dataDebuff : held.dataBuff).push_back(effect);
        // An effect that a test adds later through holds() isn't recorded here, so outcome() would
        // report it as a gain.
        known.push_back(effect);
    }
    return fighter;
}

QStringList Duel::outcome()
{
    const auto letterOf = [&](Place place) { return QString(place == attacker.place ? "A" : "D"); };
    QStringList gained, names;
    for (const Fighter* fighter : {&attacker, &defender})
        for (const Effect& effect : fighter->effects_manager.getActiveEffects()) {
            // Old effects give their names too, before they are skipped below, because a text that
            // merely names an active effect is left out at the end.
            names << Effects::getEffectName(effect.key()).value_or(effect.name());
            if (std::ranges::any_of(known, [&](const Effect& other) { return other.isSameAs(effect); }))
                continue;
            known.push_back(effect);
            // Such an effect is stored with one turn more than it was given: a stored 3 is
            // reported as "for 2".
            const bool hasExtraTurn = Effects::getEffectDeductType(effect.key()) == Effects::Deduct::AfterAttack;
            const QString amount = effect.amount() == 0 ? "" : effect.text("amount") + ' ' + effect.text("calc_type");
            gained << QString("%1 gets %2 %3 for %4")
                          .arg(letterOf(fighter->place), effect.key(), amount)
                          .arg(effect.duration() - hasExtraTurn)
                          .simplified();
        }

    QStringList shown;
    // Taking the texts out of the witness makes the next call start afresh, as known does for the
    // effects.
    for (const auto& [place, text] : std::exchange(witness.texts, {}))
        if (!names.contains(text))
            shown << letterOf(place) + ": " + text;
    return shown + gained;
}

void expectOutcomes(const std::function<void(Duel&)>& act, const std::vector<DuelCase>& cases)
{
    for (const DuelCase& row : cases) {
        SCOPED_TRACE(row.name);
        Duel duel(row.attacker, row.defender, row.blow);
        // The dice are laid out after the build, so the first one belongs to the act.
        duel.dice.fall(row.dice);
        act(duel);
        EXPECT_EQ(duel.outcome(), row.outcome);
    }
}

} // namespace combat
