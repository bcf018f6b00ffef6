/*
 * Plays battles against a scripted server: a test sends the server's messages, lets time pass with
 * wait(), and checks both what is on the stage and what the client says back. OWN and OTHER in a
 * payload stand for the ids of the two fighters and are filled in before it is parsed. newlySaid()
 * hands out what was said since it was last called, so the checks depend on their order, and some
 * calls only clear the list. said() instead gives everything said so far under one event name.
 */
#include "StagedBattle.h"

using combat::Team;
using testing::Contains;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::Not;

namespace {

// A blow of the player's that takes 360 of 1000, and one of the other's.
constexpr auto ownBlow = R"({"id": OWN, "action": "weapon", "targets": [OTHER],
                             "stats": [{"id": OTHER, "stat": {"hp": 640}}], "overlays": [{"id": OTHER, "txt": "-360"}]})";
// The target is a bare id here and a list in the blow above; both forms have to work. Being marked
// as dodged, this blow makes the client report the end of a dodge as well as that of the weapon.
constexpr auto othersBlow = R"({"id": OTHER, "action": "weapon", "targets": OWN, "dodged": true,
                                "stats": [{"id": OWN, "stat": {"hp": 900}}]})";

TEST_F(StagedBattle, IsPlayedFromItsStartToItsResult)
{
    // Three billion is more than a signed 32-bit integer holds (2,147,483,647), so this fails if
    // the experience passes through an int on its way to the text.
    server.setCharacter(Value::record({{"xp", 3'000'000'000}}));
    enterFoyer();
    start();
    EXPECT_FALSE(foyer->clip.isShown());
    EXPECT_TRUE(shown("waitingMC"));
    load();
    EXPECT_THAT(newlySaid(), ElementsAre("auth", "getPlayerInfo", "getPlayerInfo", "readyToFight", "readyToFight"));
    EXPECT_EQ(text("charMc_0.nameTxt"), "Lv. 40 Heron");
    EXPECT_EQ(text("char_hpcp.txt_hp"), "1000/1000");
    EXPECT_TRUE(text("char_hpcp.txt_xp").startsWith("3000000000/"));

    // The client works out by itself who wins the race and reports it with an ambush. The turn
    // begins only with the server's own ambush, which follows below.
    say("Battle.startAttackBar", R"({"x": [{"i": OTHER, "a": 100}, {"i": OWN, "a": 100}]})");
    wait(3000);
    EXPECT_THAT(newlySaid(), ElementsAre("ambush"));
    const Value race = said("Battle.ambush").back();
    EXPECT_EQ(race["char_id"], other) << "of two that are equally fast, the server's first";
    EXPECT_EQ(race["team"], "enemy");
    EXPECT_EQ(race["battle_id"], "7");

    say("Battle.action.ambush", R"({"id": OTHER, "t": 20})");
    EXPECT_FALSE(shown("actionBar") || shown("atk_turnTimerTxt"));
    say("Battle.action.weapon", othersBlow);
    EXPECT_EQ(lifeOf(Team::Player), 1000) << "before the blow lands";
    wait(3000);
    EXPECT_EQ(text("char_hpcp.txt_hp"), "900/1000");
    // The blow and the dodge end separately, so their order is left open.
    EXPECT_THAT(newlySaid(), testing::UnorderedElementsAre("action.finished weapon", "action.finished dodge"));

    say("Battle.action.ambush", R"({"id": OWN, "t": 7})");
    EXPECT_EQ(text("atk_turnTimerTxt.txt"), "7");
    click("actionBar.skill_1");
    EXPECT_FALSE(shown("actionBar"));
    // The id is taken from what the client has sent, so that the answer fits whichever skill lies
    // in the first slot.
    const QString skillId = said("Battle.action.skill").back()["skill_id"].toString();
    say("Battle.action.skill", R"({"id": OWN, "action": "skill", "targets": [OTHER], "skillId": ")" + skillId +
                                   R"(", "stats": [{"id": OTHER, "stat": {"hp": 0}}]})");
    wait(300);
    // The figure is hidden while the art of the skill plays, and has to be back once that is over.
    EXPECT_FALSE(shown("charMc_0.charMc"));
    wait(9000);
    EXPECT_TRUE(shown("charMc_0.charMc"));
    EXPECT_EQ(at("enemyMc_0.charMc").childAt(0).currentLabel(), "dead");
    EXPECT_THAT(newlySaid(), ElementsAre("action.skill", "action.finished skill"));
    EXPECT_EQ(said("Battle.action.finished").back()["skillId"], skillId);

    // An end that names another battle is ignored, whereas one that names none, as two lines
    // below, counts for the battle that is on.
    say("Battle.ended", R"({"battle_id": "6", "id": OTHER})");
    EXPECT_FALSE(screen("Popups.PvPBattleResult")) << "another battle's";
    say("Battle.ended", R"({"battle_id": "7", "id": OWN})");
    // The id is the winner's. A second end with the other winner must not turn the victory into a
    // defeat: the button is still found in victoryMC.
    say("Battle.ended", R"({"id": OTHER})");
    click("victoryMC.btn_claim");
    EXPECT_EQ(foyer->returns, 1);
    EXPECT_TRUE(foyer->clip.isShown());
    EXPECT_FALSE(screen("PvPBattle"));
    // Half a minute would bring out any timer or repeated request that had outlived the battle.
    wait(30'000);
    EXPECT_THAT(newlySaid(), IsEmpty());
}

TEST_F(StagedBattle, ARefusalGivesTheTurnBackWithItsSeconds)
{
    beginBattle();
    for (const char* button : {"btnAttack", "btnCharge", "btnDodge"}) {
        wait(2000);
        const int left = text("atk_turnTimerTxt.txt").toInt();
        click(QString("actionBar.") + button);
        EXPECT_FALSE(shown("actionBar"));
        // The refusal comes as a dodge whichever button was pressed, so the turn has to come back
        // without the event's name matching the request.
        say("Battle.action.dodge", R"({"id": OWN, "error": "Your sandal is untied."})");
        EXPECT_THAT(told(), Contains("Your sandal is untied."));
        EXPECT_TRUE(shown("actionBar"));
        // The time spent waiting for the refusal must not cost the player anything; one second is
        // left for rounding.
        EXPECT_NEAR(text("atk_turnTimerTxt.txt").toInt(), left, 1);
    }
    EXPECT_THAT(newlySaid(), ElementsAre("action.weapon", "action.charge", "action.dodge"));
    // The loop has already used some 6 seconds of the turn, so 20 more outlast what remains. The
    // client then reports the timeout itself, and once.
    wait(20'000);
    EXPECT_THAT(newlySaid(), ElementsAre("action.timeout"));
    EXPECT_FALSE(shown("actionBar"));
}

TEST_F(StagedBattle, AToastLeavesThePoolsInSight)
{
    beginBattle();
    main().showMessage("Your sandal is untied.");
    wait(500);
    // The toast and the pools lie in different clips, so their rectangles can only be compared in
    // the coordinates of the stage.
    const Clip stage = client().stage.root;
    EXPECT_FALSE(screen("Messages").boundsIn(stage).intersects(at("char_hpcp.txt_cp").boundsIn(stage)));
}

TEST_F(StagedBattle, NothingLiesOnTheFightersNames)
{
    beginBattle();
    // One expectation runs for 2 x 6 = 12 pairs, so it prints the names of the pair that fails.
    for (const char* fighter : {"charMc_0", "enemyMc_0"})
        for (const char* other :
             {"char_hpcp", "atbBar", "chatBoxMc", "btn_close", "spectatorViewMC", "actionBar.shelf"})
            EXPECT_FALSE(at(fighter)["wood"].overlaps(at(other))) << fighter << ' ' << other;
    EXPECT_FALSE(at("charMc_0.wood").overlaps(at("enemyMc_0.wood")));
}

// Servers that leave nothing out say null for it.
TEST_F(StagedBattle, NullIsNothingSaid)
{
    enterFoyer();
    start(R"({"background": null, "stage": null, "spectator": null, "playerTeam": null, "enemyTeam": null})");
    load(R"({"back_item": null, "clothing": null, "hairstyle": null, "face": null, "hair_color": null,
             "animations": null, "skills": null, "talents": null, "senjutsus": null})");
    beginTurn();
    for (const char* kind : {"dodge", "charge", "weapon", "skill", "scroll"}) {
        SCOPED_TRACE(kind);
        // With "action" null, only the name of the event tells what kind of action this is, and a
        // null "error" is no refusal. Each kind must still be played and acknowledged exactly
        // once, as the server waits for it.
        say(QString("Battle.action.") + kind,
            R"({"id": OWN, "error": null, "action": null, "skillName": null, "skillId": "skill_none", "copySkill": null,
                "stat": {"hp": null}, "targets": null, "dodged": null, "stats": null, "overlays": null,
                "scrolls": null})");
        wait(5000);
        EXPECT_THAT(newlySaid(), ElementsAre(QString("action.finished ") + kind));
    }
    say("Battle.updateInfo", R"({"id": OWN, "skillCooldowns": null, "stat": null, "scrolls": null, "changeBg": null,
                                 "resetBg": null, "stats": [{"id": OTHER, "stat": {"hp": null}, "es": null}],
                                 "overlays": null})");
    // An update without an id must not fall to either fighter: both are still at 1000 below.
    say("Battle.updateInfo", R"({"id": null, "stat": {"hp": 1}})"); // of nobody
    wait(500);
    // The null scrolls sent above must not be read as zero, so the count stays at 3. In the same
    // way the null backgrounds leave exactly one in its holder.
    EXPECT_EQ(battle().fighter(Team::Player)->character_manager.getScrolls(), 3);
    EXPECT_EQ(at("bgHolder").childCount(), 1);
    EXPECT_EQ((Value{lifeOf(Team::Player), lifeOf(Team::Enemy)}), (Value{1000, 1000}));

    say("Battle.action.skip", R"({"id": OWN, "effect_name": null})");
    say("Battle.action.ambush", R"({"id": OWN, "t": null})");
    // A turn without a time gets 20 seconds rather than none.
    EXPECT_EQ(text("atk_turnTimerTxt.txt"), "20");
    EXPECT_THAT(told(), IsEmpty());
    // A null battle_id is treated like a missing one, so this end counts for the battle that is
    // on.
    say("Battle.ended", R"({"battle_id": null, "id": OWN, "rewards": null, "trophy": null})");
    EXPECT_EQ(text("victoryMC.txt_trophy"), "0");
}

TEST_F(StagedBattle, OnlyAnActionThatSaysWhatItIsMakesOthersFlinch)
{
    beginBattle();
    // The ids and the life are text here and have to work like numbers. The %1 takes the "action"
    // field: without it the life falls to 640 but no dodge is reported, with it the dodge is
    // played and reported too.
    const QString blow =
        R"({"id": OWN, "targets": ["OTHER"], "dodged": true, %1 "stats": [{"id": "OTHER", "stat": {"hp": "640"}}]})";
    say("Battle.action.weapon", blow.arg(""));
    wait(4000);
    EXPECT_THAT(newlySaid(), ElementsAre("action.finished weapon"));
    EXPECT_EQ(lifeOf(Team::Enemy), 640);
    say("Battle.action.weapon", blow.arg(R"("action": "weapon",)"));
    wait(4000);
    EXPECT_THAT(newlySaid(), testing::UnorderedElementsAre("action.finished weapon", "action.finished dodge"));
}

TEST_F(StagedBattle, WordsOfAChargeRiseOverWhoChargesWhomeverTheyName)
{
    beginBattle();
    for (const bool isCharge : {true, false}) {
        say(isCharge ? "Battle.action.charge" : "Battle.updateInfo",
            R"({"id": OWN, "overlays": [{"id": OTHER, "txt": "Calm"}]})");
        wait(200);
        // The words are the newest child of the scene, so they are looked up at the last index.
        const Clip scene = battle().clip, words = scene.childAt(scene.childCount() - 1);
        EXPECT_EQ(words["txt"].text(), "Calm");
        // Both messages name OTHER in the overlay. For a charge the words still rise over OWN, who
        // charges; for a mere update they rise over the one who is named.
        EXPECT_EQ(words.x(), battle().getObjectHolder(isCharge ? Team::Player : Team::Enemy).x() + 130);
    }
}

TEST_F(StagedBattle, SkippingAndRunningCannotBeRefused)
{
    beginBattle();
    // The error is disregarded: the turn ends and the effect is told. The check of told() below
    // would fail if either "Not so fast." were shown.
    say("Battle.action.skip", R"({"id": OWN, "error": "Not so fast.", "effect_name": "Asleep"})");
    EXPECT_FALSE(shown("actionBar"));
    EXPECT_FALSE(shown("atk_turnTimerTxt"));
    say("Battle.action.run", R"({"id": OWN, "error": "Not so fast."})");
    EXPECT_THAT(told(), ElementsAre("Asleep"));
    EXPECT_FALSE(shown("actionBar"));
}

TEST_F(StagedBattle, NoTurnBeginsAfterTheEnd)
{
    beginBattle();
    say("Battle.ended", R"({"id": OTHER})");
    // Neither an offered turn nor a refusal, which would otherwise give the turn back, may bring
    // the buttons up once a winner is known. The 30 seconds that follow would expose a turn timer
    // that had been started all the same.
    say("Battle.action.ambush", R"({"id": OWN})");
    say("Battle.action.weapon", R"({"id": OWN, "error": "It is over."})");
    EXPECT_FALSE(shown("actionBar"));
    wait(30'000);
    EXPECT_THAT(newlySaid(), IsEmpty());
}

// The server waits for every end.
TEST_F(StagedBattle, EveryActionIsAcknowledgedWhateverItsArtDoes)
{
    beginBattle();
    // A stopped figure doesn't play on to its end, so the acknowledgement can't depend on the
    // animation finishing.
    const auto stopIt = [this] { at("charMc_0.charMc").childAt(0).stop(); };
    // Patience is the time in milliseconds within which the answer must come. It is 600 where the
    // skill's id leads to no art that could be waited for, and longer where something is played or
    // has been stopped on purpose.
    const struct {
        const char *event, *payload;
        std::function<void()> disturb;
        int patience;
        const char* answer;
    } cases[]{
        {"weapon", ownBlow, stopIt, 5000, "weapon"},
        {"charge", R"({"id": OWN, "stat": {"cp": 900}})", stopIt, 5000, "charge"},
        {"skill", R"({"id": OWN, "action": "skill", "skillId": "skill_none"})", {}, 600, "skill"},
        {"skill", R"({"id": OWN, "action": "skill", "skillId": "skill_none", "copySkill": true})", {}, 600, "skill"},
        {"skill",
         R"({"id": OWN, "action": "skill", "skillId": "../skills/skill_01", "copySkill": true})",
         {},
         600,
         "skill"},
        {"skill", R"({"id": OWN, "action": "skill", "skillId": "skill_457", "copySkill": true})", {}, 9000, "skill"},
        {"scroll", R"({"id": OWN, "scrolls": 2})", {}, 3000, "scroll"},
    };
    for (const auto& [event, payload, disturb, patience, answer] : cases) {
        SCOPED_TRACE(payload);
        say(QString("Battle.action.") + event, payload);
        // Most cases leave this empty, and calling an empty std::function throws.
        if (disturb)
            disturb();
        wait(patience);
        EXPECT_THAT(newlySaid(), ElementsAre(QString("action.finished ") + answer));
        EXPECT_TRUE(shown("charMc_0.charMc"));
        // An end that was given early must not be given again when the art or a time limit catches
        // up later.
        wait(10'000);
        EXPECT_THAT(newlySaid(), IsEmpty());
    }
    // The first case stopped its figure in the middle of the blow, and the damage still had to be
    // booked.
    EXPECT_EQ(lifeOf(Team::Enemy), 640);
    // These two are the exception: they are played, but no end is reported for them.
    for (const char* unanswered : {"skip", "run"}) {
        say(QString("Battle.action.") + unanswered, R"({"id": OWN, "effect_name": "Asleep"})");
        wait(10'000);
        EXPECT_THAT(newlySaid(), IsEmpty());
    }
}

TEST_F(StagedBattle, WhatOneActionHasDoneShowsBeforeTheNextBegins)
{
    beginBattle();
    say("Battle.action.weapon", ownBlow);
    // The second blow arrives while the first is still being played. That one is settled at once,
    // so the enemy stands at 640 without any wait, while the new blow has yet to land on the
    // player.
    say("Battle.action.weapon", othersBlow);
    EXPECT_EQ(lifeOf(Team::Enemy), 640);
    EXPECT_EQ(lifeOf(Team::Player), 1000);
    // An action of an unknown fighter must not swallow the blow that is being played: 4 seconds
    // later the player stands at 900.
    say("Battle.action.weapon", R"({"id": 99, "action": "weapon"})"); // nobody here
    wait(4000);
    EXPECT_EQ(lifeOf(Team::Player), 900);
}

TEST_F(StagedBattle, AsksASilentServerSixTimesAndAgainAfterAReconnection)
{
    enterFoyer();
    start();
    const auto requests = [this] { return std::ssize(said("Battle.getPlayerInfo")); };
    // The first request goes out with the start and each 6 seconds bring one more, until the
    // sixth. Then the player is told how to get out, and a further minute brings no seventh.
    for (int asked = 1; asked <= 6; ++asked) {
        EXPECT_EQ(requests(), asked);
        wait(6000);
    }
    EXPECT_THAT(told(), Contains("Gagal memuat data battle. Tekan X untuk keluar."));
    wait(60'000);
    EXPECT_EQ(requests(), 6);
    EXPECT_EQ(said("Battle.resync").size(), 1);

    server.breakSockets();
    // Gives the loss a chance to be noticed without letting time pass, so that the sign is seen
    // before the next attempt to connect.
    wait(0);
    EXPECT_TRUE(shown("connectionMC"));
    newlySaid();
    wait(2000);
    EXPECT_FALSE(shown("connectionMC"));
    // The six attempts count per connection: after the new login the client catches up and asks
    // for the fighter again.
    EXPECT_THAT(newlySaid(), ElementsAre("auth", "resync", "getPlayerInfo"));

    // A fighter that can't be drawn is reported, and doesn't keep the battle from its end.
    say("Battle.getPlayerInfo", R"({"id": OTHER, "stat": {}})"); // not the one that is awaited
    say("Battle.getPlayerInfo", R"({"id": "OWN", "stat": {}})");
    // The player's own record can't be drawn, which is reported, and the loading goes on to the
    // other fighter. Only that one will be called ready, so a single readyToFight follows.
    EXPECT_THAT(newlySaid(), ElementsAre("clientError", "getPlayerInfo"));
    push("Battle.getPlayerInfo", recordOf(other));
    EXPECT_THAT(newlySaid(), ElementsAre("readyToFight"));
    say("Battle.action.ambush", R"({"id": OWN})");
    // Here the server no longer knows the battle. There is no winner to show, so the player is
    // told and goes straight back to the foyer.
    say("Battle.gone", "{}");
    EXPECT_THAT(told(), Contains("Battle sudah selesai."));
    EXPECT_EQ(foyer->returns, 1);
}

TEST_F(StagedBattle, SilenceIsToldWhereTheServerOwesAWord)
{
    beginBattle();
    const auto expectSilenceToldAfter = [this](int seconds, const char* what) {
        SCOPED_TRACE(what);
        // Encloses the moment from both sides: no sign one second before the limit, and a sign one
        // second after it at the latest.
        wait((seconds - 1) * 1000);
        EXPECT_FALSE(shown("connectionMC"));
        wait(2000);
        EXPECT_TRUE(shown("connectionMC"));
        EXPECT_EQ(at("connectionMC").currentLabel(), "silent");
    };
    // During the player's own turn the server owes nothing, so 12 quiet seconds are no reason for
    // a sign.
    wait(12'000);
    EXPECT_FALSE(shown("connectionMC")) << "the player thinks";
    click("actionBar.btnAttack");
    expectSilenceToldAfter(5, "the answer to a blow");
    // A line of chat takes the sign away because the server is evidently alive, but the answer to
    // the blow is still owed, so the sign is back after another 5 seconds.
    say("Conversation.battle.newMessage", R"({"character": {"id": OTHER, "name": "Bittern"}, "message": "Well?"})");
    expectSilenceToldAfter(5, "chatting doesn't help");
    say("Battle.action.charge", R"({"id": OWN})");
    EXPECT_FALSE(shown("connectionMC"));
    wait(3000);
    // The other fighter has 12 seconds, and the server gets the usual 5 on top before its silence
    // is told: 17.
    say("Battle.action.ambush", R"({"id": OTHER, "t": 12})");
    expectSilenceToldAfter(17, "the other's time has run out");
    server.breakSockets();
    wait(0);
    // A connection that is really lost replaces the milder label that is already on show.
    EXPECT_EQ(at("connectionMC").currentLabel(), "lost");
    wait(2000);
    EXPECT_FALSE(shown("connectionMC"));
}

TEST_F(StagedBattle, CatchesUpOnceWithAServerThatWasLost)
{
    beginBattle();
    // The second round shows that handlers aren't added with every connection. If they were, the
    // list would grow, and the blow below would be acknowledged more than once.
    for (int losses = 0; losses < 2; ++losses) {
        server.breakSockets();
        wait(2000);
        EXPECT_THAT(newlySaid(), ElementsAre("auth", "resync", "readyToFight", "readyToFight"));
    }
    say("Battle.action.weapon", ownBlow);
    wait(4000);
    EXPECT_THAT(newlySaid(), ElementsAre("action.finished weapon"));

    say("Battle.ended", R"({"id": OTHER})");
    server.breakSockets();
    wait(2000);
    // A battle that has ended has nothing to catch up on, so only the login is repeated.
    EXPECT_THAT(newlySaid(), ElementsAre("auth"));

    // The same battle is announced once more after its end and must not be opened again; the
    // result stays. A battle with a new id does replace it.
    start();
    EXPECT_TRUE(screen("Popups.PvPBattleResult")) << "that one has ended";
    start(R"({"battleId": "8"})");
    EXPECT_FALSE(screen("Popups.PvPBattleResult"));
    PvPSocket.emit("dismiss me");
    settle();
    EXPECT_FALSE(screen("PvPBattle"));
    // Only the last battle led back to the foyer; being replaced by the next one doesn't count as
    // a return.
    EXPECT_EQ(foyer->returns, 1);
}

TEST_F(StagedBattle, CanBeLeftAtAnyTimeAndASecondOneEndsTheFirst)
{
    enterFoyer();
    start();
    // Here the player is on the enemy's side, and the id is text.
    start(R"({"battleId": "8", "hostId": "99", "enemyId": "OWN"})");
    start(R"({"battleId": "9"})");
    EXPECT_EQ(foyer->returns, 0);
    EXPECT_EQ(said("Battle.getPlayerInfo").back()["battle_id"], "9");
    click("btn_close");
    EXPECT_EQ(screen("Confirmation")["txtMc.txt"].text(), "Are you sure you want to leave the battle?");
    click("btn_confirm");
    // The two battles that were replaced were not run from: only leaving the third by its button
    // says so.
    EXPECT_EQ(said("Battle.action.run").size(), 1);
    EXPECT_EQ(foyer->returns, 1);

    start();
    say("Battle.ended", R"({"id": OWN})"); // the other has left before it began
    EXPECT_TRUE(screen("Popups.PvPBattleResult"));
    // A foyer that is destroyed takes the battle and its result along, but is not called back any
    // more, so the count stays at 1.
    foyer->destroy();
    EXPECT_FALSE(screen("Popups.PvPBattleResult") || screen("PvPBattle"));
    EXPECT_EQ(foyer->returns, 1);
}

TEST_F(StagedBattle, ASpectatorSeesTheHostOnTheRightAndHoldsNobodyUp)
{
    enterFoyer();
    const int host = characterId("Crake");
    foyer->spectatorMode = true;
    start(QString(R"({"host_char_id": %1, "hostId": "", "enemy_char_id": %2, "enemyId": "", "spectator": true})")
              .arg(host)
              .arg(other));
    load();
    // While watching, the foyer's character is the host. It has to be the player's own again after
    // leaving, which is checked at the end.
    EXPECT_EQ(foyer->character->getID(), host);
    EXPECT_EQ(text("enemyMc_0.nameTxt"), "Lv. 60 Crake");
    EXPECT_FALSE(shown("char_hpcp") || shown("waitingMC"));
    newlySaid();

    say("Battle.startAttackBar",
        QString(R"({"x": [{"i": %1, "a": 60, "p": 590, "s": 0}, {"i": OTHER, "a": 60, "p": 300}]})").arg(host));
    wait(1400);
    EXPECT_THAT(newlySaid(), ElementsAre("ambush")) << "without the banner";
    say("Battle.action.ambush", QString(R"({"id": %1, "t": 7})").arg(host));
    wait(1000);
    // A spectator's clock doesn't take the 7 seconds of the message: it starts at 20 and shows 19
    // after one second.
    EXPECT_EQ(text("atk_turnTimerTxt.txt"), "19");
    EXPECT_FALSE(shown("actionBar"));
    say("Battle.action.weapon", QString(R"({"id": OTHER, "action": "weapon", "targets": [%1]})").arg(host));
    wait(3000);
    // A spectator acknowledges actions as well, or the server would wait in vain for this client.
    EXPECT_THAT(newlySaid(), ElementsAre("action.finished weapon"));

    say("Battle.action.weapon", QString(R"({"id": %1, "action": "weapon", "error": "Too tired."})").arg(host));
    // Ids and numbers may be text, and a value may be null, without keeping the race from being
    // decided.
    say("Battle.startAttackBar", QString(R"({"x": [{"i": "%1", "a": "60"}, {"i": "OTHER", "a": null}]})").arg(host));
    wait(1400);
    EXPECT_THAT(newlySaid(), ElementsAre("ambush")) << "what is refused isn't played";

    click("btn_close");
    click("btn_confirm");
    // Leaving as a spectator is said in its own words; a run would be a fighter's.
    EXPECT_THAT(newlySaid(), ElementsAre("spectator.leave"));
    EXPECT_EQ(foyer->character->getID(), own);
    EXPECT_EQ(foyer->returns, 1);
}

TEST_F(StagedBattle, AnItemIsGoneOnlyWhenTheServerHasTakenIt)
{
    beginBattle("Bittern");
    Character.character_consumables = "item_27:2";
    const auto use = [this](const QString& answer) {
        click("btn_UI_Gear");
        click("item_0.btn_use");
        EXPECT_FALSE(shown("actionBar"));
        say("Battle.action.scroll", answer);
    };
    use(R"({"id": OWN, "error": "Not in front of the herons."})");
    // The item was already chosen and the turn spent when the refusal came, so counting it down on
    // the click would have lost one.
    EXPECT_EQ(Character.character_consumables, "item_27:2");
    EXPECT_THAT(server.calls("CharacterService.useBattleItem"), IsEmpty());
    use(R"({"id": OWN, "scrolls": 0, "stats": [{"id": OWN, "stat": {"hp": 990}}]})");
    // Only the server's consent takes the item from 2 to 1, and only then is the service told.
    EXPECT_EQ(Character.character_consumables, "item_27:1");
    EXPECT_EQ(said("Battle.action.scroll").back()["scroll_id"], "item_27");
    EXPECT_EQ(at("scrollDisplayMc_0.scroll_1").currentFrame(), 2) << "the last one is used, too";
    EXPECT_EQ(lifeOf(Team::Player), 990);
    EXPECT_THAT(server.calls("CharacterService.useBattleItem"), testing::SizeIs(1));
}

TEST_F(StagedBattle, HasAChatThatKeepsTwentyFiveLinesAndNoMarkup)
{
    beginBattle();
    // One line more than the chat keeps, so the first is pushed out and the second leads. The \n
    // is read by the JSON parser as a real line break, which the chat turns into a space; tags
    // stay visible as plain letters.
    for (int line = 1; line <= 26; ++line)
        say("Conversation.battle.newMessage",
            QString(R"({"character": {"name": "<b>Moss", "id": 12}, "message": "<i>%1.\n."})").arg(line));
    const QStringList lines = text("chatBoxMc.pvp_match_chat_outputMC").split('\n');
    EXPECT_EQ(lines.size(), 25);
    EXPECT_EQ(lines.first(), "<b>Moss [12]: <i>2. .");

    click("chatBoxMc.chatInputMc");
    // Return in an empty field sends nothing, as the single message in the check below proves.
    press(Qt::Key_Return);
    type("chatBoxMc.chatInputMc", "Any letters?");
    press(Qt::Key_Return);
    EXPECT_THAT(newlySaid(), ElementsAre("battle.sendMessage"));
    EXPECT_EQ(said("Conversation.battle.sendMessage").back()["message"], "Any letters?");
    EXPECT_EQ(text("chatBoxMc.chatInputMc"), "");
    // The refusal doesn't name the line it means, so the field gives back the one that has not
    // been confirmed.
    say("Notification.flash", R"("You are writing too fast.")");
    EXPECT_EQ(text("chatBoxMc.chatInputMc"), "Any letters?");
    press(Qt::Key_Return);
    server.breakSockets();
    wait(2000);
    EXPECT_EQ(text("chatBoxMc.chatInputMc"), "Any letters?") << "it went into a dead line";
    // A line that was not delivered belongs to its battle: battle 8 starts with an empty field,
    // and battle 7 finds the line again.
    for (const auto& [battle, left] : {std::pair{"8", ""}, {"7", "Any letters?"}}) {
        pvp::PvPBattleManager.endBattle();
        start(QString(R"({"battleId": "%1"})").arg(battle));
        load();
        EXPECT_EQ(text("chatBoxMc.chatInputMc"), left) << "in battle " << battle;
    }
}

TEST_F(StagedBattle, ATurnThatIsOfferedAgainKeepsWhatIsLeftOfItAndEndsWithTheBlow)
{
    beginBattle();
    say("Battle.action.ambush", R"({"id": OWN, "t": 4})");
    EXPECT_EQ(text("atk_turnTimerTxt.txt"), "4");
    click("actionBar.btnAttack");
    // This offer left the server before it had heard of the blow. It must not keep the turn alive:
    // with the blow both the buttons and the time are gone.
    say("Battle.action.ambush", R"({"id": OWN, "t": 3})"); // which was on its way
    say("Battle.action.weapon", ownBlow);
    EXPECT_FALSE(shown("actionBar") || shown("atk_turnTimerTxt"));
}

} // namespace
