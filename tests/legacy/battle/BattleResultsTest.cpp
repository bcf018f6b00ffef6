/*
 * Plays out the end of a battle and checks what the hero gains, what is saved and where the player
 * lands. A fight is begun and drained of its reports, then the results are driven in steps: a
 * first call asks the screen for a frame, and the test itself makes the second call that fills in
 * the panel. Boss and clan cases hand a server reply straight to the results. Popups hold their
 * closing callback, so a test can look at the battle before and after it is let go.
 */
#include "legacy/client/battle/BattleResults.h"
#include "legacy/client/data/BattleData.h"
#include "legacy/client/link/Clan.h"
#include "legacy/client/missions/Mission.h"
#include "legacy/client/objects/Enemy.h"
#include "legacy/support/BattleTest.h"

namespace {

using namespace legacy;
using testing::Contains;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::SizeIs;

struct LegacyBattleResults : BattleTest {
    // Levels and rewards wait until the test closes them.
    struct Popups : PopupMovie {
        using PopupMovie::PopupMovie;
        void showLevelUp(const Done& done) override { open("level up", done); }
        void showBossReward(const Value& gains, const Value&, const Value& items, const Done& done) override
        {
            open("reward " + gains["gold"].toString() + ' ' + gains["xp"].toString() + ' ' + items.toString(), done);
        }
        void addReward(const Value& ids) override { test.tell("rewards", {ids.toString()}); }
        // Keeps the callback instead of calling it, so whatever should wait for the popup stays
        // undone until the test calls close().
        void open(const QString& popup, const Done& done)
        {
            test.tell(popup, {});
            close = done;
        }
        Done close;
    };
    // An enemy whose movie says what it leaves.
    struct Prey : Enemy {
        Prey(Context& context, unsigned xp, unsigned gold) : Enemy(context, entry(context, xp, gold)) {}
        // Builds the registry entry before the Enemy base is constructed, which is why it is
        // static: no member of Prey exists yet at that point.
        static Value entry(Context& context, unsigned xp, unsigned gold)
        {
            struct Moves : FighterActionBase {};
            struct Movie : LoadedMovie {
                // Whatever class is asked for, the same moves object comes back, so the rewards
                // set below are the ones the enemy reads.
                MovieObjectPtr create(const QString&) const override { return moves; }
                std::shared_ptr<Moves> moves = std::make_shared<Moves>();
            };
            const auto movie = std::make_shared<Movie>();
            movie->moves->rewardXP = xp;
            movie->moves->rewardGold = gold;
            // The name comes from the experience alone, so two preys of equal experience share one
            // registry entry name; give them different values if their gold differs.
            const QString name = QString("prey%1").arg(xp);
            context.the<EnemyRegistry>().addEnemySwf(name, movie);
            return Value::record({{"swfName", name}, {"clsName", "Prey"}});
        }
    };

    LegacyBattleResults()
    {
        the<Outside>().popup = popups;
        // The battle frame has to be current before furnishResults() adds the result fields to the
        // screen.
        document.gotoAndStop(Timeline::BATTLE);
        furnishResults();
        clan.clanData = Value::record({{"name", "Owls"}, {"reputation", 100}});
        clan.battleClanData = Value::record({{"name", "Rooks"}, {"reputation", 70}});
    }

    void fight(unsigned subType = BattleData::SUBTYPE_NORMAL)
    {
        battle.subType = subType;
        begin(Battle::TYPE_LOCAL, {enemy()});
        // Drops what the start of the battle reported, so that each check sees only what the
        // results themselves say.
        heard();
    }
    QString text(const char* name) const { return screen->clip[name].text(); }
    // What was saved after a battle: experience, gold and whom it was against.
    std::string saved()
    {
        // The save is read from the gateway only after pending replies are through. Anything but
        // exactly one save comes back as a count, such as "0 saves", which makes a failed
        // comparison readable.
        awaitReplies();
        const auto calls = gateway.take("CharacterService.updateCharacter");
        if (calls.size() != 1)
            return std::to_string(calls.size()) + " saves";
        return QString("%1 %2 %3")
            .arg(calls[0][3].toString(), calls[0][4].toString(), calls[0][8].toString())
            .toStdString();
    }

    const std::shared_ptr<Popups> popups = std::make_shared<Popups>(*this);
    Clan& clan = the<Clan>();
    BattleResults& results = the<BattleResults>();
    BattleFlags& flags = the<BattleFlags>();
};

TEST_F(LegacyBattleResults, TheVictorTakesWhatTheEnemiesLeave)
{
    fight();
    // The rewards add up over the enemies: 30 + 45 experience and 10 + 0 gold give the "75 10"
    // expected below.
    battle.enemyArr = {std::make_shared<Prey>(context, 30, 10), std::make_shared<Prey>(context, 45, 0)};
    flags.challengedFriends = Value{12, 34};
    const unsigned gold = hero->getGold();
    const int xp = hero->xp();
    results.showBattleWin();
    EXPECT_THAT(heard(), ElementsAre("gotoWin"));
    results.onShowBattleWin();
    EXPECT_EQ(text("xpTxt") + ' ' + text("goldTxt"), "75 10");
    EXPECT_EQ(text("lbl_battle_result"), "title victory!");
    EXPECT_EQ(hero->getGold(), gold + 10);
    EXPECT_EQ(hero->xp(), xp + 75);
    EXPECT_EQ(actor->move, "win");
    // The challenged friends go out in the save as "pvc" and their joined ids. They then move to
    // challengedFriendLose, and the emptied list keeps the next battle's save free of them.
    EXPECT_EQ(saved(), "75 10 pvc12,34");
    EXPECT_EQ(flags.challengedFriendLose, (Value{12, 34}));
    EXPECT_TRUE(flags.challengedFriends.isEmpty());
    press("okBtn");
    press("okBtn");
    EXPECT_EQ(document.currentLabel(), "map");
    EXPECT_FALSE(battle.battleMc);

    fight();
    battle.enemyArr = {std::make_shared<Prey>(context, 30, 10)};
    // At rank 8 the panel still shows the 30 experience, but the save carries 0 of it; the 10 gold
    // is saved as usual.
    hero->updateData(Key::RANK, 8);
    results.onShowBattleWin();
    EXPECT_EQ(text("xpTxt"), "30"); // a tutor learns nothing from it
    EXPECT_EQ(saved(), "0 10 ");
}

TEST_F(LegacyBattleResults, ANewLevelIsShownBeforeThePlayerLeaves)
{
    fight();
    // 5000 experience is enough to lift the hero a level, which puts a popup between the button
    // and the way out.
    battle.enemyArr = {std::make_shared<Prey>(context, 5000, 0)};
    results.onShowBattleWin();
    heard();
    press("okBtn");
    press("okBtn");
    // Two presses still open a single popup, and the battle stays up until that popup is closed.
    EXPECT_THAT(heard(), ElementsAre("level up"));
    EXPECT_TRUE(battle.battleMc);
    popups->close();
    EXPECT_FALSE(battle.battleMc);
}

TEST_F(LegacyBattleResults, SomeMissionsShowTheirOwnRewards)
{
    const auto mission = [](const char* field, const Value& value) { return Value::record({{field, value}}); };
    // Grade S, an sp entry and the id msn284 each do without the common panel, so showBattleWin()
    // takes the battle down at once. Grade A alone is no such reason, and msn4 keeps its battle
    // for the panel.
    tables.MISSION_DATA = Value::record({{"msn1", mission("grade", "S")},
                                         {"msn2", mission("sp", 1)},
                                         {"msn284", Value::record()},
                                         {"msn4", mission("grade", "A")}});
    for (const auto& [id, hasPanel] : {std::pair{"msn1", false}, {"msn2", false}, {"msn284", false}, {"msn4", true}}) {
        fight();
        the<Mission>().curMissionID = id;
        results.showBattleWin();
        EXPECT_EQ(battle.battleMc != nullptr, hasPanel) << id;
    }
}

// ---- Bosses

TEST_F(LegacyBattleResults, ABossPaysAndIsRemembered)
{
    fight(BattleData::SUBTYPE_BOSS);
    battle.bossId = "enemy309,enemy310";
    // 310 is already on the list, so only 309 is added; a boss beaten before must not appear
    // twice.
    flags.bosLose = Value::list({310});
    const unsigned gold = hero->getGold();
    // The reply gives bare item numbers, and the popup receives them as ids: 4 and 9 become item4
    // and item9.
    const Value reward = Value::record({{"gold", 50}, {"xp", 70}, {"item", {4, 9}}});
    results.getBossRewardResponse02(Value::record({{"status", 1}, {"result", reward}}));
    EXPECT_THAT(heard(), ElementsAre("reward 50 70 item4,item9"));
    EXPECT_EQ(flags.bosLose, (Value{310, 309}));
    EXPECT_EQ(hero->getGold(), gold + 50);
    // The boss's 50 gold is already on the hero, yet the save reports 0 0, since these gains are
    // not passed on as battle gains.
    EXPECT_EQ(saved(), "0 0 ");
    popups->close();
    EXPECT_FALSE(battle.battleMc);

    fight(BattleData::SUBTYPE_BOSS);
    results.addBattleReward({"item4", "item9"});
    // Without a result in the reply there is no reward popup. The battle closes directly and the
    // items collected beforehand are shown on the way out.
    results.getBossRewardResponse02(Value::record({{"status", 1}}));
    EXPECT_THAT(heard(), ElementsAre("rewards item4,item9"));
    EXPECT_FALSE(battle.battleMc);
    fight();
    results.BattleReward();
    EXPECT_THAT(heard(), IsEmpty()); // given once
}

TEST_F(LegacyBattleResults, ACrewWarsBossTellsTheDamage)
{
    fight(BattleData::SUBTYPE_BOSS);
    flags.isNewClanWar = true;
    the<Party>().recruitFriendTmpData = {record({{Key::ID, 8}})};
    // One reply does several things here: it stores the damage, raises the double reward flag,
    // ends the crew war state and leaves the one recruited friend as the party.
    results.getBossRewardResponse02(Value::record({{"status", 1}, {"dmg", 900}, {"double_reward", true}}));
    EXPECT_EQ(flags.crewDamage, 900);
    EXPECT_TRUE(flags.showDoubleCrewWarReward && !flags.isNewClanWar);
    EXPECT_THAT(the<Party>().partyMembers, SizeIs(1));
}

// ---- Clans

TEST_F(LegacyBattleResults, AClanBattleMovesReputation)
{
    const Value reply = Value::record({{"status", 1}, {"result", 20}, {"prestige_gain", 3}});
    const struct {
        unsigned result;
        const char *clans, *gains, *screen;
    } cases[] = {
        {1, "Owls 120 Rooks 70", "20 3 -", "panel"},
        {2, "Rooks 70 Owls 140", "0 - 3", "panel"},
    };
    // The cases share the clan's data, so their order matters: Owls go from 100 to 120 in the
    // first and from 120 to 140 in the second, while Rooks stay at 70.
    for (const auto& [result, clans, gains, next] : cases) {
        fight(BattleData::SUBTYPE_CLAN);
        battle.battleResult = result;
        results.gotClanBattleResult(reply);
        EXPECT_THAT(heard(), ElementsAre("gotoClanResult"));
        results.onClanResult();
        EXPECT_EQ(
            QStringList({text("winClanTxt"), text("winTotalRepTxt"), text("loseClanTxt"), text("loseTotalRepTxt")})
                .join(' '),
            clans);
        // The dash marks the field of the side the player was not on.
        EXPECT_EQ(text("winRepTxt") + ' ' + text("SelfWinRepTxt") + ' ' + text("selfLoseRepTxt"), gains);
        press("okBtn");
        EXPECT_EQ(document.currentLabel(), next);
        EXPECT_FALSE(battle.battleMc);
    }
    // Both replies carry a prestige gain of 3, and the flag sums them whichever way the battle
    // went.
    EXPECT_EQ(flags.clanPrestige, 6);
}

TEST_F(LegacyBattleResults, WhoHasLeftTheClanGoesHome)
{
    // The message is taken from the seventh place of the entry; the empty strings only fill the
    // places before it.
    language->entries[1792] = Value{"", "", "", "", "", "", "you are no member"};
    fight(BattleData::SUBTYPE_CLAN);
    results.gotClanBattleResult(Value::record({{"status", 1}, {"quit_clan", 1}}));
    EXPECT_THAT(heard(), ElementsAre("showOk you are no member true"));
    answer(0);
    EXPECT_EQ(document.currentLabel(), "map");
    // Leaving this way must also put the battle's kind back to normal, and the clan's reputation
    // stays as it was.
    EXPECT_EQ(battle.subType, BattleData::SUBTYPE_NORMAL);
    EXPECT_EQ(clan.clanData["reputation"], 100);
}

} // namespace
