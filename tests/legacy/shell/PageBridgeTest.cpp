/*
 * Runs the bridge between client and hosting page against a page that writes what it is asked to
 * do into the test's lines. Calls to the page are thus read from heard(), while answers from the
 * page are played by calling the functions kept in callbacks. Calls to the server are taken from
 * the gateway after awaitReplies().
 */
#include "legacy/client/shell/PageBridge.h"
#include "legacy/client/shell/Reports.h"
#include "legacy/client/shell/Requests.h"
#include "legacy/client/shell/Sequences.h"
#include "legacy/client/shell/State.h"
#include "legacy/data/AppData.h"
#include "legacy/shell/ShellTest.h"

namespace {

using legacy::AppData;
using legacy::PageBridge;
using testing::ElementsAre;
using testing::IsEmpty;

struct PageBridgeTest : ShellTest {
    struct Page : legacy::HostingPage {
        explicit Page(ShellTest& test) : test(test) {}
        bool isAvailable() const override { return true; }
        void call(const QString& function, const Value& values) override
        {
            EXPECT_TRUE(values.isList());
            test.tell(function, values.toStringList());
        }
        void addCallback(const QString& name, const std::function<void(const Value&)>& answer) override
        {
            callbacks[name] = answer;
        }
        void openAddress(const QString& address, const QString& window) override
        {
            test.tell(window, {QString(address).remove("https://")});
        }
        // These three texts come back in the log dump that is sent to the server.
        QString runtimeVersion() const override { return "LNX 11,2"; }
        QString hostType() const override { return "PlugIn"; }
        QString operatingSystem() const override { return "Linux"; }

        ShellTest& test;
        QHash<QString, std::function<void(const Value&)>> callbacks;
    };
    struct Observer : legacy::MovieObject, legacy::FriendPermissionObserver {
        explicit Observer(ShellTest& test) : test(test) {}
        void notifyFriendPermissionUpdate(bool granted) override { test.tell("granted", {granted ? "yes" : "no"}); }
        ShellTest& test;
    };

    PageBridgeTest()
    {
        // Member initialisers run before this body, so bridge already exists when the page is put
        // in place and has to find it afterwards.
        the<legacy::Outside>().page = page;
        logIn();
    }

    const std::shared_ptr<Page> page = std::make_shared<Page>(*this);
    PageBridge& bridge = the<PageBridge>();
};

TEST_F(PageBridgeTest, ThePermissionToSeeFriendsIsToldOnce)
{
    // The test keeps no pointer to the observer, so Sequences must hold it until the answers come.
    the<legacy::Sequences>().addFriendPermissionObserver(std::make_shared<Observer>(*this));
    bridge.addJSCallBack();
    // Filled by addJSCallBack(); without that call this would be an empty function, and calling it
    // throws.
    const auto permit = page->callbacks["checkWhatPermissionCallback"];
    // The outer list holds the arguments, the inner one the permissions. Without user_friends
    // nothing is told, the second answer is told, the third is a repeat, and the empty fourth
    // doesn't take the permission back.
    permit(Value::list({Value::list({"email"})}));
    EXPECT_THAT(heard(), IsEmpty());
    permit(Value::list({Value::list({"email", "user_friends"})}));
    permit(Value::list({Value::list({"user_friends"})}));
    permit(Value::list({Value::list()}));
    EXPECT_THAT(heard(), ElementsAre("granted yes"));
    EXPECT_TRUE(the<legacy::EventState>().facebookPermissionUserFriends.toBool());
}

TEST_F(PageBridgeTest, EachSiteSellsTokensInItsOwnWay)
{
    AppData::SN = "renren";
    AppData::lang = "es";
    // MatchesRegex has to match the whole line. PopupPurchase is a page function called without
    // values, the others open a window; for two sites the address must end with 12&lang=es.
    const struct {
        const char *site, *way;
    } cases[] = {
        {AppData::FB, "PopupPurchase"},
        {AppData::OK, "_blank .*12&lang=es"},
        {AppData::MP, "_blank .*12&lang=es"},
        {AppData::TS, "_blank portal.*"},
        {"renren", "_blank .*"},
    };
    for (const auto& [site, way] : cases) {
        SCOPED_TRACE(site);
        AppData::type = site;
        bridge.gotoPaymentGateway();
        EXPECT_THAT(heard(), ElementsAre(testing::MatchesRegex(way)));
    }
}

TEST_F(PageBridgeTest, AnAddressOpensBesideTheGameOrInItsPlace)
{
    bridge.gotoURL("https://a.example");
    bridge.gotoURL("https://b.example", "_blank");
    // A window other than _top and _blank, for which nothing opens.
    bridge.gotoURL("https://c.example", "left");
    EXPECT_THAT(heard(), ElementsAre("_top a.example", "_blank b.example"));
}

TEST_F(PageBridgeTest, ALogThatIsSentEndsTheGame)
{
    legacy::Out::error("Well", "It is dry.");
    the<legacy::Reports>().submitLogDump();
    // The lock is in place as soon as the dump is submitted, before awaitReplies().
    EXPECT_TRUE(the<legacy::Shell>().gameLockout);
    awaitReplies();
    EXPECT_EQ(gateway.take("ReportService.reportLogDump").at(0),
              Value({"key", 0, "Out :: Error :: Well :: It is dry.", "LNX 11,2", "PlugIn", "Linux", "3.2.00551"}));
    EXPECT_EQ(the<legacy::Requests>().errorCode(), "0");
}

TEST_F(PageBridgeTest, ChallengesAreReportedInWords)
{
    the<legacy::BattleFlags>().challengeFriendUID = "friend";
    // The index is the result: 2 and 3 are both told as run, and 4 lies past the named ones and
    // gives an empty word.
    const char* const words[] = {"win", "lose", "run", "run", ""};
    for (unsigned result = 0; result < std::size(words); ++result)
        the<legacy::Reports>().saveChallengeRecord(5, result);
    awaitReplies();
    const auto calls = gateway.take("FacebookService.saveChallengeRecord");
    ASSERT_EQ(calls.size(), std::size(words));
    for (size_t result = 0; result < std::size(words); ++result)
        EXPECT_EQ(calls[result], Value({"key", "friend", 5, words[result]}));
}

} // namespace
