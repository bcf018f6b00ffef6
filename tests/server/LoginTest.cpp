#include "platform/data/Integrity.h"
#include "server/Passwords.h"
#include "server/ServerTest.h"
#include "support/Waiting.h"

namespace {

Value loginArguments(const Value& version, const QString& username, const QString& password, const QString& device)
{
    const QByteArray vector = version["_"].toBytes() + QByteArray(6, 6);
    const QString cipher = bytes::toBase64(*bytes::encrypt(password.toUtf8(), version["__"].toBytes(), vector));
    Value arguments = Value::list();
    const Value seal;
    for (const Value& argument : Value({username, cipher, version["_"], seal, seal, version["__"], seal, seal,
                                        password.size(), seal, device, seal}))
        arguments.push(argument.orElse(integrityValue(arguments)));
    return arguments;
}

class ServerLogin : public ServerTest {
protected:
    Value loginArguments(const QString& username, const QString& password, const QString& device = "device")
    {
        return ::loginArguments(call("SystemLogin.checkVersion", {"1.1.10"}), username, password, device);
    }

    Value logIn(const QString& username, const QString& password, const QString& device = "device")
    {
        return call("SystemLogin.loginUser", loginArguments(username, password, device));
    }

    Value create(const Value& account, const QString& key, const QString& name, int element = 3)
    {
        const Value form = {account, bytes::sha256(key.toUtf8()), name, 1, element, "255|0", 7};
        return call("CharacterService.characterRegister", Value::list().push(form));
    }
};

} // namespace

TEST_F(ServerLogin, ANewcomerRegistersPlaysAndDeletes)
{
    ASSERT_EQ(call("SystemLogin.registerUser", {"wren", "wren@example.org", "größer", ""})["status"], 1);
    const Value login = logIn("Wren", "größer");
    const QString key = login["sessionkey"].toString();
    EXPECT_EQ(login["__"].toBytes().size(), 16);
    EXPECT_EQ(login["clan_season"], 3);
    EXPECT_EQ(call("SystemLogin.getAllCharacters", {login["uid"], key})["status"], 2);

    ASSERT_EQ(create(login["uid"], key, "Little Wren")["status"], 1);
    server.setAccount(Value::record({{"premium", false}}), login["uid"].toInt());
    EXPECT_EQ(create(login["uid"], key, "Second")["result"], "A free account has one character.");
    const Value slot = call("SystemLogin.getAllCharacters", {login["uid"], key})["account_data"][0];
    EXPECT_EQ(slot["character_name"], "Little Wren");
    EXPECT_EQ(slot["character_element_1"], 3);

    const Value record = call("SystemLogin.getCharacterData", {slot["char_id"], key});
    EXPECT_EQ(record["character_sets"]["clothing"], "set_01_1");
    EXPECT_EQ(record["character_sets"]["hair_color"], "255|0");
    EXPECT_EQ(record["character_inventory"]["char_sets"], "set_01_1:1");
    EXPECT_EQ(record["character_inventory"]["char_hairs"], "hair_07_1");
    EXPECT_TRUE(record["character_sets"]["skills"].toString().startsWith("skill_03"));
    EXPECT_EQ(record["character_points"]["atrrib_free"], 1);
    EXPECT_EQ(record["recruiters"], Value::list());

    const auto [otherName, otherPassword] = server.readyAccount();
    EXPECT_EQ(call("CharacterService.deleteCharacter", {slot["char_id"], key, "wren", "guessed"})["status"], 2);
    EXPECT_EQ(call("CharacterService.deleteCharacter", {slot["char_id"], key, otherName, otherPassword})["status"], 2);
    EXPECT_EQ(call("CharacterService.deleteCharacter", {slot["char_id"], key, "wren", "größer"})["status"], 1);
    EXPECT_TRUE(server.character(slot["char_id"].toInt()).isMissing());
}

TEST_F(ServerLogin, OnlyTheRightPasswordOfAnUnbannedAccountLogsIn)
{
    const auto [username, password] = server.readyAccount();
    EXPECT_EQ(logIn(username, password)["uid"], LocalServer::readyId);
    EXPECT_EQ(logIn(username, password + "x")["status"], 2);
    EXPECT_EQ(logIn("' OR 1=1 --", password)["status"], 2);
    EXPECT_EQ(call("SystemLogin.loginUser", loginArguments(username, password).setAt(10, "other"))["status"], 400);
    EXPECT_EQ(call("SystemLogin.checkVersion", {"1.1.9"})["status"], 2);

    const Value ban = Value::record({{"ban_type", "2"}});
    server.setAccount(Value::record({{"ban", ban}}));
    EXPECT_EQ(logIn(username, password), Value::record({{"status", 0}, {"ban_info", ban}}));
}

TEST_F(ServerLogin, GuessesWaitLongerAndLongerButNotTheOwner)
{
    const auto [username, password] = server.readyAccount();
    const QDateTime begin = server.time();
    ASSERT_EQ(logIn(username, password)["status"], 1);
    for (const QString& name : {username, QString("nobody")}) {
        server.setTime(begin);
        for (int guess = 0; guess < 5; ++guess)
            EXPECT_EQ(logIn(name, "guess", "elsewhere")["status"], 2);
        for (const int wait : {2, 4, 8, 16, 30, 30}) {
            const Value refusal = logIn(name.toUpper(), password, "elsewhere");
            EXPECT_EQ(refusal["status"], 429);
            EXPECT_EQ(refusal["result"],
                      QString("Too many wrong passwords. Please try again in %1 seconds.").arg(wait));
            server.setTime(server.time().addSecs(wait));
            EXPECT_EQ(logIn(name, "guess", "elsewhere")["status"], 2);
        }
    }
    EXPECT_EQ(logIn(username, password)["status"], 1);
    server.setTime(server.time().addSecs(30));
    EXPECT_EQ(logIn(username, password, "elsewhere")["status"], 1);
    EXPECT_EQ(logIn(username, "slip", "elsewhere")["status"], 2);
    EXPECT_EQ(logIn(username, password, "elsewhere")["status"], 1);
}

TEST(ServerPasswords, AreCheckedWhileOthersAreServed)
{
    constexpr int guessers = 8;
    LocalServer server({.contentFolder = inContent("server"), .passwordRounds = 200'000});
    const QString key = server.openSession(LocalServer::readyId);
    int answered = 0;
    for (int guesser = 0; guesser < guessers; ++guesser)
        sendHttp(remoteCall(server.url(), "CharacterService.deleteCharacter",
                            {1, key, "nobody" + QString::number(guesser), "a guess"}),
                 [&](const HttpResponse& response) { answered += remoteReply(response)["status"] == 2; });
    for (int call = 0; call < 3; ++call)
        EXPECT_EQ(remoteReply(fetch(remoteCall(server.url(), "EventsService.get", nullptr)))["status"], 1);
    EXPECT_LT(answered, guessers);
    EXPECT_TRUE(handleEventsUntil([&] { return answered == guessers; }));
}

TEST(ServerPasswords, WhoGuessesKeepsNoOwnerOutOnADeviceThatIsKnown)
{
    LocalServer server({.contentFolder = inContent("server")});
    const auto ask = [&](const QString& method, const Value& arguments) {
        return remoteReply(fetch(remoteCall(server.url(), method, arguments)));
    };
    const auto [username, password] = server.readyAccount();
    const Value login = loginArguments(ask("SystemLogin.checkVersion", {"1.1.10"}), username, password, "known");
    ASSERT_EQ(ask("SystemLogin.loginUser", login)["status"], 1);

    const QString key = server.openSession(LocalServer::readyId);
    int refused = 0;
    for (int guesser = 0; guesser < 80; ++guesser)
        sendHttp(remoteCall(server.url(), "CharacterService.deleteCharacter",
                            {1, key, "nobody" + QString::number(guesser), "a guess"}),
                 [&](const HttpResponse& response) { refused += remoteReply(response)["status"] == 429; });
    ASSERT_TRUE(handleEventsUntil([&] { return refused > 0; }));
    EXPECT_EQ(ask("SystemLogin.loginUser", login)["status"], 1);
    cancelAllHttp();
}

TEST(ServerPasswords, NobodyTakesTheOwnersPlacesFromADeviceOfTheirOwn)
{
    server::Passwords passwords(1);
    const auto isLetIn = [&](const QByteArray& account, bool isFromKnownDevice) {
        return passwords.provide({"a guess", 1, account, isFromKnownDevice}, [] {});
    };
    while (isLetIn("nobody", false)) {
    }
    EXPECT_TRUE(isLetIn("guesser", true));
    EXPECT_FALSE(isLetIn("guesser", true));
    EXPECT_TRUE(isLetIn("owner", true));
}

TEST(ServerPasswords, OwnersWhoLogInWithoutAnEndLeaveRoomForANewcomer)
{
    constexpr int rounds = 20'000;
    server::Passwords passwords(rounds);
    const std::function<void(QByteArray)> logIn = [&](const QByteArray& account) {
        passwords.provide({"right", rounds, account, true}, [&, account] { logIn(account); });
    };
    for (const char* account : {"1", "2", "3", "4", "5", "6", "7", "8"})
        logIn(account);
    bool isServed = false;
    passwords.provide({"right", rounds, "newcomer"}, [&] { isServed = true; });
    EXPECT_TRUE(handleEventsUntil([&] { return isServed; }));
}

TEST_F(ServerLogin, BadFormsAreRefused)
{
    for (const Value& form : Value({{server.readyAccount().username.toUpper(), "a@b", "secret"},
                                    {"<b>", "a@b", "secret"},
                                    {"wren", "nowhere", "secret"},
                                    {"wren", "a@b", "short"}}))
        EXPECT_EQ(call("SystemLogin.registerUser", form)["status"], 2) << json::write(form).toStdString();
    server.keepOnlyFirstReadyCharacter();
    for (const QString& name : QStringList{server.character()["name"].toString().toUpper(), "x", "<img src=x>"})
        EXPECT_EQ(create(1, sessionKey, name)["status"], 2) << name.toStdString();
    EXPECT_EQ(create(1, sessionKey, "Sixth Element", 6)["status"], 2);
    for (int count = 2; count <= 7; ++count)
        EXPECT_EQ(create(1, sessionKey, "Twin " + QString::number(count))["status"], count <= 6 ? 1 : 2);
}

TEST_F(ServerLogin, ASessionOpensOnlyItsOwnAccount)
{
    const int account = server.createAccount("wren", "secret");
    const int character = server.createCharacter(account, "Wren");
    for (const Value& reply :
         {call("SystemLogin.getCharacterData", {character, sessionKey}),
          call("SystemLogin.getCharacterData", {1, "guessed"}), call("SystemLogin.getCharacterData", nullptr),
          call("SystemLogin.getAllCharacters", {account, sessionKey}), create(account, sessionKey, "Cuckoo")})
        EXPECT_EQ(reply["error"], "666");

    const Value seen = play("CharacterService.getInfo", {QString::number(character)});
    EXPECT_EQ(seen["character_data"]["character_name"], "Wren");
    EXPECT_FALSE(seen["character_inventory"].has("char_weapons"));
    EXPECT_EQ(call("ShadowWar.executeService", {"getEnemyInfo", {1, sessionKey, character}}), seen);
    EXPECT_EQ(play("CharacterService.getInfo", {99})["status"], 2);
    EXPECT_EQ(call("CharacterService.toggleEmblem", {character, server.openSession(account)})["status"], 2);
}

TEST_F(ServerLogin, ClanAndCrewKnowThePlayerByToken)
{
    EXPECT_EQ(post("/clan/season"), Value::record({{"season", 3}, {"timestamp", 22 * 86400}}));
    EXPECT_EQ(post("/crew/season")["phase"], 2);
    for (const QString kind : {"clan", "crew"}) {
        const QString login = "/" + kind + "/auth/login", own = "/" + kind + "/player/" + kind;
        EXPECT_EQ(post(login, Value::record({{"char_id", 1}, {"session_key", "guessed"}}))["statusCode"], 401);
        const QString token =
            post(login, Value::record({{"char_id", 1}, {"session_key", sessionKey}}))["access_token"].toString();
        EXPECT_EQ(post(own, {}, sessionKey)["code"], 401);
        EXPECT_EQ(post(own, {}, token)["code"], 404);
        post("/" + kind + "/create", Value::record({{"name", "Reeds"}}), token);
        EXPECT_EQ(post(own, {}, token)[kind]["name"], "Reeds");
    }
    EXPECT_EQ(play("SystemLogin.getCharacterData")["clan"]["name"], "Reeds");
}
