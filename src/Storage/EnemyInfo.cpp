/*
 * Builds enemy records from the file and fits a copy of one to the character and the battle.
 * getCopy first finds the base numbers, from the enemy's own calculation, the mission's level or
 * the file. A boss curve may then replace some of them, and the factors of hard mode and of a test
 * battle multiply the outcome. Each step works on what the one before left, so their order decides
 * the result.
 */
#include "Storage/EnemyInfo.h"

#include "Storage/Character.h"
#include "Storage/NumberUtil.h"
#include "Storage/SenjutsuStats.h"

namespace {

// The last entries name no default. The scaling below asks with has whether enemy_calculation,
// enemy_calculation_agility and enemy_blows are there, and their presence alone switches a step
// on.
const std::vector<TableField> enemyFields = {
    {"enemy_id", "id", "null"},
    {"enemy_name", "name", "null"},
    {"enemy_level", "level", 1},
    {"description", "description", ""},
    {"enemy_hp", "hp", 0},
    {"enemy_cp", "cp", 0},
    {"enemy_dodge", "dodge", 0},
    {"enemy_critical", "critical", 0},
    {"enemy_critical_damage", "critical_damage", 0},
    {"enemy_purify", "purify", 0},
    {"enemy_accuracy", "accuracy", 0},
    {"enemy_agility", "agility", 0},
    {"enemy_reactive", "reactive", 0},
    {"enemy_combustion", "combustion", 0},
    {"size_x", "size_x", 0},
    {"size_y", "size_y", 0},
    {"anims", "anims", nullptr},
    {"combo_skill", "combo_skill", false},
    {"priority", "priority", nullptr},
    {"enemy_na", "na"},
    {"enemy_event", "event"},
    {"enemy_calculation", "calculation"},
    {"enemy_calculation_agility", "calculation_agility"},
    {"enemy_blows", "blows"},
    {"attacks", "attacks"},
};

// Bosses whose numbers follow a curve of their own, whatever the file says.
struct BossCurve {
    double base, perLevel, growth;
};
const QHash<QString, BossCurve> bossCurves = {
    {"ene_81", {20000, 40, 3}},  {"ene_82", {21000, 50, 3}},    {"ene_83", {22000, 60, 3.5}},
    {"ene_84", {23000, 60, 3}},  {"ene_85", {24000, 50, 3}},    {"ene_86", {25000, 60, 4}},
    {"ene_106", {26000, 70, 4}}, {"ene_120", {27000, 75, 4.5}}, {"ene_155", {28000, 80, 5}},
};

const QStringList hardModeStats = {"enemy_hp",       "enemy_cp",      "enemy_dodge",   "enemy_critical",
                                   "enemy_accuracy", "enemy_agility", "enemy_reactive"};
// Leaves out enemy_dodge and enemy_accuracy, which hard mode does multiply.
const QStringList testBattleStats = {"enemy_hp", "enemy_cp", "enemy_critical", "enemy_agility", "enemy_reactive"};

void multiplyBlows(Value& enemy, double factor)
{
    // An attack without a positive dmg is skipped, so none gains a damage that it didn't have.
    for (Value attack : enemy["attacks"])
        if (const double damage = attack["dmg"].toNumber(); damage > 0)
            attack.set("dmg", damage * factor);
}

// One that is scaled may strike harder or softer than its record says.
void strikeAsAt(Value& enemy, int level)
{
    if (enemy.has("enemy_blows"))
        multiplyBlows(enemy, numberAtLevel(enemy["enemy_blows"], level));
}

void setLevelAndPools(Value& enemy, const Value& level, double pool)
{
    enemy.set("enemy_level", level).set("enemy_hp", pool).set("enemy_cp", pool);
}

void scaleToCharacter(Value& enemy)
{
    const double level = Character.level();
    // The bonus raises only the level, not the pools. With a character at level 25 and an
    // enemy_calculation of [100, 200, 300], the third entry applies and both pools become 25 * 300
    // = 7500.
    setLevelAndPools(enemy, level + SenjutsuInfo::bossLevelBonus(),
                     level * numberAtLevel(enemy["enemy_calculation"], Character.level()));
    if (enemy.has("enemy_calculation_agility"))
        enemy.set("enemy_agility", 10 + level + enemy["enemy_calculation_agility"].toNumber());
    strikeAsAt(enemy, Character.level());
}

void scaleToMission(Value& enemy)
{
    // The mission's own level comes before the character's. At level 10 the pools are 30 + 300 =
    // 330 and the agility is 21.
    const int level = Character.battle.mission_level.value_or(Character.level());
    setLevelAndPools(enemy, level, 30 + 30.0 * level);
    enemy.set("enemy_agility", 11 + level);
    strikeAsAt(enemy, level);
}

void followCurve(Value& enemy, const BossCurve& curve)
{
    // The random shift touches only the level, while pools and agility follow the character's true
    // one. For ene_81 at level 20 the pools are 20000 + 19 * (40 + 3 * 20) = 21900, and the
    // agility is 10 + 40 + 3 = 53.
    const double level = Character.level();
    setLevelAndPools(enemy, level + NumberUtil::randomInt(-10, 10),
                     curve.base + (level - 1) * (curve.perLevel + curve.growth * level));
    enemy.set("enemy_agility", 10 + curve.perLevel + curve.growth * level / 20);
}

void multiply(Value& enemy, const QStringList& stats, double factor)
{
    // Set from the character's level, not from the enemy's, so a second call replaces the level of
    // the first while the stats add up their factors. At level 20, hard mode followed by a scale
    // of 1.5 ends at level 30 with about three times the life.
    enemy.set("enemy_level", std::floor(Character.level() * factor));
    for (const QString& stat : stats)
        enemy.set(stat, std::floor(enemy[stat].toNumber() * factor));
    multiplyBlows(enemy, factor);
}

} // namespace

double numberAtLevel(const Value& number, int level)
{
    // Levels 0 to 9 take the first entry and 10 to 19 the second; past the end the last one goes
    // on. A list must have at least one entry, since clamp needs a lower bound that isn't above
    // the upper.
    return (number.isList() ? number[std::clamp(level / 10, 0, number.size() - 1)] : number).toNumber();
}

Value EnemyTable::build(const Value& fileRecord) const
{
    Value enemy = buildRecord(enemyFields, fileRecord);
    // Keys that begin with ai_ are an open set that no fixed field list can cover, so they are
    // copied under their own names.
    for (const QString& key : fileRecord.keys())
        if (key == u"enemy_ai" || key.startsWith(u"ai_"))
            enemy.set(key, fileRecord[key]);
    return enemy;
}

Value EnemyTable::getCopy(const QString& id)
{
    Value enemy = lookUp(id).copy();
    // Comes before any scaling, because the steps below walk through the attacks.
    if (!enemy["attacks"].isList())
        enemy.set("attacks", Value::list());

    // A calculation outranks any life in the file. Without one, a life of 0, which is also the
    // default, asks for the mission's numbers, and an enemy with a life of its own keeps it.
    if (enemy.has("enemy_calculation"))
        scaleToCharacter(enemy);
    else if (enemy["enemy_hp"].toInt64() == 0)
        scaleToMission(enemy);
    // Replaces the level, pools and agility set above, but leaves blows that were already scaled.
    if (has(id) && bossCurves.contains(id))
        followCurve(enemy, bossCurves[id]);
    if (Character.battle.isHard)
        multiply(enemy, hardModeStats, 2);
    if (const std::optional<double> scale = Character.battle.scale)
        multiply(enemy, testBattleStats, *scale);

    // Must stay after the last factor, or the enemy would start with a life that differs from its
    // maximum.
    enemy.set("enemy_max_hp", enemy["enemy_hp"]);
    return enemy;
}
