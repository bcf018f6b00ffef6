/*
 * Scripts a battle of the rules and lets a test read what came of it. Records given as JSON text
 * pile up by file name and are built into the tables, from which characters and enemies are then
 * added to the fight. The rules draw their chances from a queue of outcomes that the test lines up
 * just before the action it checks. What the rules would show is noted by the witness, and a test
 * reads the texts back in batches.
 */
#include "Combat/rules/FightTest.h"

#include "Combat/rules/effects/Effects.h"
#include "platform/data/Json.h"

namespace combat {

void FixedDice::fall(std::vector<double> outcomes)
{
    // Leftovers of the last row are reported here, before the new row replaces them.
    expectUsedUp();
    row.assign(outcomes.begin(), outcomes.end());
}

void FixedDice::expectUsedUp() const
{
    EXPECT_THAT(row, testing::IsEmpty()) << "these dice were never rolled";
}

double FixedDice::random()
{
    if (row.empty()) {
        // Passes once `fallAlways` has been called, as `always` then holds a value.
        EXPECT_TRUE(always) << "one die too many, for a fraction";
        return 0;
    }
    const double outcome = row.front();
    row.pop_front();
    EXPECT_TRUE(outcome >= 0 && outcome < 1) << outcome << " is no fraction";
    return outcome;
}

int FixedDice::randomInt(int low, int high)
{
    if (row.empty()) {
        EXPECT_TRUE(always) << "one die too many, from " << low << " to " << high;
        // Only a draw from 1 to 100 counts as a roll. After `fallAlways(30)` such a draw gives 30,
        // while one from 0 to 5 gives 0.
        return low == 1 && high == 100 ? always.value_or(100) : low;
    }
    const int outcome = int(row.front());
    row.pop_front();
    EXPECT_TRUE(outcome >= low && outcome <= high) << outcome << " is not within " << low << " and " << high;
    // The expectation above doesn't stop the test, so the outcome is clamped to keep the rules
    // within the range they asked for: 120 for a roll goes on as 100.
    return std::max(low, std::min(outcome, high));
}

void Witness::playTheSkillAnimation(CharacterModel& caster, const std::shared_ptr<Skill>& skill)
{
    skillsPlayed << skill->id;
    Referee::playTheSkillAnimation(caster, skill);
}

Value parsed(QString json)
{
    // Every ' becomes a ", so a text within the JSON can't hold an apostrophe.
    const Result<Value> value = json::read(json.replace('\'', '"').toUtf8());
    EXPECT_TRUE(value) << json.toStdString();
    return value ? *value : Value();
}

Effect effectOf(const QString& json)
{
    return Effect(parsed(json));
}

void FightTest::given(const QString& file, const QString& record)
{
    addRecord(file, parsed(record));
}

void FightTest::addRecord(const QString& file, const Value& record)
{
    files[file].push(record);
    // Builds anew from all records given so far, handing out copies so that the kept ones stay as
    // given.
    own.build([&](const QString& name) { return files.value(name).copy(); });
}

CharacterModel& FightTest::character(Team team, const Build& build)
{
    // Counts both teams before this one joins: the first character is number 1, and its weapon is
    // "wpn_901".
    const int number = 1 + int(fight.character_team_players.size() + fight.enemy_team_players.size());
    const auto item = [&](const QString& prefix, const QString& file, const char* effects) {
        const QString id = prefix + QString::number(900 + number);
        addRecord(file, Value::record({{"id", id}, {"effects", parsed(effects)}}));
        return id;
    };
    const QString weapon = item("wpn_", "weapon-effect", build.weapon);
    addRecord("library", Value::record({{"id", weapon}, {"type", "wpn"}, {"damage", build.weaponDamage}}));

    Value points = Value::record();
    for (const char* element : {"wind", "fire", "lightning", "earth", "water"})
        points.set(QString("atrrib_") + element, parsed(build.points)[element].toInt());

    // The `item` calls in here add their records to the tables, so these are complete before
    // `addCharacter` runs. Equipped sage skills lose their level: "skill_3001:1" becomes
    // "skill_3001".
    Value record = Value::record({
        {"character_data",
         Value::record({{"character_id", number},
                        {"character_name", "Tester"},
                        {"character_level", build.level},
                        {"character_rank", build.rank},
                        {"character_class", build.classSkill.isEmpty() ? Value(nullptr) : build.classSkill}})},
        {"character_sets",
         Value::record({{"weapon", weapon},
                        {"back_item", item("back_", "back_item-effect", build.back)},
                        {"accessory", item("accessory_", "accessory-effect", build.accessory)},
                        {"skills", build.skills},
                        {"senjutsu_skills", QString(build.sageSkills).remove(QRegularExpression(":\\d+"))}})},
        {"character_points", points},
        {"character_inventory",
         Value::record({{"char_talent_skills", build.talents}, {"char_senjutsu_skills", build.sageSkills}})},
        {"pet_data", Value::record()},
    });
    // Comes last so that a field of `more` wins over the one above, and as a whole: nested records
    // aren't merged.
    for (const auto& [key, value] : parsed(build.more).fields())
        record.set(key, value);
    return witness.addCharacter(team, QString("char_%1").arg(number), record);
}

EnemyModel& FightTest::enemy(const QString& fields, Team team, const QString& id)
{
    Value record = parsed(R"({'enemy_name': 'Dummy', 'enemy_level': 10, 'enemy_hp': 1000, 'enemy_cp': 1000,
        'enemy_agility': 10, 'attacks': [{'dmg': 1, 'cooldown': 0, 'effects': [], 'anims': {'hit': [1]}}]})");
    // A given `attacks` replaces the whole default list.
    for (const auto& [key, value] : parsed(fields).fields())
        record.set(key, value);
    return fight.addEnemy(team, id, record);
}

void FightTest::facing(Fighter& attacker, Fighter& defender)
{
    fight.attacker_model = &attacker;
    fight.defender_model = &defender;
    fight.attacker_models = fight.team(attacker.place.team);
    fight.defender_models = fight.team(defender.place.team);
    vars.targetOf(attacker.place.team) = defender.place.slot;
}

Effect FightTest::holds(Fighter& fighter, const QString& json)
{
    const Effect effect = effectOf(json);
    // A missing type is settled by the effect's key, since the type picks the list below.
    if (!effect.has("type"))
        effect.set("type", Effects::isBuff(effect.key()) ? "Buff" : "Debuff");
    EffectsManager& held = fighter.effects_manager;
    (effect.text("type") == u"Buff" ? held.dataBuff : held.dataDebuff).push_back(effect);
    return effect;
}

void FightTest::finishTurn()
{
    const int turn = fight.agility_bar_manager.turns;
    // Also ends when `step` returns false, so the turn count may be unchanged afterwards.
    while (fight.agility_bar_manager.turns == turn && witness.step()) {
    }
}

QStringList FightTest::texts()
{
    // Reading empties the witness's list, so a second call in a row returns nothing.
    QStringList all;
    for (const auto& [place, text] : std::exchange(witness.texts, {}))
        all << text;
    return all;
}

} // namespace combat
