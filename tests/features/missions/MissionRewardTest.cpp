/*
 * Drives the popup that battleRewards() opens when a battle is over: what it shows, what it adds
 * to Character and where its claim button leads. The fixture puts probes in place of the battle
 * and the screens around it, then enters the village. Tests hand over rewards through finish(), or
 * let fightAndClaim() lay a screen and a battle beneath the popup first. They read the outcome
 * from the slots, from Character and from the order of the loader's children.
 */
#include "app/Probe.h"
#include "app/kit/BattleRewards.h"
#include "app/kit/LinkMenu.h"
#include "net/Crew.h"
#include "support/GameTest.h"

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

class BattleResult : public GameTest {
protected:
    BattleResult()
    {
        for (const char* name : {"Combat.Battle", "HuntingHouse", "ArenaVillage", "CrewCreate"})
            client().registry.standIn<Probe>(name);
        enterVillage();
    }

    // The battle's own experience and gold are zero here, so that a change in Character comes from
    // the entries in the rewards.
    void finish(const Value& rewards, const Value& record = {})
    {
        battleRewards(main(), "0", "0", rewards, false, record);
        settle();
    }

    // The hunting house is loaded first and lies beneath the battle. That lets a test see whether
    // claiming clears it away or leads back to it.
    void fightAndClaim(const player::BattleKind& kind = {})
    {
        main().loadExternalSwfPanel("HuntingHouse");
        Character.battle = kind;
        main().combat = main().loadPanel("Combat.Battle", true);
        finish("Lost");
        click("btn_claim");
    }

    // The count of each slot that is shown, which must hold a picture.
    QStringList counts()
    {
        QStringList seen;
        // Slots are read from 0 up to the first that isn't shown, so one behind a gap would not be
        // counted.
        for (Clip slot; (slot = find("spoils.item" + QString::number(seen.size()))).isShown();) {
            EXPECT_EQ(slot["iconHolder"].childCount(), 1) << qPrintable(slot.name());
            seen << slot["amtTxt"].text();
        }
        return seen;
    }

    // The order is from the bottom to the top, so the last name is the screen the player sees in
    // front.
    QStringList stack()
    {
        QStringList names;
        for (const Clip& child : main().loader.children())
            names << child.name();
        return names;
    }
};

TEST_F(BattleResult, EachEntryIsShownWithItsCountAndAdded)
{
    // What follows the id is read by kind: material_06_2 is two of material_06, but hair_09_1 is a
    // single item with that whole id. The number shown may differ from the number added, as
    // wpn_07:2 shows x2 and adds one, and the skill adds nothing to the owned count.
    const struct {
        QString entry, count, id;
        int added;
    } cases[]{
        {"material_05:3", "x3", "material_05", 3}, {"material_06_2", "x2", "material_06", 2},
        {"item_09:0", "", "item_09", 1},           {"essential_02:4", "x4", "essential_02", 4},
        {"wpn_07:2", "x2", "wpn_07", 1},           {"set_08_%s", "", "set_08_1", 1},
        {"hair_09_1", "", "hair_09_1", 1},         {"skill_227_2", "x2", "skill_227", 0},
        {"accessory_04", "", "accessory_04", 1},
    };
    // The gender takes the place of %s, which turns set_08_%s into set_08_1.
    Character.character_gender = 1;
    for (const auto& [entry, count, id, added] : cases) {
        SCOPED_TRACE(qPrintable(entry));
        const int before = Character.ownedCount(id);
        finish(QStringList{entry});
        EXPECT_THAT(counts(), ElementsAre(count));
        EXPECT_EQ(Character.ownedCount(id), before + added);
        // The popup has to go before the next entry, or counts() could read the slots of the old
        // one.
        main().removeAllChildsFromLoader();
    }
}

TEST_F(BattleResult, MoneyIsAddedButTheBattlesExperienceOnlyShown)
{
    // This much gold doesn't fit into 32 bits, so the sum has to be made in a wider type.
    Character.character_gold = "4000000000";
    Character.character_xp = Character.character_tp = "100";
    Character.character_ss = Character.account_tokens = 1;
    battleRewards(main(), "340", "165", {"gold_5", "xp_7", "tp_20", "ss_3", "tokens_2", "gold_lots"});

    EXPECT_EQ(text("txt_xp"), "340");
    EXPECT_EQ(text("txt_gold"), "165");
    // Six entries fill six slots without a count, gold_lots among them although it adds nothing.
    EXPECT_EQ(counts(), QStringList(6));

    finish({"token_50", "golds_9", "tps_9"}); // spellings that a battle doesn't know
    // 4000000000 + 165 from the battle + 5 from gold_5. Experience grows by the 7 of xp_7 alone,
    // without the 340 of the battle.
    EXPECT_EQ(Character.character_gold, "4000000170");
    EXPECT_EQ(Character.character_xp, "107");
    EXPECT_EQ(Character.character_tp, "120");
    EXPECT_EQ(Character.character_ss, 4);
    EXPECT_EQ(Character.account_tokens, 3);
}

TEST_F(BattleResult, WhatFindsNoSlotIsStillAdded)
{
    const int before = Character.ownedCount("material_05");
    // Ten slots are there for twelve entries; the last two go unseen but still reach the
    // inventory.
    finish(QStringList(12, "material_05"));
    EXPECT_EQ(counts().size(), 10);
    EXPECT_EQ(Character.ownedCount("material_05"), before + 12);
}

TEST_F(BattleResult, TheStatusTellsHowItEnded)
{
    // Rewards may be a word instead of a list. "Lost" and "Run" have their own sentences, while
    // another word or an empty list counts as a victory.
    const std::pair<Value, QString> cases[]{
        {"Lost", "You've died !"}, {"Run", "You ran away !"}, {"Testing", "Victory!"}, {Value::list(), "Victory!"}};
    for (const auto& [rewards, status] : cases) {
        finish(rewards);
        EXPECT_EQ(text("battleStatus"), status);
        EXPECT_THAT(counts(), IsEmpty());
        EXPECT_EQ(at("bg").boundsIn({}).toRect(), QRect(0, 0, 1950, 1100)) << "art beyond it shrinks the popup";
    }
}

TEST_F(BattleResult, TrophiesAreShownInPlaceOfMeritAndDamage)
{
    finish(Value::list());
    EXPECT_FALSE(shown("txt_trophy") || shown("txt_merit"));

    Value record = Value::record(
        {{"trophy", 1284}, {"win_trophy", 18}, {"rank", 2}, {"data", Value::record({{"m", 120}, {"d", 4830}})}});
    finish(Value::list(), record);
    EXPECT_EQ(text("txt_trophy"), "1284 (+18)");
    // The icon's frame is one above the rank, so rank 2 stands on frame 3.
    EXPECT_EQ(at("leagueIcon").currentFrame(), 3);
    EXPECT_TRUE(shown("txt_trophy") && !shown("txt_merit") && !shown("dmgIcon"));

    // With the trophy null, the same record falls back to merit from "m" and damage from "d",
    // though its rank is still there.
    finish(Value::list(), record.set("trophy", nullptr));
    EXPECT_EQ(text("txt_merit"), "+120");
    EXPECT_EQ(text("txt_dmg"), "+4830");
    EXPECT_TRUE(shown("txt_merit") && shown("dmgIcon") && !shown("leagueIcon"));
}

TEST_F(BattleResult, ANewLevelIsCelebratedAboveIt)
{
    battleRewards(main(), "1", "1", Value::list(), true);
    wait(3500);
    // The news of the level lies over the rewards and must be confirmed before they can be
    // claimed.
    EXPECT_FALSE(canClick("btn_claim"));
    click("btn_confirm");
    EXPECT_TRUE(canClick("btn_claim"));
}

TEST_F(BattleResult, ClaimingEndsTheBattleAndWhatItWasPartOf)
{
    const auto battle = main().combat = main().loadPanel("Combat.Battle", true);
    Character.battle.isHard = true;
    // Claiming empties the queues for combat and talents, while the sixteen entries for skills are
    // kept.
    for (const auto& [queue, size] : {std::pair("combat", 1), {"skills", 16}, {"talents", 9}})
        for (int count = 0; count < size; ++count)
            LoadQueue::named(queue).add({"skills/skill_227.swf"});
    finish("Lost");
    click("btn_claim");

    EXPECT_THAT(stack(), ElementsAre("Panels.Village", "Panels.HUD"));
    EXPECT_TRUE(battle->isClosed());
    EXPECT_EQ(main().combat, nullptr);
    EXPECT_EQ(LoadQueue::named("combat").size(), 0);
    EXPECT_EQ(LoadQueue::named("skills").size(), 16);
    EXPECT_EQ(LoadQueue::named("talents").size(), 0);
    EXPECT_FALSE(Character.battle.isHard);
}

TEST_F(BattleResult, ThePlayerComesBackToWhereTheBattleBegan)
{
    // A battle without an origin ends in the village with the HUD on top, and the hunting house
    // that lay beneath it is gone.
    const std::pair<QString, QString> cases[]{{"HuntingHouse", "HuntingHouse"},
                                              {"ArenaVillage", "ArenaVillage"},
                                              {LinkMenu::CrewWar, "CrewCreate"},
                                              {"", "Panels.HUD"}};
    for (const auto& [origin, uppermost] : cases) {
        fightAndClaim({.origin = origin});
        EXPECT_EQ(stack().back(), uppermost);
        EXPECT_EQ(stack().contains("HuntingHouse"), uppermost == "HuntingHouse");
        EXPECT_EQ(main().returnPanel, "");
    }
}

TEST_F(BattleResult, TheCrewsLogInThatWasKeptForTheBattleEnds)
{
    QList<int> codes;
    // The same question is put before and after the battle, so that the reply's code tells whether
    // the crew's log-in still holds.
    const auto askForCrew = [&] {
        main().service(Crew.getCrewData(), [&](const Value& reply) { codes << reply["code"].toInt(); });
        settle();
    };
    LinkMenu::open(main(), LinkMenu::CrewWar);
    settle();
    Crew.delayDestroy(true);
    askForCrew();
    fightAndClaim();
    askForCrew();
    EXPECT_THAT(codes, ElementsAre(404, 401)); // no crew; not logged in
}

TEST_F(BattleResult, AfterASkippedHuntTheHubShowsTheNewGold)
{
    Character.character_gold = "100";
    // No battle was loaded here, so claiming must leave this entry in the queue, unlike after a
    // real fight.
    LoadQueue::named("combat").add({"skills/skill_227.swf"});
    main().handleVillageHUDVisibility(false);
    battleRewards(main(), "0", "23", Value::list());
    click("btn_claim");

    EXPECT_TRUE(screen("Panels.Village").isShown());
    EXPECT_EQ(text("txt_gold"), "123");
    EXPECT_EQ(LoadQueue::named("combat").size(), 1);
}

} // namespace
