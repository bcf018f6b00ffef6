#include "platform/data/Integrity.h"
#include "server/ServerTest.h"

namespace {

class ServerClan : public ServerTest {
protected:
    QString logIn(int id)
    {
        return post("/clan/auth/login", Value::record({{"char_id", id}, {"session_key", sessionKey}}))["access_token"]
            .toString();
    }
    Value ask(const QString& path, const Value& body = Value::record()) { return post("/clan" + path, body, heron); }
    Value quickAttack(int clan, int code)
    {
        return ask("/battle/quick/" + QString::number(clan),
                   Value::record({{"code", QString("%1").arg(code, 24, 10, QChar(u'0'))}}));
    }
    void found() { ask("/create", Value::record({{"name", "Slow Herons"}})); }
    int stamina() { return ask("/player/stamina")["char"]["stamina"].toInt(); }

    const QString heron = logIn(LocalServer::readyId);
};

TEST_F(ServerClan, RightsAreTheServersToCheck)
{
    found();
    const int stint = server.characterId("Stint");
    const QString member = logIn(stint), master = "/member/1";
    post("/clan/player/request/" + ask("/player/clan")["clan"]["id"].toString(), {}, member);
    ask(QString("/request/%1/accept").arg(stint));
    const auto status = [&](const QString& path) { return post("/clan" + path, {}, member)["statusCode"].toInt(); };

    for (const QString& path :
         QStringList{"/invite-character/3", master + "/kick", "/member/2/promote-elder", "/announcement/save",
                     "/announcement/publish", "/upgrade-building/clan_ramen", "/member/increase-max-members",
                     master + "/onigiri/gift/100", "/rename"})
        EXPECT_EQ(status(path), 406) << path.toStdString();

    ask(QString("/member/%1/promote-elder").arg(stint));
    EXPECT_EQ(status("/announcement/save"), 0);
    for (const QString& path : QStringList{master + "/kick", "/swap-master", "/rename"})
        EXPECT_EQ(status(path), 406) << path.toStdString();

    ask("/swap-master");
    post("/clan/player/quit", {}, member);
    const Value clan = ask("/player/clan")["clan"];
    EXPECT_EQ((Value{clan["master_name"], clan["elder_id"]}), (Value{"Heron", nullptr}));
}

TEST_F(ServerClan, NonsenseIsRefusedAndCostsNothing)
{
    found();
    const Value before = ask("/player/clan"), tokens = server.account()["tokens"];
    const QString stranger = "/member/" + QString::number(server.characterId("Nib"));
    for (const QString& path : QStringList{
             "/player/donate/-5/golds", "/player/donate/99999999999/tokens", "/player/donate/2000000000/tokens",
             "/member/1/onigiri/gift/-100", "/member/1/onigiri/gift/2147483600", "/member/1/onigiri/gift/1",
             stranger + "/onigiri/gift/100", stranger + "/kick", stranger + "/promote-elder", "/member/1/kick",
             "/request/2/accept", "/invite-character/0", "/upgrade-building/clan_", "/battle/manual/start/-1",
             "/battle/manual/start/" + before["clan"]["id"].toString(), "/battle/manual/finish", "/battle/quick/1"})
        EXPECT_THAT(ask(path)["statusCode"].toInt(), testing::AnyOf(400, 402, 404, 406, 422)) << path.toStdString();
    EXPECT_EQ((Value{ask("/player/clan"), server.account()["tokens"]}), (Value{before, tokens}));
}

TEST_F(ServerClan, AttacksCostStaminaThatReturnsEachHalfHour)
{
    found();
    EXPECT_EQ(quickAttack(1, 0), quickAttack(1, 0));
    EXPECT_EQ(stamina(), 90);
    for (int code = 1; code < 10; ++code)
        quickAttack(1, code);
    EXPECT_EQ(quickAttack(1, 10)["errorMessage"], "Out of stamina!");
    server.setTime(server.time().addSecs(3599));
    EXPECT_EQ(stamina(), 30);
}

TEST_F(ServerClan, TheBoosterDoublesPrestigeForADay)
{
    found();
    const int plain = quickAttack(9, 0)["prestige"].toInt();
    EXPECT_EQ(ask("/player/boost-prestige")["prestige_boost"], 86400);
    EXPECT_EQ(ask("/player/boost-prestige")["statusCode"], 406);
    EXPECT_EQ(quickAttack(9, 1)["prestige"], 2 * plain);
    server.setTime(server.time().addDays(1));
    EXPECT_EQ(quickAttack(9, 2)["prestige"], plain);
}

TEST_F(ServerClan, ABattleTakesOnlyMembersAlongAndPaysOnce)
{
    ask("/player/request/1");
    const int barrow = server.characterId("Barrow"), nib = server.characterId("Nib");
    const auto start = [&](const Value& recruits) {
        return ask("/battle/manual/start/9", Value::record({{"recruits", recruits}}));
    };
    for (const Value& recruits : {Value::list({nib}), Value::list({1}), Value::list({barrow, barrow})})
        EXPECT_TRUE(start(recruits).has("errorMessage")) << recruits.toString().toStdString();

    EXPECT_EQ(start(Value::list())["enemies"].size(), 2); // its reply was lost
    const Value battle = start(Value::list({barrow})), code = battle["battle_id"];
    EXPECT_EQ(battle["enemies"].size(), 2);
    EXPECT_EQ(stamina(), 90);

    Value finish = Value::record({{"id", 9},
                                  {"stats", "{}"},
                                  {"code", code},
                                  {"hash", battleDigest(1, code, "{}")},
                                  {"turns", 3},
                                  {"dmg", 500},
                                  {"tsig", integrityValue({9, code, 3, 500})}});
    EXPECT_EQ(ask("/battle/manual/finish", finish.copy().set("dmg", 9000))["statusCode"], 400);
    const Value result = ask("/battle/manual/finish", finish);
    ask("/battle/manual/finish", finish);
    EXPECT_GT(result["gain"].toInt(), 0);
    EXPECT_EQ(ask("/player/clan")["clan"]["reputation"], result["reputation"]);
}

TEST_F(ServerClan, AVillagerWinsForTheClanFromTheDayOfJoining)
{
    found();
    ask("/invite-character/" + QString::number(server.characterId("Blot")));
    EXPECT_EQ(ask("/player/clan")["clan"]["reputation"], 0);
    server.setTime(server.time().addDays(2));
    EXPECT_GT(ask("/player/clan")["clan"]["reputation"].toInt(), 0);
}

TEST_F(ServerClan, ASeasonIsSettledOnceHoweverLateSomebodyLooks)
{
    found();
    quickAttack(1, 0);
    const Value id = ask("/player/clan")["clan"]["id"];
    Value war = server.shared("clan/" + id.toString())["war"];
    server.setShared("clan/" + id.toString(), Value::record({{"war", war.set("reputation", 1'000'000)}}));
    const auto letters = [this] { return play("MailService.getMails")["mails"].size(); };
    const int before = letters();
    play("DailyReward.claimAttendanceReward", {1}); // or it comes by post, too

    server.setTime(QDate(2027, 6, 2).startOfDay(utc));
    const Value winners = ask("/season-histories")["histories"];
    EXPECT_EQ(ask("/season-histories")["histories"], winners);
    EXPECT_EQ(letters(), before + 1);
    EXPECT_EQ(winners[0]["season"], 17);
    const auto ours = std::ranges::find(winners, Value(3), [](const Value& winner) { return winner["season"]; });
    ASSERT_NE(ours, winners.end());
    EXPECT_EQ((Value{(*ours)["clan_name"], (*ours)["season_ended_at"]}), (Value{"Slow Herons", "2026-03-31"}));
    EXPECT_EQ(ask("/player/clan")["clan"]["reputation"], 0);
}

} // namespace
