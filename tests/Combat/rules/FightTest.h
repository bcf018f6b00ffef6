// A battle of the rules alone, on a few records of its own and on dice that fall as the test says.
#pragma once

#include "Combat/rules/Referee.h"
#include "Combat/rules/Tables.h"
#include "Combat/rules/fighters/CharacterModel.h"
#include "Combat/rules/fighters/Creature.h"
#include "support/Printers.h"

#include <gmock/gmock.h>

namespace combat {

// A die too many or too few fails the test.
class FixedDice : public Dice {
public:
    ~FixedDice() override { expectUsedUp(); }

    // The next outcomes as the rules get them: 1 to 100 for a roll, the number for a `randomInt`, else a fraction.
    void fall(std::vector<double> outcomes);
    // For a test that isn't about the dice: after the row every roll is this, and every other draw its lowest.
    void fallAlways(int roll) { always = roll; }

    double random() override;
    int randomInt(int low, int high) override;

private:
    void expectUsedUp() const;

    std::deque<double> row;
    std::optional<int> always;
};

// Notes what a player would have seen.
class Witness : public Referee {
public:
    using Referee::Referee;

    std::vector<std::pair<Place, QString>> texts, animations;
    QStringList messages;     // toasts and notices
    QStringList skillsPlayed; // by id

    void showText(Place place, const QString& text) override { texts.emplace_back(place, text); }
    void showEffectName(Place place, const QString& text, bool) override { texts.emplace_back(place, text); }
    void playAnimation(Fighter& fighter, const QString& name) override { animations.emplace_back(fighter.place, name); }
    void showMessage(const QString& text) override { messages << text; }
    void getNotice(const QString& text) override { messages << text; }
    void playTheSkillAnimation(CharacterModel& caster, const std::shared_ptr<Skill>& skill) override;
};

// What a test says of a character. Its pools are 60 + 40 a level, and 30 for a point of earth or water.
struct Build {
    int level = 10;
    int rank = 1;
    const char* points = "{}"; // {"fire": 20}
    const char* weapon = "[]"; // the item's effects
    const char* back = "[]";
    const char* accessory = "[]";
    int weaponDamage = 100;
    QString skills;     // "skill_01,skill_02", of those that the test has given
    QString talents;    // "skill_1003:1"
    QString sageSkills; // "skill_3001:1"; all are equipped
    QString classSkill;
    const char* more = "{}"; // further fields of the record: `pet_data`, `clan`
};

// JSON as a test writes it, with ' for ".
Value parsed(QString json);
Effect effectOf(const QString& json);

class FightTest : public testing::Test {
protected:
    // Adds a record to a file of the game data: "skills", "skill-effect", "talents" (id "skill_1003:1"), "senjutsu" …
    void given(const QString& file, const QString& record);
    void addRecord(const QString& file, const Value& record);

    CharacterModel& character(Team team, const Build& build = {});
    // Level 10 with 1000 HP and CP, agility 10, no chances and one plain attack, unless the fields say otherwise.
    EnemyModel& enemy(const QString& fields = "{}", Team team = Team::Enemy, const QString& id = "ene_1");

    // Puts the two in the middle of an attack, without any roll.
    void facing(Fighter& attacker, Fighter& defender);
    // Lets the fighter hold the effect just as it is written.
    Effect holds(Fighter& fighter, const QString& effect);

    // Plays what is waiting, until the heads are on their way to the next turn.
    void finishTurn();
    // Those since the last call, over whomever.
    QStringList texts();

    OwnTables own;
    FixedDice dice;
    Witness witness{{}, own.tables, dice};
    Fight& fight = witness.fight;
    BattleVars& vars = fight.vars;

private:
    QHash<QString, Value> files;
};

} // namespace combat
