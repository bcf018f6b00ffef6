/*
 * Keeps the fighters of one battle and the attack in progress, and tells the field, the controls
 * and the scene what happens. Each fighter takes the next slot of its team as it is added, and a
 * pet comes after its master, on whom it is hung. Looking up a place, naming a defender and
 * reporting what is left for the next battle all rely on those lists being in slot order.
 */
#include "Combat/rules/Fight.h"

#include "Combat/rules/Tables.h"
#include "Combat/rules/fighters/CharacterModel.h"
#include "Combat/rules/fighters/Creature.h"
#include "Combat/rules/flow/Rolls.h"

namespace combat {

Fight::Fight(Setup given, const Tables& tables, Dice& dice, Field& field, Controls& controls, Scene& scene)
    : setup(std::move(given)), tables(tables), dice(dice), field(field), controls(controls), scene(scene)
{
    // Read from the member, since `given` has been moved from by now.
    vars.BATTLE_BACKGROUND = vars.ORIGINAL_BATTLE_BACKGROUND = setup.background;
}

Fight::~Fight() = default;

template <class Kind>
Kind& Fight::enter(std::unique_ptr<Kind> made)
{
    Kind& fighter = *made;
    // Arrays such as CHARACTER_REVIVED have one entry for each of the three slots, so a slot of 3
    // would lie beyond them.
    Q_ASSERT(fighter.place.slot < slotsPerTeam);
    fighters.push_back(std::move(made));
    // A pet takes no slot in the team lists. Its master must already stand there and be a
    // character.
    if (fighter.isPet())
        at(fighter.place.master())->asCharacter()->pet_model = dynamic_cast<PetModel*>(fighters.back().get());
    else
        (fighter.place.team == Team::Player ? character_team_players : enemy_team_players).push_back(&fighter);
    field.enter(fighter);
    fighter.fillHealth();
    return fighter;
}

CharacterModel& Fight::addCharacter(Team side, const QString& id, const Value& record)
{
    return enter(std::make_unique<CharacterModel>(*this, Place{side, int(team(side).size())}, id, record));
}

EnemyModel& Fight::addEnemy(Team side, const QString& id, const Value& record)
{
    return enter(std::make_unique<EnemyModel>(*this, Place{side, int(team(side).size())}, id, record));
}

NpcModel& Fight::addNpc(const QString& id)
{
    return enter(std::make_unique<NpcModel>(*this, Place{Team::Player, int(character_team_players.size())}, id));
}

PetModel& Fight::addPet(CharacterModel& master)
{
    return enter(std::make_unique<PetModel>(*this, master.place.pet(), master.character_manager.character["pet_data"]));
}

Fighter* Fight::at(Place place) const
{
    const Fighters& side = team(place.team);
    // Callers may ask for any slot: an empty one gives null, and so does the pet of a fighter that
    // has none.
    if (place.slot < 0 || place.slot >= std::ssize(side))
        return nullptr;
    Fighter* fighter = side[place.slot];
    if (!place.isPet)
        return fighter;
    return fighter->isCharacter() ? fighter->asCharacter()->pet_model : nullptr;
}

bool Fight::isMainPlayer(Place place) const
{
    return place == mainPlayer || (setup.is_duel && place == Place{Team::Enemy, 0});
}

bool Fight::isMainPlayerOrControllable(Place place) const
{
    const Fighter* fighter = at(place);
    return fighter && fighter->isCharacter() &&
           (isMainPlayer(place) || (place.team == Team::Player && setup.teammate_controllable));
}

void Fight::setDefender(Team side, int slot)
{
    defender_model = at({side, slot});
    // With nobody in that slot or no attacker, nothing is rolled; an empty slot leaves the
    // defender null.
    if (!defender_model || !attacker_model)
        return;
    calculateDodge(*defender_model, *attacker_model);
    calculateCritical(*attacker_model);
}

void Fight::endBattle(bool won)
{
    // The exchange clears the flag and tells whether it was still set, so a second ending can't
    // change the result.
    if (!std::exchange(vars.MATCH_RUNNING, false))
        return;
    controls.stopTurnTimer();
    scene.endBattle(won);
}

Value Fight::remainingStatus() const
{
    Value all = Value::list();
    for (const Fighter* fighter : character_team_players) {
        const HealthManager& pools = fighter->health_manager;
        all.push(Value::record({{"remaining_hp", pools.current_hp},
                                {"remaining_cp", pools.current_cp},
                                {"remaining_sp", pools.current_sp},
                                {"remaining_eom", bool(vars.CHARACTER_REVIVED[fighter->place.slot])},
                                {"remaining_unyielding", fighter->unyielding_mode}}));
    }
    return all;
}

void Fight::showEffectInfo(Place place, const QString& text, bool petAware)
{
    if (petAware && vars.ATTACKER_TYPE == BattleVars::AttackerType::Pet)
        place = place.pet();
    field.showText(place, text);
}

const EffectList& Fight::gearEffects(GearTable& table, const QString& itemId)
{
    // The table is part of the key, so equal ids in two tables stay apart. A std::map doesn't move
    // its entries, so references given out earlier stay good.
    const auto [entry, isNew] = gear.try_emplace({&table, itemId});
    if (isNew)
        entry->second = effectsIn(table.getCopy(itemId)["effects"].copy());
    return entry->second;
}

} // namespace combat
