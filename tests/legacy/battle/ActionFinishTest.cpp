/*
 * Checks what happens when an action's animations are over: the battle is won, lost or continued,
 * a follow-up strike begins, or the pools are set to the server's numbers. A test begins a battle,
 * sets the attacker, defender and action through actBy, calls finish, and reads the states and
 * messages sent out. The same callback serves every animation, so it has to wait while one of the
 * two fighters is still moving. Reading the states empties them, so each check starts afresh.
 */
#include "legacy/client/battle/ActionFinish.h"
#include "legacy/client/missions/Mission.h"
#include "legacy/support/BattleTest.h"

namespace {

using namespace legacy;
using testing::Contains;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::Not;

struct LegacyActionFinish : BattleTest {
    void finish() { the<ActionFinish>().actionFinish_CB(); }
    // Call this after begin. It also throws away the states and messages gathered so far, so that
    // later checks see just what finish brings about.
    void actBy(const FighterPtr& attacker, const FighterPtr& defender, std::vector<Value::Field> action = {})
    {
        battle.attacker = attacker;
        battle.defender = defender;
        attacker->setBattleAction(Value::recordOf(std::move(action)));
        heard();
        client->messages.clear();
    }
    // The HP are unsigned, so they are turned into an int before the sign is changed. Both the HP
    // and the flag are set, as a real death would leave them.
    static void fell(const FighterPtr& fighter)
    {
        fighter->updateHP(-int(fighter->hp()));
        fighter->isDead = true;
    }
};

TEST_F(LegacyActionFinish, TheLastAnimationEndsTheAction)
{
    const auto boar = enemy();
    begin(Battle::TYPE_LOCAL, {boar});
    actBy(hero, boar);
    // Both fighters are moving, so the first two calls find one still busy and stay silent; the
    // third ends the action.
    hero->isPlayingAnimation = boar->isPlayingAnimation = true;
    finish();
    hero->isPlayingAnimation = false;
    finish();
    EXPECT_THAT(heard(), IsEmpty());
    boar->isPlayingAnimation = false;
    finish();
    EXPECT_THAT(heard(), ElementsAre("action_finish"));
    EXPECT_EQ(told()["charId"], QString::number(id));

    // The hero has fallen as well, but the check for a win comes first.
    fell(boar);
    fell(hero);
    finish();
    EXPECT_THAT(heard(), ElementsAre("battle_win BATTLE_HAV_WIN")); // whoever else has fallen

    // Without an attacker there is no action to end, so a late callback does nothing.
    battle.attacker = nullptr; // an animation of the last battle
    finish();
    EXPECT_THAT(heard(), IsEmpty());
}

TEST_F(LegacyActionFinish, WhatDecidesABattle)
{
    using Setting = std::function<void(LegacyActionFinish&, const FighterPtr& weak, const FighterPtr& partner)>;
    // The playtime field marks an enemy. At half its HP, -2 already wins the battle, though the
    // other enemy still stands; with -1 the fight goes on.
    const auto marked = [](int mark) {
        return [mark](LegacyActionFinish& test, const FighterPtr& weak, const FighterPtr&) {
            test.the<Mission>().curMissionID = "msn136";
            weak->updateData(Key::SESSION_PLAYTIME, mark);
            weak->syncHp(int(weak->maxHP() / 2));
        };
    };
    // The battle is in round 10: a limit of 10 is reached and loses, while 11 leaves a round to
    // play.
    const auto roundLimit = [](int amount) {
        return [amount](LegacyActionFinish& test, const FighterPtr&, const FighterPtr&) {
            test.battle.round = 10;
            test.tables.battleRuleArr =
                Value::list({Value::record({{"attribute", "round"}, {"type", 1}, {"amount", amount}})});
        };
    };
    // The mission decides whether a fallen partner matters: in msn135 it loses the battle, in
    // msn134 it does not.
    const auto withoutPartner = [](const char* mission) {
        return [mission](LegacyActionFinish& test, const FighterPtr&, const FighterPtr& partner) {
            test.the<Mission>().curMissionID = mission;
            fell(partner);
        };
    };
    const struct {
        const char* about;
        Setting setting;
        const char* told;
    } cases[] = {
        {"one half is enough", marked(-2), "battle_win BATTLE_HAV_WIN"},
        {"this one has to fall", marked(-1), "action_finish"},
        {"the rounds are over", roundLimit(10), "battle_lose"},
        {"one more round", roundLimit(11), "action_finish"},
        {"everyone has to come home", withoutPartner("msn135"), "battle_lose"},
        {"partners may fall", withoutPartner("msn134"), "action_finish"},
    };
    for (const auto& [about, setting, told] : cases) {
        SCOPED_TRACE(about);
        const auto boar = enemy(), heron = enemy(), wren = fighter(FighterType::TYPE_NPC);
        // The cases share one fixture, so the mission and the rules left by the case before are
        // cleared first.
        the<Mission>().curMissionID = QString();
        tables.battleRuleArr = Value::list();
        begin(Battle::TYPE_LOCAL, {heron, boar}, {wren});
        // The setting changes the battle that has just begun, so it has to run after begin and
        // before finish.
        setting(*this, boar, wren);
        actBy(hero, boar);
        finish();
        EXPECT_THAT(heard(), ElementsAre(told));
    }
}

TEST_F(LegacyActionFinish, AnEventTakesBackWhatItLent)
{
    const auto wren = fighter(FighterType::TYPE_NPC), before = fighter(FighterType::TYPE_NPC);
    begin(Battle::TYPE_LOCAL, {enemy()}, {wren});
    the<EventState>().eventName = "Vday2015";
    // The party from before the event is kept here and comes back when the battle is over.
    the<Party>().prevPartyMemberArr = {before};
    actBy(hero, battle.enemyArr[0]);
    finish();
    // An action that does not end the battle leaves the event in place.
    EXPECT_EQ(the<EventState>().eventName, "Vday2015");
    // The partner's fall loses this battle while the hero still stands. That ends the event and
    // brings the old party back.
    fell(wren);
    finish();
    EXPECT_THAT(heard(), ElementsAre("action_finish", "battle_lose"));
    EXPECT_EQ(the<Party>().partyMembers, std::vector<FighterPtr>{before});
    EXPECT_EQ(the<EventState>().eventName, "");
}

// ---- What follows an action at once

TEST_F(LegacyActionFinish, ATitanStrikesAgain)
{
    tables.BLOODLINE_DATA = Value::record({{"bloodline1", Value::record({{"type", 0}})}});
    tables.BLOODLINE_SKILL_DATA =
        Value::record({{"bloodline_skill1021", Value::record({{"skill_id", "skill1021"}, {"postype", "melee1"}})}});
    const auto giant = enemy({{Key::BLOODLINE_SKILL, Value::list({Value::record({{"skill_id", 1021}})})}});
    const auto fist = giant->learn(1021, &TestFighter::bloodlineSwfArr);
    begin(Battle::TYPE_LOCAL, {giant});
    // The second blow is already worked out and carried in the first action's fields: damage,
    // effect and the point to strike from.
    actBy(giant, hero,
          {{"action", "attack"},
           {"hitNum", 1},
           {"titan", true},
           {"titanDamage", 30},
           {"titanstun", true},
           {"titanEffect", Value::record({{"type", "stun"}})},
           {"TitanattackPoint", Value::record({{"x", 200}, {"y", 300}})}});
    // Instead of reporting the end, this starts the second clip with the damage as a negative
    // number, moves the giant to the given point and rewrites its action for the new blow.
    finish();
    EXPECT_THAT(heard(), IsEmpty());
    EXPECT_EQ(fist->played["dmg"], -30);
    EXPECT_EQ(giant->charMc.position(), QPointF(200, 300));
    const Value action = giant->getBattleAction();
    EXPECT_EQ(action["dmgArr"][0]["characterId"], hero->getCharacterId());
    EXPECT_EQ(action["dmgArr"][0]["dmg"], -30);
    EXPECT_EQ(action["effect"]["type"], "stun");

    // The hit shows the 30 but does not take them off the HP a second time.
    const unsigned before = hero->hp(); // the rules have taken it
    fist->hits();
    EXPECT_THAT(said(), Contains("playerMc_1 normal: 30"));
    EXPECT_EQ(hero->hp(), before);
    // The action counts as finished after the clips of both sides have ended.
    actor->ends();
    fist->ends();
    EXPECT_THAT(heard(), ElementsAre("action_finish"));
}

TEST_F(LegacyActionFinish, ACopiedSkillIsTheDefendersToUse)
{
    tables.BLOODLINE_SKILL_DATA = Value::record({{"bloodline_skill1023", Value::record({{"name", "Mirror"}})}});
    const auto boar = enemy();
    begin(Battle::TYPE_LOCAL, {boar});
    // Attacker and defender change places, and the defender calls out the name of skill 1023. The
    // cooldown is switched off for the copied skill, and beginning the next battle switches it on
    // again.
    actBy(hero, boar, {{"action", "skill"}, {"copyJutsu", true}});
    finish();
    EXPECT_EQ(battle.getAttacker(), boar);
    EXPECT_EQ(battle.getDefender(), hero);
    EXPECT_TRUE(battle.noCoolDown);
    EXPECT_THAT(said(), ElementsAre("enemyMc_1 word: Mirror"));

    begin(Battle::TYPE_NETWORK, {boar});
    EXPECT_FALSE(battle.noCoolDown) << "a skill of the next battle has to rest again";
}

TEST_F(LegacyActionFinish, ASkillThatStrikesTooOftenIsReported)
{
    const auto boar = enemy();
    begin(Battle::TYPE_LOCAL, {boar});
    tables.SKILL_DATA = Value::record({{"skill3", Value::record({{"skill_hit_num", 2}})}});
    // The table allows 2 hits, so 1 and 2 pass and 3 is reported. The report holds the action, the
    // skill, the hits made and the hits allowed.
    for (const int hits : {1, 2, 3}) {
        actBy(hero, boar, {{"action", "skill"}, {"skillId", "skill3"}, {"hitNum", hits}});
        finish();
    }
    awaitReplies();
    const auto reports = gateway.take("ReportService.pvpActionHitLog");
    ASSERT_EQ(reports.size(), 1u);
    EXPECT_EQ(reports[0].toString(), "skill,skill3,3,2");

    Out::logger.clear();
    // This skill is not in the table, so there is no limit to compare with. That is logged, and
    // the action ends all the same.
    actBy(hero, boar, {{"action", "skill"}, {"skillId", "skill9"}, {"hitNum", 2}});
    finish();
    EXPECT_THAT(Out::logger, ElementsAre("Out :: Error :: Battle :: pvpActionHitLog error"));
    EXPECT_THAT(heard(), ElementsAre("action_finish"));
}

// ---- Battles between players

TEST_F(LegacyActionFinish, TheServerHasTheLastWordOnPools)
{
    const auto rival = fighter(FighterType::TYPE_PVPCHARACTER), stranger = fighter(FighterType::TYPE_PVPCHARACTER);
    begin(Battle::TYPE_NETWORK, {rival, stranger});
    // The stranger is left out of this list, so the row sent for it is ignored; 999 is listed but
    // has no fighter, which ends in the log.
    the<PvpState>().PvpAllPlayer = {id, rival->getCharacterId(), 999};
    const auto row = [](int type, int id, int hp) {
        return Value::record({{"type", type}, {"ID", id}, {"HP", hp}, {"CP", 2}, {"SP", 1}});
    };
    const unsigned full = hero->hp();
    // Rows of type 1 set the HP of a listed player, here the rival's to 30. The hero's row has
    // type 4 and leaves the HP as they were.
    battle.lastBattleAction = Value::record({{"syncData",
                                              {row(1, rival->getCharacterId(), 30), row(4, id, 5),
                                               row(1, stranger->getCharacterId(), 5), row(1, 999, 5)}}});
    actBy(hero, rival, {{"action", "attack"}});
    rival->setBattleDebuff(Value::record({{"type", "burn"}, {"duration", 2}}));
    // A dead attacker does not stop the message; its death goes along in char_dead.
    hero->isDead = true;
    finish();
    EXPECT_EQ(rival->hp(), 30u);
    EXPECT_EQ(hero->hp(), full);
    EXPECT_EQ(stranger->hp(), stranger->maxHP());
    EXPECT_FALSE(rival->isBattleDebuffActive("burn"));
    EXPECT_THAT(Out::logger, Contains("Out :: Error :: Battle :: syncHpCp error")); // nobody has the last id
    const Value message = told();
    EXPECT_EQ(message["state"], "action_finish");
    EXPECT_EQ(message["char_dead"], true);
}

TEST_F(LegacyActionFinish, PlayersWhoHaveLeftAreMarked)
{
    const auto rival = fighter(FighterType::TYPE_PVPCHARACTER), other = fighter(FighterType::TYPE_PVPCHARACTER);
    begin(Battle::TYPE_NETWORK, {rival, other});
    // Counts the icons in the holder that lies next to the fighter's clip.
    const auto marks = [](const FighterPtr& one) { return one->charMc.parent()["disconnect_holder"].childCount(); };
    auto library = std::make_shared<movie::Movie>();
    library->classes["disconnect_Icon"] = sketch::plate();
    the<Shell>().lib = std::make_shared<LoadedMovie>(library);

    const QString rivalId = QString::number(rival->getCharacterId());
    the<ActionFinish>().playerDisconnect(rivalId);
    EXPECT_EQ(marks(rival), 1);
    EXPECT_EQ(marks(other), 0);
    // Players who left during loading wait in this list. checkLoadingQuit marks them one by one
    // and empties it, so a second call would not mark them again.
    battle.loadingQuitArr = Value{rivalId, QString::number(other->getCharacterId())};
    the<ActionFinish>().checkLoadingQuit();
    EXPECT_TRUE(battle.loadingQuitArr.isEmpty());
    EXPECT_EQ(marks(rival), 2); // one for each time
    EXPECT_EQ(marks(other), 1);
    EXPECT_EQ(marks(hero), 0);

    battle.pvpCurrencyGainDisplay = true; // and the player has none
    // The rival's id is given, yet with this display switched on the hero gets a mark too.
    the<ActionFinish>().playerDisconnect(rivalId);
    EXPECT_EQ(marks(hero), 1);
}

} // namespace
