// Characters and creatures, dealt whatever the game's data could hold: each effect in every place where one can stand.
#pragma once

#include "legacy/client/data/BattleData.h"
#include "legacy/client/data/InventoryData.h"
#include "legacy/client/objects/MovieFighter.h"
#include "legacy/client/objects/Pet.h"
#include "legacy/client/shell/State.h"
#include "legacy/support/FighterTest.h"
#include "legacy/utils/NumberUtil.h"
#include "support/Checkout.h"

#include <QFile>
#include <QRegularExpression>
#include <random>

namespace legacy {

// The same chance for the same seed, for the dealer and for the rules.
class SeededLuck {
public:
    // NumberUtil::source keeps a lambda that holds this object's address, so the luck must outlive
    // every roll the rules make. The source is one for the whole program: a second SeededLuck
    // takes it over from the first, and whichever ends clears it. Keep one alive at a time.
    explicit SeededLuck(unsigned seed) : engine(seed)
    {
        NumberUtil::source = [this] { return std::uniform_real_distribution(0.0, 1.0)(engine); };
    }
    // Without this, a later roll would call a lambda whose engine is gone.
    ~SeededLuck() { NumberUtil::source = nullptr; }
    // A copy would have an engine that the source never draws from, and its end would take the
    // source away from the original. Declaring this also rules out a move.
    SeededLuck(const SeededLuck&) = delete;

    // Both ends can come up. low must not be above high, or the distribution has undefined
    // behaviour.
    int from(int low, int high) { return std::uniform_int_distribution(low, high)(engine); }
    // 0 never comes and 100 always does; 15 comes for the numbers 1 to 15 of 100.
    bool comes(int percent) { return from(1, 100) <= percent; }
    template <class Item>
    Item oneOf(const std::vector<Item>& items)
    {
        // The list must not be empty: its last place would then be -1, below the lowest.
        return items[size_t(from(0, int(items.size()) - 1))];
    }

private:
    // Dealing and playing draw from this in turn, so one more draw anywhere changes everything
    // that follows for the same seed.
    std::mt19937 engine;
};

// Writes the game's tables for one fight. Each seed takes the next few effects for every place, so that a row of seeds
// plays them all.
class EffectDealer {
public:
    EffectDealer(GameTables& tables, SeededLuck& luck, unsigned seed) : tables(tables), luck(luck), seed(seed)
    {
        // Pointers, so that the tables themselves are replaced. They must start empty, because
        // learn() leaves an entry alone once its id is there, and one from an earlier fight would
        // keep that fight's effects.
        for (Value* table : {&tables.SKILL_DATA, &tables.WEAPON_DATA, &tables.BACK_ITEM_DATA, &tables.ACCESSORY_DATA,
                             &tables.ITEM_DATA, &tables.BLOODLINE_SKILL_DATA, &tables.SENJUTSU_SKILL_DATA})
            *table = Value::record();
        // One bloodline of each type, since learn() gives out the ids 1 and 2.
        tables.BLOODLINE_DATA =
            Value::record({{"bloodline1", Value::record({{"type", 0}})}, {"bloodline2", Value::record({{"type", 1}})}});
        tables.SENJUTSU_DATA = Value::record({{"senjutsu1", Value::record({{"type", 0}})}});
    }

    // In every other fight, some amounts are out of all proportion.
    bool isWild() const { return seed % 2 == 1; }

    // The kind of effect goes by turns and only its numbers by luck. perFight is how far the turn
    // moves on from one seed to the next for this place. The braces are evaluated from left to
    // right, so the draws keep their order.
    Value effect(const QString& place, int perFight)
    {
        const QString type = next(place, perFight);
        return Value::record(
            {{"type", type}, {"duration", luck.from(0, 4)}, {"amount", amountOf(type)}, {"chance", luck.from(0, 100)}});
    }
    // Can be called in the middle of a fight, and adds a new entry to ITEM_DATA each time.
    QString item()
    {
        // With 8 to a fight, the items of seed 3 begin with effect 24, then 25 and so on.
        Value record = effect("item", 8);
        return enter(tables.ITEM_DATA, "item", record.set("effect", record["type"]));
    }

    // Of one who wears, knows and has learned something of everything.
    DBCharacter character(int id)
    {
        using Key = DBCharacterData;
        // gear() puts each piece into its table and gives back the id, so what is worn is ids, not
        // records.
        const Value worn = Value::record({{InventoryData::TYPE_WEAPON, gear("weapon", tables.WEAPON_DATA)},
                                          {InventoryData::TYPE_BACK_ITEM, gear("back", tables.BACK_ITEM_DATA)},
                                          {InventoryData::TYPE_ACCESSORY, gear("accessory", tables.ACCESSORY_DATA)}});
        Value skills = Value::list(), sageSkills = Value::list();
        while (skills.size() < skillsEach)
            skills.push(skill());
        DBCharacter record;
        // Thirteen numbers for six places, so the same sage skill may be learned twice.
        const auto learned = learn("senjutsu", tables.SENJUTSU_SKILL_DATA, 3000, 3012);
        // Sage skills are recorded in two ways: as records with number and level, and as ids such
        // as "senjutsu_skill3005". Both come from the same draw, so that they agree.
        for (const Value& one : learned)
            sageSkills.push("senjutsu_skill" + one["skill_id"].toString());
        record.set(Key::ID, id);
        record.set(Key::LEVEL, luck.from(1, 90));
        record.set(Key::RANK, luck.from(1, 10));
        for (const char* element : Key::ALL_ATTRIBUTE_POINTS)
            record.set(element, luck.from(0, 30));
        record.set(Key::BODY_PARTS, worn);
        record.set(Key::SKILLS, skills);
        record.set(Key::BLOODLINE_SKILL, learn("bloodline", tables.BLOODLINE_SKILL_DATA, 1009, 1052));
        record.set(Key::SENJUTSU_SKILL, learned);
        record.set(Key::SENJUTSU, sageSkills);
        return record;
    }

private:
    // Apart from the slots, which are also the number of effects in a level, these serve twice: as
    // lengths of lists, and multiplied together as the step from seed to seed in next(). Changing
    // one changes which seeds reach which effects.
    static constexpr int characters = 4, skillsEach = 8, learnedEach = 6, effectsOfGear = 6, slots = 3;

    // All that the classes of words name. A few are none, which do nothing.
    static const QStringList& effects()
    {
        // Read once, at the first call, and kept for all later fights of the process.
        static const QStringList all = [] {
            // Takes what stands in quotes after an equals sign. An empty word doesn't match, as at
            // least one character is needed.
            static const QRegularExpression text("= *\"([^\"]+)\"");
            QStringList found{"attack_reduce_cooldown.0", "attack_reduce_cooldown.1.3", "attack_reduce_cooldown.2"};
            for (const char* words : {"BattleData", "BloodlineData", "SenjutsuData"}) {
                // Read from the headers in the checkout, so a word added there is dealt without a
                // change here.
                QFile file(inCheckout(QString("src/legacy/client/data/%1.h").arg(words)));
                file.open(QFile::ReadOnly);
                for (const auto& match : text.globalMatch(file.readAll()))
                    found << match.captured(1);
            }
            // A word that two headers share would otherwise take two places in the cycle and
            // lengthen it.
            found.removeDuplicates();
            return found;
        }();
        return all;
    }
    QString next(const QString& place, int perFight)
    {
        // Each place goes round the list by itself. For gear the step is 6 * 4 = 24, so seed 2
        // starts at 48 and goes on with 49 and 50, beginning again from the front at the end of
        // the list. A place not yet dealt counts from 0.
        return effects()[(qsizetype(seed) * perFight + dealt[place]++) % effects().size()];
    }
    int amountOf(const QString& effect)
    {
        if (effect == BattleData::EFFECT_HAMSTRING) // no percentage, but a part of 1.5
            return 1;
        // A tame fight doesn't draw for the 50 at all. In a wild one, half of the amounts are
        // still ordinary.
        if (!isWild() || luck.comes(50))
            return luck.from(0, 100);
        // A quarter of all wild amounts comes from each range. Two thousand million is near the
        // limit of int, 2147483647, but still fits.
        return luck.comes(50) ? luck.from(-100, 500) : luck.from(-2000000000, 2000000000);
    }

    QString enter(Value& table, const char* kind, Value record)
    {
        // One counter for all kinds, so no number is used twice: "skill10001" may be followed by
        // "weapon10002".
        const QString id = kind + QString::number(++entered);
        table.set(id, record.set("id", id));
        return id;
    }
    QString gear(const char* place, Value& table)
    {
        Value list = Value::list();
        while (list.size() < effectsOfGear)
            list.push(effect(place, effectsOfGear * characters));
        // The effect of gear is a list of six, where a skill or an item has a single record.
        return enter(table, place, Value::record({{"effect", list}, {"damage", luck.from(0, 300)}}));
    }
    QString skill()
    {
        // The type has to be named, because a list in braces doesn't tell the template what Item
        // is.
        const char* type =
            luck.oneOf<const char*>({"fire", "wind", "lightning", "water", "earth", "taijutsu", "genjutsu"});
        return enter(tables.SKILL_DATA, "skill",
                     Value::record({{"type", type},
                                    {"cp", luck.from(0, 200)},
                                    {"damage", damage()},
                                    {"cooldown", luck.from(0, 3)},
                                    {"target", luck.from(0, 4)},
                                    {"effect_nature", luck.from(0, 2)},
                                    {"skill_hit_num", luck.from(0, 3)},
                                    {"effect", effect("skill", skillsEach * characters)}}));
    }
    // Two in five do no damage, so that effects are also tried without a blow.
    int damage() { return luck.comes(60) ? luck.from(1, 400) : 0; }

    // Talents and sage skills. The rules know some by their numbers.
    Value learn(const QString& kind, Value& table, int lowest, int highest)
    {
        // What is learned is a list of numbers with levels; what the skills do goes into the
        // table.
        Value learned = Value::list();
        while (learned.size() < learnedEach) {
            const int number = luck.from(lowest, highest);
            // A number drawn before, by this character or another, keeps its entry, so all who
            // know it share the same effects.
            if (const QString id = kind + "_skill" + QString::number(number); !table.has(id))
                table.set(id, Value::record({{"skill_id", "skill" + QString::number(number)},
                                             {"type", luck.oneOf<const char*>({"fire", "taijutsu"})},
                                             {"bloodline_id", 1},
                                             {kind + "_type", luck.from(0, 1)},
                                             {"cooldown", luck.from(0, 3)},
                                             {"effect", Value::list({level(kind)})}}));
            // The level is 1 because the entry above has a list with just one level in it.
            learned.push(Value::record(
                {{"skill_id", number}, {"level", 1}, {"bloodline_id", luck.from(1, 2)}, {"senjutsu_id", 1}}));
        }
        return learned;
    }
    Value level(const QString& kind)
    {
        Value level = Value::record({{"skill_level", 1},
                                     {"skill_cp", luck.from(0, 200)},
                                     {"skill_sp", luck.from(0, 200)},
                                     {"skill_damage", damage()}});
        // The fields are numbered from 1: effect_type_1 to effect_type_3.
        for (int slot = 1; slot <= slots; ++slot) {
            const QString end = '_' + QString::number(slot);
            const QString type = next(kind, learnedEach * slots);
            level.set("effect_type" + end, type);
            // One slot in five lasts 999 in place of 0 to 4.
            level.set("duration" + end, luck.comes(20) ? 999 : luck.from(0, 4));
            level.set("effect_target" + end, luck.from(0, 5));
            level.set("effect_amount" + end, amountOf(type));
            level.set("effect_chancetohit" + end, luck.from(20, 100));
            level.set("effect_chancetoeffect" + end, luck.from(0, 100));
            level.set("effect_requirement" + end, requirement());
        }
        return level;
    }
    // Another effect: one to be resisted, or one to be given away.
    QString requirement()
    {
        // Counted as a place of its own, so that effects met here don't use up the turns of the
        // slots themselves.
        const QString other = next("requirement", learnedEach * slots);
        // Either the bare name or a packed line such as "stun|2|1|30|100|100||fire,genjutsu": the
        // name, then the duration, with the amount in fourth place and, at the end, the types of
        // skill it is for. That last part is empty half of the time.
        return luck.comes(50) ? other
                              : QString("%1|%2|%3|%4|100|100||%5")
                                    .arg(other)
                                    .arg(luck.from(0, 3))
                                    .arg(luck.from(0, 5))
                                    .arg(amountOf(other))
                                    .arg(luck.comes(50) ? "fire,genjutsu" : "");
    }

    GameTables& tables;
    SeededLuck& luck;
    const unsigned seed;
    // How many effects each place has had in this fight. It begins at nothing with each dealer;
    // the seed alone moves the start.
    QHash<QString, int> dealt;
    int entered = 10000;
};

// The movie of creatures, who do anything that one of them could: "Wild" ones, and "Tame" ones for pets.
class Menagerie : public LoadedMovie {
public:
    // Keeps references only: the luck and the dealer must outlive the menagerie, and the menagerie
    // its creatures.
    Menagerie(SeededLuck& luck, EffectDealer& dealer) : luck(luck), dealer(dealer) {}

    MovieObjectPtr create(const QString& className) const override
    {
        if (className == "Wild")
            return std::make_shared<Wild>(*this);
        // Any other name gives null.
        return className == "Tame" ? std::make_shared<Tame>(*this) : nullptr;
    }

private:
    struct Wild : FighterActionBase {
        explicit Wild(const Menagerie& home) : home(home)
        {
            Actor::giveBody(clip);
            dbChar.set(DBCharacterData::MAX_HP, 3000);
            dbChar.set(DBCharacterData::MAX_CP, 1000);
            dbChar.set(DBCharacterData::AGILITY, 40);
        }
        // Deals a new action at every call, so asking twice gives two different answers and moves
        // the luck on.
        Value getBattleAction() override { return home.action(); }
        const Menagerie& home;
    };
    struct Tame : PetActionBase {
        explicit Tame(const Menagerie& home) : home(home) { Actor::giveBody(clip); }
        // Whatever number is asked for, the pet does as it likes.
        Value getBattleAction(unsigned) override { return home.action(); }
        const Menagerie& home;
    };

    Value action() const
    {
        // Three of the six targets are empty, so half of the actions name none. Three in ten do no
        // damage, one in ten heals, and one in twenty has a plain word where the others have a
        // record as their effect.
        return Value::record({{"action", luck.oneOf<const char*>({"attack", "special"})},
                              {"target", luck.oneOf<const char*>({"", "", "", "all", "map", "friendly"})},
                              {"dmg", luck.comes(70) ? luck.from(1, 400) : 0},
                              {"heal", luck.comes(10) ? luck.from(1, 400) : 0},
                              {"effect", luck.comes(5) ? Value("healing") : dealer.effect("creature", 40)}});
    }

    // Being references, these can be drawn from in create() and action(), which are const.
    SeededLuck& luck;
    EffectDealer& dealer;
};

} // namespace legacy
