// What the world's records promise, the rules must do.
#include "Combat/rules/effects/Ticks.h"
#include "Combat/rules/flow/FollowUps.h"
#include "Combat/rules/flow/SkillHits.h"
#include "Combat/rules/hooks/SpecialClass.h"
#include "Combat/rules/reactions/Damage.h"
#include "Combat/rules/world/Sparring.h"

namespace combat {
namespace {

// The upper limit of seeds for each field. A field that shows early stops the search, while one
// that does nothing costs all 3000 pairs of bouts, so this number weighs on the running time.
constexpr unsigned boutsToProveItself = 3000;

// Shared ground for the tests that take a field out of a record and see if a bout changes.
// GoogleTest builds a new fixture for each test, so neither the kinds already tried nor the list
// of idle fields carries over to the next one.
class PackedWorld : public FightTest {
protected:
    PackedWorld() { own.build(packedRecords); }
    // Idle fields are collected and reported together when the test ends, so one dead entry
    // doesn't hide the others.
    ~PackedWorld() override { EXPECT_EQ(idle.join('\n'), QString()); }

    // Bouts are fought with the field and without it, until one goes differently.
    void expectConsequence(const QString& owner, const Kit& kit, Value record, const QString& field)
    {
        // The value is kept so that it can be put back. The bout isn't given the record itself, so
        // the record has to be part of the kit or of the tables, or removing the field would have
        // no effect on the fight.
        const Value value = record[field];
        for (unsigned seed = 1; seed <= boutsToProveItself; ++seed) {
            record.remove(field);
            // Both bouts use the same seed, so the field is the one thing that differs between
            // them. The record is whole again before the second bout, and therefore also on the
            // early return.
            const Bout without = spar(tables, kit, seed);
            record.set(field, value);
            if (spar(tables, kit, seed).course != without.course)
                return;
        }
        // A text names itself in the report, because the field's name alone, such as effect, would
        // not tell which one is idle.
        idle << QString("%1: %2 changes nothing").arg(owner, value.isText() ? value.toString() : field);
    }

    // Effects that differ only in their numbers are tried once for each kind of owner.
    void expectEffectsAct(const QString& owner, const Kit& kit, const Value& effects)
    {
        for (const Value& effect : effects) {
            // The key starts with the part of the owner before the first underscore: class_skill_5
            // gives class and skill_5 gives skill, so the same effect is tried once for each. A
            // duration of 1 is set apart from all others, which count as alike.
            const Value kind{owner.section('_', 0, 0), effect["effect"].orElse(effect["name"]),
                             effect["calc_type"],      effect["target"],
                             effect["multi_hit"],      effect["duration"] == 1};
            if (tried.contains(kind.toString()))
                continue;
            tried << kind.toString();
            // Picks the field without which the effect should do nothing. An entry that recovers
            // may have a name and no effect, like the snack below, so recover is looked for first.
            const char* core = effect.has("recover") ? "recover" : effect.has("passive_stats") ? "type" : "effect";
            expectConsequence(owner + ' ' + effect["effect"].toString(), kit, effect, core);
        }
    }

    void expectLevelActs(const Kit& kit, const Value& level)
    {
        // These fields aren't taken out one by one below. Effects and passive stats have their own
        // checks just after this list, and whatever isn't named here must change a bout.
        static const QStringList ofEveryLevel =
            QString("id skill_id level type name description target skill_target multi_hit anims attack_hit_position "
                    "cooldown skill_cooldown damage sp_cost effects passive_stats")
                .split(' ');
        const QString owner = level["type"].toString() + '_' + level["id"].toString();
        expectEffectsAct(owner, kit, level["effects"]);
        for (const Value& stat : level["passive_stats"])
            expectConsequence(owner, kit, stat, "field");
        for (const QString& field : level.keys())
            if (!ofEveryLevel.contains(field) && !field.startsWith("talent_skill_"))
                expectConsequence(owner, kit, level, field);
    }

    Effect effectOfSkill(const QString& id) { return Effect(tables.SkillBuffs.getSkillBuff(id)["skill_effect"][0]); }

    const Tables& tables = own.tables;
    // Carried in the bouts for talents and gear, so that fields that matter only when an item is
    // used get their chance to show.
    const Value snack = parsed("[{'name': 'hp_number', 'recover': 200}]");
    QSet<QString> tried;
    QStringList idle;
};

// The skills of each talent, by its id.
QHash<QString, QStringList> talentTrees()
{
    // A key such as talent_second_draft_skill_1 would give second_draft: the part before _skill_,
    // without its first seven characters.
    QHash<QString, QStringList> trees;
    for (const Value& screen : packedRecords("gamedata"))
        if (screen["id"] == "talent_description")
            for (const auto& [place, skill] : screen["data"].fields())
                trees[place.section("_skill_", 0, 0).mid(7)] << skill["talent_skill_id"].toString();
    return trees;
}

TEST_F(PackedWorld, EveryEffectOfASkillActs)
{
    for (const Value& skill : packedRecords("skills")) {
        const QString id = skill["id"].toString();
        // Taken from the tables rather than from the packed record, since the bout reads the
        // tables and a field must go missing there.
        const Value effects = tables.SkillBuffs.getSkillBuff(id)["skill_effect"];
        // Class skills fill another slot of the kit, and their prefix makes them a kind of their
        // own, so an effect already seen on an ordinary skill is tried again.
        if (skill["type"].toInt() <= Genjutsu)
            expectEffectsAct(id, {.skills = {id}}, effects);
        else if (skill["type"] == "10" && id != EDO_TENSEI_ID) // its effect only repeats the usual share
            expectEffectsAct("class_" + id, {.classSkill = id}, effects);
    }
}

TEST_F(PackedWorld, EveryEffectAndNumberOfATalentActs)
{
    const auto trees = talentTrees();
    // Without this check, an empty result would let the loops pass without testing anything.
    ASSERT_FALSE(trees.isEmpty());
    for (const QStringList& tree : trees)
        for (const QString& id : tree)
            expectLevelActs({.talents = tree, .item = snack}, tables.TalentSkillLevel.getTalentSkillLevels(id, 10));
}

TEST_F(PackedWorld, EveryEffectAndNumberOfASageSkillActs)
{
    // The records hold a row for each level, but only level 10 is fought with. The skills named
    // under skill_recover are learned too, so that the recovery has something to act on.
    for (const Value& level : packedRecords("senjutsu")) {
        const QString id = level["skill_id"].toString();
        if (level["level"] == 10)
            expectLevelActs({.sageSkills = level["skill_recover"]["skills"].toStringList() << id},
                            tables.SenjutsuSkillLevel.getSenjutsuSkillLevels(id, 10));
    }
}

TEST_F(PackedWorld, EveryEffectOfAnItemActs)
{
    // Each file goes with the table that the bout reads and the slot of the kit that the item is
    // worn in. The member pointer lets one loop fill all three slots.
    const std::tuple<const char*, GearTable&, QString Kit::*> worn[] = {
        {"weapon-effect", tables.WeaponBuffs, &Kit::weapon},
        {"back_item-effect", tables.BackItemBuffs, &Kit::back},
        {"accessory-effect", tables.AccessoryBuffs, &Kit::accessory}};
    for (const auto& [file, table, slot] : worn)
        for (const Value& item : packedRecords(file)) {
            Kit kit{.sageSkills = {"skill_3519"}, .item = snack};
            kit.*slot = item["id"].toString();
            expectEffectsAct(kit.*slot, kit, table.getCopy(kit.*slot)["effects"]);
        }
    // The same value serves as the item in the kit and as the list under test, so a field taken
    // out of one is gone from the other.
    for (const Value& item : packedRecords("library"))
        expectEffectsAct(item["id"].toString(), {.item = item["effect"]}, item["effect"]);
    for (const Value& squad : packedRecords("arena-effect"))
        for (const char* side : {"buff", "debuff"}) {
            // A squad has a single effect on each side. It is wrapped in a list because both the
            // kit and the check expect one.
            const Value effects = Value::list().push(squad[side]["effect"]);
            expectEffectsAct("squad_" + squad["id"].toString(), {.item = effects}, effects);
        }
}

TEST_F(PackedWorld, EveryEffectOfACreatureActs)
{
    // An enemy's attack is put into the kit directly, while the NPCs and pets below are named by
    // id and their attacks come from the tables.
    for (const Value& enemy : packedRecords("enemy"))
        for (const Value& attack : enemy["attacks"])
            expectEffectsAct(enemy["id"].toString(), {.foesAttack = attack}, attack["effects"]);
    for (const QString& id : tables.NpcInfo.getEncyIds())
        for (const Value& attack : tables.NpcInfo.getNpcStats(id)["attacks"])
            expectEffectsAct(id, {.npc = id}, attack["effects"]);
    for (const QString& id : tables.PetInfo.getEncyIds())
        for (const Value& attack : tables.PetInfo.getPetStats(id)["attacks"])
            expectEffectsAct(id, {.pet = id}, attack["effects"]);
}

TEST_F(PackedWorld, WhatTheRulesKnowByItsIdComesAboutInPlay)
{
    const auto trees = talentTrees();
    // Each row needs one seed whose bout shows the text at least the given number of times. The
    // counts aren't added up over bouts, so 3 means three times within one fight. A talent tree
    // missing under its name would give an empty list, and the row would fail.
    const struct {
        Kit kit;
        const char* shows;
        int times = 1;
    } cases[] = {
        {{.classSkill = "skill_110080"}, "Edo Tensei"},
        {{.skills = {"skill_626"}}, "Edo Tensei"},
        {{.talents = trees["second_draft"]}, "Izanagi"},
        {{.talents = trees["second_draft"]}, "skill_100075", 3},
        {{.talents = trees["parcel_string"]}, "skill_1103", 2},
        {{.talents = trees["carbon_copy"]}, "skill_1023"},
        {{.talents = trees["all_weathers"]}, "Unyielding Saint"},
        {{.sageSkills = {"skill_3001"}}, "skill_3000"},
        {{.skills = {"skill_2113"}}, "Overload Cannon"},
        {{.skills = {"skill_7042"}}, "Hellbound Strike"},
        {{.skills = {"skill_7043"}}, "Hellbound Strike"},
        {{.skills = {"skill_7036"}}, "skill_7038"},
        {{.skills = {"skill_7037"}}, "skill_7039"},
    };
    for (const auto& [kit, shows, times] : cases) {
        bool seen = false;
        for (unsigned seed = 1; seed <= boutsToProveItself && !seen; ++seed)
            seen = spar(tables, kit, seed).shown.count(shows) >= times;
        EXPECT_TRUE(seen) << shows;
    }
}

TEST_F(PackedWorld, FourSkillsDoMoreUnderTheBuffOfAnother)
{
    // The first skill leaves the buff, the second hits while it lasts, and the third entry is the
    // text that must then appear.
    const std::tuple<const char*, const char*, const char*> cases[] = {{"skill_622", "skill_236", "Reduce HP -"},
                                                                       {"skill_623", "skill_253", "Internal Injury"},
                                                                       {"skill_624", "skill_270", "Weaken"},
                                                                       {"skill_621", "skill_287", "Bleeding"}};
    dice.fallAlways(100);
    EnemyModel& foe = enemy("{'enemy_hp': 9000}");
    CharacterModel& hero =
        witness.addCharacter(Team::Player, "char_1", parsed("{'character_data': {'character_level': 40}}"));
    // The two must meet anew for each pair, and the order inside the pair matters, because the
    // second skill looks for what the first has left.
    for (const auto& [first, second, shows] : cases) {
        facing(hero, foe);
        for (const QString id : {first, second})
            skillHit(hero, Skill(id, tables.SkillLibrary.getSkillInfo(id)));
        // Exactly one such text is expected, so an extra effect that strikes twice fails as well.
        EXPECT_THAT(texts().filter(shows), testing::SizeIs(1)) << second;
    }
}

// The battle counts protection twice, would multiply a cost by a plain percentage, and counts a restriction down before
// it is felt.
TEST_F(PackedWorld, NumbersComeOutAsTheyAreTold)
{
    dice.fallAlways(100);
    EnemyModel& foe = enemy();
    CharacterModel& hero =
        witness.addCharacter(Team::Player, "char_1", parsed("{'character_data': {'character_level': 40}}"));
    facing(foe, hero);
    // The description is checked before each number. If the wording of a record changes, the test
    // stops there instead of holding the rules to an old promise.
    const auto told = [&](const QString& id) {
        return tables.SkillLibrary.getSkillInfo(id)["skill_description"].toString();
    };

    ASSERT_TRUE(told("skill_532").contains("50% less damage taken"));
    hero.effects_manager.addBuff(effectOfSkill("skill_532"));
    // Half of 1000 should get through; protection counted twice would let only about 250 pass. The
    // margin of 10 leaves room for small differences.
    EXPECT_NEAR(calculateDamage(foe, 1000, hero), 500, 10);

    const Value paperwork = tables.ArenaBuffs.getArenaBuff("hq")["debuff"];
    ASSERT_TRUE(paperwork["description"].toString().contains("20% more CP"));
    hero.effects_manager.addDebuff(Effect(paperwork["effect"]));
    // 20 percent more on a cost of 100 makes 120, whereas multiplying by the plain 20 would make
    // 2000.
    EXPECT_EQ(hero.health_manager.getSkillCpAmount(parsed("{'skill_cp_cost': 100}")), 120);

    const Value redPen = tables.TalentSkillLevel.getTalentSkillLevels("skill_1011", 10);
    ASSERT_TRUE(redPen["talent_skill_description"].toString().contains("for 1 turn"));
    hero.effects_manager.addDebuff(Effect(redPen["effects"][0]));
    // After the first countdown the skill must still be barred, or a restriction of 1 turn would
    // end without being felt. The second countdown frees it.
    for (const bool isFree : {false, true}) {
        deductDurationOfEffects(hero);
        EXPECT_EQ(hero.effects_manager.canPlayerUseSkill(tables.SkillLibrary.getSkillInfo("skill_01"), false), isFree);
    }
}

// Whoever shows a talent multiplies by the character's level, whichever table it reads.
TEST_F(PackedWorld, TheSkillTableHasATalentsNumbersForOneLevel)
{
    for (const QString& id : tables.SkillLibrary.getSkillIds(9)) {
        // The skill table has one row for each talent, and it has to agree with the row for level
        // 10 in the talent table.
        const Value skill = tables.SkillLibrary.getSkillInfo(id), last = tables.TalentSkillLevel.getCopy(id, 10);
        EXPECT_EQ(skill["skill_damage"], last["talent_skill_damage"]) << qPrintable(id);
        EXPECT_EQ(skill["skill_cp_cost"], last["talent_skill_cp_cost"]) << qPrintable(id);
    }
}

} // namespace
} // namespace combat
