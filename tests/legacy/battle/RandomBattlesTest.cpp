/*
 * Plays whole battles with random gear, skills, effects and choices, to find one that stalls or
 * lets a pool run over. For each seed, equip() fills the tables and the hero, bringCompany() adds
 * a friend and a pet, and meet() brings one to three creatures. fight() then acts whenever the
 * action bar is shown and moves the clock until the battle is decided, gone or long enough. The
 * tests' draws and those of the game come from one generator, so their order is part of what a
 * seed means. The fixture serves all battles of a run, which is why each one cleans up after
 * itself.
 */
#include "legacy/client/battle/TearDown.h"
#include "legacy/client/objects/AICharacter.h"
#include "legacy/support/Dice.h"
#include "legacy/support/FightTest.h"
#include "support/Checkout.h"

#include <QFile>
#include <QRegularExpression>

#include <random>

namespace {

using namespace legacy;

// Everybody does whatever comes to mind, with any effect that the game's data can name. A battle may end as it likes,
// but it must go on until then.
struct LegacyRandomBattles : FightTest {
    LegacyRandomBattles()
    {
        // The names are taken from the source files, so new ones join by themselves. The pattern
        // takes every quoted string of small letters, digits and underscores. If no name were
        // found, anyEffect() would have no valid range to draw from.
        for (const char* table : {"BattleData", "BloodlineData", "SenjutsuData"}) {
            QFile file(inCheckout(QString("src/legacy/client/data/%1.h").arg(table)));
            EXPECT_TRUE(file.open(QFile::ReadOnly));
            static const QRegularExpression key("\"([a-z_0-9]+)\"");
            for (auto keys = key.globalMatch(QString::fromUtf8(file.readAll())); keys.hasNext();)
                effects << keys.next().captured(1);
        }
        the<Account>().setBalance(0); // nobody comes back
        // The game's own dice draw from the seeded generator, too, so that a battle can be
        // repeated.
        NumberUtil::source = [this] { return std::uniform_real_distribution<>()(chance); };
    }
    // The function holds this fixture and must not outlive it.
    ~LegacyRandomBattles() override { NumberUtil::source = nullptr; }

    // Both ends are included, and low must not be above high.
    int from(int low, int high) { return std::uniform_int_distribution<>(low, high)(chance); }
    template <class T>
    T oneOf(std::initializer_list<T> all)
    {
        return all.begin()[from(0, int(all.size()) - 1)];
    }
    QString anyEffect() { return effects[from(0, int(effects.size()) - 1)]; }

    // Odd values are wanted: a duration may be 0 and an amount negative. The chances are 100, so
    // that the effects come into play.
    Value effect()
    {
        return Value::record({{"type", anyEffect()},
                              {"duration", from(0, 4)},
                              {"amount", from(-20, 60)},
                              {"chance", 100},
                              {"chancetohit", 100},
                              {"chancetoeffect", 100}});
    }
    Value gear()
    {
        return Value::record(
            {{"animation", "attack_01"}, {"damage", 20}, {"effect", Value::list({effect(), effect()})}});
    }
    Value skill(const QString& id)
    {
        return Value::record({{"id", id},
                              {"name", id},
                              {"type", oneOf<const char*>({"fire", "wind", "water", "taijutsu", "genjutsu"})},
                              {"cp", from(0, 10)},
                              {"damage", from(0, 25)},
                              {"cooldown", from(0, 2)},
                              {"target", from(1, 4)},
                              {"posType", oneOf<const char*>({"melee1", "melee2", "melee4", "range1", "range3"})},
                              {"effect", effect()}});
    }
    // Of a talent or a sage skill, as its button has it.
    Value talent(const char* id)
    {
        // The effects lie flat in one record, with the slot at the end of each field:
        // effect_type_1, duration_1 and so on up to 3.
        Value level = Value::record({{"skill_level", 1}});
        for (int slot = 1; slot <= 3; ++slot)
            for (const auto& [field, value] : std::initializer_list<Value::Field>{{"effect_type_", anyEffect()},
                                                                                  {"duration_", from(0, 4)},
                                                                                  {"effect_target_", from(0, 5)},
                                                                                  {"effect_chancetohit_", 100},
                                                                                  {"effect_chancetoeffect_", 100},
                                                                                  {"effect_requirement_", "fire,stun"},
                                                                                  {"effect_amount_", from(-20, 60)}})
                level.set(field + QString::number(slot), value);
        // Starts as an ordinary skill and then replaces its single effect by the record of three
        // slots.
        return skill(id).set("sp", 0).set("bloodline_type", from(0, 1)).set("effect", level);
    }

    Value skills() const { return tables.SKILL_DATA.keys(); }

    void equip()
    {
        // Each table gets all three ids, so it doesn't matter which one a piece of gear is looked
        // up in.
        for (Value* table : {&tables.WEAPON_DATA, &tables.BACK_ITEM_DATA, &tables.ACCESSORY_DATA})
            *table = Value::record({{"wpn1", gear()}, {"back1", gear()}, {"accessory1", gear()}});
        // Emptied first, so that skills() below gives exactly the eight made here.
        tables.SKILL_DATA = Value::record();
        tables.ITEM_DATA = Value::record();
        for (int number = 1; number <= 8; ++number) {
            const QString id = "skill" + QString::number(number);
            tables.SKILL_DATA.set(id, skill(id));
            // An item is an effect record whose field "effect" names another effect, drawn
            // separately.
            tables.ITEM_DATA.set("item" + QString::number(number), effect().set("effect", anyEffect()));
        }
        hero->updateData(Key::SKILLS, skills());
        hero->updateData(Key::BODY_PARTS,
                         Value::record({{"weapon", "wpn1"}, {"back", "back1"}, {"accessory", "accessory1"}}));
        // The hero may have fallen in the battle before, and he is used again.
        hero->isDead = false;
        hero->restoreOriginalStatus();
    }
    Value deed()
    {
        // Attack is listed twice and so comes half of the time. Of the 26 equally likely draws for
        // the healing, the 5 from 1 to 5 are above zero.
        return Value::record({{"action", oneOf<const char*>({"attack", "special", "pass", "attack"})},
                              {"posType", "melee1"},
                              {"dmg", from(0, 20)},
                              {"heal", std::max(0, from(-20, 5))}, // seldom: it turns the blow on its user, too
                              {"target", oneOf<Value>({Value(), "self", "allEnemy", "friendly"})},
                              {"effect", effect()}});
    }
    std::shared_ptr<LivingFigure> creature()
    {
        const auto figure = std::make_shared<LivingFigure>(std::initializer_list<Value::Field>{
            {Key::MAX_HP, from(60, 200)}, {Key::MAX_CP, 100}, {Key::AGILITY, from(5, 30)}});
        // Asked for each move, so that a creature doesn't repeat a single deed.
        figure->next = [this] { return deed(); };
        return figure;
    }
    // A recruited friend and a pet.
    void bringCompany()
    {
        // The friend takes the skills from the table, so equip() has to come first.
        const auto wren = std::make_shared<AICharacter>(context, record({{Key::ID, 8}, {Key::SKILLS, skills()}}));
        wren->friendly = true;
        wren->setActionBase(std::make_shared<LivingFigure>());
        wren->restoreOriginalStatus();
        the<Party>().partyMembers = {wren};

        hero->initPet(record({{Key::ID, 9}}), "fox", "Fox");
        // In one of six battles the pet has no clip, and the battle must go on without it.
        if (from(0, 5) == 0)
            return hero->pet()->setLoadedSwf(nullptr); // it can't be had
        hero->pet()->setLoadedSwf(std::make_shared<Den>([this] {
            const auto fox = std::make_shared<LivingPet>();
            fox->next = [this] { return deed(); };
            return fox;
        }));
    }

    void act()
    {
        CommandBar& bar = the<CommandBar>();
        // The number is the place among the hero's eight skills, counted from 0.
        const Clip button = Clip::container("skill_" + QString::number(from(0, 7)));
        // Of nine equal draws, 7 and 8 both fall to the default, so an ordinary skill is twice as
        // likely as each other choice.
        switch (from(0, 8)) {
        case 0: return bar.onCharge();
        case 1: return bar.onDodge();
        case 2: return bar.onPass();
        case 3: return bar.useItem("item" + QString::number(from(1, 8)));
        case 4: button.setProperty("skillData", talent("skill1019")); return bar.onBloodline(button);
        case 5: button.setProperty("skillData", talent("skill3000")); return bar.onSenjutsu(button);
        case 6: return bar.onAttack();
        default: return bar.onSkill(button);
        }
    }

    // Until it is decided, or has gone on for long enough.
    void fight()
    {
        // A battle that is still going after all moments is no failure. One that reaches no new
        // state for 200 moments in a row, 10000 on the clock, is.
        constexpr int moments = 4000, patience = 200;
        int waited = 0;
        for (int moment = 0; moment < moments && battle.battleMc && !isDecided(); ++moment) {
            const auto told = runner->states.size();
            if (battle.isActionBarShow)
                act();
            clock.advance(50);
            waited = runner->states.size() == told ? waited + 1 : 0;
            ASSERT_LT(waited, patience) << "nothing happens after " << runner->states.last().toStdString();
            // The pools are unsigned: taking too much from one would wrap round to a huge number,
            // which this limit catches.
            for (const FighterPtr& fighter : battle.everyone())
                ASSERT_LT(std::max({fighter->hp(), fighter->cp(), fighter->sp()}), 100'000u) << "a pool has run over";
        }
    }

    std::mt19937 chance;
    QStringList effects;
};

TEST_F(LegacyRandomBattles, EveryBattleGoesOn)
{
    // Unset or not a number, the variable reads as 0, and ten battles are played.
    const int wanted = qEnvironmentVariableIntValue("QUILLMOOR_BATTLES");
    for (int seed = 0; seed < (wanted > 0 ? wanted : 10); ++seed) {
        SCOPED_TRACE(seed);
        // This comes before equip(), which already draws.
        chance.seed(unsigned(seed));
        equip();
        bringCompany();
        runner->states.clear();
        meet(from(1, 3), [this] { return creature(); });
        clock.advance(5);
        fight();
        // A failed ASSERT in fight() leaves only that function, so the test has to stop here
        // itself.
        if (HasFailure())
            return;
        clock.advance(5); // the verdict
        // A battle that ran out of moments is still standing and must be taken down before the
        // next one.
        if (battle.battleMc)
            the<legacy::TearDown>().battleFinish();
        // Replies still under way, recorded calls and logs would otherwise run into the next
        // battle.
        awaitReplies();
        gateway.calls.clear();
        heard();
        said();
    }
}

} // namespace
