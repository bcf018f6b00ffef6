// The old client between stand-ins for all that lies outside of it.
#pragma once

#include "legacy/client/link/Account.h"
#include "legacy/client/link/ZendAMFClient.h"
#include "legacy/client/outside/Libraries.h"
#include "legacy/support/Gateway.h"
#include "legacy/utils/Out.h"
#include "platform/display/StageTest.h"

// What the stand-ins are told goes into the test's log, each call as a line: "showShareBox text 388". Unless a test
// says otherwise, entry 388 of the language library is "text 388".
struct ClientTest : StageTest {
    ClientTest()
    {
        legacy::Outside& outside = the<legacy::Outside>();
        outside.language = language;
        outside.page = std::make_shared<Page>(*this);
        outside.confirmation = std::make_shared<Dialogs>(*this);
        outside.popup = std::make_shared<PopupMovie>(*this);
        the<legacy::ZendAMFClient>().connect(gateway.address());
        legacy::Out::logger.clear();
    }

    template <class T>
    T& the()
    {
        return context.the<T>();
    }
    // Logs in with an account of the given type. The library that signs has to be in place before
    // setupAccount() is called.
    void logIn(unsigned accountType)
    {
        struct Signer : legacy::ClientLibrary {
            // The same hash for whatever is signed. It equals the signature that is handed to
            // setupAccount() below, so the two agree.
            QString getArrayHash(const QString&, const Value&) const override { return "signed"; }
        };
        the<legacy::Outside>().client = std::make_shared<Signer>();
        EXPECT_TRUE(the<legacy::Account>().setupAccount({7, accountType, 100, "key"}, "signed"));
    }
    void tell(const QString& operation, const QStringList& words)
    {
        // The words are joined by single spaces: "showInfo" with "hello" gives "showInfo hello".
        // An empty word still brings its space, so a completed mission 5 without a new level ends
        // in one: "showMissionComplete 5 ".
        log.push_back((QStringList(operation) + words).join(' ').toStdString());
    }
    // Presses a button of the dialog that was shown last: 0 agrees, 1 refuses.
    void answer(size_t button)
    {
        // Ends this method if the dialog had fewer buttons; the test itself runs on, marked as
        // failed.
        ASSERT_LT(button, buttons.size()) << "there is no such button";
        // A copy, because the action may show another dialog. That clears buttons, and would
        // destroy the function while it runs.
        const auto action = buttons[button];
        action();
    }

    struct Language : legacy::LanguageLibrary {
        // An entry that a test has put into entries wins; otherwise the number itself is in the
        // text, so that a log shows which entry was asked for.
        Value txt(int entry) const override { return entries.value(entry, "text " + QString::number(entry)); }
        QString btnTxt(const QString& key) const override { return key; }
        QString titleTxt(const QString& key) const override { return "title " + key; }
        Value FeedDataText(const QString& kind) const override { return feeds[kind]; }

        QHash<int, Value> entries;
        Value feeds = Value::record();
    };
    struct Page : legacy::HostingPage {
        explicit Page(ClientTest& test) : test(test) {}
        bool isAvailable() const override { return true; }
        void call(const QString& function, const Value& values) override { test.tell(function, values.toStringList()); }
        ClientTest& test;
    };
    // Splits the arguments of a dialog in two: values go into the log as words, and functions
    // become the buttons that answer() presses.
    struct Dialogs : legacy::ConfirmationMovie {
        explicit Dialogs(ClientTest& test)
            : ConfirmationMovie(Clip::of(sketch::sprite({.frames = 2, .labels = {{"deadPopup", 2}}}))), test(test)
        {
        }
        void call(const QString& operation, const std::vector<legacy::DialogArgument>& arguments) override
        {
            QStringList words;
            // Buttons of the dialog before are dropped, even if this one brings none, so answer()
            // can't reach an old one.
            test.buttons.clear();
            for (const legacy::DialogArgument& argument : arguments)
                if (const auto* value = std::get_if<Value>(&argument))
                    words << value->toString();
                else if (const auto* action = std::get_if<std::function<void()>>(&argument))
                    test.buttons.push_back(*action);
            test.tell(operation, words);
        }
        ClientTest& test;
    };
    struct PopupMovie : legacy::PopupLibrary {
        explicit PopupMovie(ClientTest& test) : test(test) {}
        void showInfo(const QString& text) override { test.tell("showInfo", {text}); }
        void showMissionComplete(const Value& mission, bool levelUp) override
        {
            test.tell("showMissionComplete", {mission["id"].toString(), levelUp ? "and a new level" : ""});
        }
        void call(const QString& operation) override { test.tell(operation, {}); }
        ClientTest& test;
    };
    // For tests of battles between players.
    struct Server : legacy::PartyServer {
        // The constructor doesn't install it; a test has to do that itself.
        explicit Server(ClientTest& test) : test(test) {}
        Value call(const QString& operation, const Value&) override
        {
            // Only the name of the operation is noted, not its values, and the answer is a missing
            // value.
            test.tell("server", {operation});
            return {};
        }
        ClientTest& test;
    };

    // Declared before the other members here, so it is made first and destroyed last among them.
    legacy::Context context;
    Gateway gateway;
    std::shared_ptr<Language> language = std::make_shared<Language>();
    std::vector<std::function<void()>> buttons;
};
