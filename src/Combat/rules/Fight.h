#pragma once

#include "Combat/rules/BattleVars.h"
#include "Combat/rules/Dice.h"
#include "Combat/rules/Show.h"
#include "Combat/rules/effects/Effect.h"
#include "Combat/rules/flow/AgilityBarManager.h"

#include <map>

class GearTable;

namespace combat {

class NpcModel;
class PetModel;
class TeamTactics;
struct Tables;

using Fighters = std::vector<Fighter*>;

// One battle as the rules see it: who stands where, who is striking whom, and the flags of the moment.
// The rules themselves are the functions in the folders below.
class Fight {
public:
    Fight(Setup setup, const Tables& tables, Dice& dice, Field& field, Controls& controls, Scene& scene);
    Fight(const Fight&) = delete;
    ~Fight();

    Setup setup;
    BattleVars vars;
    const Tables& tables;
    Dice& dice;
    Field& field;
    Controls& controls;
    Scene& scene;
    AgilityBarManager agility_bar_manager{*this};

    // ---- The fighters. Each takes the next of its team's three slots.
    CharacterModel& addCharacter(Team team, const QString& id, const Value& record); // then `init` its actions
    EnemyModel& addEnemy(Team team, const QString& id, const Value& record);         // which it keeps and changes
    NpcModel& addNpc(const QString& id);
    PetModel& addPet(CharacterModel& master); // from the `pet_data` of its record

    Fighters character_team_players, enemy_team_players; // by slot, without the pets
    const Fighters& team(Team side) const { return side == Team::Player ? character_team_players : enemy_team_players; }
    Fighter* at(Place place) const;
    Fighter* targetOf(Team attacking) { return at({otherThan(attacking), vars.targetOf(attacking)}); }
    bool isMainPlayer(Place place) const; // in a duel there are two
    bool isMainPlayerOrControllable(Place place) const;

    // ---- The attack in progress. The defender is the last one hit until the next attack names its own.
    Fighter* attacker_model = nullptr;
    Fighter* defender_model = nullptr;
    Fighter* master_model = nullptr; // of the pet or NPC that acted last
    Fighters attacker_models, defender_models;
    Fighters struck;     // who was hit or lost life in it, the attacker included
    int hit_damage = 0;  // of its last hit, by which it may heal
    int base_damage = 0; // of the attack that a follow-up would follow

    // Names the defender, and rolls the attacker's dodge and critical hit against it.
    void setDefender(Team side, int slot);
    void aimAtTarget(Team attacking) { setDefender(otherThan(attacking), vars.targetOf(attacking)); }

    // Passes the turn.
    void startRun() { agility_bar_manager.startRun(); }
    // Only the first call counts.
    void endBattle(bool won);

    // ---- What the finish reports.
    double total_damage_done = 0;
    double wbEffect = 0;
    int wbHits = 0, wbAllHits = 0;
    Value remainingStatus() const; // for the Setup of the next battle of a chain

    // ---- What is left for the next turn.
    Fighters PLAY_DEAD_ANIMATION; // the fallen whose deaths are yet to be shown
    struct Reset {
        Effect effect;
        Place bearer;
    };
    std::vector<Reset> reset_new_amount_objects;
    int current_round = 0; // the player's turns since the jounin exam's stage changed
    bool can_set_elements = false;

    // ---- Texts. One that is `petAware` stands over the pet of that slot while a pet is acting.
    void showEffectInfo(Place place, const QString& text, bool petAware = true);

    // An item's effects: one copy for the whole battle, shared by all who carry the item.
    const EffectList& gearEffects(GearTable& table, const QString& itemId);

    std::array<std::shared_ptr<TeamTactics>, 2> tactics; // what the enemies of each team remember together

private:
    template <class Kind>
    Kind& enter(std::unique_ptr<Kind> fighter);

    std::vector<std::unique_ptr<Fighter>> fighters;
    std::map<std::pair<const GearTable*, QString>, EffectList> gear;
};

} // namespace combat
