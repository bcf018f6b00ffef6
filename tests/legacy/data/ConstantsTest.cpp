/*
 * Pins fixed client data and the lookups on it: service addresses, builds, content paths, colours,
 * error texts, daily login texts and patterns for foul words. Two kinds of state decide the
 * answers. AppData's type, lang and SN and StaticVariables::loadType are global and outlast a
 * test, while Data, Copy and the like come from a Context and start afresh with a new one. The
 * table tests therefore set the globals they vary again in each row.
 */
#include "legacy/client/data/ButtonData.h"
#include "legacy/client/data/DailyLoginEventData.h"
#include "legacy/client/data/Data.h"
#include "legacy/client/data/ErrorData.h"
#include "legacy/client/data/LanguageData.h"
#include "legacy/client/outside/Libraries.h"
#include "legacy/client/shell/State.h"
#include "legacy/client/social/SNS.h"
#include "legacy/data/AppData.h"

#include <gmock/gmock.h>

namespace {

using namespace legacy;

TEST(LegacyData, AddressesFollowTheSiteAndTheLanguage)
{
    Context context;
    Data& data = context.the<Data>();
    data.hosts.application = "https://app";
    data.hosts.canvas = "https://canvas";
    data.hosts.web = "https://web";
    data.sessionKey = "abc";
    AppData::SN = "further";
    context.the<FBUser>().uid = "u7";
    // The site type chooses the host and the language can choose the folder: on Facebook zh adds
    // _zh to it, while de adds nothing.
    const struct {
        const char *type, *lang;
        // A pointer to a member function lets one table cover different address methods;
        // (data.*address)() calls it.
        QString (Data::*address)() const;
        // Some rows are built from data.hosts at this point, so the hosts have to be set before
        // the table.
        QString expected;
    } cases[] = {
        {"", "", &Data::AMF_GATEWAY, "https://app/amf_live1/"},
        {"", "", &Data::PAYMENT_PHP, ""},
        {"facebook", "de", &Data::PAYMENT_GATEWAY, "https://canvas/umbravel/fb_buy_token.php"},
        {"facebook", "zh", &Data::PAYMENT_GATEWAY, "https://canvas/umbravel_zh/fb_buy_token.php"},
        {"myspace", "", &Data::EARN_TOKEN_URL, "https://web/myspace/earn-token.php?uid=u7"},
        {"tessaro", "", &Data::AMF_GATEWAY, data.hosts.portal + "/amf/"},
        {"tessaro", "", &Data::PAYMENT_PHP, data.hosts.portal + "/payment/mycard.php?session_key=abc"},
        {"further", "", &Data::AMF_GATEWAY, data.hosts.furtherGateway},
        {"further", "", &Data::APPLICATION_URL, "https://web"},
    };
    for (const auto& [type, lang, address, expected] : cases) {
        AppData::type = type;
        AppData::lang = lang;
        EXPECT_EQ((data.*address)(), expected) << type << " " << lang;
        EXPECT_FALSE((data.*address)().startsWith("http:")) << "a session key would be in the open";
    }
}

TEST(LegacyData, AnOlderMovieHasAnOlderBuild)
{
    Context older;
    // The copy is chosen before Data is first asked for. It decides the build number, the gateway
    // and the number of servers: nine here, ten in a plain Context.
    older.the<Copy>() = copies::frontLineRun;
    EXPECT_EQ(older.the<Data>().BUILD_NO, "0.0.1003");
    EXPECT_EQ(older.the<Data>().STATIC_SERVERS.size(), 9);
    EXPECT_EQ(older.the<Data>().SECURITY_FILES().size(), 3);
    EXPECT_TRUE(older.the<Data>().AMF_GATEWAY().endsWith("/amf_dev/"));
    EXPECT_EQ(Context().the<Data>().STATIC_SERVERS.size(), 10);

    // The same constant reads "Share" in one copy and "share" in another, so a button's name has
    // to be looked up with its copy.
    EXPECT_EQ(ButtonData::in(copies::tutorChapter, ButtonData::SHARE), "Share");
    EXPECT_EQ(ButtonData::in(copies::tutorChapter, ButtonData::SHAREXP), "share_xp");
    EXPECT_EQ(ButtonData::in(copies::healing, ButtonData::SHARE), "share");
}

TEST(LegacyData, ContentComesFromTheBuildsFolder)
{
    Context context;
    Data& data = context.the<Data>();
    data.STATIC_SERVER = "https://content/";
    // The path is the server, swf, the build number, swf again, the folder and the name. Changing
    // BUILD_NO moves all such content to another folder, as the next check shows with 4.
    EXPECT_EQ(data.genSwfFilePath("icons", "a"), "https://content/swf/3.2.00551/swf/icons/a.swf");
    data.BUILD_NO = "4";
    EXPECT_EQ(data.genSwfFilePath("icons", "a"), "https://content/swf/4/swf/icons/a.swf");
    // A name that is already an address is not put behind the server and build, though it still
    // gets the folder and the ending.
    EXPECT_EQ(data.genSwfFilePath("ads", "https://b"), "swf/ads/https://b.swf");
    // Set last, because from here on paths leave out the server and the build.
    StaticVariables::loadType = Data::LOAD_TYPE_LOCAL;
    EXPECT_EQ(data.genSwfFilePath("icons", "a"), "swf/icons/a.swf");
}

TEST(LegacyData, ColoursOnOfferAreThoseOfTheWholeList)
{
    EXPECT_EQ(Data::getHairColorArr().size(), 20);
    EXPECT_EQ(Data::getSkinColorArr().size(), 20);
    // The entries differ in shape: hair has two colours before its closing number, skin has one,
    // so the number sits at another position in each.
    EXPECT_EQ(Data::getHairColorArr_create()[0], Value({0xFFFF99, 0xE6CD67, 17}));
    EXPECT_EQ(Data::getSkinColorArr_create()[7], Value({0x583A30, 19}));
    EXPECT_EQ(Data::GRADE_C_MISSION_ARR.size(), 33);
    EXPECT_EQ(Data::EXAM_SENNIN_ARR.last(), "msn265");
}

TEST(LegacyErrors, TheyAreToldInThreeLanguages)
{
    Context context;
    context.the<Data>().hosts.support = "https://support";
    // Made before the language is chosen in the loop, so the texts must follow AppData::lang at
    // the time of the call and not be fixed on creation.
    const ErrorData& errors = context.the<ErrorData>();
    // The words are looked for within the text, so the rest of it is free to change. The language
    // cn gets English here, and " 100" with its leading space is expected to bring the Clear Cache
    // advice, whose link starts with hosts.support.
    const struct {
        const char *lang, *code, *words;
    } cases[] = {
        {"", "100", "<br>Your session has been timed out"},
        {"cn", "110", "<br>The server is under maintainance"},
        {"es", "102", "<br>Por favor, actualiza esta pagina"},
        {"zh", "1100", "<br>系統偵測到非法入侵記錄"},
        {"en", " 100",
         "You may resolve it by [<a href='https://support/support/troubleshooting.php?section="
         "get_error_2000' target='_blank'><font color='#00FFFF'><u>Clear Cache</u></font></a>]."},
        {"zh", ErrorData::CODE_CHARACTER_SKILL_INVALID, "清除瀏覽器"},
    };
    for (const auto& [lang, code, words] : cases) {
        AppData::lang = lang;
        EXPECT_TRUE(errors.getErrorString(code).contains(words)) << lang << " " << code;
    }
}

TEST(LegacyDailyLogin, AllShareTheLatestTextsAndTheFirstGifts)
{
    // Returns the entry together with the current texts, so a result shows both which entry was
    // asked for and how recent the answer is.
    struct Language : LanguageLibrary {
        Value txt(int entry) const override { return Value::list({entry, texts}); }
        QString texts = "first";
    };
    Context context;
    const auto language = std::make_shared<Language>();
    context.the<Outside>().language = language;
    Value& gifts = context.the<EventState>().DailyLoginEventReward;
    const DailyLoginEventData early(context);
    // Added after early was made and still seen by it, so the gifts are not copied in the
    // constructor.
    gifts.push("token_5");
    EXPECT_EQ(early.dailyLoginGift(), Value({"token_5"}));

    // The gifts first read are kept: late still offers token_5 from the emptied list. Texts work
    // the other way round, and even the older object returns "second".
    gifts = Value::list();
    language->texts = "second";
    const DailyLoginEventData late(context);
    EXPECT_EQ(early.dailyLoginLang(), Value({1722, "second"}));
    EXPECT_EQ(late.dailyLoginGift(), Value({"token_5"}));
}

TEST(LegacyBadWords, TheyAreFoundHoweverTheyAreSpelt)
{
    // Blanks and signs between the letters don't hide a word, and the match ends at its last
    // letter, without the closing "!". A word inside a longer one, as in "class" or "parsed", is
    // not caught. In Chinese a character in between is allowed, but a line break is not.
    const struct {
        const char *text, *found;
    } cases[] = {
        {"you W-A.n_k|e  r!", "W-A.n_k|e  r"},
        {"CABRÓN", "CABRÓN"},
        {"a class act", nullptr},
        {"what an ASS", "ASS"},
        {"白色的痴", "白色的痴"},
        {"白\n痴", nullptr},
        {"a parsed word", nullptr},
        {"????", nullptr},
    };
    for (const auto& [text, found] : cases) {
        QString caught;
        for (const QRegularExpression& pattern : LanguageData::foulLanguage()) {
            // An invalid pattern matches nothing, so without this check a broken one would pass
            // the rows that expect no match.
            EXPECT_TRUE(pattern.isValid());
            if (const auto match = pattern.match(text); match.hasMatch())
                caught = match.captured();
        }
        // A nullptr becomes a null QString, which equals the untouched caught, so those rows mean
        // that nothing was found.
        EXPECT_EQ(caught, QString(found)) << text;
    }
}

} // namespace
