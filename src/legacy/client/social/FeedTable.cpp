/*
 * Builds two tables of wall feeds and finds the row that tells how a player is asked about a post.
 * The words in a row are recipes, small functions that read the language library and the post when
 * they are called, so a table can be built before there is a post to speak of.
 * `WallFeed::published` and `WallFeed::shared` build their table on the first call, keep it, and
 * look the kind up with `WallFeeds::find`. `SNS::offer` then runs the recipes of the row it was
 * given and decides from the filled fields which box to show.
 */
#include "legacy/client/social/FeedTable.h"

#include "legacy/client/data/TitleData.h"
#include "legacy/client/social/SNSData.h"
#include "legacy/client/utils/Texts.h"

#include <algorithm>

namespace legacy {

// What the words of a box are made from.
namespace wallWords {

using Words = WallFeed::Words;
using Given = QString Post::*;
// Pointers to members of `Post`: a row can name a field this way before a post exists, and the
// recipe applies the pointer to the post it gets later.
constexpr Given name = &Post::name, p1 = &Post::p1, p2 = &Post::p2, p3 = &Post::p3;

// The recipe keeps the pointer, not a copy of the characters, so `file` must live as long as the
// table. String literals, as the rows pass them, do.
static Words picture(const char* file)
{
    return [=](const LanguageLibrary&, const Post&) { return QString(file); };
}

// Gives back the chosen field as the caller of the feed filled it, so an empty field gives empty
// words. For a row's `text` that means that `SNS::offer` asks nothing and returns false.
static Words given(Given words)
{
    return [=](const LanguageLibrary&, const Post& post) { return post.*words; };
}

// The library is read on each call and not when the table is built. The rows therefore hold entry
// numbers and no finished text.
static Words text(int entry)
{
    return [=](const LanguageLibrary& language, const Post&) { return language.txt(entry).toString(); };
}

// For an entry that has parts of its own: `item(1617, 19)` reads part 19 of entry 1617.
static Words item(int entry, int index)
{
    return [=](const LanguageLibrary& language, const Post&) { return language.txt(entry)[index].toString(); };
}

static Words titleText(const char* key)
{
    return [=](const LanguageLibrary& language, const Post&) { return language.titleTxt(key); };
}

static Words ofTheFeed(const char* field) // its own texts
{
    // Looks under the kind in the post, not under the one in the row. For the row "roulette 3"
    // that is "roulette", because `WallFeed::published` lengthens a copy of the kind and leaves
    // the post alone.
    return [=](const LanguageLibrary& language, const Post& post) {
        return language.FeedDataText(post.kind)[field].toString();
    };
}

// The first mark, or the first so many, give way to one of the given texts.
static Words fill(const Words& words, const char* mark, Given filling, int times = 1)
{
    // The inner recipe is copied into the new one, so recipes can be nested and the temporary that
    // was passed in may go away.
    return [=](const LanguageLibrary& language, const Post& post) {
        QString filled = words(language, post);
        // Every pass works on the result of the one before. With `times` 2 and p2 "500", "[gold]
        // and [gold]" becomes "500 and [gold]", then "500 and 500". A text that has its mark twice
        // needs the 2, or the second mark stays visible to the player.
        for (int count = 0; count < times; ++count)
            filled = replaceFirst(filled, mark, post.*filling);
        return filled;
    };
}

} // namespace wallWords

// Inherits both sets of constants so that the rows can write `FEED_PET` or `SHAREXP` without a
// prefix. It has no data of its own.
struct WallFeeds : SNSData, ButtonData {
    // The result points into `feeds`, so the vector must outlive it and must not change. Both
    // callers pass a static const one. If two rows had the same kind, the first would win and the
    // second would be out of reach.
    static const WallFeed* find(const std::vector<WallFeed>& feeds, const QString& kind)
    {
        const auto feed = std::ranges::find(feeds, kind, &WallFeed::kind);
        return feed == feeds.end() ? nullptr : &*feed;
    }

    static std::vector<WallFeed> published();
    static std::vector<WallFeed> shared();
};

// The fields of a row must stand in the order in which `WallFeed` declares them, as designated
// initializers require. What a row leaves out takes the default there: without `id` the offer
// isn't counted, without `text` the feed is posted unasked, and without `gold` or `icon` the value
// of an earlier feed stays. `FEED_PET` for example sets icon 3 and leaves the gold as it is.
std::vector<WallFeed> WallFeeds::published()
{
    using namespace wallWords;
    // The kinds with a space in them, such as "roulette 2" and "skill trainfromother", are put
    // together in `WallFeed::published`. Their spelling here and the joining there must change
    // together, or the row is no longer found.
    return {
        {.kind = FEED_NEW_CHAR, .id = 340, .text = text(388), .gold = 300, .icon = 5},
        {.kind = FEED_GENIN, .id = 330, .text = text(389), .gold = 500, .icon = 14},
        {.kind = FEED_FIRST_NINJUTSU, .id = 320, .text = fill(text(393), "[valp1]", p3), .gold = 400, .icon = 10},
        {.kind = FEED_SPECIAL_MISSION, .id = 220},
        {.kind = FEED_CHALLENGE_WON, .id = 210, .text = fill(text(391), "[valp1]", p1), .icon = 11},
        {.kind = FEED_CHARACTER_CUSTOMIZED, .id = 310, .text = text(392), .icon = 14},
        {.kind = FEED_SKILL, .id = 230, .text = fill(text(393), "[valp1]", p1), .icon = 10},
        {.kind = "skill trainfromother", .id = 230, .text = fill(text(592), "[valp1]", p1), .icon = 10, .refusal = 645},
        {.kind = FEED_CLOTH_SET, .id = 350, .text = fill(text(394), "[valp1]", p1), .icon = 1},
        {.kind = FEED_WEAPON, .id = 370, .text = fill(text(395), "[valp1]", p1), .icon = 4},
        {.kind = FEED_PET, .id = 360, .text = fill(text(396), "[valp1]", p1), .icon = 3},
        {.kind = "roulette 1", .id = 280, .text = fill(text(481), "[token]", p2), .icon = 13},
        {.kind = "roulette 2", .id = 240, .text = fill(text(480), "[gold]", p2, 2), .icon = 12},
        {.kind = "roulette 3", .id = 1050, .text = fill(ofTheFeed("xpconfirmmsg"), "[amount]", p2, 2), .icon = 22},
        {.kind = FEED_BOSS_DEFEATED, .id = 270, .text = text(491)},
        {.kind = FEED_WEAPON_UPGRADE, .id = 290, .text = text(492)},
        {.kind = FEED_GIFT_SEND, .id = 380},
        {.kind = FEED_GIFT_RECEIVE, .id = 390, .text = fill(text(558), "[valreward]", p2)},
        {.kind = FEED_JOUNIN_EXAM_PART_1, .id = 400},
        {.kind = FEED_JOUNIN_EXAM_PART_2, .id = 410},
        {.kind = FEED_JOUNIN_EXAM_PART_3, .id = 420},
        {.kind = FEED_JOUNIN_EXAM_PART_4, .id = 430},
        {.kind = FEED_JOUNIN_EXAM_PART_5, .id = 440},
        {.kind = FEED_MISSION_PHOTO_HUNT, .id = 890},
        {.kind = FEED_MISSION_MEMORY_GAME, .id = 900},
        {.kind = FEED_MISSION_SPEED, .id = 910},
        {.kind = FEED_MISSION_TREASURE_BOX, .id = 920},
        {.kind = FEED_DUMMY_BOSS, .id = 930, .text = ofTheFeed("confirmmsg"), .icon = 21},
        {.kind = FEED_CLAIM_PREMIUM_SET, .id = 940, .text = ofTheFeed("confirmmsg"), .icon = 19},
        {.kind = FEED_CLAIM_DUMMY_PET, .id = 950, .text = ofTheFeed("confirmmsg"), .icon = 19},
        {.kind = FEED_BADGE_CLOTH, .id = 960, .text = ofTheFeed("confirmmsg"), .icon = 19},
        {.kind = FEED_BADGE_WEAPON, .id = 970, .text = ofTheFeed("confirmmsg"), .icon = 19},
        {.kind = FEED_BADGE_BACK_ITEM, .id = 980, .text = ofTheFeed("confirmmsg"), .icon = 19},
        {.kind = FEED_LUCKYDRAW_EMBLEM, .id = 990, .icon = 18},
        {.kind = FEED_LUCKYDRAW_TOKENS, .id = 1000, .icon = 18},
        {.kind = FEED_LUCKYDRAW_PET, .id = 1010, .icon = 18},
        {.kind = FEED_LUCKYDRAW_TOKENS2, .id = 1020},
        {.kind = FEED_LUCKYDRAW_GOLD, .id = 1030, .icon = 18},
        {.kind = FEED_LUCKYDRAW_MAGATAMA, .id = 1040, .icon = 18},
        {.kind = FEED_SPECIAL_JOUNIN_EXAM},
        {.kind = FEED_ACHIEVEMENT_GAIN,
         .text = fill(text(1087), "[achievement_desc]", p3),
         .title = fill(text(1086), "[achievement_name]", p2),
         .picture = given(p1)},
        {.kind = FEED_SJ_NORMAL,
         .text = fill(text(1442), "[playername]", name),
         .title = fill(text(1440), "[playername]", name),
         .picture = picture("wf_77")},
        {.kind = FEED_SJ_TENSAI,
         .text = fill(text(1443), "[playername]", name),
         .title = fill(text(1441), "[playername]", name),
         .picture = picture("wf_78")},
        {.kind = FEED_FORTUNE_CARD, .text = item(1617, 19), .title = item(1617, 18), .picture = picture("wf_85")},
    };
}

// The counterpart for `SNS::publishShareFeed`, with the same rules for fields that are left out. A
// kind that belongs to both ways of publishing would need a row in each table, since neither
// lookup falls back on the other.
std::vector<WallFeed> WallFeeds::shared()
{
    using namespace wallWords;
    // A feed with a picture, whose title and text follow each other in the language library.
    const auto card = [](const char* kind, int id, int title, const char* file, const char* button) {
        // The text is the entry after the title: `FEED_FR_SP_GOLD` has its title in 702 and its
        // text in 703, and the next card begins at 704. A new card therefore needs two
        // neighbouring entries. The button is a key, which `SNS::offer` turns into words through
        // `ButtonData::in`.
        return WallFeed{.kind = kind,
                        .id = id,
                        .text = fill(text(title + 1), "[value]", p2),
                        .title = text(title),
                        .picture = picture(file),
                        .button = button};
    };
    // One whose words the caller brings.
    const auto brought = [](const char* kind) {
        // Here p1 is the title, p2 the text and p3 the picture, so the caller must keep to that
        // order. `id` stays 0, and such an offer isn't counted.
        return WallFeed{.kind = kind, .text = given(p2), .title = given(p1), .picture = given(p3)};
    };
    // A row with nothing but a kind still has a purpose: `FEED_XMAS_POSTWALL` is posted at once
    // and not counted, while a kind without a row isn't posted on Facebook. `FEED_FR_DT_XP` has an
    // id as well and is counted, but still posted without a question.
    return {
        card(FEED_FR_FIRST_SP, 1050, 698, "wf_3", SHAREXP),
        card(FEED_FR_SP_XP, 1060, 700, "wf_4", SHAREXP),
        card(FEED_FR_SP_GOLD, 1070, 702, "wf_1", SHAREGOLD),
        card(FEED_FR_SP_TOKEN, 1080, 704, "wf_2", SHARETOKEN),
        card(FEED_FR_SP_CLOTHING, 1090, 706, "wf_20", SHARECLOTHING),
        card(FEED_FR_SP_WEAPON, 1100, 708, "wf_12", SHAREWEAPON),
        card(FEED_FR_SP_BACKITEM, 1110, 710, "wf_9", SHAREBACK),
        {.kind = FEED_FR_DT_XP, .id = 1120},
        {.kind = FEED_FR_DT_GOLD, .id = 1130},
        {.kind = FEED_FR_DT_TOKEN, .id = 1140},
        {.kind = FEED_FR_DT_CLOTHING, .id = 1150},
        {.kind = FEED_FR_DT_WEAPON, .id = 1160},
        {.kind = FEED_FR_DT_BACKITEM, .id = 1170},
        card(FEED_FR_LUCKY_DRAW_XP, 1180, 724, "wf_14", SHAREXP),
        card(FEED_FR_LUCKY_DRAW_GOLD, 1190, 726, "wf_1", SHAREGOLD),
        card(FEED_FR_LUCKY_DRAW_TOKEN, 1200, 728, "wf_2", SHARETOKEN),
        {.kind = FEED_FR_DISCOVER_BLOODLINE, .id = 1210},
        {.kind = FEED_FR_UPGRADE_BLOODLINE, .id = 1220},
        {.kind = FEED_SEND_DAILY_GIFT, .id = 1310},
        {.kind = FEED_THANKSGIVING_BALLOON,
         .id = 1320,
         .text = text(896),
         .title = titleText(TitleData::CLAIM_BALLOON),
         .picture = picture("wf_28")},
        {.kind = FEED_TURKEY_PET,
         .id = 1330,
         .text = text(897),
         .title = titleText(TitleData::CLAIM_TURKEY),
         .picture = picture("wf_29")},
        {.kind = FEED_XMAS_POSTWALL},
        {.kind = FEED_XMAS_SET_CLAIM,
         .text = fill(item(1621, 62), "[reward]", p2),
         .title = item(1621, 61),
         .picture = picture("wf_92")},
        brought("newyearcloth"),
        brought(FEED_XMAS_LUCKYDRAW),
        brought("dailyscratch"),
        {.kind = FEED_NEW_YEAR_SKILL, .text = item(1628, 11), .title = item(1628, 8), .picture = picture("wf_94")},
        {.kind = FEED_VDAY_COLLECT_MAILER},
        {.kind = FEED_VDAY_COLLECT_STAINEDPAPER},
        {.kind = FEED_VDAY_COLLECT_SET_CLAIM,
         .text = fill(given(p2), "[item_name]", p3),
         .title = given(p1),
         .picture = picture("wf_102")},
        {.kind = FEED_VDAY_COLLECT_SET_CLAIM_ALL, .text = given(p2), .title = given(p1), .picture = picture("wf_101")},
        {.kind = FEED_HUNTING_BOSS_MATERIAL},
        {.kind = FEED_EASTEREVENT2012},
        {.kind = FEED_HOLLOWEEN2012},
        {.kind = FEED_HEARTOFKRI},
        {.kind = FEED_DRAGONBALL_EASTEREVENT2014},
    };
}

const WallFeed* WallFeed::published(const Post& post)
{
    // Built once, on the first call, and not changed afterwards, so the pointers that are handed
    // out stay good while the program runs.
    static const std::vector<WallFeed> feeds = WallFeeds::published();
    // A copy, because the post goes on to the page with the kind it was asked for.
    QString kind = post.kind;
    // One kind with several rows is told apart by its values: "roulette" with p1 "2" looks for
    // "roulette 2", and with p1 "4" it finds no row and gives null. A skill has a second row for
    // p2 "trainfromother", which has its own text and a `refusal`; other skills keep the plain
    // kind.
    if (kind == SNSData::FEED_ROULETTE) // by what was won: tokens, gold, experience
        kind += ' ' + QString::number(Value(post.p1).toInt());
    else if (kind == SNSData::FEED_SKILL && post.p2 == "trainfromother")
        kind += ' ' + post.p2;
    return WallFeeds::find(feeds, kind);
}

const WallFeed* WallFeed::shared(const Post& post)
{
    // Built once like the table above. The kind is looked up as it stands, without values joined
    // to it.
    static const std::vector<WallFeed> feeds = WallFeeds::shared();
    return WallFeeds::find(feeds, post.kind);
}

} // namespace legacy
