/*
 * Checks the built-in trees of sage skills, which are looked up by a key made of a tree's type and
 * a place counted from 1. One test follows the links from a place to the skills before it, the
 * other walks all nine trees and both of their ends.
 */
#include "Storage/SenjutsuSkillDescriptions.h"
#include "StorageTest.h"

class SageTreesTest : public StorageTest {
protected:
    static Value at(const QString& type, int place)
    {
        return SenjutsuSkillDescriptions.getSenjutsuSkillDescriptions(
            QString("senjutsu_%1_skill_%2").arg(type).arg(place));
    }
};

TEST_F(SageTreesTest, LinksNameTheSkillsThatAPlaceHangsFrom)
{
    expectFields(at("toad", 8), "{'id':'skill_3008','order':8,'link1':'skill_3004','link2':'skill_3005'}");
    expectFields(at("snake", 3), "{'link1':'skill_3101','link2':'skill_3102'}");
    expectFields(at("wood", 3), "{'link1':'sen_111511_v2'}");
    expectFields(at("kyubi", 10), "{'link1':'sen_111381_v2'}");
    expectFields(at("other", 24), "{'id':'skill_3522'}");
    // A link that a place does not have is an absent field, not an empty one.
    EXPECT_FALSE(at("wood", 3).has("link2") || at("other", 2).has("link1"));
}

TEST_F(SageTreesTest, EveryPlaceHasItsOwnSkillAndTexts)
{
    // Ids from all trees go into one set: 26 + 8 x 10 = 106 places, so a smaller set would mean
    // that two places share a skill.
    QSet<QString> ids;
    for (const QString type : {"other", "toad", "snake", "slug", "monkey", "shark", "wood", "kyubi", "fire"}) {
        const int places = type == "other" ? 26 : 10;
        for (int place = 1; place <= places; ++place) {
            const Value skill = at(type, place);
            ids << skill["id"].toString();
            EXPECT_TRUE(skill["name"].toString().startsWith("Senjutsu: "));
            EXPECT_THAT(skill["description"].toString().size(), testing::AllOf(testing::Ge(23), testing::Le(153)));
        }
        // Places just before the first and just after the last give false.
        EXPECT_EQ(at(type, 0), false);
        EXPECT_EQ(at(type, places + 1), false);
    }
    EXPECT_EQ(ids.size(), 106);
    EXPECT_EQ(at("lion", 1), false);
}
