/*
 * Lets a computer fighter choose its action under fixed dice rolls and checks the choice. Seals
 * and protection come first, then talents, sage skills and ordinary skills, and what remains is
 * charging or a plain attack. Each candidate must be affordable, allowed and wanted before it is
 * taken. The tables built in the fixture keep costs simple, so that a case can sit exactly on a
 * limit. The last test adds the healer's choice of whom to treat.
 */
#include "legacy/client/objects/AICharacter.h"
#include "legacy/objects/ChallengeTest.h"

namespace {

using namespace legacy;

// A character of level 1 with 100 HP and CP. Each draw of a skill is followed by its will to use it, above 0.5; the
// last roll of a talent is that of its damage.
struct AIActionTest : ChallengeTest {
    using Field = Value::Field;

    AIActionTest()
    {
        // A skill costs 40 CP unless told otherwise, which a fighter with 100 can pay. The 101 of
        // skill5 is one more than that.
        const auto skill = [&](const char* id, const char* type, const char* effect, int cp = 40) {
            tables.SKILL_DATA.set(
                id,
                Value::record({{"id", id}, {"type", type}, {"cp", cp}, {"effect", Value::record({{"type", effect}})}}));
        };
        skill("skill1", "fire", "burn");
        skill("skill2", "taijutsu", "stun");
        skill("skill3", "water", "heal");
        skill("skill4", "water", "heal_member");
        skill("skill5", "genjutsu", "sleep", 101);

        // Serves both talents and sage skills, so it carries the type fields of both. The first
        // row of effects is all zero, and the fighters here have learned level 2, so a cost or
        // damage of 0 would show that the wrong row was read.
        const auto talent = [](int number, const char* line, int cost) {
            return Value::record(
                {{"skill_id", "skill" + QString::number(number)},
                 {"bloodline_type", 1},
                 {"senjutsu_type", 1},
                 {"bloodline_id", line},
                 {"postype", "melee1"},
                 {"effect",
                  {Value::record({{"skill_level", 1}, {"skill_cp", 0}, {"skill_damage", 0}}),
                   Value::record(
                       {{"skill_level", 2}, {"skill_cp", cost * 100}, {"skill_sp", cost}, {"skill_damage", 2000}})}}});
        };
        // The two lines differ in type, and skill1050 is the one talent here that belongs to the
        // second.
        tables.BLOODLINE_DATA =
            Value::record({{"bloodline1", Value::record({{"type", 0}})}, {"bloodline2", Value::record({{"type", 1}})}});
        tables.BLOODLINE_SKILL_DATA = Value::record({{"bloodline_skill1010", talent(1010, "1", 10)},
                                                     {"bloodline_skill1019", talent(1019, "1", 60)},
                                                     {"bloodline_skill1022", talent(1022, "1", 10)},
                                                     {"bloodline_skill1050", talent(1050, "2", 60)}});
        tables.SENJUTSU_DATA = Value::record({{"senjutsu1", Value::record({{"type", 0}})}});
        tables.SENJUTSU_SKILL_DATA =
            Value::record({{"senjutsu_skill3000", talent(3000, "", 10)}, {"senjutsu_skill3005", talent(3005, "", 60)}});
    }

    // Entries have the fields of talents and sage skills alike, so one list works under either
    // key. Only 1050 is put in the second line.
    static Value learned(std::initializer_list<int> numbers)
    {
        Value all = Value::list();
        for (const int number : numbers)
            all.push(Value::record({{"skill_id", QString::number(number)},
                                    {"bloodline_id", number == 1050 ? "2" : "1"},
                                    {"senjutsu_id", "1"},
                                    {"level", 2}}));
        return all;
    }
    static Field talents(std::initializer_list<int> numbers) { return {Key::BLOODLINE_SKILL, learned(numbers)}; }
    static Field sageSkills(std::initializer_list<int> numbers) { return {Key::SENJUTSU_SKILL, learned(numbers)}; }
    static Field skills(const QStringList& ids) { return {Key::SKILLS, ids}; }
    static Field cp(int amount) { return {Key::CP, amount}; }

    std::shared_ptr<AICharacter> character(const Fields& fields)
    {
        return std::make_shared<AICharacter>(context, record(fields));
    }
};

TEST_F(AIActionTest, ItTakesTheFirstThatItCanDoAndFeelsLike)
{
    // What is equipped is separate from what is learned: the case that learns 3005 but leaves this
    // out falls back to a plain attack.
    const Field sage{Key::SENJUTSU, {"senjutsu_skill3000", "senjutsu_skill3005"}};
    // The sage skill 3000 works with 1000 SP and is out of reach with 999. Skill 3005 is used in
    // sage mode without any SP being given.
    const Field old{Key::LEVEL, 80}, fullSP{Key::SP, 1000};
    const Value extreme = effect("bl_extreme.skill1009"), sageMode = effect("senjutsu_sennin_mode");
    // Limits are tested from both sides. Below half of the CP a roll has to exceed 0.5 to charge,
    // so 0.51 charges and 0.5 attacks; at 33 CP it has to exceed 0.3. Healing oneself starts at 80
    // HP and not at 81. Apart from the bound fighter, each row that ends in a plain attack needs
    // one more roll at its end, after those of the candidates that were turned down.
    const struct {
        const char* about;
        Fields fields;
        std::vector<Value> buffs, debuffs;
        const char* stage;
        // A draw picks by its share of the list: with two skills, 0.6 gives index 1, which is
        // skill2. In the second try 0.9 picks talent 1022, which isn't used although 0.9 shows the
        // will and 10 CP would pay for it; then 0.1 picks 1019.
        std::deque<double> rolls;
        const char *action, *skill;
    } cases[] = {
        {"bound", {}, {}, {effect("bl_meridians_seal"), effect("bundle")}, "", {}, "weapon_attack", ""},
        {"sealed", {}, {}, {effect("bl_meridians_seal")}, "", {}, "pass", ""},
        {"protected", {}, {effect("bl_skip_dead_clear_debuff")}, {}, "", {}, "pass", ""},

        {"half its CP", {cp(50)}, {}, {}, "", {0.9}, "weapon_attack", ""},
        {"less", {cp(49)}, {}, {}, "", {0.51}, "charge", ""},
        {"less, in another mood", {cp(49)}, {}, {}, "", {0.5}, "weapon_attack", ""},
        {"a third of its CP", {cp(33)}, {}, {}, "", {0.31}, "charge", ""},
        {"a third, in another mood", {cp(33)}, {}, {}, "", {0.3}, "weapon_attack", ""},

        {"a talent", {talents({1019}), skills({"skill1"})}, {}, {}, "", {0, 0.6, 0.5}, "bloodline", "skill1019"},
        {"an expensive one", {talents({1019}), cp(59)}, {}, {}, "", {0, 0.6, 0.1}, "weapon_attack", ""},
        {"the second try", {talents({1019, 1022})}, {}, {}, "", {0.9, 0.9, 0.1, 0.9, 0.5}, "bloodline", "skill1019"},
        {"without the other", {talents({1010})}, {}, {}, "", {0, 0.9, 0.9}, "weapon_attack", ""},
        {"with the other", {talents({1010})}, {extreme}, {}, "", {0, 0.9, 0.5}, "bloodline", "skill1010"},
        {"a secret", {talents({1050, 1019})}, {}, {}, "", {0, 0.2, 0, 0.6, 0.5}, "bloodline", "skill1050"},

        {"a full sage skill",
         {old, sageSkills({3000}), sage, fullSP},
         {},
         {},
         "",
         {0, 0.9, 0.5},
         "senjutsu",
         "skill3000"},
        {"short of SP", {old, sageSkills({3000}), sage, {Key::SP, 999}}, {}, {}, "", {0, 0.9, 0}, "weapon_attack", ""},
        {"in sage mode", {old, sageSkills({3005}), sage}, {sageMode}, {}, "", {0, 0.9, 0.5}, "senjutsu", "skill3005"},
        {"not equipped", {old, sageSkills({3005}), fullSP}, {}, {}, "", {0}, "weapon_attack", ""},

        {"a skill", {skills({"skill1", "skill2"})}, {}, {}, "", {0.6, 0.6}, "skill", "skill2"},
        {"no mood", {skills({"skill1"})}, {}, {}, "", {0, 0.5, 0}, "weapon_attack", ""},
        {"too expensive", {skills({"skill5"})}, {}, {}, "", {0, 0.9, 0}, "weapon_attack", ""},
        {"forbidden", {skills({"skill1", "skill2"})}, {}, {}, "noNinjutsu", {0, 0.9, 0}, "weapon_attack", ""},
        {"refused", {skills({"skill1"})}, {}, {}, "water", {0, 0.9}, "pass", ""},
        {"allowed", {skills({"skill1", "skill2"})}, {}, {}, "noNinjutsu", {0.6, 0.9}, "skill", "skill2"},
        {"not for taijutsu", {skills({"skill2"})}, {}, {}, "noTaijutsu", {0, 0.9, 0}, "weapon_attack", ""},
        {"healthy", {skills({"skill3"}), {Key::HP, 81}}, {}, {}, "", {0, 0.9, 0}, "weapon_attack", ""},
        {"hurt", {skills({"skill3"}), {Key::HP, 80}}, {}, {}, "", {0, 0.9}, "skill", "skill3"},
    };
    for (const auto& [about, fields, buffs, debuffs, stage, rolls, action, skill] : cases) {
        SCOPED_TRACE(about);
        // The stage can rule out a kind of skill: noNinjutsu turns down the fire skill but lets
        // the taijutsu one through. On water the fire skill is chosen all the same and the turn is
        // passed.
        fightOn(stage);
        const auto fighter = character(fields);
        // Effects must be in place before the fighter decides. The seal alone makes it pass, but
        // together with the bundle it attacks.
        for (const Value& buff : buffs)
            fighter->setBattleBuff(buff);
        for (const Value& debuff : debuffs)
            fighter->setBattleDebuff(debuff);
        // Made anew for each case, so that rolls left over from one can't shift the next.
        const Dice dice(rolls);
        fighter->aiAction();
        const Value chosen = fighter->getBattleAction();
        EXPECT_EQ(chosen["action"], action);
        // The skill's ID lies under a different key for each kind of action. A plain attack,
        // charge or pass has none, which reads as an empty text.
        EXPECT_EQ((chosen["action"] == "skill" ? chosen["skillId"] : chosen["BLSKILLID"].orElse(chosen["SENSKILLID"]))
                      .toString(),
                  skill);
    }
}

TEST_F(AIActionTest, ATalentCostsAndStrikesByItsLevel)
{
    // Level 3 needs more CP than the usual 100, as the talent costs 60 for each level.
    const auto fighter = character({talents({1019}), {Key::LEVEL, 3}, cp(300)});
    const Dice dice({0, 0.6, 0.5});
    fighter->aiAction();
    const Value chosen = fighter->getBattleAction();
    // The row's value is a percentage for each level: 6000 times 3 over 100 gives 180 CP, and 2000
    // times 3 over 100 gives 60 damage at a damage roll of 0.5.
    EXPECT_EQ(chosen["cp"], 180);
    EXPECT_EQ(chosen["dmg"], 60);
    EXPECT_EQ(chosen["BLTYPE"], 0);
    EXPECT_EQ(chosen["posType"], "melee1");
    // Confirms that the row of the learned level was used and not the first.
    EXPECT_EQ(chosen["effect"]["skill_level"], 2);
}

TEST_F(AIActionTest, AHealerLooksAfterItsOwnSide)
{
    // A companion is treated below 80 HP, so the hero at exactly 80 doesn't qualify yet.
    const auto hero = player({{Key::HP, 80}});
    const auto healer = character({skills({"skill4"}), {Key::HP, 10}});
    const auto hurt = character({{Key::HP, 79}}), fallen = character({{Key::HP, 0}});
    // With 0 HP it would need healing the most, so it shows that the dead are left out.
    fallen->isDead = true;
    // The healer is in both groups and has just 10 HP, which proves that it doesn't pick itself.
    // Which group it cares for depends on whether it is friendly.
    battle.enemyArr = {fallen, healer, hurt};
    battle.partyArr = {healer, fallen};

    const auto healed = [&](std::deque<double> rolls) {
        // Cleared first, so that a defender found afterwards was chosen in this very turn.
        battle.setDefender(nullptr);
        const Dice dice(std::move(rolls));
        healer->aiAction();
        return battle.getDefender();
    };
    // The fallen one and the healer itself come earlier in the list, but both are passed over for
    // the one with 79 HP.
    EXPECT_EQ(healed({0, 0.9}), hurt);
    healer->friendly = true;
    // The third roll belongs to the fallback, since the healing skill is turned down without a
    // patient.
    EXPECT_EQ(healed({0, 0.9, 0}), nullptr); // nobody needs it
    hero->updateData(Key::HP, 79);
    // One point less brings the hero under the limit, although only the healer and the fallen were
    // put into the party's list above.
    EXPECT_EQ(healed({0, 0.9}), hero);
}

} // namespace
