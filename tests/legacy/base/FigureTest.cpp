/*
 * Checks the fighter as a figure on the screen: its moves, its return from death, its battle frame
 * and marks, and some numbers the battle rules ask of it. A test starts a move on the fighter and
 * then plays the movie's part, with hits() and ends() on the actor or ends() on a skill's clip.
 * Callbacks leave notes that heard() hands over and forgets, so each check sees only what came
 * since the last. A move without a movie or clip reports on the next frame, which frames(1) brings
 * about. The current battle is shared by its fighters, so attacker, defender and type must be set
 * before a move ends.
 */
#include "legacy/client/data/CoreData.h"
#include "legacy/client/shell/Shell.h"
#include "legacy/client/shell/State.h"
#include "legacy/support/Dice.h"
#include "legacy/support/FighterTest.h"
#include "legacy/utils/Out.h"

namespace {

using namespace legacy;
using Key = DBCharacterData;

struct LegacyFigure : FighterTest {
    // Fields such as the skill's id come through more; posType decides whether the fighter walks
    // to its target.
    static Value action(const char* posType, std::vector<Value::Field> more = {})
    {
        more.push_back({"posType", posType});
        return Value::recordOf(more);
    }

    // An enemy's box, beside its frame.
    Clip detailBox(int number) const
    {
        const Clip box = screen.add(Clip::container("detail_box_" + QString::number(number)));
        // Four slots, each with a holder into which the icon of a skill is put.
        for (int skill = 1; skill <= 4; ++skill)
            box.add(Clip::container("skill_" + QString::number(skill))).add(Clip::container("holder"));
        for (const char* text : {"txt_hp", "txt_cp"})
            box.add(Clip::textField({})).setName(text);
        return box;
    }
};

TEST_F(LegacyFigure, IsMirroredAndRestored)
{
    const auto fighter = this->fighter();
    fighter->setScale(-2);
    EXPECT_EQ(QPointF(fighter->swf.scaleX(), fighter->swf.scaleY()), QPointF(-2, 2));
    // The scale works on the one already there: -2 times -1 gives 2 across, not -1. The height
    // never turns negative.
    fighter->setScale(-1);
    EXPECT_EQ(QPointF(fighter->swf.scaleX(), fighter->swf.scaleY()), QPointF(2, 2));
    fighter->swf.moveTo(30, 40);
    // Asking for the movie undoes both the scaling and the shift.
    EXPECT_EQ(fighter->getSwf().matrix(), QTransform());
}

TEST_F(LegacyFigure, PortraitsAreDrawnFromItsMovie)
{
    const auto fighter = this->fighter();
    const Clip closeup = fighter->getCloseup();
    // The closeup is mirrored, yet its box begins at 0,0, so it must have been shifted to make up
    // for the flip.
    EXPECT_EQ(closeup.boundsIn(closeup.parent()), QRectF(0, 0, 30, 20));
    EXPECT_LT(closeup.scaleX(), 0);
    const Clip half = fighter->getHalfBody(2);
    EXPECT_EQ(QSizeF(half.width(), half.height()), QSizeF(200, 300));
}

// Where a move takes the fighter: at once, when it hits, or nowhere; and back when it has ended.
TEST_F(LegacyFigure, MeleeAttacksStrikeWhereTheTargetStands)
{
    const QPointF home(100, 50), target(400, 60);
    // An attack goes at once for melee1, melee3 and melee4, and on the hit for melee2. A senjutsu
    // goes only for melee1 and melee3. With range1, or without a target, the fighter stays at
    // home.
    const struct {
        const char* posType;
        TargetPoint target;
        QPointF atStart, atHit, senjutsu;
    } cases[] = {
        {"melee1", target, target, target, target}, {"melee2", target, home, target, home},
        {"melee3", target, target, target, target}, {"melee4", target, target, target, home},
        {"range1", target, home, home, home},       {"melee1", {}, home, home, home},
    };
    const auto fighter = this->fighter();
    fighter->learn(3001, &TestFighter::senjutsuSwfArr);
    fighter->setCharMc(place("playerMc_1"));
    fighter->charMc.moveTo(home.x(), home.y());
    // The target of the row hides the point of the same name above, so the last row really has
    // none.
    for (const auto& [posType, target, atStart, atHit, senjutsu] : cases) {
        fighter->playAttack(action(posType), target);
        EXPECT_EQ(fighter->charMc.position(), atStart) << posType;
        fighter->actor->hits();
        EXPECT_EQ(fighter->charMc.position(), atHit) << posType;
        fighter->actor->ends();
        EXPECT_EQ(fighter->charMc.position(), home) << posType;

        fighter->playSenjutsu(action(posType, {{"SENSKILLID", "skill3001"}}), target);
        EXPECT_EQ(fighter->charMc.position(), senjutsu) << posType;
        // Ends the senjutsu so that the next row begins at home; melee2 would otherwise start from
        // where melee1 had gone.
        fighter->actor->ends();
    }
}

TEST_F(LegacyFigure, ASkillIsPlayedByItsOwnClip)
{
    const auto fighter = this->fighter();
    // Both clips have the number 1039, so only the BLTYPE of 1 in the action can tell the secret
    // one from the other.
    const auto bloodline = fighter->learn(1039, &TestFighter::bloodlineSwfArr);
    const auto secret = fighter->learn(1039, &TestFighter::secretSwfArr);
    const Value secretAction = action("range1", {{"BLSKILLID", "skill1039"}, {"BLTYPE", 1}});
    fighter->playBloodline(secretAction, QPointF());
    // The clip is handed the action itself, not a copy.
    EXPECT_TRUE(secret->played.isSameAs(secretAction));
    EXPECT_TRUE(bloodline->played.isMissing());
    EXPECT_EQ(fighter->swf.childAt(0), secret->clip);
    EXPECT_TRUE(fighter->isPlayingAnimation);
}

TEST_F(LegacyFigure, ASkillWithoutAClipStillStrikes)
{
    const auto fighter = this->fighter();
    fighter->setBattleAttackHitCB(note("hit"));
    fighter->setBattleActionCB(note("finished"));
    // Nothing was learned, so there is no clip to report the hit or the end. Both must still be
    // told, in that order, or the battle would wait forever. They come a frame later, not during
    // the call.
    fighter->playSenjutsu(action("range1", {{"SENSKILLID", "skill3001"}}), QPointF());
    EXPECT_THAT(heard(), testing::IsEmpty());
    frames(1);
    EXPECT_THAT(heard(), testing::ElementsAre("hit", "finished"));
    EXPECT_FALSE(fighter->isPlayingAnimation);

    // The hit callback starts a new move on the same fighter. The end of the skill must then not
    // be reported over it: "finished" waits for the new move and is told once.
    fighter->setBattleAttackHitCB([&] { fighter->playHit(); }); // itself
    fighter->playSenjutsu(action("range1", {{"SENSKILLID", "skill3001"}}), QPointF());
    frames(1);
    EXPECT_THAT(heard(), testing::IsEmpty());
    fighter->actor->ends();
    EXPECT_THAT(heard(), testing::ElementsAre("finished"));
}

TEST_F(LegacyFigure, WithoutAMovieItsMovesEndAtOnce)
{
    const auto fighter = this->fighter();
    fighter->actionBase = nullptr;
    fighter->setBattleAttackHitCB(note("hit"));
    fighter->setBattleActionCB(note("finished"));
    // The flag tells whether the move also reports a hit. Two hits taken in the same frame count
    // as one move and end once.
    const std::pair<std::function<void()>, bool> moves[] = {
        {[&] { fighter->playCharge(); }, true},
        {[&] { fighter->playAttack(action("melee1")); }, true},
        {[&] { fighter->playAction("dodge"); }, false},
        {[&] { fighter->playHit(); }, false},
        {[&] { fighter->playHit(), fighter->playHit(); }, false},
    };
    for (const auto& [move, strikes] : moves) {
        move();
        EXPECT_TRUE(fighter->isPlayingAnimation);
        frames(1);
        // Kept in a variable because reading the notes also clears them.
        const auto told = heard();
        EXPECT_EQ(told.size(), strikes ? 2u : 1u);
        EXPECT_EQ(told.back(), "finished");
        EXPECT_FALSE(fighter->isPlayingAnimation);
    }
}

TEST_F(LegacyFigure, AnActionEndsOnceAndAFallFirst)
{
    const auto fighter = this->fighter({{Key::HP, 10}});
    fighter->setBattleActionCB(note("finished"));
    fighter->playHit();
    fighter->actor->ends();
    EXPECT_EQ(fighter->actor->move, "standby");
    EXPECT_THAT(heard(), testing::ElementsAre("finished"));

    // Takes the last 10 HP. The hit still plays to its end, and only then does the fall begin.
    fighter->updateHP(-10);
    fighter->playHit();
    fighter->actor->ends();
    EXPECT_TRUE(fighter->isDead);
    EXPECT_EQ(fighter->actor->move, "dead");
    EXPECT_THAT(heard(), testing::IsEmpty());
    // The end is held back until the fall is over, so the battle does not go on over a fighter
    // still falling.
    fighter->actor->ends();
    EXPECT_THAT(heard(), testing::ElementsAre("finished"));
}

TEST_F(LegacyFigure, AnEnemyIsSealedOnceInABattle)
{
    const auto sealer = fighter(), boss = fighter();
    sealer->setBattleActionCB(note("finished"));
    battle.seal_enemy = true;
    battle.attacker = sealer;
    battle.defender = boss;
    // The end of the sealing makes the boss fall, and the sealer does not report its own end at
    // that point.
    sealer->playAction("seal");
    sealer->actor->ends();
    EXPECT_TRUE(boss->isDead);
    EXPECT_EQ(boss->actor->move, "dead");
    EXPECT_THAT(heard(), testing::IsEmpty());
    // The boss is dead already, so the second sealing has nobody to bring down and simply
    // finishes.
    sealer->playAction("seal");
    sealer->actor->ends();
    EXPECT_THAT(heard(), testing::ElementsAre("finished"));
}

// Sets up a fighter with no HP in the middle of being hit, by a blow whose action already says
// that the fighter comes back. Each test chooses the kind of battle and then ends that hit, which
// is what sets off the return.
struct LegacyResurrection : LegacyFigure {
    LegacyResurrection()
    {
        auto& tables = context.the<GameTables>();
        // The first slot is the return itself and has no duration; the two after it are buffs that
        // come along with it.
        const Value level = Value::record({{"skill_level", 1},
                                           {"effect_type_1", "bl_reborn"},
                                           {"effect_type_2", "guard"},
                                           {"duration_2", 3},
                                           {"effect_type_3", "dodge_bonus"},
                                           {"duration_3", 2}});
        tables.BLOODLINE_SKILL_DATA = Value::record(
            {{"bloodline_skill1023",
              Value::record(
                  {{"postype", "range1"},
                   {"effect", Value::list({level, Value::record({{"skill_level", 1}})})}})}}); // the first counts
        // Type 1 makes the line secret, so the clip is looked for among the secret ones.
        tables.BLOODLINE_DATA = Value::record({{"bloodline1", Value::record({{"type", 1}})}});
        // The amount is set in after the plus sign: "+HP" with 40 reads "+40 HP".
        language->texts = {{483, "+HP"}, {350, "+CP"}};

        const Value learned = Value::record({{"skill_id", 1023}, {"level", 1}, {"bloodline_id", 1}});
        revived = fighter({{Key::HP, 0}, {Key::CP, 0}, {Key::BLOODLINE_SKILL, Value::list({learned})}});
        revived->setCharMc(place("playerMc_1"));
        revived->setBattleActionCB(note("finished"));
        battle.attacker = striker;
        battle.defender = revived;
        const Value back = Value::record({{"hp", 40}, {"cp", 30}, {"type", "bl_reborn"}});
        // The entry is found by the fighter's id, so the fighter has to exist before the blow is
        // written.
        strike = Value::record({{"resurrectionObj", Value::record({{revived->getData(Key::ID).toString(), back}})}});
        striker->setBattleAction(strike);
        revived->playHit();
    }

    // Made before the constructor's body runs, which already needs it as the attacker.
    const TestFighterPtr striker = fighter();
    TestFighterPtr revived;
    Value strike;
};

TEST_F(LegacyResurrection, IsPlayedBeforeTheBattleGoesOn)
{
    battle.type = Battle::TYPE_LOCAL;
    // Must be learned before the hit ends, or the return would find no clip to play.
    const auto skill = revived->learn(1023, &TestFighter::secretSwfArr);
    revived->actor->ends();
    EXPECT_EQ(skill->played["action"], "bloodline");
    EXPECT_THAT(heardWords(), testing::ElementsAre("word: +40 HP", "word: +30 CP"));
    EXPECT_TRUE(revived->isBattleBuffActive("guard") && revived->isBattleBuffActive("dodge_bonus"));
    EXPECT_EQ(revived->hp(), 0); // the rules see to it
    EXPECT_THAT(heard(), testing::IsEmpty());

    // The test stands in for the rules: in a local battle the figure shows the numbers but leaves
    // the HP at 0. It is raised before the clip ends.
    revived->updateHP(40);
    skill->ends();
    EXPECT_FALSE(revived->isDead || revived->startResurrection);
    // The return closes the fighter's bloodline skills for the time being, and only now is the hit
    // reported as finished.
    EXPECT_TRUE(revived->noBloodline);
    EXPECT_THAT(heard(), testing::ElementsAre("finished"));
}

TEST_F(LegacyResurrection, ComesOfOnesOwnTalentsAndEndsWhatHurts)
{
    battle.type = Battle::TYPE_LOCAL;
    const auto skill = revived->learn(1023, &TestFighter::secretSwfArr);
    // The return is looked up for the one who fell, not for whoever the battle names as defender.
    battle.defender = fighter(); // the blow was meant for another
    revived->setBattleDebuff(Value::record({{"type", "bleeding"}, {"duration", 3}}));
    revived->actor->ends();
    EXPECT_EQ(skill->played["action"], "bloodline");
    EXPECT_TRUE(revived->isBattleBuffActive("guard"));
    // The bleeding is cleared although it had 3 turns left, while the buffs of the return are on.
    EXPECT_FALSE(revived->isBattleDebuffActive("bleeding"));
}

TEST_F(LegacyResurrection, BringsThePoolsBackInANetworkBattle)
{
    battle.type = Battle::TYPE_NETWORK;
    revived->actor->ends(); // the skill has no clip
    // The values come straight from the blow, 40 and 30, and no buffs are added. In a local battle
    // it is the other way round.
    EXPECT_EQ(revived->hp(), 40);
    EXPECT_EQ(revived->cp(), 30);
    EXPECT_TRUE(revived->getBattleBuff().isEmpty());
    frames(1);
    EXPECT_THAT(heard(), testing::ElementsAre("finished"));
}

TEST_F(LegacyResurrection, DoesNotHappenUnderATitan)
{
    // Set after the blow was handed to the striker; it still counts because both hold the same
    // record.
    strike.set("titan", true);
    revived->actor->ends();
    EXPECT_FALSE(revived->startResurrection);
    // One end is enough here, since no return is played in between.
    EXPECT_THAT(heard(), testing::ElementsAre("finished"));
}

// ---- The battle frame.

TEST_F(LegacyFigure, AFrameShowsNamePoolsAndRank)
{
    const Clip box = detailBox(1), pet = screen.add(Clip::container("petStatus"));
    const auto boss = fighter({{Key::NAME, "Ash"},
                               {Key::LEVEL, 1},
                               {Key::HP, 10500},
                               {Key::MAX_HP, 21000},
                               {Key::CP, 300},
                               {Key::MAX_CP, 9999},
                               {Key::RANK, 4}});
    boss->setCharMc(place("enemyMc_1"));
    const Clip frame = boss->charMc.parent();
    battle.bossId = "enemy295";
    boss->showClassSkillDetail();
    EXPECT_TRUE(box.isVisible());
    // Hides the box that showClassSkillDetail left visible, and the pet's status with it.
    boss->updateBattleFrame();
    EXPECT_FALSE(box.isVisible() || pet.isVisible());
    EXPECT_EQ(frame["nameTxt"].text(), "lv1 Ash");
    // 10500 of 21000 is half the bar's width.
    EXPECT_EQ(frame["hpBar"].scaleX(), 0.5);
    EXPECT_EQ(frame["hpBar"].filters().size(), 1); // grey
    // From 10000 on, a pool is shown in rounded thousands: 10500 becomes 11k. 9999 is still
    // written out.
    EXPECT_EQ(box["txt_hp"].text(), "11k/21k");
    EXPECT_EQ(box["txt_cp"].text(), "300/9999");
    EXPECT_EQ(frame["rankIcon"].currentFrame(), 4);

    // The rank picks the icon's frame, 4 for rank 4. Rank 0 has no frame and hides the icon
    // instead.
    boss->updateData(Key::RANK, 0);
    boss->updateBattleFrame();
    EXPECT_FALSE(frame["rankIcon"].isVisible());
}

TEST_F(LegacyFigure, AFighterWithoutAFrameSaysSo)
{
    // The log is shared by everything that runs, so it is emptied first.
    Out::logger.clear();
    fighter()->updateBattleFrame();
    EXPECT_TRUE(Out::getLoggerDump().endsWith("updateBattleFrame :: charMc is null"));
}

TEST_F(LegacyFigure, AnEnemysBoxShowsFourOfItsSkills)
{
    const Clip box = detailBox(2);
    const auto icons = [&] {
        QStringList names;
        for (int skill = 1; skill <= 4; ++skill)
            if (const Clip slot = box.numbered("skill_", skill); slot.isVisible())
                names << slot["holder"].childAt(0).name();
        return names;
    };
    // The skills must be learned before the figure is placed, because the box is filled at that
    // moment.
    const auto enemy = fighter();
    for (int number = 1; number <= 5; ++number)
        enemy->learn(number, &TestFighter::skillSwfArr);
    {
        // Each roll picks from those left over: 0 takes 1 from 1 to 5, 0.99 takes 5 from 2 to 5, 0
        // takes 2 from 2 to 4, and 0.99 takes 4 from 3 and 4. No skill can appear twice.
        Dice dice({0, 0.99, 0, 0.99});
        enemy->setCharMc(place("enemyMc_2"));
    }
    EXPECT_EQ(icons(), (QStringList{"icon1", "icon5", "icon2", "icon4"}));
    // Placing a player must leave the enemy's box as it was.
    fighter()->setCharMc(place("playerMc_1"));
    EXPECT_EQ(icons().size(), 4);
}

TEST_F(LegacyFigure, MarksStandOverItsHead)
{
    const auto fighter = this->fighter();
    fighter->setCharMc(place("playerMc_1"));
    fighter->charMc.moveTo(600, 400);
    const Clip frame = fighter->charMc.parent();
    fighter->showOverheadNumber("heal", "12");
    EXPECT_THAT(heardWords(), testing::ElementsAre("heal: 12"));
    // 20 to the left of the figure and 80 above it.
    EXPECT_EQ(frame["ohNumber"].position(), QPointF(580, 320));

    fighter->setScale(-1);
    fighter->displaySelection();
    // For a mirrored figure the sideways shift changes sign: 600 + 20 instead of 600 - 20.
    EXPECT_EQ(frame["targetArrow"].position(), QPointF(620, 320));
    EXPECT_EQ(frame["targetArrow"].currentLabel(), "show");
    EXPECT_FALSE(frame.filters().empty());
    fighter->hideSelection();
    EXPECT_EQ(frame["targetArrow"].currentLabel(), "idle");
    EXPECT_TRUE(frame.filters().empty());
}

TEST_F(LegacyFigure, ComesToTheFrontOfFewOrMany)
{
    const auto fighter = this->fighter();
    fighter->setCharMc(place("playerMc_1"));
    const Clip frame = fighter->charMc.parent();
    // The clips pile up, so the second round has 23 others on the screen.
    for (const int others : {3, 20}) {
        for (int other = 0; other < others; ++other)
            screen.add(Clip::container());
        fighter->moveToFront();
        // With 3 others the frame becomes the topmost, at 3. With many it stops at 13, and
        // whatever lies above that stays in front.
        EXPECT_EQ(screen.indexOf(frame), std::min(others, 13));
    }
}

TEST_F(LegacyFigure, AnIconStandsBesideOneWhoLeft)
{
    // Answers any name with an empty clip of that name, so the icon can be found without a real
    // movie.
    struct Library : LoadedMovie {
        Clip getAsset(const QString& name) const override { return Clip::container(name); }
    };
    context.the<Shell>().lib = std::make_shared<Library>();
    // From 600,400 the icon goes 40 left and 100 up. For a mirrored figure it goes 10 right, which
    // is not the same shift turned round, and for a dead one only 60 up.
    const struct {
        int scale;
        bool isDead;
        QPointF at;
    } cases[] = {{1, false, {560, 300}}, {-1, false, {610, 300}}, {1, true, {560, 340}}};
    for (const auto& [scale, isDead, at] : cases) {
        const auto fighter = this->fighter();
        fighter->setCharMc(place("partyMc_1"));
        fighter->charMc.moveTo(600, 400);
        fighter->setScale(scale);
        fighter->isDead = isDead;
        fighter->pvpPlayerDisconnect();
        const Clip holder = fighter->charMc.parent()["disconnect_holder"];
        EXPECT_TRUE(holder.find("disconnect_Icon"));
        EXPECT_EQ(holder.position(), at);
        fighter->removePvpPlayerDisconnectIcon();
        // The holder stays and only the icon is taken out, so it can be shown again.
        EXPECT_EQ(holder.childCount(), 0);
    }
}

// ---- What the rules ask.

TEST_F(LegacyFigure, TheAgileActSooner)
{
    // 100 points save 10 ticks, 48 - 38. A change of one point can already matter, as 24 and 25
    // show, and however high the agility, one tick is always needed.
    const struct {
        int agility, ticks;
    } cases[] = {{0, 48}, {24, 46}, {25, 45}, {100, 38}, {475, 1}, {600, 1}};
    for (const auto& [agility, ticks] : cases) {
        const auto fighter = this->fighter({{Key::AGILITY, agility}});
        // Starts at 1 because the call that fills the gauge counts as a tick.
        int waited = 1;
        while (!fighter->updateATB())
            ++waited;
        EXPECT_EQ(waited, ticks) << agility;
    }
}

TEST_F(LegacyFigure, CriticalHitsGrowWithLightningAndWeapons)
{
    context.the<CoreData>().BASE_CRITICAL_MULTIPLIER = 1.5;
    const auto fighter = this->fighter({{Key::LIGHTNING, 10}});
    // 10 points of lightning add 0.08 to the 1.5.
    EXPECT_DOUBLE_EQ(fighter->criticalBonus(), 1.58);
    for (const auto& [key, amount] : std::initializer_list<std::pair<const char*, double>>{
             {"critical_damage_bonus_weapon", 25.5}, {"cri_dmg_bonus_wpn_fix_num", 0.5}})
        fighter->setBattleBuff(Value::record({{"type", key}, {"duration", 2}, {"amount", amount}}));
    // 25.5 counts as a whole 25 percent, and the fixed number is added as it is: 1.58 + 0.25 + 0.5
    // = 2.33.
    EXPECT_DOUBLE_EQ(fighter->criticalBonus(), 2.33);
}

TEST_F(LegacyFigure, ThreatIsGathered)
{
    const auto enemy = fighter(), healer = fighter({{Key::LEVEL, 1}, {Key::MAX_HP, 100}});
    const auto total = [&] { return enemy->getThreat()[healer->getData(Key::ID).toString()]["total"].toInt(); };
    // What the healer, at level 1 with 100 HP, brings by being there. It is counted once, with the
    // first call, and not again by the later ones.
    constexpr int base = 200 + 500;
    enemy->setThreat(healer, 0, 100);
    EXPECT_EQ(total(), base + 2000);
    enemy->setThreat(healer, -10, 0, Value::record({{"type", "burn"}}), "BUFF");
    EXPECT_EQ(total(), base + 2000 + 50 + 1500 + 2000);
    enemy->setThreat(healer, 0, 0, Value::record({{"type", ""}}), "CHARGE");
    // Charging lowers the threat: 6250 - 1500 = 4750.
    EXPECT_EQ(total(), base + 2000 + 50 + 1500 + 2000 - 1500);
}

TEST_F(LegacyFigure, SageButtonsOpenWithTheSlots)
{
    const auto fighter = this->fighter();
    context.the<BattleFlags>().senjutsuSlot = 2;
    // With the slot at 2, the third and fourth of the eight buttons open.
    EXPECT_EQ(fighter->getSenjutsuButtonEnableArr(),
              (QList<bool>{false, false, true, true, false, false, false, false}));
    EXPECT_FALSE(fighter->getIsClassSkillAvailable(3));
    fighter->setIsClassSkillAvailable(1, true);
    // The flag set above belongs to position 1, counted from 0, so it speaks for skill2002.
    // skill2001 is listed but not available, and skill1 is not listed at all.
    fighter->classSkillList = {"skill2001", "skill2002"};
    EXPECT_TRUE(fighter->isClassSkillActive("skill2002"));
    EXPECT_FALSE(fighter->isClassSkillActive("skill2001") || fighter->isClassSkillActive("skill1"));
}

} // namespace
