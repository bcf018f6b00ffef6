/*
 * Walks a player onto the village map and checks which buttons, greetings, hints and notices are
 * met there. The fixture opens the client with a tooltip-catching dialog, and enter() sets a
 * character and goes to the map, dropping what that logs. Features and event state have to be set
 * before enter() or before an explicit update, since that is when the map reads them. Clicks go
 * through real positions on the stage, and their effect is read from the log or from the gateway's
 * calls.
 */
#include "legacy/client/data/RankData.h"
#include "legacy/client/link/Account.h"
#include "legacy/client/objects/Character.h"
#include "legacy/client/outside/MapMenuMovie.h"
#include "legacy/client/shell/MapMenu.h"
#include "legacy/client/shell/Party.h"
#include "legacy/client/shell/Screens.h"
#include "legacy/client/shell/State.h"
#include "legacy/client/shell/TimedPopups.h"
#include "legacy/client/shell/VillageMap.h"
#include "legacy/client/social/FeatureControl.h"
#include "legacy/shell/StartTest.h"

namespace {

using legacy::DBCharacterData;
using legacy::EventState;
using testing::Contains;
using testing::ElementsAre;
using testing::IsEmpty;

struct LegacyVillage : StartTest {
    // Tooltips are kept by the name of their button instead of being logged, and hiding one is
    // swallowed. Thus heard() tells of real dialogs alone, which go on to the base class.
    struct Hovers : Dialogs {
        using Dialogs::Dialogs;
        void call(const QString& operation, const std::vector<legacy::DialogArgument>& arguments) override
        {
            if (operation == "showDynamicTooltip")
                texts[std::get<Clip>(arguments[0]).name()] = std::get<Value>(arguments[1]).toString();
            else if (operation != "hideDynamicTooltip")
                Dialogs::call(operation, arguments);
        }
        QHash<QString, QString> texts;
    };

    LegacyVillage()
    {
        // The dialog has to be in place before the client is opened.
        the<legacy::Outside>().confirmation = hovers;
        open(Value::record({{"lang", "en"}}));
        client.mapMenuMc = std::make_shared<legacy::MapMenuMovie>(documents::menuBar());
        // Otherwise the notice could turn up among the lines of tests that aren't about it.
        the<EventState>().showIngameNotice = false;
    }

    // Counts as a visit to the map like any other: a greeting due at that moment is used up here,
    // and its line is dropped with the rest of the log.
    void enter(int level, unsigned rank, int specialClass = 0)
    {
        legacy::DBCharacter record;
        record.set(DBCharacterData::LEVEL, level);
        record.set(DBCharacterData::RANK, int(rank));
        record.set(DBCharacterData::CONTROL, specialClass);
        the<legacy::Party>().setMainChar(record);
        client.gotoMap();
        awaitLoads();
        heard();
    }
    Clip sideButton(const QString& name) const
    {
        // The left column lies in the document and the right one in the map menu, so a name is
        // looked for in both.
        const Clip left = client.document->clip.find(name);
        return left ? left : client.mapMenuMc->clip[name];
    }
    // Those below the fifth have to be scrolled to.
    void press(const Clip& button)
    {
        // A button out of sight has width 0. The left arrow brings the next one in, and 500
        // milliseconds let the turn end, as a press during it would be ignored. The limit of 20
        // ends the loop if the button doesn't come.
        for (int times = 0; button.scaleX() == 0 && times < 20; ++times) {
            click(client.document->clip["leftIconUp.clickMask"].boundsIn(stage.root).center());
            clock.advance(500);
        }
        click(button["clickMask"].boundsIn(stage.root).center());
        // Replies before loads, since the answer to a request may be what starts the load.
        awaitReplies();
        awaitLoads();
    }

    const std::shared_ptr<Hovers> hovers = std::make_shared<Hovers>(*this);
    legacy::Features& features = the<legacy::FeatureControl>();
    EventState& events = the<EventState>();
};

// One side button, as one player sees it.
struct Offer {
    // Becomes the name of the test, so it must be unique and made of letters and digits.
    const char* what;
    int level;
    unsigned rank;
    int specialClass;
    // Runs before the player enters the map, so that the map finds this state.
    std::function<void(LegacyVillage&)> given;
    const char* button;
    std::string hover; // "" if it isn't offered
    std::string opens;
};

void nothing(LegacyVillage&) {}

// Makes a plain function of a feature's member pointer, so that a row needing a single feature can
// do without a lambda.
template <bool legacy::Features::*feature>
void on(LegacyVillage& village)
{
    village.features.*feature = true;
}

struct LegacySideButtons : LegacyVillage, testing::WithParamInterface<Offer> {};

TEST_P(LegacySideButtons, AreOfferedToWhomTheyConcern)
{
    const Offer& offer = GetParam();
    // Opening the page may have changed the features; a row starts from their defaults.
    features = {};
    offer.given(*this);
    enter(offer.level, offer.rank, offer.specialClass);
    const Clip button = sideButton(offer.button);
    // An empty hover text means that the button must be hidden, and then there is nothing to
    // press.
    ASSERT_EQ(button.isShown(), !offer.hover.empty());
    if (offer.hover.empty())
        return;
    EXPECT_EQ(hovers->texts[offer.button].toStdString(), offer.hover);
    press(button);
    // Other lines may be logged along with it, so the line just has to be among them.
    EXPECT_THAT(heard(), Contains(offer.opens));
}

// The wrapping that tooltips get. plain("") is therefore not empty: it stands for a button that is
// offered with a blank tooltip.
std::string plain(const std::string& text)
{
    return "<font size ='16'>" + text + "</font>";
}

// Several rows come in pairs that differ in one thing, to mark a limit: level 5 against 4 for the
// event, a package with and without the server's entry, rank 1 against 2 for the chunin exam.
INSTANTIATE_TEST_SUITE_P(
    Legacy, LegacySideButtons,
    testing::Values(
        Offer{"AnEventFromLevelFive", 5, 1, 0, nothing, "newEmaDrawBtn", plain(" Limited Gacha - Ema Draw "),
              "load swf/panels/Panel_Sixth_Anniversary_2015_lucky_ema2.swf"},
        Offer{"NoEventBefore", 4, 1, 0, nothing, "newEmaDrawBtn", "", ""},
        Offer{"APackageThatTheServerSells", 5, 1, 0,
              [](auto& village) {
                  // Packages are offered by the server's extra data; the matching row without this
                  // entry expects no button.
                  village.events.extraData = Value::record({{"star_war_package", 1}});
              },
              "lightSaber2015Btn", plain(" 2015 Limited Offer Shop - Lightsaber "),
              "load swf/panels/Popup_Lightsaber_2016_Package.swf"},
        Offer{"NoPackageOtherwise", 5, 1, 0, nothing, "lightSaber2015Btn", "", ""},
        Offer{"ATailedBeastAtAnyLevel", 1, 1, 0,
              [](auto& village) {
                  village.events.extraData = Value::record({{"reaming_pet", 1}});
              },
              "oneTailBtn", plain(" Tailed Beast: Ichibi "), "load swf/panels/Popup_1tail_2015.swf"},
        Offer{"AnExamBeforeItsTime", 45, 4, 0, on<&legacy::Features::EXAM_S_JOUNIN_PANEL>, "examBtn",
              plain("title requirement: title lv60"), "load swf/panels/special_exam.swf"},
        Offer{"AnExamUnderWay", 65, 6, 3,
              [](auto& village) {
                  village.features.EXAM_S_JOUNIN_PANEL = true;
                  // With days left the click opens the exam at once. The same player with 0 days
                  // gets no button.
                  village.events.dayleft = 5;
              },
              "examBtn", plain("text 1422"), "load swf/panels/special_exam.swf"},
        Offer{"AnExamThatHasToBeStarted", 60, 1, 0,
              [](auto& village) {
                  village.features.EXAM_S_JOUNIN_PANEL = true;
                  // The list is filled from index 31 on, where the question for the first start
                  // lies. The click has to ask "Begin?" and not "Again?", and loads nothing yet.
                  village.language->entries[1437] = Value::list().setAt(31, "Begin?").setAt(32, "Again?");
              },
              "examBtn", plain("text 1422"), "showConfirmation Begin? true"},
        Offer{"AnExamThatIsOver", 65, 6, 3,
              [](auto& village) {
                  village.features.EXAM_S_JOUNIN_PANEL = true;
                  village.events.dayleft = 0;
              },
              "examBtn", "", ""},
        Offer{"TheChuninExamAtLevelTwenty", 20, 1, 0, on<&legacy::Features::EXAM_CHUNIN_PANEL>, "chuninexamBtn",
              plain(""), "load swf/panels/chuninPanel_exam.swf"},
        Offer{"TheChuninExamOnlyForGenin", 20, 2, 0, on<&legacy::Features::EXAM_CHUNIN_PANEL>, "chuninexamBtn", "", ""},
        Offer{"AGiftForOwnersOfAnEmblem", 1, 1, 0,
              [](auto& village) {
                  village.features.FEATURE_EMBLEM_DAILY_GIFT = true;
                  // The emblem comes with the account, which logIn() sets up as a premium one by
                  // default.
                  village.logIn();
              },
              "emblemDailygiftBtn", plain(""), "load swf/panels/popup_emblemClaim.swf"},
        Offer{"RequestsInTheirPanel", 1, 1, 0, on<&legacy::Features::FEATURE_REQUEST>, "requestPopupBtn", plain(""),
              "load swf/panels/requestBox.swf"}),
    [](const auto& info) { return info.param.what; });

TEST_F(LegacyVillage, WhatOpensOnTheMapDoesNotOpenElsewhere)
{
    features.FEATURE_EMBLEM_DAILY_GIFT = features.FEATURE_GIFT = true;
    enter(1, legacy::RankData::GENIN);
    // The buttons can still be found and clicked from the battle, so it is the click's handler
    // that has to refuse.
    client.gotoBattle();
    press(sideButton("emblemPromoteBtn"));
    EXPECT_THAT(heard(), IsEmpty());
    press(sideButton("giftBtn")); // gifts are sent from anywhere
    EXPECT_THAT(heard(), ElementsAre("load swf/panels/popup_sendGift.swf"));
}

// ---- What greets the player

struct LegacyGreetings : LegacyVillage {
    LegacyGreetings()
    {
        the<legacy::LoginState>().accRegActiveStatus = legacy::LoginState::ACC_REG_ACTIVE_STATUS_ACTIVE;
    }

    // What is shown at the next so many visits.
    std::vector<std::string> visits(int count)
    {
        // One entry for each visit, empty if nothing was shown. Two greetings in one visit would
        // be joined by " + " and so fail a comparison with a single one.
        std::vector<std::string> greetings;
        for (int visit = 0; visit < count; ++visit) {
            client.gotoMap();
            awaitLoads();
            std::string shown;
            for (const std::string& line : heard())
                shown += shown.empty() ? line : " + " + line;
            greetings.push_back(shown);
        }
        return greetings;
    }
};

TEST_F(LegacyGreetings, ComeOneAtATimeUntilNoneIsLeft)
{
    features.FEATURE_ROULETTE = true;
    legacy::TimedPopups& popups = the<legacy::TimedPopups>();
    popups.isShowRoulette = true;
    events.claimNewYear2015Cloth = events.showIngameNotice = true;
    // The bags are shown one by one in this order, each at a visit of its own.
    events.GiftBagEvent = {"first bag", "second bag"};
    events.extraData = Value::record({{"iphone_2015", 1}, {"emblem_type_upgrade_display", true}});
    events.showLuckyPuzzleStatus = 2;
    language->entries[1776] = {"Lucky draw", "Look?"};
    // This is already the first visit, whose greeting isn't seen in the list below.
    enter(30, legacy::RankData::CHUNIN);
    // Each visit brings the next greeting in a fixed order. The roulette takes a visit too but
    // logs nothing, hence the empty entry in the middle; the one at the end means that all are
    // through.
    EXPECT_THAT(visits(8), ElementsAre("showEventGiftBag first bag", "showEventGiftBag second bag",
                                       "load swf/panels/Popup_IngameNotice_Menu_2014.swf",
                                       "load swf/panels/popup_luckydraw_iphone_2015.swf", "", // the roulette
                                       "showPopup Lucky draw Look?", "load swf/panels/popup_newemblem.swf", ""));
    EXPECT_FALSE(popups.rouletteShown);
    // The notice had its turn earlier, and the order doesn't go back to it, even though its flag
    // is set again.
    events.showIngameNotice = true; // too late
    EXPECT_THAT(visits(1), ElementsAre(""));
}

TEST_F(LegacyGreetings, BelowLevelTwentyTheRestWaits)
{
    // Due from the start, but held back while the player is at level 12.
    events.extraData = Value::record({{"emblem_type_upgrade_display", true}});
    enter(12, legacy::RankData::GENIN);
    EXPECT_THAT(visits(2), ElementsAre("", ""));
    // The greeting is shown during enter(), which drops its line, so the test looks at the flag
    // that showing it clears.
    enter(20, legacy::RankData::CHUNIN);
    EXPECT_FALSE(events.extraData["emblem_type_upgrade_display"].toBool());
}

// ---- Other things of the village

TEST_F(LegacyVillage, HintsStandOnTopOfEachOther)
{
    enter(20, legacy::RankData::GENIN);
    const Clip hints = client.document->clip["hintsMc"];
    const auto shown = [&] {
        // Each hint is written as its name and height: they are stacked upwards, 30 apart, so the
        // third stands at -60.
        std::vector<std::string> names;
        for (const Clip& hint : hints.children())
            names.push_back((hint.name() + " " + QString::number(hint.y())).toStdString());
        return names;
    };
    EXPECT_THAT(shown(), ElementsAre("profileHint 0", "itemHint -30", "chuninExamHint -60"));
    const auto player = the<legacy::Party>().getMainChar();
    // The finished mission and the new rank together exchange the third hint: the one for the
    // chunin exam goes, and another takes its place at -60.
    player->addMissionRecord("msn5", "success");
    player->updateData(DBCharacterData::RANK, 2);
    // Changing the character alone isn't relied on; the menu is told to build its hints again.
    the<legacy::MapMenu>().updateMenu();
    EXPECT_THAT(shown(), ElementsAre("profileHint 0", "itemHint -30", "firstMissionHint -60"));

    // The hints have negative heights, so their holder is moved down to where a click on the stage
    // can reach them.
    hints.setX(400);
    hints.setY(500);
    click(hints["itemHint"].boundsIn(stage.root).center());
    awaitLoads();
    EXPECT_THAT(heard(), Contains("load swf/panels/shop_new.swf"));
}

TEST_F(LegacyVillage, WhatExpiresSoonHasAButtonThatWarns)
{
    features.FEATURE_EXPIRY_ITEM = true;
    enter(1, legacy::RankData::GENIN);
    struct {
        int hours;
        const char* button;
        bool isOver;
    } const cases[] = {
        {13, "expiryItemPanelBtn1", false}, {11, "expiryItemPanelBtn2", false}, {-1, "expiryItemPanelBtn2", true}};
    for (const auto& [hours, button, isOver] : cases) {
        // The end is written in seconds of the real time, not of the test's clock. The cases stay
        // an hour away from 12 and from 0, so a slow run doesn't tip them.
        const QString end = QString::number(QDateTime::currentSecsSinceEpoch() + hours * 3600);
        the<legacy::Party>().getMainChar()->updateData(DBCharacterData::EXPIRY_ITEM_CURRENT_EXPIRY_ARR,
                                                       {"item7:" + end});
        // The check decides about the message, the update below about the button. The log is read
        // in between, so that it holds the check's lines alone.
        the<legacy::VillageMap>().checkExpiryItem();
        awaitLoads();
        EXPECT_EQ(heard().size(), isOver ? 1u : 0u) << hours;
        the<legacy::VillageMap>().updateMapSideBtn();
        for (const char* one : {"expiryItemPanelBtn1", "expiryItemPanelBtn2"})
            EXPECT_EQ(sideButton(one).isVisible(), QString(one) == button) << hours << one;
    }
}

TEST_F(LegacyVillage, ThePortalsGiftIsTakenOnce)
{
    features.EVENT_TESSARO_XMAS_DAILY = true;
    the<legacy::GameTables>().WEAPON_DATA = Value::record({{"wpn65", Value::record({{"name", "Icicle"}})}});
    language->entries[1597] = Value::list().setAt(31, "A gift");
    events.tessaro_xmas_gift = "wpn65";
    enter(1, legacy::RankData::GENIN);
    // What enter() told has been dropped with its log, so the map is updated once more to hear the
    // notice.
    the<legacy::VillageMap>().updateMapSideBtn();
    EXPECT_THAT(heard(), Contains(testing::StartsWith("showNoticeBoard A gift Icicle item")));
    // Both choices are made, yet the inventory ends up with a single weapon.
    answer(0);
    answer(1);
    EXPECT_EQ(the<legacy::Party>().getMainChar()->getInventory("weapon"), Value({"wpn65"}));
    // Once the gift is taken, a further update must stay silent.
    the<legacy::VillageMap>().updateMapSideBtn();
    EXPECT_THAT(heard(), IsEmpty());
}

TEST_F(LegacyVillage, TheEndOfAnExamIsToldUntilTheServerKnowsThatItWasRead)
{
    features.EXAM_S_JOUNIN_PANEL = true;
    events.dayleft = 0;
    language->entries[1437] = Value::list().setAt(33, "It is over.");
    enter(65, legacy::RankData::SPECIAL_JOUNIN, 3);
    legacy::VillageMap& village = the<legacy::VillageMap>();
    // Unanswered, the notice comes back at the next update, so it is expected twice.
    for (int time = 0; time < 2; ++time) {
        village.updateMapSideBtn();
        EXPECT_THAT(heard(), Contains("showOk It is over. true"));
    }
    answer(0);
    // The answer sends a request, and the indicator stays until the reply has come.
    EXPECT_TRUE(indicator->isShown);
    awaitReplies();
    EXPECT_FALSE(indicator->isShown);
    // One request, although the notice was shown twice; from then on the map keeps quiet about the
    // exam.
    EXPECT_EQ(gateway.take("CharacterDAO.watchSJENotice").size(), 1u);
    village.updateMapSideBtn();
    EXPECT_THAT(heard(), IsEmpty());
}

TEST_F(LegacyVillage, APopupPanelIsLoadedOnceAndAskedForAgainIfThatFailed)
{
    const QString path = "swf/panels/popup_sendGift.swf";
    legacy::Screens& screens = the<legacy::Screens>();
    enter(1, legacy::RankData::GENIN);
    int ready = 0;
    // Gives the number of loads asked for. The callback runs within awaitLoads(), so "ready" is up
    // to date on return, and the indicator has to be gone whether the load succeeded or not.
    const auto open = [&] {
        screens.loadPopupPanel("popup_sendGift", "umbravel.linkage.popup_sendGift", [&] { ++ready; });
        awaitLoads();
        EXPECT_FALSE(indicator->isShown);
        return heard().size();
    };
    // The path is missing from the loader's answer, which is how a failed load looks to the
    // caller: the callback isn't called.
    loader->lost = {path};
    EXPECT_EQ(open(), 1u);
    EXPECT_EQ(ready, 0);
    loader->lost.clear();
    // The failure wasn't remembered as a loaded panel, so it is asked for again. The call after
    // that needs no load but still runs its callback, which makes two.
    EXPECT_EQ(open(), 1u);
    EXPECT_EQ(open(), 0u);
    EXPECT_EQ(ready, 2);
}

} // namespace
