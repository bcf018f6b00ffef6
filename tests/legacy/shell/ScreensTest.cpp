/*
 * Drives the started client between its places and checks what the player gets to see there. The
 * fixture opens a page and sets a main character, then the tests call Screens, Popups or the
 * client itself. What these ask for lands in one log, which heard() hands over and empties, so the
 * order of steps and heard() calls matters. Loads are answered when the clock moves on, dialogs
 * when the test calls answer().
 */
#include "legacy/client/shell/Screens.h"
#include "legacy/client/battle/Battle.h"
#include "legacy/client/missions/Mission.h"
#include "legacy/client/objects/Character.h"
#include "legacy/client/outside/PanelMovie.h"
#include "legacy/client/shell/BattleLaunch.h"
#include "legacy/client/shell/Panel.h"
#include "legacy/client/shell/Party.h"
#include "legacy/client/shell/Popups.h"
#include "legacy/client/shell/State.h"
#include "legacy/client/social/FeatureControl.h"
#include "legacy/shell/StartTest.h"
#include "legacy/support/Dice.h"

namespace {

using legacy::DBCharacterData;
using testing::ElementsAre;
using testing::IsEmpty;

struct LegacyScreens : StartTest {
    struct Engage : legacy::EngageMovie {
        explicit Engage(ClientTest& test) : test(test) {}
        void show() override { test.tell("engage", {}); }
        ClientTest& test;
    };

    // Level 10 is the measure for the practice test. The last heard() drops the lines of the
    // opening, so that a test starts with an empty log.
    LegacyScreens()
    {
        open(Value::record({{"lang", "en"}}));
        legacy::DBCharacter record;
        record.set(DBCharacterData::ID, 77);
        record.set(DBCharacterData::LEVEL, 10);
        the<legacy::Party>().setMainChar(record);
        heard();
    }

    legacy::Screens& screens = the<legacy::Screens>();
};

TEST_F(LegacyScreens, ThePlaceOfAnEncounterIsLoadedAgainWhenItChanges)
{
    // Both paths have to be known as Engage movies: the loader would answer others with an empty
    // movie, whose show() leaves no "engage" in the log.
    loader->known = {{"swf/library/engage.swf", std::make_shared<Engage>(*this)},
                     {"swf/library/engage_night.swf", std::make_shared<Engage>(*this)}};
    legacy::MissionFlags& flags = the<legacy::MissionFlags>();
    const auto encounter = [&] {
        // Leaving for the selection first makes gotoEngage() a fresh entry each time.
        client.gotoSelchar();
        client.gotoEngage();
        awaitLoads();
        return heard();
    };
    flags.MISSION_ENGAGE_BG = "";
    EXPECT_THAT(encounter(), ElementsAre("load swf/library/engage.swf", "engage"));
    EXPECT_THAT(encounter(), ElementsAre("engage"));
    flags.MISSION_ENGAGE_BG = "engage_night";
    // The new background comes with the reset flag; without a change, the second encounter above
    // reused the loaded movie.
    flags.MISSION_ENGAGE_RESET = true;
    EXPECT_THAT(encounter(), ElementsAre("load swf/library/engage_night.swf", "engage"));
    // The night movie has replaced the first one in the holder instead of being laid over it.
    EXPECT_EQ(client.document->clip["engageHolder"].childCount(), 1);
}

TEST_F(LegacyScreens, PractiseIsAgainstThoseOfTheLevel)
{
    const auto enemy = [](const char* name, bool practises, int level) {
        return Value::record({{"swfName", name}, {"randomBattle", practises}, {"minLevel", level}});
    };
    // At level 10, goose and fox qualify. The boss is not for random battles, and the bear needs
    // level 11.
    the<legacy::GameTables>().EnemyData = Value::record(
        {{"arr", {enemy("boss", false, 1), enemy("goose", true, 1), enemy("bear", true, 11), enemy("fox", true, 10)}}});
    // After the first draw settles the number, the others pick from goose and fox: 0.9 of two is
    // index 1, fox; 0.1 is index 0, goose; 0.6 is fox again. An enemy may thus come twice.
    const Dice dice({0.7, 0.9, 0.1, 0.6}); // three of them
    screens.onClickRandomBattle();
    QStringList names;
    for (const Value& one : the<legacy::BattleLaunch>().getEnemy())
        names << one["swfName"].toString();
    EXPECT_EQ(names, QStringList({"fox", "goose", "fox"}));
}

TEST_F(LegacyScreens, AFriendIsVisitedWhenThereIsTimeForIt)
{
    the<legacy::FeatureControl>().PANEL_VISIT_FRIEND_2 = true;
    client.gotoBattle();
    screens.visitFriend(5, "ada");
    EXPECT_THAT(heard(), ElementsAre("showInfo text 532"));
    client.gotoSelchar();
    // No load is running here; the flag is set by hand to make isLoading() true.
    loader->isBusy = true;
    screens.visitFriend(5, "ada");
    EXPECT_THAT(heard(), ElementsAre("showInfo text 565"));
    loader->isBusy = false;
    screens.visitFriend(5, "ada");
    EXPECT_THAT(heard(), ElementsAre("load swf/panels/visit_friend_2.swf"));
    // The id is there although the clock hasn't moved and the panel hasn't arrived yet.
    EXPECT_EQ(the<legacy::Panel>().visitFacebookId, "ada");
}

TEST_F(LegacyScreens, ARewardShowsItsIconAndHowMany)
{
    the<legacy::GameTables>().WEAPON_DATA = Value::record({{"wpn65", Value::record({{"name", "Icicle"}})}});
    the<legacy::GameTables>().SKILL_DATA = Value::record({{"skill401", Value::record({{"swfName", "skill_401"}})}});
    auto library = std::make_shared<movie::Movie>();
    library->classes["skill_401"] = sketch::plate();
    // The skill's icon is looked up in the shell's library by its swfName, hence the class
    // "skill_401".
    the<legacy::Shell>().lib = std::make_shared<legacy::LoadedMovie>(library);
    const auto icon = sketch::sprite({.tracks = {sketch::track("iconHolder", documents::holder())}});
    const Clip slot =
        show(sketch::sprite({.tracks = {sketch::track("skillIcon", icon), sketch::track("rewardIcon", icon),
                                        sketch::track("amountTxt", documents::text())}}));
    // An amount of 25 is written as "x25", while a single one gets no text.
    struct {
        const char *id, *amount, *icon, *text;
    } const cases[] = {{"wpn_65", "25", "rewardIcon", "x25"}, {"skill_401", "1", "skillIcon", ""}};
    for (const auto& [id, amount, shown, text] : cases) {
        the<legacy::Popups>().showIconData(slot, id, amount);
        EXPECT_EQ(slot["amountTxt"].text(), text);
        // The slot is reused, so the second round also proves that the weapon's icon was taken out
        // of its holder again.
        for (const char* one : {"skillIcon", "rewardIcon"}) {
            EXPECT_EQ(slot[one].isVisible(), QString(one) == shown) << id;
            EXPECT_EQ(slot[one]["iconHolder"].childCount(), QString(one) == shown ? 1 : 0) << id;
        }
    }
}

TEST_F(LegacyScreens, ANoticeWithoutAnAnswerCanBeClosed)
{
    legacy::Popups& popups = the<legacy::Popups>();
    // No callback is passed. The answers below carry no expectation of their own: the test holds
    // if both choices can be made without one.
    popups.showPopup("Title", "Text");
    EXPECT_THAT(heard(), ElementsAre("showPopup Title Text"));
    answer(0);
    answer(1);
    popups.showPvpScheduleBox(true);
    answer(0);
}

} // namespace
