/*
 * Checks how news of the player reaches the wall of each network. Depending on the feed's kind and
 * on AppData::type, SNS shows a box and waits for the answer, posts at once, or drops the feed. A
 * callback tells the caller that the feed is over, so the tests look for "done" in the log as well
 * as for the post. answer(0) accepts and answer(1) refuses, while the offers that the server
 * counted are read from the gateway.
 */
#include "legacy/client/objects/Character.h"
#include "legacy/client/shell/Party.h"
#include "legacy/client/shell/State.h"
#include "legacy/client/social/SNS.h"
#include "legacy/data/AppData.h"
#include "legacy/support/ClientTest.h"

namespace {

using legacy::AppData, legacy::SNS, legacy::SNSData;
using testing::ElementsAre, testing::IsEmpty;

class WallFeeds : public ClientTest {
protected:
    WallFeeds() { AppData::type = AppData::FB; }

    SNS& sns = the<SNS>();
    const SNS::Done done = [this] { log.push_back("done"); };

    // The numbers under which the server counted an offer.
    std::vector<int> counted()
    {
        // The server is told of an offer by an errand, so the numbers are complete once none is
        // under way. Taking them empties the record for the next case.
        EXPECT_TRUE(handleEventsUntil([&] { return clock.errandsUnderWay() == 0; }));
        std::vector<int> ids;
        for (const Value& args : gateway.take("Tracking.generated"))
            ids.push_back(args[1].toInt());
        return ids;
    }
};

TEST_F(WallFeeds, APlayerOnFacebookIsAskedInTheWordsOfTheFeed)
{
    // Some entries are lists: the fillers put the reward text at index 62 and the fortune's two
    // texts at 18 and 19. A number without an entry reads as "text" and the number, as in text
    // 388.
    language->entries = {{391, "[valp1] lost to you"},
                         {480, "[gold]! [gold]! [gold]!"},
                         {1086, "You are [achievement_name]"},
                         {1621, Value::list(std::vector<Value>(62, "-")).push("The [reward] is yours")},
                         {1617, Value::list(std::vector<Value>(18, "-")).push("Fortune").push("has cards")}};
    language->feeds.set("dummy_boss", Value::record({{"confirmmsg", "Straw everywhere"}}));
    language->feeds.set("roulette", Value::record({{"xpconfirmmsg", "[amount] of [amount]"}}));

    // An id of 0 means that no offer is counted, and -1 for gold or icon that the feed left it
    // alone. [gold] stands three times in entry 480 and is filled twice, so the third remains,
    // while [amount] is filled in both its places.
    struct {
        const char *kind, *p1, *p2, *p3;
        bool isShared;
        const char* box;
        int id, gold, icon;
    } const cases[] = {
        {"new_char", "", "", "", false, "showShareBox text 388", 340, 300, 5},
        {"challenge_won", "Bram", "", "", false, "showShareBox Bram lost to you", 210, -1, 11},
        {"boss_defeated", "", "", "", false, "showShareBox text 491", 270, -1, -1},
        {"roulette", "2", "50", "", false, "showShareBox 50! 50! [gold]!", 240, -1, 12},
        {"roulette", "3", "9", "", false, "showShareBox 9 of 9", 1050, -1, 22},
        {"dummy_boss", "", "", "", false, "showShareBox Straw everywhere", 930, -1, 21},
        {"achievement_gain", "ach_4", "late", "", false, "showShareBoxNew You are late text 1087 ach_4 share", 0, -1,
         -1},
        {"thanksgivingfortunecard", "", "", "", false, "showShareBoxNew Fortune has cards wf_85 share", 0, -1, -1},
        {"fr_sp_gold", "", "50", "", true, "showShareBoxNew text 702 text 703 wf_1 share_gold", 1070, -1, -1},
        {"turkey_pet", "", "", "", true, "showShareBoxNew title claim_turkey text 897 wf_29 share", 1330, -1, -1},
        {"newyearcloth", "Look", "a coat", "wf_3", true, "showShareBoxNew Look a coat wf_3 share", 0, -1, -1},
        {"xmascollectclaimreward", "", "scarf", "", true, "showShareBoxNew - The scarf is yours wf_92 share", 0, -1,
         -1},
    };
    for (const auto& feed : cases) {
        SCOPED_TRACE(feed.kind);
        // Both fields keep their value from one feed to the next, so they are reset to see whether
        // this feed sets them.
        sns.fbFeedGold = sns.fbFeedIcon = -1;
        if (feed.isShared)
            sns.publishShareFeed(feed.kind, feed.p1, feed.p2, feed.p3, done);
        else
            sns.publishFeed(feed.kind, feed.p1, feed.p2, feed.p3, done);
        EXPECT_THAT(heard(), ElementsAre(feed.box));
        EXPECT_EQ(counted(), feed.id ? std::vector{feed.id} : std::vector<int>());
        EXPECT_EQ(sns.fbFeedGold, feed.gold);
        EXPECT_EQ(sns.fbFeedIcon, feed.icon);
    }
}

TEST_F(WallFeeds, OneMovieWritesTheButtonWithACapital)
{
    // Under this copy the button is "Share"; the same feed said "share" in the test above.
    the<legacy::Copy>() = legacy::copies::tutorChapter;
    sns.publishShareFeed(SNSData::FEED_TURKEY_PET, "", "", "", done);
    EXPECT_THAT(heard(), ElementsAre("showShareBoxNew title claim_turkey text 897 wf_29 Share"));
}

// The first refusal also takes back the gold that came with the feed.
TEST_F(WallFeeds, AnAnswerEndsTheQuestion)
{
    // Accepting posts the feed and keeps the 300 gold. The second answer refuses the same box,
    // which posts nothing and sets the gold to 0. The callback is called both times.
    sns.publishFeed(SNSData::FEED_NEW_CHAR, "a", "b", "c", done);
    heard();
    answer(0);
    EXPECT_THAT(heard(), ElementsAre("publishFeed new_char  a b c", "done"));
    EXPECT_EQ(sns.fbFeedGold, 300);
    answer(1);
    EXPECT_THAT(heard(), ElementsAre("done"));
    EXPECT_EQ(sns.fbFeedGold, 0);

    // This refusal leads to a notice, and done isn't told along with it.
    sns.publishFeed(SNSData::FEED_SKILL, "Flying Kettle", "trainfromother", "", done);
    answer(1);
    EXPECT_THAT(heard(), ElementsAre("showShareBox text 592", "showOk text 645 true"));
}

TEST_F(WallFeeds, SomeArePostedUnasked)
{
    // No box comes up: the post and done follow within the call, and the offer is counted all the
    // same.
    sns.publishFeed(SNSData::FEED_LUCKYDRAW_PET, "", "", "", done);
    EXPECT_THAT(heard(), ElementsAre("publishFeed lucky_draw_pet    ", "done"));
    EXPECT_EQ(sns.fbFeedIcon, 18);
    EXPECT_EQ(counted(), std::vector{1010});
}

TEST_F(WallFeeds, WhatCantBeAskedIsDropped)
{
    sns.publishFeed("fr_sp_gold", "", "", "", done); // it belongs to the other kind
    // Neither a box nor done follows for these feeds. The roulette has nothing to show for "4",
    // and the cloth lacks its second and third text.
    sns.publishFeed(SNSData::FEED_ROULETTE, "4", "", "", done);
    sns.publishShareFeed("newyearcloth", "Look", "", "", done);
    EXPECT_THAT(heard(), IsEmpty());

    // An empty text keeps the box from being shown, yet here done is called, unlike above.
    language->entries = {{1087, ""}};
    sns.publishFeed(SNSData::FEED_ACHIEVEMENT_GAIN, "ach_4", "late", "", done);
    EXPECT_THAT(heard(), ElementsAre("done")); // the next one waits for it
    EXPECT_THAT(counted(), IsEmpty());
}

TEST_F(WallFeeds, EachNetworkGoesItsOwnWay)
{
    // The first [p1] in the title is filled and the second stays, which gives "a and [p1]". The
    // content takes p3 before p2 and becomes "c by b".
    const Value feed = Value::record({{"type", "event"},
                                      {"title", "[p1] and [p1]"},
                                      {"content", "[p3] by [p2]"},
                                      {"image", "wf_5"},
                                      {"button", "share"}});
    the<legacy::GameTables>().WALLFEED_DATA = Value::record({{"wallfeed24", feed}});
    const auto publishById = [&] { sns.publishFeedById(SNSData::FEED_24, "a", "b", "c", false, done); };
    const auto publish = [&] { sns.publishFeed(SNSData::FEED_PET, "a", "b", "c", done); };
    const auto share = [&] { sns.publishShareFeed(SNSData::FEED_TURKEY_PET, "a", "b", "c", done); };
    const auto heardAfter = [&](const auto& call) {
        call();
        return heard();
    };

    AppData::type = AppData::MP;
    EXPECT_THAT(heardAfter(publishById), ElementsAre("publishActivity event  a b c", "done"));
    EXPECT_THAT(heardAfter(publish), ElementsAre("publishActivity pet  a b c", "done"));
    EXPECT_THAT(heardAfter(share), ElementsAre("publishActivity turkey_pet  a b c", "done"));
    // Here the share feed ends with done alone, though the other two calls post.
    AppData::type = AppData::TS;
    EXPECT_THAT(heardAfter(publishById), ElementsAre("publishFeed event  a b c", "done"));
    EXPECT_THAT(heardAfter(publish), ElementsAre("publishFeed pet  a b c", "done"));
    EXPECT_THAT(heardAfter(share), ElementsAre("done"));
    // Here it is the feed from the table that ends with done alone, and the ordinary one opens the
    // reward popup before it posts.
    AppData::type = AppData::SN;
    EXPECT_THAT(heardAfter(publishById), ElementsAre("done"));
    EXPECT_THAT(heardAfter(publish), ElementsAre("showNewsfeedRewardPopup", "publishFeed pet  a b c", "done"));
    EXPECT_THAT(heardAfter(share), ElementsAre("publishFeed turkey_pet  a b c", "done"));
    for (const QString& type : {QString(AppData::OK), QString()}) {
        AppData::type = type;
        // The three lambdas have different types, so they are wrapped in SNS::Done to stand in one
        // list.
        for (const auto& call : {SNS::Done(publishById), SNS::Done(publish), SNS::Done(share)})
            EXPECT_THAT(heardAfter(call), ElementsAre("done"));
    }

    AppData::type = AppData::FB;
    EXPECT_THAT(heardAfter(publishById), ElementsAre("showShareBoxNew a and [p1] c by b wf_5 share"));
    answer(0);
    EXPECT_THAT(heard(), ElementsAre("newPublishFeed event  a b c", "done"));
    // An unknown id is logged as an error; neither a box nor done follows.
    sns.publishFeedById("wallfeed99", "", "", "", true, done);
    EXPECT_THAT(heard(), IsEmpty());
    EXPECT_EQ(legacy::Out::logger, QStringList("Out :: Error :: SNS :: WALLFEED NOT FOUND IN DATA LIBRARIES!"));
}

// A new level, a daily task and a new rank, on each network.
TEST_F(WallFeeds, ACharactersProgressIsTold)
{
    struct Connector : legacy::OrkutConnector {
        explicit Connector(ClientTest& test) : test(test) {}
        void createActivity(const QString& title, const QString& text) override
        {
            test.tell("activity", {title, text});
        }
        ClientTest& test;
    };
    sns.okConnector = std::make_shared<Connector>(*this);
    language->entries = {{398, "Tell of level [vallevel]?"}, {400, "[valcharactername] has level [valcharacterlevel]"}};
    legacy::DBCharacter record;
    record.set(legacy::DBCharacterData::NAME, "Mo");
    record.set(legacy::DBCharacterData::LEVEL, 12);
    record.set(legacy::DBCharacterData::XP, 1); // whoever has none has no skills either
    record.set(legacy::DBCharacterData::GENDER, 1);
    record.set(legacy::DBCharacterData::INVENTORY, Value::record({{"skill", Value::list({"skill1"})}}));
    // The character's one skill is of type water, which shows as the second of the flags after the
    // level: false true false.
    the<legacy::GameTables>().SKILL_DATA = Value::record({{"skill1", Value::record({{"type", "water"}})}});
    the<legacy::Party>().setMainChar(record);

    // isAsked says whether the level feed opens a question that has to be accepted before the
    // level is told.
    struct {
        QString network;
        bool isAsked; // first
        std::vector<std::string> told;
    } const cases[] = {
        {AppData::FB,
         true,
         {"showShareBox Tell of level 12?", "showFeed female 12 false true false false false false false",
          "feedDailyTask female Mo a b c", "showRankupFeed Mo 2"}},
        {AppData::MP,
         false,
         {"publishActivity levelup Mo female 12 false true false false false false false",
          "publishActivity daily_task Mo a b c", "publishActivity rankup Mo 2"}},
        {AppData::SN, false, {"publishFeed level_up Mo 12", "publishFeed Mo a b c", "publishFeed rankup Mo 2"}},
        {AppData::OK,
         true,
         {"showConfirmation Tell of level 12? true", "activity text 399 Mo has level 12",
          "showConfirmation text 401 true"}},
        {AppData::TS, false, {}},
    };
    for (const auto& [network, isAsked, told] : cases) {
        SCOPED_TRACE(network.toStdString());
        AppData::type = network;
        sns.publishLevelupFeed();
        if (isAsked)
            answer(0);
        sns.publishDailyTask("a", "b", "c");
        // A question about the rank is left unanswered, so where one is asked the log ends with
        // the question.
        sns.publishRankup(2);
        EXPECT_EQ(heard(), told);
    }
    // This is read after the loop, so the five networks together gave just these three offers.
    EXPECT_EQ(counted(), (std::vector{10, 250, 300}));
    EXPECT_EQ(sns.fbFeedIcon, 7);
}

TEST_F(WallFeeds, ATickedBoxIsReadOnce)
{
    const Clip box = show(sketch::sprite({.frames = 2, .labels = {{"unchecked", 1}, {"checked", 2}}}));
    const Clip mark = box.add(Clip::container());
    // The click lands on the mark, but the label that changes is its parent's.
    const Event click{.type = Event::Click, .target = mark, .current = mark};
    sns.togglePublish(click);
    EXPECT_EQ(box.currentLabel(), "checked");
    EXPECT_TRUE(sns.isPublish());
    // Reading takes the wish back, while the box stays checked, so the next click turns it to
    // unchecked.
    EXPECT_FALSE(sns.isPublish());
    sns.togglePublish(click);
    EXPECT_EQ(box.currentLabel(), "unchecked");
}

} // namespace
