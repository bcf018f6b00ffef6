// The characters that come with the world: the villagers, and those of the ready account.
#include "server/common/Villagers.h"

#include "Storage/tables/SageTrees.h"
#include "server/ServerTest.h"
#include "server/Service.h"

namespace server {
namespace {

// [.., level, count]
Value neighboursOfALevel(Player&, Call& call)
{
    // The arguments start at 2, behind the id and the session key that come with each request.
    Value found = Value::list();
    for (const Villager& villager : villagersNear(call, call[2].toInt(), call[3].toInt()))
        found.push(Value::record({{"id", villager.id}, {"level", villager.level}}));
    return found;
}

// villagersNear needs a Call, which a test can't make for itself. Registering this service when
// the program loads lets the tests reach it through the server like any other method.
const Service census("TestCensus", {{"near", neighboursOfALevel}});

class ServerVillagers : public ServerTest {
protected:
    Value recordOf(const Value& id) { return play("CharacterService.getInfo", {id, "MISSION"}); }
    Value readyCharacters() { return play("SystemLogin.getAllCharacters")["account_data"]; }

    // A thing that isn't in the table gives an empty Value, which the first check catches. The
    // premium check compares numbers: a thing marked 1 asks for an account of type 1, and one
    // marked 0 is open to both.
    void expectUsable(const char* table, const QString& id, const Value& record)
    {
        const Value thing = world.table(table)[id];
        EXPECT_TRUE(thing.isRecord()) << id.toStdString();
        EXPECT_LE(thing["level"].toInt(), record["character_data"]["character_level"].toInt()) << id.toStdString();
        EXPECT_LE(thing["premium"].toInt(), record["account_type"].toInt()) << id.toStdString();
    }

    void expectLawfulGearAndSkills(const Value& record)
    {
        const Value data = record["character_data"], sets = record["character_sets"];
        // The record shows only what is worn, so the inventory comes from the server's own
        // character.
        const Value owned = server.character(data["character_id"].toInt())["inventory"];
        for (const char* place : {"weapon", "back_item", "accessory", "clothing", "hairstyle"}) {
            expectUsable("library", sets[place].toString(), record);
            EXPECT_TRUE(owned.has(sets[place].toString())) << place;
        }
        // The ids of these three end in an underscore and the gender, so a piece made for the
        // other one shows by its last character.
        for (const char* place : {"clothing", "hairstyle", "face"})
            EXPECT_TRUE(sets[place].toString().endsWith(u'_' + data["character_gender"].toString())) << place;

        // The character's own elements, and the types 6 and 7, which are open to everybody
        // whatever their elements.
        const Value schools = {data["character_element_1"], data["character_element_2"], data["character_element_3"], 6,
                               7};
        const QStringList skills = sets["skills"].toString().split(u',');
        EXPECT_LE(skills.size(), 8);
        for (const QString& skill : skills) {
            expectUsable("skills", skill, record);
            EXPECT_TRUE(schools.contains(world.table("skills")[skill]["type"].toInt())) << skill.toStdString();
        }
    }

    void expectLawfulTraining(const Value& record)
    {
        const Value data = record["character_data"], learned = record["character_inventory"];
        const int level = data["character_level"].toInt(), rank = data["character_rank"].toInt();
        // Whoever has the rank must have reached the exam's level, and whoever lacks it mustn't be
        // past that level. Just at the level both are lawful, since the exam may be still to come.
        for (const auto& [examLevel, rankNeeded] : world.rules("server")["rankToPassLevel"].fields())
            EXPECT_TRUE(rank >= rankNeeded.toInt() ? level >= examLevel.toInt() : level <= examLevel.toInt());
        int points = 0;
        for (const auto& [element, spent] : record["character_points"].fields())
            points += spent.toInt();
        // One point for each level, and all of them spent: fewer would be as wrong as more.
        EXPECT_EQ(points, level);

        // The class and the sage mode are checked both ways: from that rank on they must be there,
        // and below it they mustn't. The talents are checked one way only, as a character may
        // leave a place empty.
        EXPECT_EQ(data["character_class"].toBool(), rank >= 7);
        EXPECT_EQ(data["character_senjutsu"].toBool(), rank >= 9);
        EXPECT_TRUE(!data["character_talent_1"].toBool() || rank >= 5);
        EXPECT_TRUE(!data["character_talent_2"].toBool() || level >= 50);
        EXPECT_TRUE(!data["character_talent_3"].toBool() || rank >= 7);
        EXPECT_EQ(learned["char_talent_skills"].toBool(), data["character_talent_1"].toBool());
        for (const char* place : {"character_talent_1", "character_talent_2", "character_talent_3"}) {
            // An empty place finds no talent, which counts as 0 and passes for either account.
            const Value talent = world.table("gamedata")["talent_info"]["data"][data[place].toString()];
            EXPECT_LE(talent["is_emblem"].toInt(), record["account_type"].toInt()) << place;
        }
        // The entries are looked up whole, with the level that follows the colon, so a level that
        // the table doesn't know fails as well.
        for (const auto& [list, table] :
             {std::pair("char_talent_skills", "talents"), {"char_senjutsu_skills", "senjutsu"}})
            for (const QString& entry : learned[list].toString().split(u',', Qt::SkipEmptyParts))
                EXPECT_TRUE(world.table(table).has(entry)) << entry.toStdString();

        if (const Value pet = record["pet_data"]; pet.has("pet_id")) {
            expectUsable("pet", pet["pet_swf"].toString(), record);
            EXPECT_LE(pet["pet_level"].toInt(), level);
            // Six flags, the first of them always set: "1,0,0,0,0,0" passes and "0,1,1,1,1,1"
            // doesn't.
            EXPECT_THAT(pet["pet_skills"].toString().toStdString(), testing::MatchesRegex("1(,[01]){5}"));
            EXPECT_TRUE(pet["pet_name"].toBool());
        }
    }

    void expectLawfulSageSkills(const Value& character)
    {
        const Value levels = character["senjutsu_skills"];
        const int above = character["level"].toInt() - 80;
        // Level 80 gives four places and each ten levels more another one, so level 100 has 4 + 20
        // / 10 = 6. Below 80 there must be a case of its own: at 79, -1 / 10 is 0 in C++ and would
        // allow four.
        EXPECT_LE(character["equipped_senjutsu_skills"].size(), above < 0 ? 0 : 4 + above / 10);
        // Only a skill with a cooldown can be used in battle. One without is passive and has no
        // business among those equipped.
        for (const QString& id : character["equipped_senjutsu_skills"].toStringList())
            EXPECT_GT(world.table("senjutsu")[id + u':' + levels[id].toString()]["cooldown"].toInt(), 0);
        // The links are places in the same tree counted from 1, with 0 for none, so link 3 means
        // skills[2]. A learned skill needs each of its links at level 5 or more, and a link that
        // was never learned counts as 0.
        for (const SageTree& tree : sageTrees)
            for (size_t place = 0; place < tree.skills.size(); ++place)
                for (const int link : {tree.links[place].first, tree.links[place].second})
                    EXPECT_TRUE(link == 0 || !levels.has(tree.skills[place].id) ||
                                levels[tree.skills[size_t(link - 1)].id].toInt() >= 5)
                        << tree.skills[place].id;
    }

    // Read from the content folder apart from the server, so that its answers are held against the
    // tables themselves.
    World world{inContent("server")};
};

TEST_F(ServerVillagers, EverybodyHasOnlyWhatAPlayerCouldHave)
{
    // Asks for more villagers than there are. The count on the next line proves that none was left
    // out, or the checks below would pass over somebody unseen.
    Value everybody = play("TestCensus.near", {0, 1000});
    EXPECT_EQ(everybody.size(), world.rules("villagers")["villagers"].size());
    for (const Value& own : readyCharacters())
        everybody.push(Value::record({{"id", own["char_id"]}}));
    for (const Value& somebody : everybody) {
        const Value record = recordOf(somebody["id"]);
        SCOPED_TRACE(record["character_data"]["character_name"].toString().toStdString());
        expectLawfulGearAndSkills(record);
        expectLawfulTraining(record);
        expectLawfulSageSkills(server.character(somebody["id"].toInt()));
    }
}

TEST_F(ServerVillagers, EveryLevelHasItsMatch)
{
    // Judges by the third of three, so that a single villager of the right level isn't enough.
    for (int level = 1; level <= 100; ++level)
        EXPECT_NEAR(play("TestCensus.near", {level, 3})[2]["level"].toInt(), level, 4);
}

TEST_F(ServerVillagers, TheReadyAccountStandsBeforeEachExamAndAtTheTop)
{
    Value standings = Value::list();
    for (const Value& own : readyCharacters())
        standings.push({own["character_level"], own["character_rank"]});
    // Pairs of level and rank, in the order in which the account lists its characters. The last
    // one is the character at the top, which is looked up by that place below.
    EXPECT_EQ(standings, Value({{40, 5}, {20, 1}, {40, 3}, {60, 5}, {80, 7}, {100, 9}}));
    EXPECT_EQ(server.characterId("Heron"), LocalServer::readyId);

    const Value top = recordOf(readyCharacters()[5]["char_id"]);
    EXPECT_EQ(top["character_inventory"]["char_talent_skills"].toString().count(":10"), 12);
    // All the places that level 100 has, by the same reckoning as for the others.
    EXPECT_EQ(top["character_sets"]["senjutsu_skills"].toString().split(u',').size(), 6);
    EXPECT_EQ(top["pet_data"]["pet_skills"], "1,1,1,1,1,1");
}

TEST_F(ServerVillagers, HaveNoPassword)
{
    // Tries the empty password and a likely word. Both must get the same answer as a wrong
    // password, so that nobody can delete a villager.
    for (const char* password : {"", "none"})
        EXPECT_EQ(play("CharacterService.deleteCharacter", {"villager:Nib", password})["result"],
                  "The user name or the password is wrong.");
}

TEST(VillagerDeeds, GrowWithTheClockAtTheVillagersPace)
{
    const Villager keen{7, "Nib", 5, 2};
    // Begins 5000 seconds into the day, so that the steps of five hours don't fall on midnight and
    // a jump at the turn of the day would show within one of them.
    const QDateTime start = QDate(2026, 3, 1).startOfDay(utc).addSecs(5000);
    qint64 done = 0;
    for (int hour = 0; hour <= 30 * 24; hour += 5) {
        const qint64 now = keen.deeds("attack", 10, start, start.addSecs(hour * 3600));
        // A count that others have seen mustn't shrink. About 600 in thirty days is 20 a day and
        // some 4 in five hours, so 7 leaves room for a lively day but not for a day's deeds at one
        // stroke.
        EXPECT_THAT(now - done, testing::AllOf(testing::Ge(0), testing::Le(7)));
        done = now;
    }
    // Thirty days at 10 would make 300, and this villager is expected to do twice that. The margin
    // is for the luck that differs from day to day.
    EXPECT_NEAR(done, 600, 100);
    EXPECT_NE(keen.luck("attack", start.date()), keen.luck("attack", start.date().addDays(1)));
    // Before the start there are none, and not a number below zero.
    EXPECT_EQ(keen.deeds("attack", 10, start, start.addDays(-1)), 0);
}

} // namespace
} // namespace server
