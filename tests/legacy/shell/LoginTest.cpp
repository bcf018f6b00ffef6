/*
 * Opens the client on pages with different values and checks what it loads, which login request it
 * sends and how it takes the answer. Effects are read from the lines of heard(), the calls
 * recorded by the gateway and the client's own state. The second half first puts a reply for
 * SystemService.snsLogin in the gateway and then opens a portal page, so request and answer run
 * through the normal start. The lock test skips that path and hands its replies straight to
 * onAmfLoginResult().
 */
#include "legacy/client/data/Data.h"
#include "legacy/client/shell/State.h"
#include "legacy/shell/StartTest.h"

namespace {

using legacy::AppData;
using testing::ElementsAre;

// The page on which the client was opened.
struct Visitor {
    // Becomes the end of the test's name, so it must be unique and made of letters, digits or
    // underscores.
    const char* what;
    Value page;
    std::vector<std::string> movies; // beside the libraries
    std::string request;             // to the server; "" if the player stays at the login
};

using LegacyStart = StartTest;

struct LegacySites : LegacyStart, testing::WithParamInterface<Visitor> {};

TEST_P(LegacySites, ThePageTellsWhoComes)
{
    open(GetParam().page);
    QString loaded;
    // A load is heard as one line; if several lines start this way, the last one counts.
    for (const std::string& line : heard())
        if (line.starts_with("load swf/library"))
            loaded = QString::fromStdString(line);
    std::vector<std::string> connectors;
    // The prefix has 8 characters, so swf/sns/tessaro_connector.swf gives tessaro_connector.swf,
    // while the word load and the libraries drop out.
    for (const QString& path : loaded.split(' '))
        if (path.startsWith("swf/sns/"))
            connectors.push_back(path.mid(8).toStdString());
    EXPECT_EQ(connectors, GetParam().movies);

    if (GetParam().request.empty()) {
        EXPECT_TRUE(gateway.calls.empty());
        EXPECT_EQ(screen(), "login");
    } else {
        ASSERT_FALSE(gateway.calls.empty());
        EXPECT_EQ((gateway.calls[0].service + " " + gateway.calls[0].args.toString()).toStdString(),
                  GetParam().request);
    }
}

Value page(std::vector<Value::Field> fields)
{
    fields.push_back({"lang", "en"});
    return Value::recordOf(std::move(fields));
}

// fb_uid, fb_at and fb_sig together bring the first connector; with fb_sig missing, neither a
// connector nor a request follows. In the third page a named source with a session key turns the
// request into snsLogin, though the first connector is still loaded. The portal's connector comes
// even without a session key, but then the player stays at the login.
INSTANTIATE_TEST_SUITE_P(
    Legacy, LegacySites,
    testing::Values(
        Visitor{"OfTheFirstNetwork",
                page({{"fb_uid", "7"}, {"fb_at", "token"}, {"fb_sig", "sig"}, {"time", "12"}, {"hash_time", "#12"}}),
                {"facebook_connector.swf"},
                "SystemService.requireLogin 12,#12,7"},
        Visitor{"OfNoNetworkWithoutItsSignature", page({{"fb_uid", "7"}, {"fb_at", "token"}}), {}, ""},
        Visitor{
            "OfTheLastSiteThatIsNamed",
            page({{"fb_uid", "7"}, {"fb_at", "token"}, {"fb_sig", "sig"}, {"source", "renren"}, {"session_key", "k"}}),
            {"facebook_connector.swf"},
            "SystemService.snsLogin k,3.2.00551"},
        Visitor{"OfThePortal",
                page({{"source", "portal"}, {"session_key", "k"}, {"client_version", "4.0"}}),
                {"tessaro_connector.swf"},
                "SystemService.snsLogin k,tessaro,4.0,,signed in,en"},
        Visitor{"OfThePortalWithoutASession", page({{"source", "portal"}}), {"tessaro_connector.swf"}, ""}),
    [](const auto& info) { return info.param.what; });

TEST_F(LegacyStart, APageWithoutALanguageIsATest)
{
    open(Value::record({{"lang", "tlh"}}));
    EXPECT_THAT(heard(), ElementsAre("menu Build 3.2.00551.0", "low quality",
                                     "load swf/library/code_library.swf swf/library/client_library.swf "
                                     "swf/language/en.swf swf/language/es.swf swf/language/zh.swf "
                                     "swf/library/network_library.swf swf/library/popup.swf 正在初始化......"));
    EXPECT_TRUE(client.isTestMode);
    EXPECT_EQ(AppData::lang, "zh");
}

// ---- What the server answers

struct LegacyLogin : LegacyStart {
    void logIn(Value reply)
    {
        // A reply without a status is made a success; the refusal below brings its own "0" and
        // keeps it.
        reply.set("status", reply["status"].orElse("1"));
        gateway.answers["SystemService.snsLogin"] = reply;
        open(page({{"source", "portal"}, {"session_key", "k"}}));
    }
    static Value account()
    {
        // The signature is the text key followed by the four joined values in angle brackets, so a
        // value changed in just one of the two places makes them disagree.
        return Value::record({{"result", {12, 1, 500, "key"}}, {"signature", "key<12,1,500,key>"}});
    }
};

TEST_F(LegacyLogin, AnAccountGoesOnToItsCharacters)
{
    Value reply = account();
    reply.set("swf_versions", {Value::record({{"type", "data"}, {"version", 77}})});
    logIn(reply);
    EXPECT_EQ(AppData::dataVer(), "77");
    EXPECT_EQ(gateway.take("SystemService.checkAmf").size(), 1);
    EXPECT_EQ(screen(), "selchar");
}

TEST_F(LegacyLogin, AForgedAccountIsToldAndGoesNoFurther)
{
    Value reply = account();
    // The result still says 500, so the signature no longer fits it and checkAmf is not sent.
    reply.set("signature", "key<12,1,9999,key>");
    logIn(reply);
    EXPECT_THAT(heard(), testing::Contains("showInfo text 310"));
    EXPECT_THAT(gateway.take("SystemService.checkAmf"), testing::IsEmpty());
}

TEST_F(LegacyLogin, ARefusalEndsOnTheErrorScreen)
{
    logIn(Value::record({{"status", "0"}, {"error", "1100"}, {"error_message", "You cheated."}}));
    EXPECT_THAT(heard(), testing::Contains("error (Error 1100) You cheated."));
    client.gotoMap();
    EXPECT_NE(screen(), "map");
}

struct Lock {
    const char *title, *reason;
    std::string shownTitle, shownReason;
    bool isNew;
};

TEST_F(LegacyLogin, ALockedAccountIsToldWhy)
{
    language->entries[1724] = {"", "", "Payment", "Hacked"};
    // TITLE: is cut off the first title. A payment title with a hack in its reason yields entry 3,
    // Hacked; the third yields entry 2, Payment, and its empty reason is replaced by text 953.
    const Lock locks[] = {
        {"TITLE:Closed", "", "Closed", "", false},
        {"Payment lock", "A HACK was found", "Hacked", "A HACK was found", false},
        {"New Payment Cancelled", "", "Payment", "text 953", true},
    };
    for (const Lock& lock : locks) {
        Value reply = account();
        reply.set("account_lock", Value::record({{"status", true}, {"title", lock.title}, {"reason", lock.reason}}));
        reply.set("status", "1");
        AppData::lang = "en";
        client.onAmfLoginResult(reply);
        const legacy::LoginState& state = the<legacy::LoginState>();
        EXPECT_TRUE(state.paymentStatus);
        EXPECT_EQ(state.paymentTitle.toStdString(), lock.shownTitle);
        EXPECT_EQ(state.paymentText.toStdString(), lock.shownReason);
        EXPECT_EQ(state.showNewLockPopup, lock.isNew);
    }
}

} // namespace
