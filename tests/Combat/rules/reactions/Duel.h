// Two fighters in the middle of an attack, for tables of cases: each row gets a battle of its own.
#pragma once

#include "Combat/rules/FightTest.h"

namespace combat {

// A character, unless it says otherwise. Each of its pools holds 500 of 1000.
struct Duelist {
    bool isCreature = false;
    const char* fields = "{}"; // a creature's record, or a character's points
    const char* weapon = "[]";
    const char* back = "[]";
    const char* accessory = "[]";
    const char* talents = "{}"; // the level records by id: {'skill_1003': {'increase_max_hp': 10}}
    const char* sage = "{}";
    const char* holds = "[]"; // for two turns, unless a record says otherwise
    const char* skills = "";
    const char* more = "{}";
};

inline Duelist creature(const char* holds = "[]")
{
    return {.isCreature = true, .holds = holds};
}

// The attack in progress.
struct Blow {
    bool isWeapon = false;
    int skillType = 0;
    const char* skillId = "";
    bool isCritical = false;
};

class Duel : public FightTest {
public:
    Duel(const Duelist& attacking, const Duelist& defending, const Blow& blow = {});

    using FightTest::dice;
    using FightTest::enemy;
    using FightTest::fight;
    using FightTest::given;
    using FightTest::holds;
    using FightTest::vars;
    using FightTest::witness;

    // What has been shown over the attacker ("A: …") and the defender ("D: …") since the last call, and then the
    // effects that they have gained: "D gets weaken 20 percent for 2", with the turns that it was given.
    QStringList outcome();

private:
    void TestBody() override {}
    Fighter& enter(Team team, const Duelist& duelist);
    QString learn(const QString& file, const char* levels);

    EffectList known;

public:
    Fighter &attacker, &defender;
};

struct DuelCase {
    const char* name;
    Duelist attacker = creature(), defender = creature();
    Blow blow;
    std::vector<double> dice;
    QStringList outcome;
};

// Plays each case on exactly its dice.
void expectOutcomes(const std::function<void(Duel&)>& act, const std::vector<DuelCase>& cases);

} // namespace combat
