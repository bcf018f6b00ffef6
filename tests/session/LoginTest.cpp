/*
 * Checks logging in and registering through the forms, and above all where name and password are
 * kept between starts. The name goes into the saved options, the password into runtime.secrets
 * under an entry that the options name. The next start fills the form and feeds the quick login
 * from both. startAgain() plays that next start on the same server, so a test swaps or locks the
 * keychain, or changes the data folder, before calling it. LockedKeychain plays a keychain that is
 * there but refuses.
 */
#include "net/AmfManager.h"
#include "platform/io/Files.h"
#include "support/GameTest.h"

using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

namespace {

// While it is locked, it behaves as if there were none, and doesn't say that it has forgotten nothing.
class LockedKeychain : public SecretStore {
public:
    // The locked branch loads from memory merely to have done called the way a load calls it, and
    // answers false whatever was found. Nothing is stored.
    void save(const QString& key, const QString& secret, std::function<void(bool)> done) override
    {
        if (isLocked)
            return memory->load({}, [done](const auto&) { done(false); });
        memory->save(key, secret, done);
    }
    void load(const QString& key, std::function<void(std::optional<QString>)> done) override
    {
        memory->load(isLocked ? QString() : key, done);
    }
    // A locked keychain drops the request without a sign, so the secret stays in memory and has to
    // be forgotten again once the lock is off.
    void forget(const QString& key) override
    {
        if (!isLocked)
            memory->forget(key);
    }

    bool isLocked = true;
    const std::unique_ptr<SecretStore> memory = inMemory();
};

class LoggingIn : public GameTest {
protected:
    LoggingIn()
    {
        server.createAccount("reed", "six herons");
        startUp();
    }

    // runtime.secrets has to outlive restart(): tests put a keychain there beforehand and go on
    // using it after the start.
    void startAgain()
    {
        restart();
        startUp();
    }
    void logInAs(const QString& user, const QString& password)
    {
        type("ui_continue.txt_user", user);
        type("ui_continue.txt_pass", password);
        click("ui_continue.btn_login");
    }
    void openRegistration()
    {
        click("ui_continue.btn_back");
        click("ui_login.btn_register");
    }
    // Needs four texts in the order of the fields. They are set rather than typed, so empty ones
    // clear what an earlier case left.
    void fillRegistration(const QStringList& texts)
    {
        for (int index = 0; const QString field : {"txt_user", "txt_mail", "txt_pass", "txt_repeat"})
            at("ui_register." + field).setText(texts[index++]);
    }
    void pressEnter() { client().stage.keyPressed(Qt::Key_Return); }
    bool isMasked(const QString& field) { return at(field).textSettings().password; }
    bool isIn() { return screen("Panels.CharacterSelect") && !screen("LoginManager"); }
    QString savedOptions() { return *files::read(main().runtime.settings.dataFolder + "/saved/kestrova.json"); }
};

TEST_F(LoggingIn, AFirstLookTakesOneTap)
{
    click("ui_continue.btn_login");
    EXPECT_TRUE(isIn());
    EXPECT_EQ(Character.account_username, server.readyAccount().username);
    EXPECT_EQ(Character.account_id, "1");
    EXPECT_FALSE(Character.sessionkey.isEmpty());
}

TEST_F(LoggingIn, TheFilledInFormTakesEnter)
{
    pressEnter();
    settle();
    EXPECT_TRUE(isIn());
}

TEST_F(LoggingIn, AfterAWrongPasswordTheKeysGoOnInItsField)
{
    // One letter short. After the refusal the field must have the focus and the cursor at its end,
    // so that a single s makes it six herons.
    logInAs("reed", "six heron");
    wait(500);
    client().stage.keyPressed(Qt::Key_S, "s");
    pressEnter();
    settle();
    EXPECT_TRUE(isIn());
}

TEST_F(LoggingIn, ANewcomerRegistersAndLogsIn)
{
    openRegistration();
    fillRegistration({"reed", "newt@moor.example", "sixsix", "sixsix"});
    click("ui_register.btn_register");
    EXPECT_THAT(told(), ElementsAre("That user name is taken."));
    wait(3000);

    type("ui_register.txt_user", "newt");
    pressEnter();
    settle();
    EXPECT_THAT(told(), ElementsAre("Registered Successfully !"));
    click("ui_login.btn_login");
    // Nothing is typed here: the registration has to have left newt's name and password in the
    // form.
    click("ui_continue.btn_login");
    EXPECT_TRUE(isIn());
    EXPECT_EQ(Character.account_username, "newt");
}

TEST_F(LoggingIn, AnAccountWhoseReplyWasLostIsThePlayersOwn)
{
    const QString registration = "SystemLogin.registerUser";
    openRegistration();
    fillRegistration({"newt", "newt@moor.example", "sixsix", "sixsix"});
    // The account is made but the answer is lost, so the client has to find out by logging in with
    // the same name and password.
    server.loseReply(registration);
    click("ui_register.btn_register");
    EXPECT_THAT(told(), ElementsAre("Registered Successfully !"));
    wait(3000);

    click("ui_login.btn_register");
    type("ui_register.txt_user", "toad");
    server.loseReply(registration);
    // With the log-in broken as well, the question stays open until restoreAll(), and the five
    // seconds give the client time to ask again.
    server.breakConnection("SystemLogin.loginUser");
    click("ui_register.btn_register");
    server.restoreAll();
    wait(5000);
    EXPECT_THAT(told(), Contains(QString("Registered Successfully !")));

    // Somebody else's stays taken.
    wait(3000);
    click("ui_login.btn_register");
    type("ui_register.txt_user", "reed");
    // reed has another password than sixsix, so the log-in that checks fails and the account isn't
    // claimed; a second click then gets the plain refusal.
    server.loseReply(registration);
    click("ui_register.btn_register");
    server.restoreAll();
    wait(5000);
    click("ui_register.btn_register");
    EXPECT_THAT(told(), ElementsAre("That user name is taken."));
    EXPECT_FALSE(isIn());
}

TEST_F(LoggingIn, FormsWithGapsAreNotSent)
{
    logInAs("", "");
    logInAs("reed", "");
    EXPECT_THAT(told(), ElementsAre("Username can't be empty !", "Password can't be empty !"));

    openRegistration();
    // From the second on, each row mends what the row before was told of, which fixes the order of
    // the checks: length of the password, repeat, user, mail. five5 has five symbols, one too few.
    const std::pair<QStringList, QString> cases[]{
        {{"", "", "five5", ""}, "Password should contain at least 6 symbols !"},
        {{"", "", "sixsix", "sixsex"}, "Incorrect password !"},
        {{"", "", "sixsix", "sixsix"}, "Username can't be empty !"},
        {{"newt", "", "sixsix", "sixsix"}, "Mail can't be empty !"}};
    for (const auto& [texts, objection] : cases) {
        fillRegistration(texts);
        click("ui_register.btn_register");
        EXPECT_EQ(told().last(), objection);
    }
    EXPECT_THAT(server.calls("SystemLogin.loginUser"), IsEmpty());
    EXPECT_THAT(server.calls("SystemLogin.registerUser"), IsEmpty());
}

TEST_F(LoggingIn, ARefusalIsToldAndSavesNothing)
{
    const QString method = "SystemLogin.loginUser";
    // The inner lambda runs after record, a reference to a temporary, is gone, so it takes a copy.
    const auto reply = [&](const Value& record) { return [=, this] { answer(method, record); }; };
    const std::pair<std::function<void()>, QString> cases[]{
        {[] {}, "You've entered the wrong username or password!"},
        {[&] { server.breakConnection(method); }, AmfManager::connectionLost()["result"].toString()},
        {reply(Value::record({{"status", 505}})), "Game is under maintenance, please try again later"},
        {reply(Value::record({{"status", 429}, {"result", "Slowly."}})), "Slowly."},
        {reply(Value::record({{"status", 1}, {"__", "another key"}, {"sessionkey", "s"}})),
         "Incorrect Session. Please restart the game"}};
    for (const auto& [tamper, words] : cases) {
        tamper();
        logInAs("reed", "wrong");
        EXPECT_EQ(told().last(), words);
    }
    // The last case had status 1 and a sessionkey, so this also shows that a refused session isn't
    // taken over.
    EXPECT_EQ(Character.sessionkey, "");
    EXPECT_FALSE(main().runtime.options().has("login_username"));
}

TEST_F(LoggingIn, OtherFailuresEndOnTheBanOrErrorScreen)
{
    // Both screens have errorCode and btn_refresh, so one helper serves them. The refresh leads
    // back to the log-in, where the next case starts.
    const auto failAndReturn = [&] {
        click("ui_continue.btn_login");
        const QString status = text("errorCode");
        EXPECT_FALSE(canClick("ui_continue.btn_login"));
        click("btn_refresh");
        return status;
    };
    server.setAccount(Value::record({{"ban", Value::record({{"ban_type", 1}, {"punishment", 3}})}}));
    EXPECT_EQ(failAndReturn(), "Ban Status: 3 days left.");

    const std::pair<int, QString> cases[]{
        {-1, "Bad modders detected - 1.1.10"}, {0, "Error Code: 110"}, {3, "Error Code: 110"}};
    // The error is 110 in all three, yet -1 has a line of its own and the other two show the code.
    for (const auto& [status, line] : cases) {
        answer("SystemLogin.loginUser", Value::record({{"status", status}, {"error", 110}}));
        EXPECT_EQ(failAndReturn(), line);
    }

    server.refuse("SystemLogin.loginUser", "The disk is full.", 507);
    click("ui_continue.btn_login");
    EXPECT_THAT(told(), ElementsAre("The disk is full."));
}

TEST_F(LoggingIn, EnterSendsOnceWhileTheServerThinks)
{
    server.silent("SystemLogin.loginUser");
    click("ui_continue.txt_pass");
    pressEnter();
    pressEnter();
    settle();
    EXPECT_EQ(server.calls("SystemLogin.loginUser").size(), 1);
}

TEST_F(LoggingIn, KeysStopAtWhatCoversTheFormButNotAtAToast)
{
    // A loading overlay, a notice and the error screen each have to keep keys from the form. The
    // toast in the loop must not: d still makes ree into reed, while the s after the cover is lost
    // and Enter sends nothing.
    const std::function<void()> covers[]{[&] { main().loading(true); }, [&] { main().getNotice("Later."); },
                                         [&] { main().getError("110"); }};
    for (const auto& cover : covers) {
        type("ui_continue.txt_user", "ree");
        main().showMessage("Go on.");
        wait(500);
        client().stage.keyPressed(Qt::Key_D, "d");
        cover();
        client().stage.keyPressed(Qt::Key_S, "s");
        pressEnter();
        EXPECT_EQ(text("ui_continue.txt_user"), "reed");
        main().logout();
        settle();
    }
    EXPECT_THAT(server.calls("SystemLogin.loginUser"), IsEmpty());
}

TEST_F(LoggingIn, TheQuickLoginSendsWhatIsSavedWhateverTheFormHolds)
{
    logInAs("reed", "six herons");
    EXPECT_THAT(savedOptions().toStdString(), testing::AllOf(HasSubstr("reed"), testing::Not(HasSubstr("herons"))));

    startAgain();
    click("ui_login.btn_login");
    EXPECT_EQ(text("ui_continue.txt_pass"), "six herons");
    // Emptying the form must leave the saved login alone, since the quick login reads that.
    click("ui_continue.btn_empty");
    EXPECT_EQ(text("ui_continue.txt_user") + text("ui_continue.txt_pass"), "");
    click("ui_continue.btn_back");
    click("ui_login.btn_quicklogin");
    EXPECT_TRUE(isIn());
    EXPECT_EQ(Character.account_username, "reed");
}

TEST_F(LoggingIn, AForgottenLoginIsGoneEverywhere)
{
    logInAs("reed", "six herons");
    startAgain();
    click("ui_login.btn_clearSaved");
    click("btn_confirm");
    click("ui_login.btn_quicklogin");
    EXPECT_THAT(told(), ElementsAre("You don't have saved account"));
    EXPECT_EQ(text("ui_continue.txt_user") + text("ui_continue.txt_pass"), "");
    EXPECT_FALSE(savedOptions().contains("reed"));
    wait(3000); // for the toast to go

    // Not even the name brings the password back.
    main().runtime.options().set("login_username", "reed");
    open("Managers.LoginManager");
    click("ui_continue.btn_back");
    click("ui_login.btn_quicklogin");
    EXPECT_THAT(told(), ElementsAre("You don't have saved account"));
}

TEST_F(LoggingIn, APasswordAmongTheOptionsMovesToTheKeychain)
{
    // Here the password lies in the options as plain text. The first start has to move it, and the
    // second has just the keychain to take it from.
    main().runtime.options().set("login_username", "reed").set("login_password", "six herons");
    main().runtime.saveOptions();
    startAgain();
    EXPECT_FALSE(savedOptions().contains("herons"));
    startAgain();
    click("ui_login.btn_quicklogin");
    EXPECT_TRUE(isIn());
}

TEST_F(LoggingIn, TwoPlayersOfOneMachineKeepTheirOwnPasswords)
{
    server.createAccount("newt", "wet stones");
    const QTemporaryDir newts;
    const QString reeds = dataFolder;
    // The two folders stand for two players, while the keychain stays the same for both. The
    // folder is set first because the start reads its options from there.
    const auto quickLogInFrom = [&](const QString& folder) {
        dataFolder = folder;
        startAgain();
        click("ui_login.btn_quicklogin");
    };
    // An earlier build had one place for both, and Reed came last.
    main().runtime.secrets->save("login_password", "six herons", {});
    for (const auto& [folder, user] : {std::pair(reeds, "reed"), std::pair(newts.path(), "newt")})
        files::write(folder + "/saved/kestrova.json", QString("{\"login_username\": \"%1\"}").arg(user).toUtf8());

    // The shared entry holds reed's password, so newt is refused with it. That failure must not
    // remove the entry, as reed needs it in the first round below.
    quickLogInFrom(newts.path());
    EXPECT_THAT(told(), ElementsAre("You've entered the wrong username or password!"));
    click("ui_login.btn_login");
    logInAs("newt", "wet stones");
    for (const QString& folder : {reeds, newts.path(), reeds}) {
        quickLogInFrom(folder);
        EXPECT_TRUE(isIn());
        EXPECT_EQ(Character.account_username, folder == reeds ? "reed" : "newt");
    }

    // Filled beforehand, so that a callback that isn't called can't pass for an entry that is
    // gone.
    std::optional<QString> left = "not asked yet";
    main().runtime.secrets->load("login_password", [&](const auto& found) { left = found; });
    settle();
    EXPECT_EQ(left, std::nullopt);
}

TEST_F(LoggingIn, ALockedKeychainLeavesTheName)
{
    logInAs("reed", "six herons");
    main().runtime.secrets = std::make_unique<LockedKeychain>();
    startAgain();
    EXPECT_EQ(text("ui_continue.txt_user") + text("ui_continue.txt_pass"), "reed");
    EXPECT_EQ(client().stage.focus(), at("ui_continue.txt_pass"));
}

TEST_F(LoggingIn, WhatALockedKeychainKeptIsForgottenOnceItOpens)
{
    server.createAccount("newt", "wet stones");
    auto* keychain = new LockedKeychain;
    main().runtime.secrets.reset(keychain);
    // Reads memory directly, past the lock, under the entry that the options name at that moment.
    const auto kept = [&] {
        std::optional<QString> password;
        keychain->memory->load(main().runtime.options()["login_entry"].toString(),
                               [&](const auto& found) { password = found; });
        settle();
        return password.value_or("nothing");
    };
    // In the first round nobody logs in before a start finds the keychain open, and reed's
    // password must go. In the second newt has logged in by then, and the overdue forgetting must
    // spare the new password.
    for (const bool anotherLogsIn : {false, true}) {
        keychain->isLocked = false;
        startAgain();
        logInAs("reed", "six herons");
        startAgain();
        keychain->isLocked = true;
        // The second clearing comes when the login is already cleared, and must not lose track of
        // the entry still to be forgotten.
        for (int time = 0; time < 2; ++time) {
            click("ui_login.btn_clearSaved");
            click("btn_confirm");
        }
        startAgain();
        EXPECT_EQ(kept(), "six herons");
        keychain->isLocked = false;
        if (anotherLogsIn)
            logInAs("newt", "wet stones");
        startAgain();
        EXPECT_EQ(kept(), anotherLogsIn ? "wet stones" : "nothing");
    }
    click("ui_login.btn_quicklogin");
    EXPECT_EQ(Character.account_username, "newt");
    EXPECT_TRUE(isIn());
}

TEST_F(LoggingIn, WithoutAKeychainOnlyTheNameIsKeptAndOnlyARealAccountHearsOfIt)
{
    main().runtime.secrets = std::make_unique<LockedKeychain>();
    click("ui_continue.btn_login");
    EXPECT_THAT(told(), IsEmpty());

    main().logout();
    logInAs("reed", "six herons");
    EXPECT_TRUE(isIn());
    EXPECT_THAT(told().join('\n').toStdString(), HasSubstr("wasn't saved"));
    const Value options = main().runtime.options();
    // Yet the name comes back below even after a restart, so it has to be kept under something
    // else than login_username.
    EXPECT_FALSE(options.has("login_username") || options.has("login_password"));

    for (const bool restarts : {false, true}) {
        // A log-out leaves the password with the running game; a restart loses it, as nothing
        // saved it.
        restarts ? startAgain() : main().logout();
        wait(100);
        EXPECT_EQ(text("ui_continue.txt_user"), "reed");
        EXPECT_EQ(text("ui_continue.txt_pass"), restarts ? "" : "six herons");
        EXPECT_EQ(client().stage.focus(), at("ui_continue.txt_pass"));
    }
}

TEST_F(LoggingIn, EachEyeShowsItsOwnPasswordUntilTheFormIsLeft)
{
    click("ui_continue.btn_show");
    EXPECT_FALSE(isMasked("ui_continue.txt_pass"));
    // Leaves the form by btn_back, which has to mask the field again.
    openRegistration();
    EXPECT_TRUE(isMasked("ui_continue.txt_pass"));

    click("ui_register.btn_show1");
    click("ui_register.btn_show2");
    click("ui_register.btn_hide1");
    EXPECT_TRUE(isMasked("ui_register.txt_pass"));
    EXPECT_FALSE(isMasked("ui_register.txt_repeat"));
}

TEST_F(LoggingIn, LinksOpenTheServersPages)
{
    click("ui_continue.txt_forgot");
    openRegistration();
    click("ui_register.txt_tnc");
    click("ui_register.txt_policy");
    click("ui_register.txt_help");
    const auto page = [&](const QString& name) { return QUrl(server.url() + "/go/" + name); };
    EXPECT_THAT(browsed, ElementsAre(page("forgot-password"), page("terms"), page("privacy"), page("discord")));
}

} // namespace
