// The game's tables, built from the packed world: what the world says must be what the game reads.
#include "Combat/rules/Tables.h"
#include "Combat/rules/Referee.h"
#include "Combat/rules/fighters/CharacterModel.h"
#include "Storage/AnimationLibrary.h"
#include "Storage/EnemyInfo.h"
#include "Storage/ForgeData.h"
#include "Storage/GameData.h"
#include "Storage/GameDataFiles.h"
#include "Storage/GearBuffs.h"
#include "Storage/Library.h"
#include "Storage/MissionLibrary.h"
#include "Storage/NpcInfo.h"
#include "Storage/PetInfo.h"
#include "Storage/Reward.h"
#include "Storage/SkillLevels.h"
#include "Storage/SkillLibrary.h"
#include "Storage/StatManager.h"
#include "Storage/StorageTest.h"
#include "Storage/tables/SageTrees.h"
#include "platform/data/Bytes.h"
#include "platform/io/Files.h"
#include "support/Checkout.h"

namespace {

// These words serve both as arguments of figure() and as keys of the hash from figuresInBattle().
// A stat missing from that hash would read as 0 there, so a new one has to be added in both
// places.
const QStringList profileStats = {"hp", "cp", "agility", "critical", "dodge", "purify", "accuracy"};

// The profile's value of a stat for the global Character as it stands at the moment of the call.
// Callers change Character first, ask, and undo the change afterwards.
double figure(const QString& stat)
{
    return StatManager.calculate_stats_with_data(stat).toNumber();
}

// The figures with which a bare character of level 80 enters a battle, if it has learned that.
QHash<QString, double> figuresInBattle(const QString& list, const QString& learnt)
{
    // The seed is fixed, so that a run can be repeated with the same result.
    combat::SeededDice dice(1);
    const combat::Tables tables{Library,     SkillLibrary,  SkillBuffs,     TalentSkillLevel, SenjutsuSkillLevel,
                                WeaponBuffs, BackItemBuffs, AccessoryBuffs, NpcInfo,          PetInfo,
                                ArenaBuffs};
    combat::Referee referee({}, tables, dice);
    // The inventory holds nothing but the one list, so whatever differs from a bare fighter comes
    // from `learnt`. Level 80 must stay the same as Character.character_lvl in SetUp(), or the
    // profile and the battle would describe two different characters.
    combat::CharacterModel& fighter =
        referee.addCharacter(combat::Team::Player, "char_1",
                             Value::record({{"character_data", Value::record({{"character_level", 80}})},
                                            {"character_inventory", Value::record({{list, learnt}})}}));
    return {{"hp", fighter.health_manager.max_hp}, {"cp", fighter.health_manager.max_cp},
            {"agility", fighter.getAgility()},     {"critical", fighter.getCriticalChance()},
            {"dodge", fighter.getDodgeRate()},     {"purify", fighter.getPurify()},
            {"accuracy", fighter.getAccuracy()}};
}

// Builds the game's tables from the packed files before each test. Broken promises are gathered in
// `faults` instead of ending the test, so that one run names them together, and TearDown() turns
// them into a failure.
class WorldInTheTables : public StorageTest {
protected:
    void SetUp() override
    {
        // The bytes stay compressed here: buildTables() takes them in this form, and fileRecords()
        // inflates them again when a test wants the file's own words.
        for (const GameDataFile& file : gameDataFiles())
            packed[file.name] = *files::read(inContent("server/game_data/" + file.name + ".bin"));
        const auto failure = buildTables(packed);
        // A fatal failure in SetUp() keeps the test's body from running, so no test reads tables
        // that were not built.
        ASSERT_FALSE(failure) << failure->message.toStdString();
        Character.character_lvl = "80";
        Character.battle.mission_level = 10;
    }

    void TearDown() override { EXPECT_EQ(faults.join('\n'), QString()); }

    // Goes past the tables and parses the file anew on each call, which gives the tests something
    // independent to hold the tables against.
    Value fileRecords(const QString& name) const { return *json::read(*bytes::inflate(packed[name])); }

    void expect(bool holds, const QString& id, const QString& otherwise)
    {
        if (!holds)
            faults << id + ": " + otherwise;
    }

    // Looks for the name where the entry's kind keeps it: skills in SkillLibrary, pets in PetInfo,
    // the rest in Library. The text "null" counts as no name, just like a missing value.
    void expectNamed(const QString& entry)
    {
        const Reward reward = Reward::parse(entry, 1);
        const Value name = reward.kind == Reward::Kind::Skill ? SkillLibrary.getSkillInfo(reward.id)["skill_name"]
                           : reward.prefix == "pet"           ? PetInfo.getPetStats(reward.id)["pet_name"]
                                                              : Library.getItemInfo(reward.id)["item_name"];
        expect(!name.isNone() && name != "null", entry, "is shown without a name");
    }

    // `learnt` is the character's list of talents or of sage skills.
    void expectLevels(const QString& skill, LevelTable& table, QString& learnt)
    {
        // The address of the table tells which inventory field the battle reads. The table must
        // therefore be passed as the global itself: a copy of TalentSkillLevel would be taken for
        // the sage skills.
        const char* list = &table == &TalentSkillLevel ? "char_talent_skills" : "char_senjutsu_skills";
        expect(SkillLibrary.has(skill), skill, "is no skill");
        for (int level = 1; level <= 10; ++level) {
            const Value record = table.getCopy(skill, level);
            // `learnt` refers to a field of Character, so this assignment is what changes the
            // profile. The same text, such as "<skill>:3" for level 3, then goes to the battle,
            // and both sides judge the same thing.
            learnt = QString("%1:%2").arg(skill).arg(level);
            expect(!record.isEmpty(), learnt, "has no record");
            const QHash<QString, double> fought = figuresInBattle(list, learnt);
            for (const QString& stat : profileStats) {
                const double rounding = stat == "hp" ? 1 : 0; // the profile rounds one share that the battle cuts
                // With a tolerance of 1, a profile of 1201 hp passes against 1200 in battle and
                // 1202 fails. The other stats have a tolerance of 0 and must be exactly equal.
                expect(std::abs(figure(stat) - fought[stat]) <= rounding, learnt,
                       QString("the profile shows %1 %2, the battle has %3")
                           .arg(figure(stat))
                           .arg(stat)
                           .arg(fought[stat]));
            }
        }
        // What is left in the list would go on counting in the profile while the next skill is
        // checked, but the battle is given one list only, so the two would part.
        learnt.clear();
    }

    QHash<QString, QByteArray> packed;
    QStringList faults;
};

// A table drops what it has no field for, and says nothing.
TEST_F(WorldInTheTables, NoFieldIsLostOnTheWay)
{
    // Fields of the files that the tables may drop. A field that is not named here has to turn up
    // in the built record.
    const QStringList notForTheGame = {"art", "cry", "greeting", "farewell", "story", "follows", "worth"};
    const std::pair<const char*, std::function<Value(const QString&)>> lookUps[] = {
        {"library", [](const QString& id) { return Library.getItemInfo(id); }},
        {"skills", [](const QString& id) { return SkillLibrary.getSkillInfo(id); }},
        {"enemy", [](const QString& id) { return EnemyInfo.getEnemyStats(id); }},
        {"npc", [](const QString& id) { return NpcInfo.getNpcStats(id); }},
        {"pet", [](const QString& id) { return PetInfo.getPetStats(id); }},
        {"mission", [](const QString& id) { return MissionLibrary.getMissionInfo(id); }},
        {"animation", [](const QString& id) { return AnimationLibrary.getAnimation(id); }},
        {"weapon-effect", [](const QString& id) { return WeaponBuffs.getWeaponBuff(id); }},
        {"back_item-effect", [](const QString& id) { return BackItemBuffs.getBackItemBuff(id); }},
        {"accessory-effect", [](const QString& id) { return AccessoryBuffs.getAccessoryBuff(id); }},
        {"arena-effect", [](const QString& id) { return ArenaBuffs.getArenaBuff(id); }},
    };
    for (const auto& [file, lookUp] : lookUps)
        for (const Value& record : fileRecords(file)) {
            const std::vector<Value::Field> built = lookUp(record["id"].toString()).fields();
            for (const Value::Field& given : record.fields()) {
                // Built records put a prefix before the file's key, so keys are compared by their
                // ending: "name" is found in "item_name" or "skill_name". "enemies" has to be
                // shortened to "enemy" first. The value must be equal as well, so a field that
                // arrives changed also counts as lost.
                const QString ending = given.key == "enemies" ? "enemy" : given.key;
                const auto carriesIt = [&](const Value::Field& field) {
                    return field.key.endsWith(ending) && field.value == given.value;
                };
                expect(notForTheGame.contains(given.key) || std::ranges::any_of(built, carriesIt),
                       record["id"].toString(), "loses " + given.key);
            }
        }
}

TEST_F(WorldInTheTables, EveryFighterHasNumbersAndAttacks)
{
    // `kind` is the prefix of the fighter's fields: "enemy" makes "enemy_id" and "enemy_hp". The
    // sizes and the attacks have the same keys for all three kinds.
    const auto check = [&](const Value& fighter, const QString& kind) {
        const QString id = fighter[kind + "_id"].toString();
        for (const char* stat : {"_level", "_hp", "_cp", "_agility"})
            expect(fighter[kind + stat].toNumber() > 0, id, QString("has no ") + kind + stat);
        expect(fighter["size_x"].toNumber() > 0 && fighter["size_y"].toNumber() > 0, id, "has no size");
        expect(!fighter["attacks"].isEmpty(), id, "has no attack");
    };
    for (const QString& id : EnemyInfo.getEncyIds())
        check(EnemyInfo.getCopy(id), "enemy");
    for (const QString& id : NpcInfo.getEncyIds())
        check(NpcInfo.getCopy(id), "npc");
    for (const QString& id : PetInfo.getEncyIds())
        check(PetInfo.getCopy(id), "pet");
}

TEST_F(WorldInTheTables, NoListThatAScreenAsksForIsEmpty)
{
    for (const int gender : {0, 1})
        for (const char* type : {"wpn", "back", "accessory", "set", "hair", "item", "material", "essential"})
            expect(!Library.getItemIds(type, gender).isEmpty(), type, "no items");
    for (const char* type : {"wpn", "back", "accessory", "set"})
        for (const char* category : {"clan", "shadowwar", "crew", "package", "spending", "leaderboard"})
            expect(!Library.getItemIds(type, 1, category).isEmpty(), type + QString(" ") + category, "no gear");
    for (const int type : {1, 2, 3, 4, 5, 6, 7, 9, 10, 11})
        expect(!SkillLibrary.getEncyIds(type).isEmpty(), QString::number(type), "no skills");
    for (const char* category : {"clan", "shadowwar", "package", "leaderboard", "spending"})
        expect(!SkillLibrary.getSkillByCategory(category).isEmpty(), category, "no skills");
    for (const char* grade : {"c", "b", "a", "s", "ss", "tp", "special", "daily"})
        expect(!MissionLibrary.getMissionIds(grade).isEmpty(), grade, "no missions");
    // A default pose must not only exist but be filed under the very kind it stands for, so the
    // animation's category is compared with the key.
    for (const auto& [kind, pose] : AnimationLibrary.defaultPoses().fields())
        expect(AnimationLibrary.getAnimation(pose.toString())["category"] == kind, kind, "no pose");
    // The squads are numbered from 0 to 4, and the name that Character gives a squad must itself
    // be a key of ArenaBuffs.
    for (int squad = 0; squad < 5; ++squad)
        expect(ArenaBuffs.has(Character.getSquadName(squad)), Character.getSquadName(squad), "no squad");
    EXPECT_FALSE(Library.getFoodIds().isEmpty());
    EXPECT_FALSE(PetInfo.getCombinePet().isEmpty());
}

TEST_F(WorldInTheTables, WhatShopsAndForgesOfferHasANameAndAPrice)
{
    for (const auto& [shop, shelves] : GameData.get("shop").fields())
        for (const auto& [shelf, ids] : shelves.fields())
            for (const QString& entry : ids.toStringList()) {
                expectNamed(entry);
                // An entry may leave the wearer's gender open with "%s". The libraries are asked
                // for a definite id, so the gender is filled in before the look-up.
                const QString id = withGender(entry, 1);
                const Value ware = shelf == "skills" ? SkillLibrary.getSkillInfo(id) : Library.getItemInfo(id);
                // One price above zero is enough, in whichever currency the rest of the key names.
                // A ware whose prices are all 0 is reported like one without a price.
                const auto isPrice = [](const Value::Field& field) {
                    return field.key.contains("_price_") && field.value.toNumber() > 0;
                };
                expect(std::ranges::any_of(ware.fields(), isPrice), id, "has no price in the shop " + shop);
            }

    // The offers come from the server's own rules and not from the packed tables, so this also
    // shows that the two agree on the ids.
    const Value forge = *json::readFile(inContent("server/rules/forge.json"));
    for (const char* market : {"market", "hunting", "clan"}) {
        expect(!forge[market].isEmpty(), market, "offers nothing");
        ForgeDataClan.constructData(forge[market]); // reads the entries of all three
        for (const Value& offer : forge[market]) {
            const Value recipe = ForgeDataClan.getForgeItems(offer["item"].toString());
            const QStringList materials = recipe["item_materials"].toStringList();
            // Materials and their amounts are two lists matched by position, so their lengths must
            // be equal: three materials with two amounts would leave the last without one.
            expect(!materials.isEmpty() && materials.size() == recipe["item_mat_price"].size(),
                   offer["item"].toString(), "has no recipe");
            for (const QString& id : materials + QStringList{offer["item"].toString()})
                expectNamed(id);
        }
    }

    for (const char* foundingGift : {"wpn_400", "back_100", "hair_78_%s", "set_300_%s", "skill_01"})
        expectNamed(foundingGift);
}

// The profile has tables of its own for some skills, and adds a record's stats on top of them.
TEST_F(WorldInTheTables, TheProfileShowsWhatTalentsAndSageSkillsGiveInBattle)
{
    for (const auto& [type, talents] : GameData.get("talent_shop").fields())
        for (const Value& talent : talents) {
            const QString id = talent["id"].toString();
            expect(TalentInfo.getTalentInfos(id).has("talent_name"), id, "has no name");
            // `skill` is the number of the talent's places, counted from 1. A talent with 3 leads
            // to the keys "talent_<id>_skill_1" to "talent_<id>_skill_3", and the description
            // under each key gives the id by which the levels are stored.
            for (int place = 1; place <= talent["skill"].toInt(); ++place) {
                const QString key = QString("talent_%1_skill_%2").arg(id).arg(place);
                expectLevels(TalentSkillDescriptions.getTalentSkillDescriptions(key)["talent_skill_id"].toString(),
                             TalentSkillLevel, Character.character_talent_skills);
            }
        }
    for (const SageTree& tree : sageTrees)
        for (const SageSkill& skill : tree.skills)
            expectLevels(skill.id, SenjutsuSkillLevel, Character.character_senjutsu_skills);
}

// A percentage of a small chance rounds down to nothing.
TEST_F(WorldInTheTables, GearThatPromisesAStatChangesIt)
{
    // Ties a type of gear to the table of its effects and to the slot of Character that wears it.
    // The last two are references, so writing to `worn` dresses the character.
    const std::tuple<const char*, GearTable&, QString&> kinds[] = {
        {"wpn", WeaponBuffs, Character.character_weapon},
        {"back", BackItemBuffs, Character.character_back_item},
        {"accessory", AccessoryBuffs, Character.character_accessory}};
    // The first capture is the stat as figure() knows it, the second the direction:
    // "max_hp_increase" gives "hp" and "in". The anchors keep out longer effect names that merely
    // contain such words.
    static const QRegularExpression statKey(
        "^(?:max_)?(hp|cp|sp|agility|critical|dodge|purify|accuracy)_(in|de)crease$");
    for (const auto& [type, table, worn] : kinds)
        for (const QString& id : Library.getItemIds(type))
            for (const Value& effect : table.getCopy(id)["effects"])
                if (const auto key = statKey.match(effect["effect"].toString()); key.hasMatch()) {
                    // Measured before the item is put on. This holds only because `worn` is
                    // cleared after each measurement, otherwise the item before would be part of
                    // the bare figure.
                    const double bare = figure(key.captured(1));
                    worn = id;
                    const double change = figure(key.captured(1)) - bare;
                    // The comparison is strict in both directions, so a change that rounding has
                    // reduced to 0 is a fault too.
                    expect(key.captured(2) == "in" ? change > 0 : change < 0, id, key.captured() + " doesn't show");
                    worn.clear();
                }
}

} // namespace
