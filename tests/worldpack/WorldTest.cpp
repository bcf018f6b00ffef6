// The packed world, seen as the game sees it.
#include "Combat/rules/effects/Effects.h"
#include "Storage/BlacksmithData.h"
#include "Storage/ExpManager.h"
#include "Storage/tables/SageTrees.h"
#include "platform/data/Bytes.h"
#include "platform/data/Json.h"
#include "platform/io/Files.h"
#include "support/Checkout.h"
#include "support/Printers.h"

#include <gmock/gmock.h>

namespace {

using Visitor = std::function<void(const QString& key, const Value& value)>;

// Visits every value below this one, with the key of the nearest field.
void walk(const Value& value, const Visitor& visit, const QString& key = {})
{
    // The starting value is visited as well, before what it holds, and has an empty key unless the
    // caller gives one.
    visit(key, value);
    // List items inherit the key of their list. For {"enemies": ["a", "b"]} the visitor gets
    // "enemies" three times: with the list, with "a" and with "b".
    for (const Value& item : value)
        walk(item, visit, key);
    for (const auto& [name, field] : value.fields())
        walk(field, visit, name);
}

QSet<QString> drawingsIn(const QStringList& paths)
{
    // The leading space keeps out attributes that only end in id, such as data-id. The raw string
    // needs a delimiter of its own because the pattern contains a parenthesis followed by a quote,
    // which would end a plain one.
    static const QRegularExpression id(R"re( id="([^"]+)")re");
    QSet<QString> ids;
    for (const QString& path : paths) {
        const QString drawing = QString::fromUtf8(*files::read(inCheckout("art/" + path)));
        for (const auto& match : id.globalMatch(drawing))
            ids << match.captured(1);
    }
    return ids;
}

// Reads the packed files as plain records, without building the game's tables, and indexes them by
// id so that checks can follow a reference from one table into another. Faults are collected
// during a test and reported together by TearDown().
class World : public testing::Test {
protected:
    void SetUp() override
    {
        for (const QFileInfo& file : QDir(inContent("server/game_data")).entryInfoList({"*.bin"}))
            tables.set(file.baseName(), *json::read(*bytes::inflate(*files::read(file.filePath()))));
        // Adding or removing a packed table means changing this number. The assertion stops the
        // test before its body, since with a table missing the checks would report a flood of
        // unknown ids or pass over nothing.
        ASSERT_EQ(tables.size(), 15);
        for (const QString name : {"levels", "forge"})
            rules.set(name, *json::readFile(inContent("server/rules/" + name + ".json")));
        for (const auto& [name, table] : tables.fields())
            for (const Value& record : table)
                if (record.has("id") && !records.contains(record["id"].toString()))
                    records[record["id"].toString()] = record;
        // Backgrounds lie in a list inside a screen's data, so the loop above doesn't find them.
        // This has to come after it, because screen() itself reads from `records`.
        for (const Value& background : screen("backgrounds")["list"])
            records[background["id"].toString()] = background;
    }

    void TearDown() override { EXPECT_EQ(faults.join('\n'), QString()); }

    Value screen(const QString& key) const { return records[key]["data"]; }

    void expect(bool holds, const Value& record, const QString& otherwise)
    {
        // Some records are known by a skill_id instead of an id, and the report falls back on
        // that.
        if (!holds)
            faults << record["id"].orElse(record["skill_id"]).toString() + ": " + otherwise;
    }

    void everyNamedIdExists()
    {
        // A digit must follow the underscore, so words such as "item_name" are not taken for ids.
        // The capture stops at a colon: "material_69:3" names "material_69".
        static const QRegularExpression id(
            R"(^((wpn|back|set|hair|accessory|material|essential|item|skill|sen|ene|npc|pet|mission)_\d[^:]*))");
        for (const auto& [name, table] : tables.fields())
            for (const Value& record : table) {
                // `art` is taken out because its words name drawings, which everyDrawingExists()
                // looks after. The removal is done on a copy, since the tables are still needed
                // whole by later checks.
                Value fields = record.copy();
                fields.remove("art");
                walk(fields, [&](const QString&, const Value& value) {
                    // Numbers, lists and records are matched as empty text, give an empty capture
                    // and so pass. An open gender is filled with 1: "hair_78_%s" is looked up as
                    // "hair_78_1".
                    const QString named =
                        id.match(value.isText() ? value.toString() : "").captured(1).replace("%s", "1");
                    expect(named.isEmpty() || records.contains(named), record, "names " + named);
                });
            }
    }

    void everyDrawingExists()
    {
        const QSet<QString> icons = drawingsIn({"skills/skills.svg"});
        const QSet<QString> things =
            drawingsIn({"items/items.svg", "figures/weapons.svg", "figures/sets.svg", "figures/hair.svg"});
        const QSet<QString> creatures = drawingsIn({"figures/creatures.svg"});
        const Value palettes = (*json::readFile(inCheckout("art/figures/poses.json")))["palettes"];
        const auto drawn = [&](const Value& record, const Value& name, const QSet<QString>& sheet) {
            expect(sheet.contains(name.toString()), record, "no drawing \"" + name.toString() + '"');
        };
        for (const Value& item : tables["library"])
            drawn(item, item["art"]["picture"], things);
        for (const Value& skill : tables["skills"])
            drawn(skill, skill["art"]["picture"], icons);
        // Talents are fields of one screen and not records of a table, so a missing icon is
        // reported under the screen's id.
        for (const auto& [id, talent] : screen("talent_info").fields())
            drawn(records["talent_info"], talent["art"]["picture"], icons);
        for (const Value& fighter : fighters()) {
            const Value art = fighter["art"];
            expect(!art.has("palette") || palettes.has(art["palette"].toString()), fighter, "unknown palette");
            // A fighter is either one whole picture from the creatures' sheet or put together from
            // four parts, all of which must then be drawn among the things.
            for (const QString& part :
                 art.has("picture") ? QStringList{"picture"} : QStringList{"set", "hair", "face", "weapon"})
                drawn(fighter, art[part], part == "picture" ? creatures : things);
        }
        for (const Value& pet : tables["pet"])
            for (const Value& attack : pet["attacks"])
                drawn(pet, attack["art"]["picture"], icons);
        for (const Value& background : screen("backgrounds")["list"])
            for (const Value& art : background["art"]["stages"].orElse(Value::list({background["art"]})))
                expect(QFile::exists(inCheckout("art/places/" + art["place"].toString() + ".svg")), background,
                       "unknown place");
    }

    void everyEffectIsKnown()
    {
        // Has to be filled from all three files before the tables are walked, because the walk
        // below checks effects against it.
        QSet<QString> known;
        for (const char* path : {"battle/buffs.json", "battle/debuffs.json", "gear.json"}) {
            const Value words = *json::readFile(inCheckout("world/effects/") + path);
            for (const Value& word : words) {
                const QString key = word["id"].toString();
                known << key;
                const combat::Effects::Row& row = combat::Effects::rowOf(key);
                // rowOf() returns a reference and so can't answer with nothing. A key without a
                // row shows itself by getting a row whose effect is another.
                expect(row.effect == key, word, "has no row in the rules");
                // Names are compared only where both sides have one and the row has no `act`.
                if (!row.act && !row.effect_name.isEmpty() && word.has("name"))
                    expect(row.effect_name == word["name"].toString(), word, "has another name in the rules");
            }
        }
        for (const auto& [name, table] : tables.fields())
            for (const Value& record : table)
                walk(record, [&](const QString& key, const Value& value) {
                    // Any of these signs left in a description is a place where a figure or a word
                    // should have been put in: "Deals #% damage" is a fault.
                    static const QRegularExpression unfilled("[#@{}]");
                    if (value.has("calc_type"))
                        expect(known.contains(value["effect"].toString()), record, "unknown effect");
                    // The ending covers prefixed keys too, and since walk() hands a list's key on
                    // to its items, the single lines of a description are read as well.
                    if (key.endsWith("description"))
                        expect(!value.toString().contains(unfilled), record, "says " + value.toString());
                });
    }

    void namesAreUnique()
    {
        // One pool of names serves seven tables, so a pet may not share a name with an enemy or an
        // item either.
        QHash<QString, QString> owners;
        for (const char* table : {"library", "skills", "enemy", "npc", "pet", "mission", "animation"})
            for (const Value& record : tables[table]) {
                const QString id = record["id"].toString();
                // A set exists once for each gender, and both may have the same name. Leaving out
                // "set_300_1" lets its counterpart stand for the two.
                if (id.startsWith("set_") && id.endsWith("_1"))
                    continue;
                const QString name = record["name"].toString();
                expect(!owners.contains(name), record, QString("\"%1\" is also %2").arg(name, owners.value(name)));
                owners[name] = id;
            }
    }

    // The others take the mission's level, or the player's.
    void enemiesWithALevelOfTheirOwnFitTheMission()
    {
        constexpr int mostApart = 3;
        for (const Value& mission : tables["mission"])
            for (const Value& id : mission["enemies"]) {
                const Value enemy = records[id.toString()];
                const int apart = std::abs(enemy["level"].toInt() - mission["level"].toInt());
                // Enemies with 0 hp or with a `calculation` are exempt. For the others a mission
                // of level 20 allows levels 17 to 23.
                expect(enemy["hp"] == 0 || enemy.has("calculation") || apart <= mostApart, mission,
                       "has another level than " + enemy["name"].toString());
            }
    }

    void noListIsEmpty()
    {

        for (const auto& [name, table] : tables.fields())
            EXPECT_FALSE(table.isEmpty()) << name.toStdString();
        for (const Value& record : tables["gamedata"])
            walk(record, [&](const QString& key, const Value& value) {
                // Only lists and records are judged, at whatever depth they lie. An empty text or
                // a 0 is not a fault here.
                expect(!(value.isList() || value.isRecord()) || !value.isEmpty(), record, key + " is empty");
            });
        // The shelves differ from shop to shop: crew has no skills, and clan has four shelves. The
        // names are split at single spaces, so a double space would ask for a shelf without a
        // name.
        const std::pair<const char*, const char*> shelves[] = {
            {"normal", "weapons backs accs items essentials skills hairs sets"},
            {"pvp", "weapons backs accs items essentials skills hairs sets"},
            {"crew", "weapons backs accs items essentials hairs sets"},
            {"clan", "weapons backs items essentials"}};
        for (const auto& [shop, names] : shelves)
            for (const QString& shelf : QString(names).split(' '))
                expect(screen("shop")[shop].has(shelf), records["shop"], QString("%1 has no %2").arg(shop, shelf));
        for (const Value& group : screen("recruit")["npcs"])
            expect(group.has("detail"), records["recruit"], "a tab is empty");
    }

    std::vector<Value> fighters() const
    {
        std::vector<Value> all;
        for (const char* table : {"enemy", "npc", "pet"})
            std::ranges::copy(tables[table], std::back_inserter(all));
        return all;
    }

    // The packed tables by the base name of their file, as in tables["library"].
    Value tables;
    Value rules;
    // Outside const methods, records[id] adds an empty record when the id is unknown. Whether an
    // id exists must therefore be asked with contains().
    QHash<QString, Value> records;
    QStringList faults;
};

TEST_F(World, HoldsTogether)
{
    // Stays first: the later checks look ids up with records[...], which would enter an unknown id
    // as an empty record, and contains() would then find it.
    everyNamedIdExists();
    everyDrawingExists();
    everyEffectIsKnown();
    namesAreUnique();
    enemiesWithALevelOfTheirOwnFitTheMission();
    noListIsEmpty();
}

// Hair is told apart by the wearer's colours.
TEST_F(World, NoTwoThingsHaveOnePicture)
{
    // Keyed by the whole content of a file, so two pictures meet here only when they are the same
    // byte for byte.
    QHash<QByteArray, QString> owners;
    for (const char* folder : {"consumables", "essentials", "items", "materials"})
        for (const QFileInfo& file : QDir(inContent(QString("server/assets/") + folder)).entryInfoList(QDir::Files)) {
            // A reference into the hash: for a content not seen before it is a new, empty name,
            // and the assignment at the end of the loop fills it in.
            QString& owner = owners[*files::read(file.filePath())];
            if (!owner.isEmpty() && !owner.startsWith("hair_"))
                faults << file.baseName() + " looks like " + owner;
            owner = file.baseName();
        }
    // Makes sure that there was something to compare. With empty or missing folders the loops
    // would find no fault at all.
    EXPECT_GT(owners.size(), 500);
}

// What screens, questions and refusals call by name.
TEST_F(World, ThingsHaveTheNamesThatTheGameCallsThem)
{
    const QHash<QString, QString> names{
        {"essential_01", "Rename Badge"},      {"essential_10", "Secret Scroll of Wisdom"},
        {"essential_12", "Skip Ticket"},       {"item_52", "Sealing Scroll"},
        {"item_54", "Dragon Sushi"},           {"material_69", "Onigiri"},
        {"material_91", "Pet Food"},           {"material_92", "Pet Treat"},
        {"material_509", "Kari Badge"},        {"material_899", "Small Ramen"},
        {"material_900", "Large Ramen"},       {"material_941", "Golden Stamina Roll"},
        {"material_942", "Vitality Gourd"},    {"material_1001", "Diduv Seal Gan"},
        {"material_1002", "Friendship Kunai"}, {"material_2063", "Redeem Ticket"},
        {"material_2110", "Justice Badge"},    {"material_2195", "Firework Coin"},
        {"material_7100006", "Pumpkin Coin"}};
    // Goes by iterator because a range-based loop over a QHash yields the values without their
    // keys.
    for (auto name = names.cbegin(); name != names.cend(); ++name)
        EXPECT_EQ(records[name.key()]["name"], Value(*name));
}

// A frame holds one action, so a hit on a frame that has another duty would be lost, or the attack would never end.
TEST_F(World, NoFrameHasTwoDuties)
{
    const auto check = [&](const Value& record, const Value& anims, int first, int last) {
        // The frames are gathered in the order in which they must happen: splash, clones, effects,
        // fullscreen on, hits, fullscreen off. The bounds go in as neighbours: with `first` 3 the
        // list starts with 2, so 3 is the earliest frame allowed, and the last frame is itself
        // taken.
        std::vector<int> frames = {first - 1};
        if (anims.has("splash"))
            frames.push_back(anims["splash"]["add"].toInt());
        for (const Value& clone : anims["bunshin"])
            frames.push_back(clone.toInt());
        for (const Value& flying : anims["effects"])
            frames.push_back(flying["add"].toInt());
        if (anims.has("fullscreen"))
            frames.push_back(anims["fullscreen"]["add"].toInt());
        for (const Value& hit : anims["hit"])
            frames.push_back(hit.toInt());
        if (anims.has("fullscreen"))
            frames.push_back(anims["fullscreen"]["remove"].toInt());
        frames.push_back(last);
        expect(!anims["hit"].isEmpty(), record, "never strikes");
        // Looks for a neighbour that is not greater than the one before it, which catches a shared
        // frame as well as a reversed order: 2, 10, 18, 18, 40 fails at the second 18.
        expect(std::ranges::adjacent_find(frames, std::greater_equal()) == frames.end(), record, "frames out of order");
    };
    for (const Value& skill : tables["skills"])
        if (skill.has("anims"))
            check(skill, skill["anims"], 3, skill["art"]["last"].toInt());
    for (const Value& fighter : fighters()) {
        // The sections must cover the frames from 0 on without gap or overlap. After a section
        // from 0 to 29, `next` is 30 and the following one has to start there.
        int next = 0;
        for (const Value& section : fighter["art"]["sections"]) {
            expect(section["first"].toInt() == next, fighter, "a gap before " + section["label"].toString());
            for (const Value& attack : fighter["attacks"])
                if (attack["animation"] == section["label"])
                    check(fighter, attack["anims"], next, section["last"].toInt());
            next = section["last"].toInt() + 1;
        }
    }
}

TEST_F(World, AgreesWithTheTablesBuiltIntoTheGame)
{
    // The list begins with level 1, so level 1 is found at index 0 and level 100 at index 99.
    for (int level = 1; level <= 100; ++level)
        EXPECT_EQ(rules["levels"]["experience"][level - 1].toInt64(), ExpManager.calculate_pet_xp(level)) << level;

    for (const SageTree& tree : sageTrees)
        for (const SageSkill& skill : tree.skills) {
            // Sage skills have a record for each level under "<id>:<level>". The tenth stands for
            // the skill when title and type are compared.
            const Value last = records[skill.id + QString(":10")];
            EXPECT_EQ(last["name"], Value(skill.title));
            EXPECT_EQ(last["type"], Value(tree.type));
        }

    // The loop goes only through the server's recipes. Equal counts are what would reveal a weapon
    // that the game's own list has in addition.
    ASSERT_EQ(rules["forge"]["blacksmith"].size(), BlacksmithData.weaponList.size());
    for (const Value& recipe : rules["forge"]["blacksmith"]) {
        const Value shown = BlacksmithData.getForgeItems(recipe["item"].toString());
        const Value forged = records[recipe["item"].toString()];
        const auto terms = [](const Value& parts) { return parts.toString(); };
        // Both lists must keep the same order: weapon used up, gold, tokens, materials. A term
        // added to one side has to be added at the same position on the other.
        expect(terms({recipe["from"], recipe["gold"], recipe["tokens"], recipe["materials"]}) ==
                   terms({shown["req_weapon"], shown["gold_price"], shown["token_price"], shown["item_mat_price"]}),
               forged, "the server asks another price than the forge shows");
        expect(forged["damage"].toInt() > records[recipe["from"].toString()]["damage"].toInt(), forged,
               "forging makes it no better");
    }
}

// What the library's book says of an effect, the battle does by a trait of its row.
TEST_F(World, EveryEffectHasTheTraitsThatItsWordsPromise)
{
    using enum combat::Effects::Trait;
    // The patterns are written in lower case because the sentences are lowered before matching,
    // and "^" means the start of a sentence. One sentence may ask for several traits: "loses hp
    // and cp each turn" needs both LosesHP and LosesCP.
    const std::pair<const char*, combat::Effects::Trait> promises[] = {
        {"(^|has |deals? )more damage", DealsMore},
        {"deals less damage", DealsLess},
        {"takes more", TakesMore},
        {"takes less damage", TakesLess},
        {"accuracy", Accuracy},
        {"\\bdodge\\b", Dodge},
        {"critical", Critical},
        {"to combust", Combustion},
        {"to purify", PurifyChance},
        {"to hit back", ReactiveForce},
        {"agility", Agility},
        {"^skills cost", CpCost},
        {"^heals (some hp )?each turn", GainsHP},
        {"some cp (back )?each turn", GainsCP},
        {"^loses hp (and cp )?each turn", LosesHP},
        {"^loses (hp and )?cp each turn", LosesCP},
        {"loses its turns", SkipsTurn},
        {"^can't charge", NoCharge},
        {"^can't be healed", NoHealing},
        {"no new buff", NoBuffs},
        {"no new (buff or )?debuff", ResistsDebuffs},
        {"^can't be purified", CannotPurified},
        {"^can't be dispersed", CannotDisperse},
    };
    const QStringList doneElsewhere{"emberstep_demonic", "parasite", "sacred_flame"};
    for (const char* path : {"buffs.json", "debuffs.json"}) {
        const Value words = *json::readFile(inCheckout("world/effects/battle/") + path);
        for (const Value& word : words) {
            const combat::Effects::Row& row = combat::Effects::rowOf(word["id"].toString());
            // Not held to the promises: rows with an `act`, words that bring `stats`, and the
            // three effects listed above.
            if (row.act || word.has("stats") || doneElsewhere.contains(word["id"].toString()))
                continue;
            for (const QString& sentence : word["explains"].toString().toLower().split(". "))
                for (const auto& [promise, trait] : promises)
                    expect(sentence.startsWith("whoever") || !sentence.contains(QRegularExpression(promise)) ||
                               row.has(trait),
                           word, QString("\"%1\" needs another trait in Catalogue.cpp").arg(sentence));
        }
    }
}

// A rough fight without luck, help or potions: the player uses a plain skill on one enemy after the other, and each
// enemy that stands answers with its first attack.
TEST_F(World, TheFirstEveningIsNoWall)
{
    for (int level = 1; level <= 10; ++level) {
        const Value mission = records[QString("msn_%1").arg(level)];
        // An enemy is reckoned at 30 + 30 * level hp, and a started turn counts as a whole one. At
        // level 1 that is 60 hp, so a skill of 25 damage would need 3 turns.
        const int turnsEach = int(std::ceil((30 + 30 * level) / rules["levels"]["skillDamage"][level - 1].toNumber()));
        // A blow before the attack's own `dmg` factor: 20 + 0.5 * 1.06 = 20.53 at level 1 and 20 +
        // 5 * 1.6 = 28 at level 10.
        const double enemyBlow = 20 + level / 2.0 * (1 + 0.06 * level);
        double taken = 0;
        int turns = 0;
        for (const Value& enemy : mission["enemies"]) {
            // `turns` runs on across the enemies, because those further back strike from the start
            // until they fall. With 3 turns each, the first of two deals 3 blows and the second 6,
            // so 9 are taken in all.
            turns += turnsEach;
            taken += turns * enemyBlow * records[enemy.toString()]["attacks"][0]["dmg"].toNumber();
        }
        // The damage must stay below 100 HP at level 1 and below 460 at level 10.
        expect(taken < 60 + 40 * level, mission, QString("costs %1 HP").arg(taken));
        expect(3 * mission["rewards"]["xp"].toInt() >= ExpManager.calculate_xp(level), mission,
               "takes more than three runs");
    }
}

TEST(RulesFiles, EachExplainsItself)
{
    const QFileInfoList files = QDir(inCheckout("world/rules")).entryInfoList({"*.json"});
    // Without this, a wrong path would give an empty list and the test would pass without reading
    // a file.
    ASSERT_FALSE(files.isEmpty());
    for (const QFileInfo& file : files)
        EXPECT_TRUE(json::readFile(file.filePath())->has("about")) << qPrintable(file.fileName());
}

} // namespace
