/*
 * Publishes wall feeds, each network in its own way. On Facebook a feed is usually offered in a
 * box first, and accepting it leads to `publish`, which calls the page and then the completion in
 * `_cb`. On the other networks the page is called directly, or just the completion runs where
 * there is nothing to call. Level, daily task and rank have their own methods beside the feed
 * table, because their page calls take other values. `generatedFeed` remembers the last counted
 * offer so that `postedFeed` can report it as posted.
 */
#include "legacy/client/data/Data.h"
#include "legacy/client/link/AMFConnector.h"
#include "legacy/client/link/Account.h"
#include "legacy/client/objects/Character.h"
#include "legacy/client/shell/PageBridge.h"
#include "legacy/client/shell/Party.h"
#include "legacy/client/shell/Popups.h"
#include "legacy/client/shell/Requests.h"
#include "legacy/client/shell/Shell.h"
#include "legacy/client/shell/State.h"
#include "legacy/client/shell/TimedPopups.h"
#include "legacy/client/social/FeedTable.h"
#include "legacy/client/social/SNS.h"
#include "legacy/client/utils/Texts.h"
#include "legacy/data/AppData.h"
#include "legacy/utils/Out.h"

namespace legacy {

// The marks are filled one after the other, so a p1 that itself contains "[p2]" can have that mark
// filled by the next step.
QString SNS::replaceMsg(QString text, const QString& p1, const QString& p2, const QString& p3)
{
    text = replaceFirst(text, "[p1]", p1);
    text = replaceFirst(text, "[p2]", p2);
    return replaceFirst(text, "[p3]", p3);
}

void SNS::publishFeedById(const QString& key, const QString& p1, const QString& p2, const QString& p3, bool direct,
                          const Done& done)
{
    // `key` is one from `WALLFEED_DATA`, such as "wallfeed1". The kind that the page gets is the
    // row's "type".
    const Value feed = the<GameTables>().WALLFEED_DATA[key];
    // Leaves before `_cb` is touched, so `done` isn't run for an unknown key.
    if (feed.isNone())
        return Out::error("SNS", "WALLFEED NOT FOUND IN DATA LIBRARIES!");
    // Set before anything is published, since `publish` ends by calling it.
    _cb = done;
    const Post post = postOf(feed["type"].toString(), p1, p2, p3);
    if (AppData::type == AppData::MP)
        return publish("publishActivity", post);
    if (AppData::type == AppData::TS)
        return publish("publishFeed", post);
    if (AppData::type != AppData::FB)
        return publishCallback();
    if (direct)
        return publish("newPublishFeed", post);
    // Takes its surroundings by reference, which is fine because it is used up before the method
    // returns. The answers below hold a copy of `post` instead, as the player may click long after
    // that.
    const auto words = [&](const char* field) { return replaceMsg(feed[field].toString(), p1, p2, p3); };
    the<Popups>().showShareBoxNew(
        words("title"), words("content"), feed["image"].toString(), words("button"),
        [this, post] { publish("newPublishFeed", post); }, [this] { rejectPublishFeed(); });
}

void SNS::publishFeed(const QString& kind, const QString& p1, const QString& p2, const QString& p3, const Done& done)
{
    _cb = done;
    const Post post = postOf(kind, p1, p2, p3);
    if (AppData::type == AppData::FB) {
        const WallFeed* feed = WallFeed::published(post);
        // After true the completion belongs to `offer`: it runs when the feed is posted or
        // refused, and calling it here as well would run it twice.
        if (feed && !offer(*feed, post))
            publishCallback(); // the language has no words for it, and the next feed may wait for this one
        return;
    }
    if (AppData::type == AppData::MP)
        return publish("publishActivity", post);
    // The popup about the reward belongs to this way of publishing; `publishShareFeed` goes
    // without it.
    if (AppData::isSN())
        the<TimedPopups>().showNewsfeedRewardPopup();
    if (AppData::isSN() || AppData::type == AppData::TS)
        return publish("publishFeed", post);
    publishCallback();
}

// Takes the same way as `publishFeed`, but finds its row in the table of shared feeds.
void SNS::publishShareFeed(const QString& kind, const QString& p1, const QString& p2, const QString& p3,
                           const Done& done)
{
    _cb = done;
    const Post post = postOf(kind, p1, p2, p3);
    if (AppData::type == AppData::FB) {
        if (const WallFeed* feed = WallFeed::shared(post))
            offer(*feed, post);
        return;
    }
    if (AppData::type == AppData::MP)
        return publish("publishActivity", post);
    if (AppData::isSN())
        return publish("publishFeed", post);
    publishCallback();
}

Post SNS::postOf(const QString& kind, const QString& p1, const QString& p2, const QString& p3) const
{
    // Must follow the order of the fields in `Post`. They are all strings, so the compiler
    // wouldn't notice a swap.
    return {kind, characterName(), p1, p2, p3};
}

// Facebook's players are asked first, about most feeds. False if there are no words to ask with.
bool SNS::offer(const WallFeed& feed, const Post& post)
{
    // A recipe that is missing gives empty words instead of a call to an empty function, which
    // would throw.
    const auto words = [&](const WallFeed::Words& made) {
        return made ? made(*the<Outside>().language, post) : QString();
    };
    // Made before anything is changed: if it comes out empty, gold, icon and counter are still
    // those of the feed before. A row without a recipe for the text is another case and goes on,
    // to be posted without a question.
    const QString text = words(feed.text);
    if (feed.text && text.isEmpty())
        return false;
    // `keep` is -1 and not 0, so that 0 remains a value which a row can set. `FEED_GENIN` puts 500
    // here, while `FEED_WEAPON` leaves what was there.
    if (feed.gold != WallFeed::keep)
        fbFeedGold = feed.gold;
    if (feed.icon != WallFeed::keep)
        fbFeedIcon = feed.icon;
    if (feed.id)
        generatedFeed(feed.id);

    // Both answers hold copies, of the post and of the refusal text, because this method has long
    // returned when the player clicks.
    const Done accept = [this, post] { publish("publishFeed", post); };
    // With a refusal text, 645 for a skill learned from another, the player reads that text and
    // the completion is left out. With 0 the completion runs after a refusal too.
    const Done reject = [this, refusal = feed.refusal] { refusal ? rejectPublishFeed2(refusal) : rejectPublishFeed(); };
    // Three ways: `FEED_SPECIAL_MISSION` has no text and is posted at once, `FEED_TURKEY_PET` has
    // a title and gets the box with picture and button, and `FEED_PET` has just a text and gets
    // the plain box.
    if (!feed.text)
        accept();
    else if (feed.title)
        the<Popups>().showShareBoxNew(words(feed.title), text, words(feed.picture),
                                      ButtonData::in(the<Copy>(), feed.button), accept, reject);
    else
        the<Popups>().showShareBox(text, accept, reject);
    return true;
}

// The page takes the values by position: kind, name, p1, p2, p3. The completion follows right
// after the call and learns nothing of what the player does in the page.
void SNS::publish(const char* pageFunction, const Post& post)
{
    the<PageBridge>().callJS(pageFunction, {post.kind, post.name, post.p1, post.p2, post.p3});
    publishCallback();
}

// The gold is cleared before the completion runs, because that may offer the next feed, whose gold
// would otherwise be wiped out here.
void SNS::rejectPublishFeed()
{
    fbFeedGold = 0;
    publishCallback();
}

void SNS::rejectPublishFeed2(int text)
{
    fbFeedGold = 0;
    the<Popups>().showOk(the<Shell>().text(text).toString());
}

void SNS::publishCallback()
{
    // A copy, since asking for the next feed replaces `_cb` while this function is still running.
    // An empty completion is skipped.
    if (const Done done = _cb) // which may ask for the next feed
        done();
}

// The server counts which feeds are offered.
void SNS::generatedFeed(int id)
{
    trackFeed("Tracking.generated", id);
    // Holds one id, so a new counted offer takes the place of one that hasn't been reported as
    // posted.
    savedFeedId = id;
}

// For whoever learns that a feed has been posted, not just offered.
void SNS::postedFeed()
{
    if (savedFeedId > 0)
        trackFeed("Tracking.posted", savedFeedId);
    // Cleared so that a second call for the same feed doesn't count it again.
    savedFeedId = 0;
}

// Both counters take the same values and differ in the name of the service alone.
void SNS::trackFeed(const QString& service, int id)
{
    the<AMFConnector>().service(service, {the<Account>().getAccountSessionKey(), id, the<Shell>().updateSequence()},
                                [this](const Value& reply) { the<Requests>().onAmfResult(reply); });
}

QString SNS::characterName() const
{
    const auto character = the<Party>().getMainChar();
    // Without a main character the name is empty and the feed still goes out.
    return character ? character->getCharacterName() : "";
}

QString SNS::genderWord() const
{
    const auto character = the<Party>().getMainChar();
    // 0 means male, other values mean female, and without a character it is "male".
    return character && character->getGender() != 0 ? "female" : "male";
}

// ---- A new level

void SNS::publishLevelupFeed()
{
    const auto character = the<Party>().getMainChar();
    if (!character)
        return;
    const QString level = QString::number(character->getLevel());
    // Shows the level at the time of asking. `confirmPublishLevelup` reads it again, so a level
    // gained while the box is open is the one that is published.
    const QString question = replaceFirst(the<Shell>().text(398).toString(), "[vallevel]", level);
    const Done confirm = [this] { confirmPublishLevelup(); };
    // Icon 7 and id 10 stand here because this kind has no row in the feed table. Facebook and
    // Orkut ask first, and the others publish straight away.
    if (AppData::type == AppData::FB) {
        the<Popups>().showShareBox(question, confirm, [this] { rejectPublishFeed(); });
        fbFeedIcon = 7;
        generatedFeed(10);
    } else if (AppData::type == AppData::OK) {
        the<Popups>().showConfirmation(question, confirm, [] {});
    } else if (AppData::type == AppData::MP || AppData::isSN()) {
        confirm();
    }
}

void SNS::confirmPublishLevelup()
{
    const auto character = the<Party>().getMainChar();
    if (!character) // the game has given up meanwhile
        return;
    const QString level = QString::number(character->getLevel());
    const Value skills = character->getSkillTypes();
    const auto page = [&](const char* function, Value values) {
        // Adds seven flags after the given values, one for each type in this order. They have no
        // names, so the order is part of the agreement with the page: a character with fire skills
        // alone gives true and then six times false.
        for (const char* type : {"fire", "water", "lightning", "wind", "earth", "taijutsu", "genjutsu"})
            values.push(skills[type].toInt() > 0);
        the<PageBridge>().callJS(function, values);
    };
    if (AppData::type == AppData::FB)
        page("showFeed", {genderWord(), level});
    else if (AppData::type == AppData::MP)
        page("publishActivity", {"levelup", characterName(), genderWord(), level});
    else if (AppData::type == AppData::OK)
        createActivity(399, 400, level);
    else if (AppData::isSN())
        the<PageBridge>().callJS("publishFeed", {SNSData::FEED_LEVEL_UP, characterName(), level});
}

// ---- A daily task

void SNS::publishDailyTask(const Value& a, const Value& b, const Value& c)
{
    // Copies the three values, since on Orkut the confirmation comes after this method has
    // returned.
    const Done confirm = [=, this] { confirmPublishDailyTask(a, b, c); };
    // Unlike a new level, this goes to Facebook's page without a box in the game, and is counted
    // right after.
    if (AppData::type == AppData::FB) {
        confirm();
        generatedFeed(250);
    } else if (AppData::type == AppData::OK) {
        the<Popups>().showConfirmation(the<Shell>().text(401).toString(), confirm, [] {});
    } else if (AppData::type == AppData::MP || AppData::isSN()) {
        confirm();
    }
}

void SNS::confirmPublishDailyTask(const Value& a, const Value& b, const Value& c)
{
    if (AppData::type == AppData::FB)
        the<PageBridge>().callJS("feedDailyTask", {genderWord(), characterName(), a, b, c});
    else if (AppData::type == AppData::MP)
        the<PageBridge>().callJS("publishActivity", {"daily_task", characterName(), a, b, c});
    else if (AppData::type == AppData::OK)
        createActivity(402, 403);
    else if (AppData::isSN())
        the<PageBridge>().callJS("publishFeed", {characterName(), a, b, c});
}

void SNS::createActivity(int title, int text, const QString& level)
{
    // The marks are filled in the text of the language library. For a daily task `level` is empty,
    // so a level mark would simply vanish. Without a connector nothing is posted.
    QString words = the<Shell>().text(text).toString();
    words = replaceFirst(words, "[valapplicationurl]", the<Data>().APPLICATION_URL());
    words = replaceFirst(words, "[valcharactername]", characterName());
    words = replaceFirst(words, "[valcharacterlevel]", level);
    if (okConnector)
        okConnector->createActivity(the<Shell>().text(title).toString(), words);
}

// ---- A new rank

void SNS::publishRankup(unsigned rank)
{
    // There is no question on any network here, and no branch for Orkut, where a new rank isn't
    // published.
    if (AppData::type == AppData::FB) {
        generatedFeed(300);
        the<PageBridge>().callJS("showRankupFeed", {characterName(), rank});
    } else if (AppData::type == AppData::MP) {
        the<PageBridge>().callJS("publishActivity", {"rankup", characterName(), rank});
    } else if (AppData::isSN()) {
        the<PageBridge>().callJS("publishFeed", {"rankup", characterName(), rank});
    }
}

// ---- The check box

void SNS::togglePublish(const Event& click)
{
    const Clip box = click.target.parent();
    // The label still shows the state before the click, so "unchecked" means that the player has
    // just ticked it. Any other label counts as ticked and is taken back.
    _isPublish = box.currentLabel() == "unchecked";
    box.gotoAndStop(_isPublish ? "checked" : "unchecked");
}

bool SNS::isPublish()
{
    // Reads and clears in one step, so that one tick serves one feed. A caller who needs the
    // answer twice must keep it, as the second call gives false.
    return std::exchange(_isPublish, false);
}

} // namespace legacy
