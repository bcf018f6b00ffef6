// Moments of real fights, for the tour.
#include "Combat/Rehearsal.h"
#include "Combat/field/Figures.h"
#include "Combat/rules/fighters/CharacterModel.h"
#include "Combat/rules/fighters/Creature.h"
#include "Combat/rules/flow/FollowUps.h"
#include "app/Registry.h"

namespace {

using combat::Trigger;

// A fight in progress with shortcuts for the player's moves. It holds only references, so it is of
// use only while that battle stands.
struct Sparring {
    Tour& tour;
    Battle& battle;
    combat::CharacterModel& hero;

    // The slot counts from 0 in the order of the enemy team and has to be filled.
    combat::Fighter& enemy(int slot = 0) const { return *battle.fight().enemy_team_players.at(size_t(slot)); }

    void aimAt(int slot) const
    {
        // Both targets are set before the battle is told, so that it finds them in agreement.
        battle.fight().vars.MASTER_PLAYER_TARGET = battle.fight().vars.PLAYER_TARGET = slot;
        battle.targetChanged();
    }

    void useSkill(const QString& id) const
    {
        const combat::Skills& skills = hero.actions_manager.character_skills_mc;
        // The click takes a position in the hero's list, not an id. The hero must have the skill:
        // for an unknown one the position would lie just past the end.
        const auto skill = std::ranges::find(skills, id, &combat::Skill::id);
        hero.actions_manager.onUseSkill(int(skill - skills.begin()), Trigger::Click);
    }

    // One that the hero doesn't have.
    void copySkill(const QString& id) const
    {
        // untilBlowOf() passes the turn whenever it sees the bar, so the bar has to be gone before
        // the wait begins.
        hero.actions_manager.setActionBarVisible(false);
        combat::copySkill(battle.fight(), id);
        untilBlowOf(hero);
    }

    // Until just after the enemies have lost life. The player lets any turn pass meanwhile.
    void untilBlowOf(const combat::Fighter& attacker) const
    {
        combat::Fight& fight = battle.fight();
        // `hits` starts with the total at the time of the call, so earlier blows don't count.
        rehearsal::waitUntil(tour, [&, hits = fight.wbAllHits]() mutable {
            // A visible bar means that the fight waits for the player. Passing the turn lets it go
            // on until the wanted attacker's turn comes.
            if (battle.clip["actionBar"].isVisible())
                hero.actions_manager.onDodgeTurn(Trigger::Click);
            // Each check stores the new total and compares it with the last one. Going from 40 to
            // 55 counts once, at the next check 55 meets 55. A blow by somebody else is stored
            // too, and so is not taken for the attacker's later.
            return std::exchange(hits, fight.wbAllHits) != fight.wbAllHits && fight.attacker_model == &attacker;
        });
        tour.wait(125);
    }
};

// The player's first turn, in a fight that all have the life to see through.
Sparring spar(Tour& tour, const QString& hero, const rehearsal::Match& match)
{
    tour.enterVillageAs(hero);
    Battle& battle = rehearsal::beginFight(tour, match);
    combat::Fight& fight = battle.fight();
    for (const combat::Team team : {combat::Team::Player, combat::Team::Enemy})
        for (combat::Fighter* fighter : fight.team(team)) {
            combat::HealthManager& pools = fighter->health_manager;
            // Four times the life, but at least 9000: 1500 becomes 9000, and 3000 becomes 12000.
            // Current life and both maxima are set alike, so everybody starts with a full bar.
            pools.current_hp = pools.max_hp = pools.original_max_hp = std::max(pools.max_hp * 4, 9000);
            // The pools were written directly, so the bar has to be told.
            pools.updateHealthBar();
        }
    rehearsal::waitForTurn(tour);
    tour.wait(1600);
    // The main player's place must hold a character, since the pointer is followed unchecked.
    return {tour, battle, *fight.at(combat::mainPlayer)->asCharacter()};
}

// Has to stand above `moments`, which copies it while being built: objects in one file are built
// from top to bottom.
const QStringList threeOfTheMoor{"ene_06", "ene_21", "ene_02"};

// One view: who the hero is, whom the fight brings together, and what happens from the first turn
// on. `play` is a plain function pointer, so its lambdas can't capture anything and get all they
// need through the Sparring.
struct Moment {
    const char* name;
    const char* hero;
    rehearsal::Match match;
    void (*play)(const Sparring&);
};

const Moment moments[]{
    {"weapon",
     "Heron",
     {threeOfTheMoor},
     [](const Sparring& s) {
         s.aimAt(2);
         // The stun is laid on before the attack, so that it is already there when the blow falls.
         s.enemy(2).effects_manager.addEffect(combat::EffectsManager::Type::Debuff, "stun", "Stun", 0, "", 2);
         s.hero.actions_manager.onWeaponAttack(Trigger::Click);
         s.untilBlowOf(s.hero);
     }},
    {"skill-and-its-scroll",
     "Heron",
     {threeOfTheMoor, {"Stint", "Avocet"}},
     [](const Sparring& s) {
         s.useSkill("skill_01");
         // A fixed time instead of untilBlowOf(), so the view doesn't depend on a hit.
         s.tour.wait(500);
     }},
    {"skill-from-afar",
     "Heron",
     {threeOfTheMoor},
     [](const Sparring& s) {
         s.aimAt(1);
         s.useSkill("skill_01");
         s.untilBlowOf(s.hero);
     }},
    {"skill-on-all",
     "Bittern",
     {threeOfTheMoor},
     [](const Sparring& s) {
         s.useSkill("skill_438");
         s.untilBlowOf(s.hero);
     }},
    {"skill-on-each",
     "Heron",
     {threeOfTheMoor},
     [](const Sparring& s) {
         // The aim comes first, as the skill starts within the next call.
         s.aimAt(1);
         s.copySkill("skill_86");
     }},
    {"skill-on-the-team",
     "Bittern",
     {{"ene_06"}, {"Rubric", "npc_3"}},
     [](const Sparring& s) {
         s.hero.actions_manager.setActionBarVisible(false);
         // Called directly, because the shortcut in Sparring would go on to wait for a blow by the
         // hero.
         combat::copySkill(s.battle.fight(), "skill_88");
         s.tour.wait(900);
     }},
    {"skill-of-a-rival",
     "Bittern",
     {{"ene_06", "Myrtle"}},
     [](const Sparring& s) {
         // Slot 1 is the second name in the list of enemies. It has to be a character, because
         // only such a one can be handed over as the caster.
         combat::CharacterModel& rival = *s.enemy(1).asCharacter();
         s.hero.actions_manager.setActionBarVisible(false);
         combat::copySkill(s.battle.fight(), "skill_438", &rival);
         s.tour.wait(1500);
     }},
    {"skill-on-oneself",
     "Bittern",
     {{"ene_06"}},
     [](const Sparring& s) {
         s.useSkill("skill_234");
         s.tour.wait(1100);
     }},
    {"clones", "Bittern", {{"ene_06"}}, [](const Sparring& s) { s.copySkill("skill_543"); }},
    {"thrown",
     "Heron",
     {threeOfTheMoor},
     [](const Sparring& s) {
         s.aimAt(2);
         s.copySkill("skill_236");
     }},
    {"revive-by-class",
     "Bittern",
     {{"Cipher"}},
     [](const Sparring& s) {
         // Taking the maximum empties the whole pool. Passing the turn afterwards lets the fight
         // move on to what follows from it.
         s.enemy().health_manager.reduceHealth(s.enemy().health_manager.max_hp, "Poison -");
         s.hero.actions_manager.onDodgeTurn(Trigger::Click);
         s.tour.wait(800);
     }},
    {"pet", "Heron", {{"ene_06", "ene_03"}}, [](const Sparring& s) { s.untilBlowOf(*s.hero.pet_model); }},
    {"recruit",
     "Heron",
     {threeOfTheMoor, {"npc_3", "npc_9"}},
     [](const Sparring& s) { s.untilBlowOf(*s.battle.fight().character_team_players.back()); }},
    {"giants", "Bittern", {{"ene_22", "ene_19", "ene_25"}}, [](const Sparring&) {}},
    {"boss", "Bittern", {{"ene_30"}}, [](const Sparring&) {}},
    {"elements",
     "Heron",
     {{"ene_98", "ene_98", "ene_98"}},
     [](const Sparring& s) {
         for (int slot = 0; const char* element : {"fire", "thunder", "water"})
             static_cast<combat::EnemyModel&>(s.enemy(slot++)).setModes("wind", element);
     }},
    {"sage-mode",
     "Bittern",
     {{"ene_29"}},
     [](const Sparring& s) {
         // The pool is filled before sage mode is used.
         s.hero.health_manager.addSP(s.hero.health_manager.max_sp);
         s.hero.actions_manager.useSageMode();
         s.tour.wait(750);
     }},
    {"revive",
     "Bittern",
     {{"ene_29"}},
     [](const Sparring& s) {
         s.hero.health_manager.reduceHealth(s.hero.health_manager.max_hp, "Poison -");
         s.hero.actions_manager.onDodgeTurn(Trigger::Click);
         // The hero's life was just taken whole, so the wait ends only when more than one point
         // has come back.
         rehearsal::waitUntil(s.tour, [&] { return s.hero.health_manager.current_hp > 1; });
         s.tour.wait(200);
     }},
    {"death",
     "Heron",
     {{"ene_06", "Snipe"}},
     [](const Sparring& s) {
         // Only slot 1 falls, and slot 0 stays standing, unlike in "victory", where the sole enemy
         // goes down.
         s.enemy(1).health_manager.reduceHealth(s.enemy(1).health_manager.max_hp, "Poison -");
         s.hero.actions_manager.onDodgeTurn(Trigger::Click);
         s.tour.wait(700);
     }},
    {"victory",
     "Bittern",
     {{"ene_30"}},
     [](const Sparring& s) {
         s.enemy().health_manager.reduceHealth(s.enemy().health_manager.max_hp, "Poison -");
         s.hero.actions_manager.onDodgeTurn(Trigger::Click);
         s.tour.wait(1100);
     }},
    {"three-against-three",
     "Bittern",
     {{"Myrtle", "Adder", "Umber"}, {"Rubric", "Tussock"}},
     [](const Sparring& s) { s.battle.figures().toggleHpText(); }},
    {"status",
     "Bittern",
     {threeOfTheMoor},
     [](const Sparring& s) {
         using enum combat::EffectsManager::Type;
         // All three go to slot 0, whose button is clicked below; the two have to name the same
         // slot.
         s.enemy().effects_manager.addEffect(Debuff, "poison", "Poison", 10, "percent", 3);
         s.enemy().effects_manager.addEffect(Debuff, "slow", "Slow", 40, "percent", 2);
         s.enemy().effects_manager.addEffect(Buff, "protection", "Protection", 25, "percent", 99);
         s.tour.wait(1800);
         s.tour.click("enemyMc_0.statusInfoBtn");
     }},
};

void addMoments(Registry& registry)
{
    // The views keep a reference to their moment, which holds because the array lasts as long as
    // the program. The fight itself is set up only when a view is played. The first one is named
    // "Combat.Battle-weapon".
    for (const Moment& moment : moments)
        registry.view(QString("Combat.Battle-") + moment.name,
                      [&moment](Tour& tour) { moment.play(spar(tour, moment.hero, moment.match)); });
}

// Stands last, so that `moments` is complete before addMoments() is handed over.
const Screens fieldScreens{addMoments};

} // namespace
