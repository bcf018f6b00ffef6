/*
 * Plays attack actions between a hero with id 1 and an enemy with id 2, and compares the words,
 * HP, moves and effects they leave. The fixture packs blows into an action for strike; strikeAgain
 * then repeats the hit. In a local battle playback leaves the first hit's HP to the rules, while
 * in a network battle it takes the HP itself. heardWords hands over only what was said since its
 * last call, so a test reads or drops the words before the step it wants to judge.
 */
#include "legacy/client/objects/Character.h"
#include "legacy/client/shell/Party.h"
#include "legacy/client/social/Achievement.h"
#include "legacy/support/DuelTest.h"

namespace {

using namespace legacy;
using testing::ElementsAre;
using testing::IsEmpty;

struct LegacyDamagePlayback : DuelTest {
    // What the hit did to the enemy, or to somebody else.
    static Value blow(int damage, std::vector<Value::Field> more = {}, int id = 2)
    {
        // The damage keeps its sign: the tests write a loss as a negative number, and -100 is
        // shown as 100.
        more.push_back({"characterId", id});
        more.push_back({"dmg", damage});
        return Value::recordOf(more);
    }
    // The extra fields belong to the action as a whole, not to one blow. kind becomes its name,
    // which decides whether a skill's hit count matters.
    Value attack(std::vector<Value> blows, std::vector<Value::Field> more = {}, const char* kind = "attack")
    {
        more.push_back({"action", kind});
        more.push_back({"dmgArr", Value::list(std::move(blows))});
        return strike(std::move(more));
    }
};

// 100 damage to the enemy, who has 1000 HP.
TEST_F(LegacyDamagePlayback, ShowsWhatAHitDid)
{
    // Words are compared in order, so a case also settles what is said before the blow and what
    // after it.
    struct Case {
        const char* name;
        std::vector<Value::Field> action;
        Words local, network;
        unsigned heroHp, enemyHp; // after the network battle's
    };
    const Words plain{"enemy (normal): 100"};
    // In the drain, 40.9 is cut to 40 and the enemy ends at 1000 - 100 - 40 = 860. Among the
    // restores, a 0 says nothing and the hero's loss of 5 leaves him 995. Burning shows 2.5 as 3.
    // The two drains in words are heard in the local battle only, and the losses under feedback
    // are shown without touching the hero's HP.
    const Case cases[] = {
        {"alone", {}, plain, plain, 1000, 900},
        {"critical", {{"critical", true}}, {"enemy (critical): 100"}, {"enemy (critical): 100"}, 1000, 900},
        {"restores",
         {{"defenderRestoreHp", 20}, {"defenderDamageCp", -30}, {"attackerRestoreHp", 0}, {"attackerDamageHp", -5}},
         {"enemy: +20hp", "enemy: -30cp", "enemy (normal): 100", "hero: -5hp"},
         {"enemy: +20hp", "enemy: -30cp", "enemy (normal): 100", "hero: -5hp"},
         995,
         900},
        {"drain",
         {{"effect", effect("drain_hp", 0, 0, {{"damageHp", 40.9}})}},
         {"enemy: text 48240", "hero: +HP40", "enemy (normal): 100"},
         {"enemy: text 48240", "hero: +HP40", "enemy (normal): 100"},
         1000,
         860},
        {"two drains in words",
         {{"effect", effect("drain_hp_cp", 0, 0, {{"damageHp", 40}, {"damageCp", 7}})}},
         {"enemy: text 48240", "hero: +HP40", "enemy: text 3497", "hero: +CP7", "enemy (normal): 100"},
         plain,
         1000,
         900},
        {"burning",
         {{"effect", effect("burning", 2.5)}},
         {"enemy: burns 3", "enemy (normal): 100"},
         {"enemy: burns 3", "enemy (normal): 100"},
         1000,
         900},
        {"own blood",
         {{"selfhit", 30}},
         {"hero: text 333", "enemy (normal): 100"},
         {"hero: text 333", "enemy (normal): 100"},
         970,
         900},
        {"revenge",
         {{"reactiveEffect", effect("bundle", 0, 2)}},
         {"enemy (normal): 100", "hero: text 325"},
         {"enemy (normal): 100", "hero: text 325"},
         1000,
         900},
        {"feedback",
         {{"feedback", Value{effect("reactive_force", 0, 0, {{"damage", 30}, {"resisted", true}}),
                             effect("bl_cpdmg", 0, 0, {{"damage", 40}})}}},
         {"enemy (normal): 100", "hero: text 484", "hero: text 533", "hero: -30hp", "hero: text 1869 -40HP"},
         {"enemy (normal): 100", "hero: text 484", "hero: text 533", "hero: -30hp", "hero: text 1869 -40HP"},
         1000,
         900},
    };
    // A text without an entry appears as its bare number, like "text 333", and the amount would
    // not be seen.
    language->texts[289] = "burns [valamt]";
    for (const Case& one : cases)
        for (const char* type : {Battle::TYPE_LOCAL, Battle::TYPE_NETWORK}) {
            battle.type = type;
            // The network round changes HP, so both fighters go back to 1000 before each attack.
            hero->updateData(DBCharacterData::HP, 1000);
            enemy->updateData(DBCharacterData::HP, 1000);
            attack({blow(-100)}, one.action);
            const bool isLocal = battle.isLocal();
            EXPECT_EQ(heardWords(), isLocal ? one.local : one.network) << one.name << " in a battle " << type;
            EXPECT_EQ(hero->hp(), isLocal ? 1000 : one.heroHp) << one.name << " in a battle " << type;
            EXPECT_EQ(enemy->hp(), isLocal ? 1000 : one.enemyHp) << one.name << " in a battle " << type;
        }
    // Effects pile up over all cases and both battle types, so these two lines also show that no
    // other case left one behind.
    EXPECT_EQ(effectsOn(hero), "-bundle 2");
    EXPECT_EQ(effectsOn(enemy), "-burning 3");
}

TEST_F(LegacyDamagePlayback, ADodgeShowsNothingElse)
{
    // Emptied, so that the dodge found below can't be left from an earlier move.
    enemy->actor->move = "";
    // The dodge silences the whole action: the restored 5 HP, the selfhit of 3 and the stun all go
    // untold.
    attack({blow(-100, {{"defenderRestoreHp", 5}})}, {{"dodge", true}, {"selfhit", 3}, {"effect", effect("stun")}});
    EXPECT_THAT(heardWords(), ElementsAre("enemy: text 293!"));
    EXPECT_EQ(enemy->actor->move, "dodge");

    // In a network battle everyone dodges alone.
    battle.type = Battle::TYPE_NETWORK;
    // Here the dodge is a record by character id. Enemy 2 dodges and keeps 1000, hero 1 takes the
    // 70 and ends at 930.
    attack({blow(-100), blow(-70, {}, 1)}, {{"dodge", Value::record({{"2", true}, {"1", false}})}});
    EXPECT_THAT(heardWords(), ElementsAre("enemy: text 293!", "hero (normal): 70"));
    EXPECT_EQ(enemy->hp(), 1000u);
    EXPECT_EQ(hero->hp(), 930u);
}

TEST_F(LegacyDamagePlayback, ADeadlyBlowLeavesWhatWasRestored)
{
    battle.type = Battle::TYPE_NETWORK;
    enemy->updateData(DBCharacterData::HP, 30);
    // 30 + 50 - 500 is far below zero, yet 50 HP are expected: the blow takes what the enemy had,
    // and the restored amount stands.
    attack({blow(-500, {{"defenderRestoreHp", 50}})});
    EXPECT_THAT(heardWords(), ElementsAre("enemy (heal): +50hp", "enemy (normal): 500"));
    EXPECT_EQ(enemy->hp(), 50u);
}

TEST_F(LegacyDamagePlayback, WhoeverFallsByAFurtherHitMayRise)
{
    const QString id = QString::number(enemy->getCharacterId());
    enemy->syncHp(150);
    // A chance of 100 makes the rising certain, and the amount 30 is a percentage: 30 percent of
    // 1000 HP gives the 300 below.
    enemy->setBattleBuff(effect("bl_resurrection.skill1", 30, 999, {{"chancetoeffect", 100}}));
    enemy->setBattleDebuff(effect("bleeding"));
    // Playback fills the empty resurrectionObj with the risen HP under the character's id, and the
    // test reads it from the returned action.
    const Value action = attack({blow(-100)}, {{"resurrectionObj", Value::record()}});
    EXPECT_EQ(enemy->hp(), 150u); // the rules have taken the first
    strikeAgain();
    EXPECT_EQ(enemy->hp(), 50u);
    strikeAgain();
    EXPECT_EQ(enemy->hp(), 300u);
    // Rising strips buffs and debuffs alike, the resurrection itself included.
    EXPECT_EQ(effectsOn(enemy), "");
    EXPECT_EQ(action["resurrectionObj"][id]["hp"], 300);
    heardWords();
    strikeAgain();
    EXPECT_EQ(enemy->hp(), 300u) << "it is still on the ground";
    EXPECT_THAT(heardWords(), IsEmpty());
}

TEST_F(LegacyDamagePlayback, AFurtherHitTakesItsDamageAsOftenAsTheSkillSays)
{
    // Five hits, of which the four further ones can cost HP. With skill_hit_num 3 only the second
    // and third do, which makes 200; without it all four do, which makes 400. A plain attack
    // ignores the number.
    const auto damageOf = [this](const char* kind, std::vector<Value::Field> skill) {
        enemy->updateData(DBCharacterData::HP, 1000);
        // The parameter hides the fixture's own skill, hence the this->.
        attack({blow(-100)}, {{"skillId", this->skill(std::move(skill))}}, kind);
        for (int hit = 2; hit <= 5; ++hit)
            strikeAgain();
        return 1000 - int(enemy->hp()); // beside the first, which the rules have taken
    };
    EXPECT_EQ(damageOf("skill", {{"skill_hit_num", 3}}), 200);
    EXPECT_EQ(damageOf("skill", {}), 400);
    EXPECT_EQ(damageOf("attack", {{"skill_hit_num", 3}}), 400);

    // The server's effects and answers come with the first one only.
    battle.type = Battle::TYPE_NETWORK;
    attack({blow(-100)}, {{"effect", effect("poison")}, {"feedback", Value{effect("bl_passive_stun")}}});
    heardWords();
    strikeAgain();
    EXPECT_THAT(heardWords(), ElementsAre("enemy (normal): 100"));
}

TEST_F(LegacyDamagePlayback, ADummyTakesTheBlow)
{
    // Naming CharacterBase calls its own setBattleBuff and skips any override in the fighter's
    // class.
    enemy->CharacterBase::setBattleBuff(effect("protect_by_dummy"));
    // Each local blow uses up one of the two clones, so the buff outlasts the first blow and is
    // gone after the second.
    enemy->getBattleBuff()["protect_by_dummy"].set("remainClones", 2);
    // Keyed by the id of whoever is struck. The local entry names a move and the buff to count
    // down; the network one further below is just the move.
    const Value clones =
        Value::record({{"2", Value::record({{"effectName", "dummy_burn"}, {"buffName", "protect_by_dummy"}})}});
    attack({blow(-100)}, {{"clones", clones}});
    EXPECT_THAT(heardWords(), ElementsAre("enemy: text 2030(-1)", "enemy (normal): 100"));
    EXPECT_EQ(enemy->actor->move, "dummy_burn");
    EXPECT_EQ(effectsOn(enemy), "+protect_by_dummy 3");
    attack({blow(-100)}, {{"clones", clones}});
    EXPECT_EQ(effectsOn(enemy), "");

    battle.type = Battle::TYPE_NETWORK;
    attack({blow(-100)}, {{"clones", Value::record({{"2", "dummy"}})}});
    EXPECT_EQ(enemy->actor->move, "dummy");
    // A network blow would otherwise cost 100, so the full HP shows that the dummy bore it.
    EXPECT_EQ(enemy->hp(), 1000u);
}

TEST_F(LegacyDamagePlayback, TalentsAnswerOnceAndRemovedEffectsAreNamed)
{
    battle.type = Battle::TYPE_NETWORK;
    enemy->CharacterBase::setBattleBuff(effect("guard"));
    language->texts[1809] = "no [valeffecttype]";
    // The two reactions differ only in charId. 9 is neither fighter, so that one must stay silent.
    const auto reaction = [](int id) {
        return Value::record(
            {{"Effect", effect("bl_dodge", -10, 3, {{"target", 1}})}, {"BLSkillID", "skill1011"}, {"charId", id}});
    };
    attack({blow(-10), blow(-20)}, {{"dodge", flagFor(enemy, false)},
                                    {"EFFECT_REACTIVE_DEBUFF_DEFENDER", Value{reaction(2), reaction(9)}},
                                    {"removedEffectList", Value{Value::record({{"targetId", 2}, {"type", "guard"}}),
                                                                Value::record({{"targetId", 1}, {"type", "burn"}})}},
                                    {"effect", effect("burn_cp_clear_buff_weak")}});
    // The talent's text 799 comes with the first blow only, while the removed guard is named with
    // both. The burn was the hero's and is not mentioned over the enemy.
    EXPECT_THAT(heardWords(),
                ElementsAre("enemy: text 877", "enemy: no text 636", "enemy: text 799", "enemy (normal): 10",
                            "enemy: text 877", "enemy: no text 636", "enemy (normal): 20"));
    EXPECT_EQ(effectsOn(enemy), "");
}

TEST_F(LegacyDamagePlayback, TheTitanIsAimedAndTheFallenAreCounted)
{
    const auto at = [&] { return hero->getBattleAction()["TitanattackPoint"]; };
    hero->charMc.moveTo(100, 0);
    enemy->charMc.moveTo(900, 40);
    attack({blow(-100)}, {{"titan", true}});
    EXPECT_EQ(at(), Value::record({{"x", 600}, {"y", 40}}));
    hero->charMc.moveTo(1200, 0);
    attack({blow(-100)}, {{"titan", true}});
    // With the hero on the right, the aim lies 80 * 1.5 = 120 past the enemy on his side, at 1020.
    // The height is the enemy's either way.
    EXPECT_EQ(at(), Value::record({{"x", 900 + 80 * 1.5}, {"y", 40}}));

    DBCharacter record;
    // Kills are counted on the party's main character, so the hero is entered there under his own
    // id.
    record.set(DBCharacterData::ID, hero->getCharacterId());
    context.the<Party>().setMainChar(record);
    enemy->updateData(DBCharacterData::HP, 0);
    const auto fallen = [&] { return context.the<Party>().getMainChar()->statisticBattle["ENEMY_KILLED"].toInt(); };
    attack({blow(-100)});
    strikeAgain();
    EXPECT_EQ(fallen(), 1) << "once, however often it is struck";
    enemy->isDead = true;
    attack({blow(-100)});
    EXPECT_EQ(fallen(), 1);
    // Taken back, so that only isNewChar can hold the count at 1.
    enemy->isDead = false;
    context.the<Party>().isNewChar = true;
    attack({blow(-100)});
    EXPECT_EQ(fallen(), 1);
}

TEST_F(LegacyDamagePlayback, HealsReachWhomTheActionNames)
{
    // Only the first entry names a fighter who is here. The list goes before the action's own
    // heal, so 30 is heard and not 5.
    const Value list{Value::record({{"target", 1}, {"heal", 30}}), Value::record({{"target", 9}, {"heal", 30}})};
    for (const char* type : {Battle::TYPE_LOCAL, Battle::TYPE_NETWORK}) {
        battle.type = type;
        // The heal on oneself makes the hero the defender, so the second round has to name the
        // enemy again.
        battle.defender = enemy;
        hero->updateData(DBCharacterData::HP, 100);
        const Value dodge = flagFor(enemy, false);
        strike({{"effect", effect("heal")}, {"dodge", dodge}, {"healTarget", list}, {"heal", 5}});
        EXPECT_THAT(heardWords(), ElementsAre("hero (heal): 30"));
        EXPECT_TRUE(enemy->getThreat().isEmpty());
        strike({{"effect", effect("heal")}, {"dodge", dodge}, {"target", "self"}, {"heal", 10}});
        EXPECT_THAT(heardWords(), ElementsAre("hero (heal): 10"));
        EXPECT_EQ(battle.defender, hero);
        // 100 + 30 + 10 in the network battle; the local one shows both heals without adding them.
        EXPECT_EQ(hero->hp(), battle.isLocal() ? 100u : 140u);
        EXPECT_EQ(enemy->getThreat()["1"]["accuthreat"], 200);
        // The next round expects to find no threat at its start.
        enemy->resetBattleData();
    }
}

} // namespace
