// The fighters whose stats and attacks are a record of the game data.
#pragma once

#include "Combat/rules/fighters/Fighter.h"

namespace combat {

class EnemyAI;

class Creature : public Fighter {
public:
    const Value info;                      // its own copy; the fields begin with "enemy_", "npc_" or "pet_"
    std::vector<int> curr_skill_cooldowns; // by the index in `attacks`

    Value attacks() const { return info["attacks"]; }
    bool isReady(int index) const; // false for an attack that it doesn't have
    Value takeAttack(int index);   // which starts its cooldown

    // The Field calls these while it plays an attack.
    void attackHit();
    void attackFinish();

    void fillHealth() override;
    int getLevel() const override;
    double getAgility() override;
    int getAccuracy() override;
    int getDodgeRate() override;
    int getCriticalChance() override;
    int getCombustionChance() override;
    int getPurify() override;
    void viceRapidCooldown(int turns, const QString& text) override;
    void randomOblivion(int turns, const QString& text) override;

protected:
    Creature(Fight& fight, Kind kind, Place place, const QString& id, Value info);

    int withEffects(const char* field, Stat stat) const;

    void countCooldownsDown();
    void chooseDefender();
    void strike(const Value& attack, int factor, bool isSelfTargeted);
};

class EnemyModel : public Creature {
public:
    EnemyModel(Fight& fight, Place place, const QString& id, const Value& record);

    int next_skill = -1;         // the attack that a combo wants next
    std::shared_ptr<EnemyAI> ai; // made at its first planned turn

    // The jounin exam's changing boss has an element, and so has the stage. False if it is dead.
    QString stage_mode, mode;
    bool setModes(const QString& stageElement, const QString& ownElement);

    // Strikes the defender, which has been set: fills `attack_result` and has the attack played.
    void applyAttack(const Value& attack);

    double getAgility() override;
    int getDodgeRate() override;
    int getCriticalChance() override;
    int getCombustionChance() override;
    int getReactiveForce() override;
    void getAttack() override;

private:
    int chooseAttack();
    int findSkillByOrder();
    int getSkillByPrioritySet();
    int stageBonus(Key element, int bonus) const;

    std::vector<bool> used_skill_order;
};

class NpcModel : public Creature {
public:
    NpcModel(Fight& fight, Place place, const QString& id);

    void getAttack() override;

private:
    int chooseAttack();
};

class PetModel : public Creature {
public:
    PetModel(Fight& fight, Place place, const Value& petData);

    void fillHealth() override;
    void getAttack() override;
    void resetCooldowns() override;

private:
    std::vector<bool> skills_available;
};

// What an enemy's or an NPC's `dmg` is multiplied by at that level.
int levelFactor(int level);

} // namespace combat
