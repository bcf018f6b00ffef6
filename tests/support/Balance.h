// Battles on auto, by the rules alone, for the tests that tune the world.
#pragma once

#include "Storage/EnemyInfo.h"
#include "Storage/GameData.h"
#include "app/Call.h"
#include "server/World.h"
#include "support/AutoReferee.h"
#include "support/GameTest.h"

namespace balance {

using namespace combat;

inline constexpr struct {
    const char* school;
    const char* points;
} elements[]{{"wind", "wind"}, {"fire", "fire"}, {"thunder", "lightning"}, {"earth", "earth"}, {"water", "water"}};

// A character who spends the gold of the missions as it comes in, and has no tokens, pet, talent, potion or friend.
class Career {
public:
    Career(server::World& world, int element, int level) : element(element)
    {
        const Value start = world.rules("start")["newCharacter"], curve = world.rules("levels");
        purse = start["gold"].toNumber();
        weapon = start["weapon"].toString();
        back = start["back"].toString();
        accessory = start["accessory"].toString();
        skills = QStringList{start["skillOfElement"][QString::number(element + 1)].toString()} +
                 start["skills"].toStringList();
        for (reached = 1; reached < level;) {
            purse += curve["missionGold"][reached - 1].toNumber() * curve["missionsPerLevel"][reached - 1].toNumber();
            ++reached;
            goShopping();
        }
    }

    Value record() const
    {
        Value points = Value::record();
        for (int index = 0; const auto& each : elements)
            points.set(QString("atrrib_") + each.points, (reached + (element + index++) % 5) / 5);
        return Value::record(
            {{"character_data", Value::record({{"character_level", reached}, {"character_rank", 1}})},
             {"character_sets",
              Value::record(
                  {{"weapon", weapon}, {"back_item", back}, {"accessory", accessory}, {"skills", bar().join(u',')}})},
             {"character_points", points}});
    }

private:
    static double damageOf(const QString& skill) { return SkillLibrary.getSkillInfo(skill)["skill_damage"].toNumber(); }
    double weaponDamage() const { return Library.getItemInfo(weapon)["item_damage"].toNumber(); }

    // What hits less hard than the weapon is taken off it, but for the one skill that a mission asks for.
    QStringList bar() const
    {
        QStringList rest = skills.mid(1);
        rest.removeIf([&](const QString& id) { return damageOf(id) < weaponDamage(); });
        return skills.mid(0, 1) + rest;
    }

    // A weapon that is a fifth stronger comes first, then a lesson; the rest is renewed every twenty levels.
    void goShopping()
    {
        const Value shop = GameData.get("shop")["normal"];
        const auto isStronger = [&](const Value& item) {
            return item["item_damage"].toNumber() >= 1.2 * weaponDamage();
        };
        weapon = buy(shop["weapons"], "item", isStronger).value_or(weapon);
        learn();
        if (reached % 20 != 0)
            return;
        const auto any = [](const Value&) { return true; };
        back = buy(shop["backs"], "item", any).value_or(back);
        accessory = buy(shop["accs"], "item", any).value_or(accessory);
    }

    // The bar keeps the four that hit hardest, so a lesson must beat the weakest of them, and the weapon.
    void learn()
    {
        constexpr int skillsKept = 4;
        const Value academy = GameData.get("academy");
        const QStringList taught =
            academy[elements[element].school].toStringList() + academy["taijutsu"].toStringList();
        const auto lesson = buy(taught, "skill", [&](const Value& skill) {
            return !skills.contains(skill["skill_id"].toString()) &&
                   skill["skill_damage"].toNumber() > std::max(damageOf(skills.last()), weaponDamage());
        });
        if (!lesson)
            return;
        skills << *lesson;
        std::ranges::stable_sort(skills, std::greater(), damageOf);
        skills = skills.mid(0, skillsKept);
    }

    // The one of the highest level that is wanted and within reach.
    std::optional<QString> buy(const Value& shelf, const QString& kind,
                               const std::function<bool(const Value&)>& isWanted)
    {
        Value best;
        for (const QString& id : shelf.toStringList()) {
            const Value ware = kind == u"item" ? Library.getItemInfo(id) : SkillLibrary.getSkillInfo(id);
            const double price = ware[kind + "_price_gold"].toNumber();
            const int level = ware[kind + "_level"].toInt();
            if (price > 0 && price <= purse && !ware[kind + "_premium"].toBool() && level <= reached &&
                level > best[kind + "_level"].toInt() && isWanted(ware))
                best = ware;
        }
        if (best.isNone())
            return {};
        purse -= best[kind + "_price_gold"].toNumber();
        return best[kind + "_id"].toString();
    }

    const int element;
    int reached = 1;
    double purse = 0;
    QString weapon, back, accessory;
    QStringList skills; // the strongest first
};

// Who has the gear, talents and pet that a player of a level mostly has.
class PlayersTest : public GameTest {
protected:
    // The villagers nearest in level. From the first promotion on, those without a pet are the exception, and left out.
    std::vector<Value> playersAt(int level)
    {
        constexpr size_t count = 6;
        constexpr int levelOfPets = 30;
        std::vector<Value> kits;
        for (const Value& kit : world.rules("villagers")["villagers"])
            if (level < levelOfPets || kit.has("pet"))
                kits.push_back(kit);
        std::ranges::stable_sort(kits, {}, [=](const Value& kit) { return std::abs(kit["level"].toInt() - level); });
        kits.resize(count);
        std::vector<Value> players(count); // in the kits' order, whichever reply comes first
        for (size_t index = 0; index < count; ++index)
            main().service("CharacterService.getInfo", asPlayer(characterId(kits[index]["name"].toString())),
                           [&players, index](const Value& record) { players[index] = record.copy(); });
        settle();
        for (Value& player : players)
            player["character_data"].set("character_level", level);
        return players;
    }

    // Who has only just reached it. Up to `mostAlone`, one of each element, without a pet or talent.
    std::vector<Value> newcomersAt(int level, int mostAlone)
    {
        if (level > mostAlone)
            return playersAt(level);
        std::vector<Value> newcomers;
        for (int element = 0; element < std::ssize(elements); ++element)
            newcomers.push_back(Career(world, element, level).record());
        return newcomers;
    }

    server::World world{inContent("server")};
};

struct Tally {
    int battles = 0, wins = 0;
    double lifeLeft = 0; // the shares of all wins, summed
    int turns = 0;       // of everybody

    int winRate() const { return 100 * wins / battles; }
    int lifeLeftInAWin() const { return int(100 * lifeLeft / std::max(wins, 1)); }
    void add(const Tally& more)
    {
        battles += more.battles;
        wins += more.wins;
        lifeLeft += more.lifeLeft;
        turns += more.turns;
    }
};

struct Bout {
    Setup setup;
    QStringList enemies; // one that is a character is the hero's double
    QStringList allies = {};
    Value opponent = {};
};

// Also ends when the exam's last boss has had enough.
class BoutReferee : public AutoReferee {
public:
    using AutoReferee::AutoReferee;
    void continueStage5Jounin() override { won = true; }
    void moveHeads() override
    {
        ++turns;
        AutoReferee::moveHeads();
    }

    int turns = 0;
};

// `status`, if there is one, gets how the team leaves.
inline Tally fightOut(const Bout& bout, const Value& hero, unsigned seed, Value* status = nullptr)
{
    constexpr int patience = 5000;
    EXPECT_FALSE(bout.enemies.isEmpty());
    SeededDice dice(seed);
    BoutReferee referee(bout.setup, dice);
    const HealthManager& life = referee.addCharacter(Team::Player, "char_1", hero.copy()).health_manager;
    for (const QString& id : bout.allies)
        referee.fight.addNpc(id);
    for (const QString& id : bout.enemies) {
        if (id.startsWith("char_"))
            referee.addCharacter(Team::Enemy, id, bout.opponent.orElse(hero).copy());
        else
            referee.fight.addEnemy(Team::Enemy, id, EnemyInfo.getCopy(id));
    }
    referee.start();
    for (int steps = 0; steps < patience && !referee.won && referee.step();)
        ++steps;
    EXPECT_TRUE(referee.won) << "The battle against " << bout.enemies.join(' ').toStdString() << " has no end, seed "
                             << seed;
    if (status)
        *status = referee.fight.remainingStatus();
    const bool won = referee.won.value_or(false);
    return {1, won, won ? double(life.current_hp) / life.max_hp : 0, referee.turns};
}

// `status` is how the team comes in, if not fresh, and afterwards how it leaves.
inline Tally fightOnce(const QStringList& enemies, const Value& hero, unsigned seed, Value& status)
{
    const Setup setup{.BATTLE_MODE = BattleVars::MISSION_MATCH.toString(), .remainingStatus = status};
    return fightOut({setup, enemies}, hero, seed, &status);
}

} // namespace balance
