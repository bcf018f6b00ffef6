/*
 * Plays the arena of the local server through its one service and checks trophies, energy, offered
 * enemies, seasons, prizes and presets. A battle goes from the offer to startBattle, which gives a
 * code, then to getEnemyInfo, with which it begins to count, and to finishBattle with that code.
 * The standings lie in the shared record "arena", with an entry for each character id; tests read
 * it, change it and write it back. A season is a calendar month, so moving the server's clock
 * closes it.
 */
#include "platform/data/Integrity.h"
#include "server/ServerTest.h"

namespace arenaServiceTest {
namespace {

using testing::Contains, testing::Not;

class ArenaService : public ServerTest {
protected:
    static constexpr int heron = LocalServer::readyId;

    // Puts the character's id and the session key before the other arguments, as the service
    // expects them. Another id makes the call on behalf of that character.
    Value act(const char* action, std::initializer_list<Value> rest = {}, int who = heron)
    {
        Value arguments = {who, sessionKey};
        for (const Value& argument : rest)
            arguments.push(argument);
        return call("ShadowWar.executeService", {action, arguments});
    }

    QStringList offered(int who = heron)
    {
        QStringList ids;
        for (const Value& enemy : act("getEnemies", {}, who)["enemies"])
            ids << enemy["id"].toString();
        return ids;
    }

    // Asking for the own record is the step with which the battle begins to count. With
    // startBattle alone, no trophies or energy are taken.
    Value start(const Value& enemy)
    {
        const Value code = act("startBattle", {enemy})["id"];
        act("getEnemyInfo", {heron});
        return code;
    }

    // The digest is made from the same id, code and "{}" that are sent, so a change to one must be
    // made in both places.
    Value finish(const Value& code) { return act("finishBattle", {code, 900, "{}", battleDigest(heron, code, "{}")}); }
    Value win() { return finish(start(offered().first())); }

    // Gives -1 for whoever isn't on the board.
    int trophiesOf(const Value& id)
    {
        for (const Value& row : act("globalLeaderboard")["players"])
            if (row["id"].toInt() == id.toInt())
                return row["trophy"].toInt();
        return -1;
    }

    // Trophies, energy, attacks, and how many of them were won.
    QString standing()
    {
        // The first of the seasonal records is the running season. A list becomes text with
        // commas, for example "85,90,1,0".
        const Value status = act("getStatus"), stats = act("getProfile")["seasonal"][0]["stats"];
        return Value({status["trophy"], status["energy"], stats["attacks"], stats["attack_win"]}).toString();
    }

    // The status is asked for first, so that the character has an entry in the book by the time it
    // is changed.
    void setTrophies(int trophies)
    {
        act("getStatus");
        const Value book = server.shared("arena");
        book["entries"][heron].set("gained", trophies);
        server.setShared("arena", book);
    }

    // Starts from the second preset as the server gives it and replaces just the named fields, so
    // a refusal can be traced to them. The service takes the fields by position, and of the pet
    // only its id.
    Value save(const Value& changes)
    {
        Value preset = act("getPresets")["presets"][1];
        for (const auto& [key, value] : changes.fields())
            preset.set(key, value);
        return act("savePreset", {preset["id"], preset["name"], preset["weapon"], preset["clothing"], preset["hair"],
                                  preset["back_item"], preset["accessory"], preset["hair_color"], preset["skills"],
                                  preset["pet"]["pet_id"].toInt()});
    }
};

TEST_F(ArenaService, AStartIsALossUntilItsFinishMakesItAWin)
{
    // A start costs 10 trophies and 10 energy in advance: 95 becomes 85 and 100 becomes 90. The
    // enemy loses nothing yet.
    setTrophies(95);
    const QString enemy = offered().first();
    const int theirs = trophiesOf(enemy);
    start(enemy);
    EXPECT_EQ(standing(), "85,90,1,0");
    EXPECT_EQ(trophiesOf(enemy), theirs);

    // The second start takes another 10 trophies, and the win gives them back on top of the prize.
    // That is why the total is 85 + won and not 75 + won.
    const Value code = start(enemy), reply = finish(code);
    // A win brings 25 and one more for every 40 trophies that the enemy is ahead, up to 10. An
    // enemy with 285 gives 25 + 200 / 40 = 30.
    const int won = 25 + std::min(10, (theirs - 85) / 40);
    EXPECT_EQ(Value({reply["win_trophy"], reply["trophy"], reply["rank"]}), Value({won, 85 + won, 1}));
    EXPECT_GT(reply["result"][1].toInt(), 0);
    // The same finish sent again gets the same reply and pays nothing more, as the standing below
    // confirms.
    EXPECT_EQ(finish(code), reply);
    EXPECT_EQ(standing(), QString("%1,80,2,1").arg(85 + won));
    EXPECT_EQ(trophiesOf(enemy), theirs - 8);

    EXPECT_EQ(act("startBattle", {enemy})["status"], 2) << "the beaten have left";
    // The place of the beaten enemy is filled again, so there are still five on offer.
    EXPECT_THAT(offered(), testing::AllOf(testing::SizeIs(5), Not(Contains(enemy))));
}

TEST_F(ArenaService, ABattleThatNeverBeganCostsNothing)
{
    setTrophies(50);
    // This start isn't followed by getEnemyInfo, so the battle hasn't begun; the refill finds the
    // energy still full.
    act("startBattle", {offered().first()});
    EXPECT_EQ(act("refillEnergy")["result"], "Your energy is full.");
    EXPECT_EQ(standing(), "50,100,0,0") << "its reply was lost";
    // This battle had begun, and cancelling it gives back the trophies, the energy and the counted
    // attack.
    play("BattleSystem.cancelBattle", {start(offered().first())});
    EXPECT_EQ(standing(), "50,100,0,0") << "a fighter couldn't be loaded";
    // Asked again, because a refund made twice would show here.
    EXPECT_EQ(standing(), "50,100,0,0");
}

TEST_F(ArenaService, OnlyThoseOnOfferCanBeAttackedAndEnergyRunsOut)
{
    const QStringList first = offered();
    // Asking again doesn't draw new enemies; that takes a refresh.
    EXPECT_EQ(offered(), first);
    // Oneself, somebody who isn't on offer, an unknown id and null are all turned away.
    for (const Value& stranger : {Value(heron), Value(server.characterId("Nib")), Value(9999), Value()})
        EXPECT_EQ(act("startBattle", {stranger})["status"], 2);
    EXPECT_EQ(act("refillEnergy")["result"], "Your energy is full.");
    // Ten battles at 10 energy use up the full 100, so the eleventh is refused and isn't counted
    // as an attack.
    for (int battle = 0; battle < 10; ++battle)
        start(first[0]);
    EXPECT_EQ(act("startBattle", {first[0]})["result"], "A battle takes 10 energy.");
    server.setTime(server.time().addSecs(3600));
    // One hour gives back 20 energy. Ten losses leave the trophies at 0, not below it.
    EXPECT_EQ(standing(), "0,20,10,0");

    // Of 100 tokens, the refill and one refresh together take 90. The second refresh can't be paid
    // from the remaining 10 and leaves the offer as it was.
    server.setAccount(Value::record({{"tokens", 100}}));
    EXPECT_EQ(act("refillEnergy")["energy"], 100);
    EXPECT_EQ(act("refreshEnemies")["status"], 1);
    const QStringList second = offered();
    for (const QString& id : first)
        EXPECT_THAT(second, Not(Contains(id)));
    EXPECT_EQ(act("refreshEnemies")["status"], 2);
    EXPECT_EQ(offered(), second);
    EXPECT_EQ(server.account()["tokens"], 10);
}

TEST_F(ArenaService, ANewMonthPaysThoseWhoFoughtOnceAndBeginsAgain)
{
    const int idler = server.characterId("Stint");
    // Stint enters the season but doesn't fight, which is why no letter comes for him later.
    act("getStatus", {}, idler);
    // The profile is announced with the first status of a season and not again until the next one.
    EXPECT_EQ(act("getStatus")["show_profile"], true);
    EXPECT_EQ(act("getStatus")["show_profile"], false);
    win();
    setTrophies(50'000);
    // This battle is left open over the end of the month. It stands as a loss beside the one win,
    // which makes the rate of 50 checked below.
    const Value unfinished = start(offered().first());
    // Other mail may lie in the box, so letters are picked by how their title begins.
    const auto letters = [this](int who) {
        Value ofTheArena = Value::list();
        for (const Value& mail : call("MailService.getMails", {who, sessionKey})["mails"])
            if (mail["mail_title"].toString().startsWith("Shadow War"))
                ofTheArena.push(mail);
        return ofTheArena;
    };
    ASSERT_EQ(letters(heron).size(), 0);

    // The first of April closes season 3. The letter is there as soon as somebody asks.
    server.setTime(QDate(2026, 4, 1).startOfDay(utc));
    EXPECT_EQ(letters(heron).size(), 1);
    EXPECT_EQ(act("getSeason", {}, idler)["season"]["num"], 4);
    const Value reply = finish(unfinished);
    EXPECT_EQ(Value({reply["trophy"], reply["win_trophy"]}), Value({0, 0})) << "its season was closed with the loss";
    EXPECT_EQ(act("getStatus")["show_profile"], true);
    EXPECT_EQ(letters(idler).size(), 0);
    // Several calls have come since the new month began, and the prizes have still been sent once.
    EXPECT_EQ(letters(heron).size(), 1);

    // The prizes are taken from the list that the server publishes, so the test doesn't repeat
    // them. Heron is due four: for first place overall, for first place in the squad, for the
    // winning squad and for the league. Where the list has "%s", the letter has the character's
    // gender.
    const Value listed = (*json::read(fetch({.url = server.url() + "/api/event/sw"}).body))["data"];
    const Value due = {listed["top_global"]["1"], listed["squad"]["1"], listed["winner_squad"]["1-3"],
                       listed["league"]["sage"]};
    const QString gender = server.character()["gender"].toString();
    EXPECT_EQ(letters(heron)[0]["mail_rewards"].toString(), due.toString().replace("%s", gender));

    // The new season comes first and is empty; the closed one has moved to second place.
    const Value profile = act("getProfile");
    EXPECT_EQ(profile["seasonal"][0]["stats"]["attacks"], 0);
    EXPECT_EQ(profile["seasonal"][1]["stats"]["win_rate_attack"], 50);
    EXPECT_GT(profile["seasonal"][1]["stats"]["defends"].toInt(), 0) << "villagers have tried the defence";
    // With a single season fought, the best and the worst are the same.
    EXPECT_EQ(Value({profile["overall"]["best_season"], profile["overall"]["worst_season"]}), Value({3, 3}));
    EXPECT_EQ(profile["overall"]["overall_attack_win_rate"], 50);
}

TEST_F(ArenaService, TheWinningSquadSharesWithWhoeverWasThereBeforeTheLastDay)
{
    const int latecomer = server.characterId("Stint");
    // The day of entering is the one thing that differs: Heron comes on the 30th and Stint on the
    // 31st, the last day.
    for (const auto& [day, who] : {std::pair{30, heron}, {31, latecomer}}) {
        server.setTime(QDate(2026, 3, day).startOfDay(utc));
        act("getStatus", {}, who);
    }
    const Value book = server.shared("arena");
    // Both get the same squad, one attack and equal trophies, so neither idleness nor rank can
    // explain why one of them goes without the squad's prize.
    for (const int who : {heron, latecomer})
        Value(book["entries"][who]).set("squad", 0).set("attacks", 1).set("gained", 50'000);
    server.setShared("arena", book);

    server.setTime(QDate(2026, 4, 1).startOfDay(utc));
    for (const int who : {heron, latecomer}) {
        const Value letter = call("MailService.getMails", {who, sessionKey})["mails"][0];
        EXPECT_EQ(letter["mail_rewards"].toString().contains("wpn_4103"), who == heron) << who;
    }
}

TEST_F(ArenaService, AFirstPlaceWithoutItsLeagueGetsTheBestSquadPrizeThatItsLeagueAllows)
{
    // The win comes first because somebody who hasn't fought gets no prizes.
    win();
    setTrophies(1200);
    const Value book = server.shared("arena");
    // Everybody else is pushed far down, so 1200 trophies are enough for first place but not for
    // the league that usually goes with it.
    for (const Value& row : act("globalLeaderboard")["players"])
        if (row["id"] != heron)
            book["entries"].set(row["id"].toString(), Value::record({{"gained", -50'000}}));
    server.setShared("arena", book);
    server.setTime(server.time().addMonths(1));
    QStringList prizes;
    // Letters are told apart by their sender here, and their rewards are split at the commas so
    // that whole names are compared: "wpn_48" mustn't match a longer one.
    for (const Value& mail : call("MailService.getMails", {heron, sessionKey})["mails"])
        if (mail["mail_sender"] == "Gorse")
            prizes << mail["mail_rewards"].toString().split(u',');
    EXPECT_THAT(prizes, testing::AllOf(Contains("wpn_4101"), Contains("wpn_48"), Not(Contains("wpn_38"))));
}

TEST_F(ArenaService, TheWebPageRanksEverybodyAsTheyStand)
{
    // The tag in the name must be escaped on the page. The pattern below allows no "<" between the
    // start of the row and "Heron", so raw markup would fail it.
    server.setCharacter(Value::record({{"name", "<i>Heron"}}));
    setTrophies(50'000);
    const std::string page = fetch({.url = server.url() + "/go/leaderboard"}).body.toStdString();
    EXPECT_THAT(page, testing::ContainsRegex("<ol><li>[^<]*Heron<[^>]*>50000<"));
    EXPECT_THAT(page, testing::ContainsRegex("Crew war damage</h2><ol><li>[^<]+<[^>]*>[1-9]"));
    EXPECT_THAT(fetch({.url = server.url() + "/go/terms"}).body.toStdString(), Not(testing::HasSubstr("<ol>")));
}

TEST_F(ArenaService, APresetHoldsOnlyWhatThePlayerOwns)
{
    server.grant({"wpn_60"});
    // Each row spoils one field of a preset that is otherwise as the server gave it. Owning a
    // thing isn't enough: wpn_60 has just been granted and is refused all the same.
    const std::pair<const char*, Value> refused[]{{"id", 5},
                                                  {"name", "  "},
                                                  {"name", QString(21, u'x')},
                                                  {"weapon", "wpn_02"},
                                                  {"weapon", "wpn_60"},
                                                  {"clothing", "wpn_01"},
                                                  {"skills", "wpn_01"}};
    for (const auto& [field, value] : refused)
        EXPECT_EQ(save(Value::record({{field, value}}))["status"], 2) << field << " " << qPrintable(value.toString());
    EXPECT_EQ(act("usePreset", {0})["status"], 2);

    const Value character = server.character(), skill = character["equipped_skills"][1];
    // Unlike the fields above, a skill or pet that the player doesn't own doesn't spoil the
    // preset. It is left out: of two skills one remains, and the pet's record is empty.
    EXPECT_EQ(save(Value::record({{"weapon", "wpn_01"},
                                  {"back_item", "back_00"},
                                  {"skills", skill.toString() + ",skill_607"},
                                  {"pet", Value::record({{"pet_id", 4711}})}}))["status"],
              1);
    act("usePreset", {2});
    // What Stint meets when Heron is the enemy, which is where the preset shows. Heron's request
    // for his own record still gives the weapon he wears.
    const auto met = [this] {
        const Value record = act("getEnemyInfo", {heron}, server.characterId("Stint")), sets = record["character_sets"];
        return Value({sets["weapon"], sets["back_item"], sets["skills"], record["pet_data"].size()});
    };
    EXPECT_EQ(met(), Value({"wpn_01", "back_00", skill, 0}));
    EXPECT_EQ(act("getEnemyInfo", {heron})["character_sets"]["weapon"], character["wears"]["weapon"]);

    // The sold weapon is still named in the preset, so the one that is worn takes its place.
    ASSERT_EQ(play("CharacterService.sellItem", {"wpn_01", 1})["status"], 1);
    EXPECT_EQ(met()[0], character["wears"]["weapon"]);
}

TEST_F(ArenaService, ADeletedCharacterLeavesTheBoardsAndTheOffers)
{
    const int neighbour = server.characterId("Avocet");
    act("getStatus", {}, neighbour);
    ASSERT_THAT(offered(), Contains(QString::number(neighbour)));
    // The battle is begun while the neighbour still exists and finished after the deletion. The
    // win then pays the plain 25.
    const Value code = start(neighbour);
    server.keepOnlyFirstReadyCharacter();
    EXPECT_EQ(finish(code)["win_trophy"], 25);
    EXPECT_EQ(trophiesOf(neighbour), -1);
    // The gap in the offer is filled, so five enemies remain.
    EXPECT_EQ(offered().size(), 5);
    // Closing the season must also cope with a character who took part and is gone.
    server.setTime(server.time().addMonths(1));
    EXPECT_EQ(act("getStatus")["status"], 1);
}

} // namespace
} // namespace arenaServiceTest
