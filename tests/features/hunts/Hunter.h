/*
 * Gives the hunt tests their common steps: win the running battle, wait for the rewards, collect
 * them and compare client and server. winOutright() needs a battle that has been started and ends
 * with the reward screen up, which takeRewards() then clears. answerSkipStatus() forges the reply
 * about skipping, so it has to come before the hunt is opened.
 */
#pragma once

#include "Combat/BattleManager.h"
#include "Combat/Rehearsal.h"
#include "Combat/rules/fighters/Fighter.h"
#include "support/GameTest.h"

using testing::Contains, testing::ElementsAre, testing::HasSubstr, testing::IsEmpty, testing::Not;

class Hunter : public GameTest {
protected:
    static combat::Fighter* foe(int slot = 0)
    {
        return BattleManager.getBattle()->fight().at({combat::Team::Enemy, slot});
    }

    // Of the battle that has just been started. Answers how many enemies there were.
    int winOutright()
    {
        int foes = 0;
        rehearsal::waitForTurn(*this);
        // Slots are filled from 0, so the first empty one ends the count. The blow is far beyond
        // any life expected here.
        for (; foes < combat::slotsPerTeam && foe(foes); ++foes)
            foe(foes)->health_manager.reduceHealth(1'000'000);
        // Spends the player's turn, so that the battle moves on and finds the enemies beaten.
        click("actionBar.btnDodge");
        waitForRewards();
        return foes;
    }

    void waitForRewards()
    {
        rehearsal::waitUntil(*this, [this] { return bool(screen("Popups.MissionReward")); });
    }

    void takeRewards()
    {
        // A level gained puts its own popup up as well, which is confirmed before the rewards are
        // claimed.
        wait(4000);
        if (screen("Popups.LevelUp"))
            click("btn_confirm");
        click("btn_claim");
    }

    // Asks the server, not the client, so it also shows what a failed call really cost.
    int owned(const QString& id) { return server.character(Character.char_id.toInt())["inventory"][id].toInt(); }

    // What the game shows is what the server has booked.
    void expectInStep(const QStringList& materials = {})
    {
        const Value state = server.character(Character.char_id.toInt());
        EXPECT_EQ(Character.gold(), state["gold"].toInt64());
        EXPECT_EQ(Character.level(), state["level"].toInt());
        EXPECT_EQ(Value(Character.character_xp).toInt64(), state["xp"].toInt64());
        EXPECT_EQ(Character.account_tokens, server.account()["tokens"].toInt());
        for (const QString& id : materials)
            EXPECT_EQ(Character.getMaterialAmount(id), owned(id)) << id.toStdString();
    }

    // Every stage has been beaten, unless `changes` says otherwise.
    void answerSkipStatus(std::initializer_list<Value::Field> changes, const Value& stage = Value::record())
    {
        // Eight stages share the same values. A field given in `stage` wins over the default, so
        // {"cost", 7} adds a price and leaves each stage beaten with two free skips.
        Value stages = Value::list();
        for (int key = 0; key < 8; ++key)
            stages.push(stage.copy()
                            .set("key", QString::number(key))
                            .set("cleared", stage["cleared"].orElse(true))
                            .set("free_left", stage["free_left"].orElse(2)));
        Value status = Value::record({{"status", 1},
                                      {"enabled", true},
                                      {"free_max", 2},
                                      {"tickets", 5},
                                      {"daily_left", -1},
                                      {"max_per_call", 10},
                                      {"material", 100},
                                      {"stages", stages}});
        // Applied last, so a change replaces the default of the same name.
        for (const auto& [key, value] : changes)
            status.set(key, value);
        server.answer("SkipBattle.getStatus", status);
    }
};
