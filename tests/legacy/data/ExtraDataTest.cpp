/*
 * Hands character data to parseCharacterData and checks what it leaves in the main character, the
 * event state, the battle flags and the popups. The constructor fills the game tables and plays a
 * character with an empty inventory; a test may call play again with another one, then parse with
 * the fields it cares about. The tables have to be ready before parsing, since the parser compares
 * owned items with them and looks up a skill's type and training time there.
 */
#include "legacy/client/data/DataParser.h"
#include "legacy/client/data/InventoryData.h"
#include "legacy/client/data/PvPData.h"
#include "legacy/client/link/Account.h"
#include "legacy/client/objects/Character.h"
#include "legacy/client/objects/Pet.h"
#include "legacy/client/shell/Party.h"
#include "legacy/client/shell/State.h"
#include "legacy/client/shell/TimedPopups.h"
#include "legacy/support/ClientTest.h"

namespace {

using namespace legacy;
using testing::ElementsAre;
using testing::IsEmpty;
using Key = DBCharacterData;
using Kind = InventoryData;

struct LegacyExtraData : ClientTest {
    LegacyExtraData()
    {
        const Value known = Value::record();
        GameTables& tables = the<GameTables>();
        tables.WEAPON_DATA = Value::record({{"wpn1", known}, {"wpn5", known}});
        tables.SKILL_DATA = Value::record();
        // The repeats matter: three fire skills, two wind and one of each other type. Names come
        // from the table's size plus one, so fire is skill1 to skill3 and taijutsu is skill8.
        for (const char* element : {"fire", "fire", "fire", "wind", "wind", "water", "earth", "taijutsu"})
            tables.SKILL_DATA.set(QString("skill%1").arg(tables.SKILL_DATA.size() + 1),
                                  Value::record({{"type", element}, {"train_time", 0}}));
        play(Value::record());
    }

    // With that inventory.
    void play(const Value& inventory)
    {
        DBCharacter record;
        record.set(Key::XP, 10);
        record.set(Key::LEVEL, 5);
        record.set(Key::INVENTORY, inventory);
        the<Party>().setMainChar(record);
        // Fetched again each time, or the checks would go on looking at the character from before
        // setMainChar.
        character = the<Party>().getMainChar();
    }
    bool parse(std::initializer_list<Value::Field> fields = {})
    {
        // Defaults for fields the tests don't mention. The given fields are set afterwards and may
        // replace them, as the damaged bloodline does further down.
        Value data =
            Value::record({{"player_pet", Value::list()}, {"bloodline", Value::list()}, {"character_create_date", ""}});
        for (const auto& [key, value] : fields)
            data.set(key, value);
        return the<DataParser>().parseCharacterData(data);
    }
    QStringList owned(const char* kind) { return character->getInventory(kind).toStringList(); }

    EventState& events = the<EventState>();
    std::shared_ptr<Character> character;
};

TEST_F(LegacyExtraData, WhatIsMissingIsReset)
{
    ASSERT_TRUE(parse());
    EXPECT_EQ(character->pvpRecord[PvPData::PVP_TOURNAMENT_TICKET], 0);
    EXPECT_EQ(character->pvpRecord.size(), 8);
    EXPECT_FALSE(events.showFanPage);
    EXPECT_FALSE(events.showIngameNotice);
    EXPECT_EQ(events.currMail, -1);
    EXPECT_EQ(events.currScartchCard, -1);
    EXPECT_EQ(events.currRequest, -1);
    EXPECT_EQ(events.dayleft, 0);
    // Without se_end_date the days left are -1, while a date that is present but null gives 0, as
    // the next test shows. The two cases must stay apart.
    EXPECT_EQ(events.more["senninDayLeft"], -1);
    EXPECT_EQ(events.more["popupText"], nullptr);
    EXPECT_EQ(events.more["clanSeason"], nullptr);
    EXPECT_EQ(events.more["ShowPopup"], false);
    EXPECT_FALSE(the<TimedPopups>().newMail);
}

TEST_F(LegacyExtraData, FieldsHaveRulesOfTheirOwn)
{
    ASSERT_TRUE(parse({{"se_end_date", nullptr},
                       {"free_roulette_times", 3},
                       {"popup_arr", {"news"}},
                       {"prestige", " 120 points"},
                       {"adsArr", "no list"},
                       {"requests", {"r1", "r2"}},
                       {"achievement", {"4", 5.5}},
                       {"character_create_date", "2014-03-12 03:00:00"},
                       {"DailyReward", Value::record({{"allow_to_claim", 1}})},
                       {"once_gift", {"item1"}}}));
    EXPECT_EQ(events.more["senninDayLeft"], 0);
    EXPECT_EQ(events.dailyRoulette_remainTime, 3);
    // The one field free_roulette_times fills this counter as well as dailyRoulette_remainTime.
    EXPECT_EQ(events.currScartchCard, 3);
    EXPECT_EQ(events.more["ingamePopupBigNewsArr"], Value({"news"}));
    EXPECT_FALSE(events.showIngameNotice); // there is no layout
    // The number is read from the front of the text: the leading blank and the word after it are
    // ignored.
    EXPECT_EQ(the<BattleFlags>().clanPrestige, 120);
    // A text where a list is expected is turned into null and doesn't end the parsing.
    EXPECT_EQ(events.more["adsArr"], nullptr);
    // The requests are counted, not kept: two entries give 2. The gift in once_gift is counted in
    // the same way.
    EXPECT_EQ(events.currRequest, 2);
    // Entries become whole numbers: the text "4" is converted and 5.5 loses its fraction.
    EXPECT_EQ(character->achievement, Value({4, 5}));
    EXPECT_EQ(events.more["charCreateDate"], "20140312030000");
    EXPECT_TRUE(events.isShowDailyLogin);
    EXPECT_EQ(events.onceGiftLeft, 1);
}

TEST_F(LegacyExtraData, ADamagedRecordEndsTheGame)
{
    // Unlike adsArr above, a bloodline that is no list is fatal. Parsing stops there, so
    // invite_accepted keeps 0 although 2 was sent.
    EXPECT_FALSE(parse({{"consecutive_days", 9}, {"bloodline", "none"}, {"invite_accepted", 2}}));
    EXPECT_EQ(character->consecutiveDays, 9); // what came before it stays
    EXPECT_EQ(character->invite_accepted, 0);
    EXPECT_THAT(Out::logger, ElementsAre("Out :: Error :: DataParser :: parseCharacterData::bloodline is no list"));
    // The log is reported as an errand, so the gateway is read only after waiting for it.
    awaitErrands();
    EXPECT_EQ(gateway.take("ReportService.reportLogDump").size(), 1);
}

TEST_F(LegacyExtraData, AnAccountKeepsItsStrongestElements)
{
    // Logs in first, then gives a new character all eight skills, so each account starts from the
    // same inventory and not from what the last parse left.
    const auto skillsOf = [&](unsigned account) {
        logIn(account);
        play(Value::record({{"skill", the<GameTables>().SKILL_DATA.keys()}}));
        EXPECT_TRUE(parse());
        return owned(Kind::TYPE_SKILL);
    };
    // A free account keeps the two elements with the most skills, fire with three and wind with
    // two, and loses water (skill6) and earth (skill7). Taijutsu doesn't count as an element, so
    // skill8 stays. Premium keeps a third element, which makes 3 + 2 + 1 + 1 = 7.
    EXPECT_EQ(skillsOf(Account::FREE), QStringList({"skill1", "skill2", "skill3", "skill4", "skill5", "skill8"}));
    EXPECT_EQ(skillsOf(Account::PREMIUM).size(), 7);
}

TEST_F(LegacyExtraData, WhatTheGameNoLongerKnowsGoes)
{
    // The copy shares its record with the table, so these additions reach the parser; without them
    // skill30 would be dropped as skill90 is.
    Value skills = the<GameTables>().SKILL_DATA;
    skills.set("skill20", Value::record({{"special_class", 2}}));
    skills.set("skill30", Value::record({{"special_class", 3}}));
    // The unknown items stand next to each other. A loop that removed one and then stepped on
    // would miss its neighbour and leave wpn8 or skill91 behind.
    play(Value::record({{"weapon", {"wpn5", "wpn7", "wpn8"}},
                        {"body_set", {"set1", "set8", "set9"}},
                        {"skill", {"skill1", "skill20", "skill30", "skill90", "skill91"}}}));
    character->updateData(Key::CONTROL, 2);
    character->updateData(Key::SKILLS, {"skill1"});
    character->updateData(Key::BODY_PARTS, Value::record({{"weapon", "wpn9"}}));
    ASSERT_TRUE(parse());
    EXPECT_EQ(owned(Kind::TYPE_WEAPON), QStringList("wpn5"));
    EXPECT_EQ(owned(Kind::TYPE_BODY_SET), QStringList("set1"));
    EXPECT_EQ(owned(Kind::TYPE_SKILL), QStringList({"skill1", "skill30"}));
    // CONTROL is 2, so skill20 with special_class 2 moves from the skills to the class skills,
    // while skill30 with class 3 stays where it was.
    EXPECT_EQ(character->getClassSkillListArr(), QStringList("skill20"));
    EXPECT_TRUE(character->getData(Key::SKILLS).isEmpty());
    // The worn wpn9 is neither owned nor known, so wpn1 takes its place, although the inventory
    // doesn't hold it.
    EXPECT_EQ(character->getData(Key::BODY_PARTS)["weapon"], "wpn1");
}

TEST_F(LegacyExtraData, OnePetIsActiveAndNoneIsDoubled)
{
    const auto pet = [](int id, bool isEquipped, int maturity, const Value& training) {
        return Value::record(
            {{"id", id}, {"equipped", isEquipped}, {"maturity", maturity}, {"train_status", training}});
    };
    const Value training = Value::record({{"time", 5}});
    const Value pets{pet(1, true, 150, training), pet(2, true, 20, {1}), pet(3, false, 0, {})};
    // Parsed twice with the same pets: the second pass has to replace them, or there would be six.
    for (int time = 0; time < 2; ++time) {
        ASSERT_TRUE(parse({{"player_pet", pets}}));
        EXPECT_EQ(character->pets().size(), 3);
        // Pets 1 and 2 both claim to be equipped, and the later one wins.
        EXPECT_EQ(character->pet()->petId(), 2);
        // A maturity of 150 is cut to 100.
        EXPECT_EQ(character->getPetById(1)->maturity, 100);
        EXPECT_EQ(character->getPetById(1)->training, training);
        // A training status has to be a record; the list {1} counts as no training.
        EXPECT_TRUE(character->getPetById(2)->training.isNone());
    }
}

TEST_F(LegacyExtraData, AFriendTeachesForAnHourAtLeast)
{
    // The table gives skill4 a train_time of 0, which is raised to one hour. From 1000 to 1600 600
    // seconds have passed, so 3600 - 600 = 3000 remain.
    ASSERT_TRUE(parse({{"get_learning_status", {"friend", "skill4", 1, 1000, 1600}}}));
    EXPECT_EQ(character->trainingFdSkill()["skillType"], "wind");
    EXPECT_EQ(character->trainingFdSkill()["trainingTime"], 1);
    EXPECT_EQ(character->trainingFdSkill()["remainingTime"], 3000);
    ASSERT_TRUE(parse({{"get_learning_status", Value::list()}}));
    EXPECT_TRUE(character->trainingFdSkill().isNone());
    // The type and time come from the skill table, so an unknown skill makes the whole parse fail,
    // while an empty list just clears the training.
    EXPECT_FALSE(parse({{"get_learning_status", {"friend", "skill99", 1, 1000, 1600}}}));
}

} // namespace
