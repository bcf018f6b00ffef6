#pragma once

#include "Combat/rules/effects/Effect.h"
#include "Combat/rules/fighters/Cause.h"

#include <map>

namespace combat {

class Fighter;
struct WorldBoss;

// One fighter's life, chakra and sage energy. Every gain and loss goes through here, with its cause.
class HealthManager {
public:
    explicit HealthManager(Fighter& owner) : owner(owner) {}

    int current_hp = 0, max_hp = 0, original_max_hp = 0;
    int current_cp = 0, max_cp = 0, original_max_cp = 0;
    int current_sp = 0, max_sp = 0;
    int amount_shield = 0;
    int temp_damage_taken = 0;  // for the overload cannon
    int temp_skill_cp_cost = 0; // what a free cast has saved
    bool no_cp_cost = false;
    bool play_dead_animation = false, played_dead_animation = false;

    // By how much effects have changed the maxima, so that it can be undone. The maps go by the effect's key.
    struct {
        int decrease_cp = 0;
    } status_change;
    std::map<QString, int> effectAddMaxHP, effectDecreaseMaxHP, effectAddMaxCP, effectDecreaseMaxCP;

    void fillHealth(int hp, int cp, int sp); // the maxima, from the fighter's record; that of SP is at least 0

    bool isDead() const { return current_hp <= 0; }
    int getMaxHP() const; // a world boss counts for less than it has

    // These three show nothing.
    void setCurrentHP(int value);
    void setCurrentCP(int value) { current_cp = value; }
    void capHealthAndCP();
    void updateHealthBar();

    void addHealth(int amount, const Cause& cause = "HP +");
    void addCP(int amount, const QString& label = "CP +");
    void addSP(int amount, const QString& label = {}); // without a label it shows nothing
    void addSPOfTurn();
    void addSPOfHit(int damage);
    void chargePlayer();
    void chargeWithWeapon(); // a blow of the weapon gives a little, too

    void reduceHealth(int amount, const Cause& cause = Cause::hit());
    void reduceCP(int amount, const Cause& cause = Cause::unavenged());
    void reduceSP(int amount, const QString& label = "SP -");
    void reduceHpFromDebuff(const Effect& effect, const Cause& cause);
    int hpTakenBy(const Effect& debuff) const;
    void reduceCPFromDebuff(const Effect& effect, const QString& label);

    // What a skill's record costs at this moment.
    int getSkillCpAmount(const Value& skill);
    int getSkillSpAmount(const Value& skill);
    bool hasEnoughCPForSkill(const Value& skill) { return current_cp >= getSkillCpAmount(skill); }
    bool hasEnoughSPForSkill(const Value& skill) { return current_sp >= getSkillSpAmount(skill); }
    void getSkillCpCost(const Value& skill); // notes `temp_skill_cp_cost`

    void playDeadAnimation();
    // True if a revive has begun, which passes the turn when it ends.
    bool checkActivateUnyielding();
    bool checkReviveEOM();

private:
    bool isOnEnemyTeam() const;         // and no pet
    const WorldBoss* worldBoss() const; // if this is one
    void takeCarriedStatus();

    void gainSP(int amount);
    int chargeBonus();
    int modifiedCpCost(const Value& skill);
    int lessSageReduction(int cost);
    int lessGearSavings(int cost);

    bool isGuarded();
    void noticeCapturable();
    bool shieldHolds(int& amount);
    void countDamageDone(int amount, bool isHit);
    void die();
    void checkJouninStage5();

    bool mayRevive() const;
    bool risesUnless(bool isSpent);
    void fellPet();

    Fighter& owner;
    bool dh_notice = false;
};

} // namespace combat
