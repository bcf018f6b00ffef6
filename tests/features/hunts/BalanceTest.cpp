// Every boss of the hunts, fought alone and on auto battle by the ready characters.
#include "support/Balance.h"

#include "app/Call.h"

namespace balance {
namespace {

class HuntBalance : public GameTest, public testing::WithParamInterface<const char*> {
protected:
    // Settles before the test body runs, because `hero` is filled by the reply and would otherwise
    // still be empty when the fights begin.
    void SetUp() override
    {
        enterVillageAs(GetParam());
        main().service("CharacterService.getInfo", asPlayer(Character.char_id, "EVENT"),
                       [this](const Value& record) { hero = record; });
        settle();
    }

    // Fights each lineup with the seeds 0 to 19, so a run can be repeated exactly. The lower bound
    // on wins catches a boss that is too strong, the upper bound on life left one that is too
    // weak. A failure names the first enemy of the lineup.
    void expectFair(const char* hunt, const std::vector<QStringList>& lineups)
    {
        constexpr unsigned battles = 20;
        std::cout << GetParam() << ", " << hunt << " (won/life left):";
        for (const QStringList& enemies : lineups) {
            Tally tally;
            for (unsigned seed = 0; seed < battles; ++seed) {
                Value fresh;
                tally.add(fightOnce(enemies, hero, seed, fresh));
            }
            std::cout << ' ' << tally.winRate() << '/' << tally.lifeLeftInAWin();
            EXPECT_GE(tally.winRate(), 40) << enemies[0].toStdString();
            EXPECT_LE(tally.lifeLeftInAWin(), 80) << enemies[0].toStdString();
        }
        std::cout << '\n';
    }

    Value hero;
    const Value rules = server::World(inContent("server")).rules("hunts");
};

// Each entry is an id or a list of them, in that field if one is named.
std::vector<QStringList> lineupsOf(const Value& entries, const char* field = nullptr)
{
    // Both kinds of entry pass through their text, which is split at commas: "a" gives a lineup of
    // one, and a list of a and b gives a lineup of two who fight together.
    std::vector<QStringList> lineups;
    for (const Value& entry : entries)
        lineups.push_back((field ? entry[field] : entry).toString().split(u','));
    return lineups;
}

TEST_P(HuntBalance, BossesThatGrowAreBeatenButNotWithoutEffort)
{
    expectFair("house", lineupsOf(rules["house"]["zones"]));
    // A character below the level that the rules ask for is not measured against the dragons, but
    // still meets the other two hunts.
    if (Character.level() >= rules["dragons"]["level"].toInt())
        expectFair("dragons", lineupsOf(GameData.get("dragon_hunt")["bosses"], "id"));
    expectFair("monsters", lineupsOf(rules["monster"]["bosses"]));
}

// The character's name becomes the end of the test's name, so it must be unique and made of
// letters, digits or underscores.
INSTANTIATE_TEST_SUITE_P(Ready, HuntBalance, testing::Values("Stint", "Avocet", "Crake", "Godwit", "Bittern"),
                         [](const auto& each) { return each.param; });

using GardenBalance = PlayersTest;

// By characters who have only just reached its level.
TEST_F(GardenBalance, EachBossIsBeatenAtItsLevelButNotWithoutEffort)
{
    enterVillage();
    for (const Value& boss : GameData.get("eudemon")["bosses"]) {
        Tally tally;
        // One tally gathers all newcomers of the level, twelve fights each, so the bounds hold for
        // their average and a single hero may fall outside them.
        for (const Value& hero : newcomersAt(boss["lvl"].toInt(), 30)) {
            for (unsigned seed = 0; seed < 12; ++seed) {
                Value fresh;
                tally.add(fightOnce(boss["id"].toStringList(), hero, seed, fresh));
            }
        }
        std::cout << "level " << boss["lvl"].toInt() << ": " << tally.winRate() << '/' << tally.lifeLeftInAWin()
                  << '\n';
        EXPECT_GE(tally.winRate(), 50) << boss["name"].toString().toStdString();
        EXPECT_LE(tally.lifeLeftInAWin(), 60) << boss["name"].toString().toStdString();
    }
}

// Of one fight on auto battle.
struct Stand {
    double damage;
    int turnsLeft;
};

// Plays one fight to its end. Hero and enemy go in as copies, so what happens to them in the fight
// does not reach the caller's records.
Stand strikeWorldBoss(const Value& enemy, const Value& hero, int turns, unsigned seed)
{
    // Far more life than a fight can take away, so that the turn limit ends it and the damage is
    // not cut off by the boss's death.
    constexpr double endlessLife = 1e9;
    SeededDice dice(seed);
    AutoReferee referee({.BATTLE_MODE = BattleVars::EVENT_MATCH.toString(),
                         .worldBoss = WorldBoss{enemy["enemy_hp"].toNumber(), endlessLife},
                         .MAX_TURNS = turns},
                        dice);
    referee.addCharacter(Team::Player, "char_1", hero.copy());
    referee.fight.addEnemy(Team::Enemy, enemy["enemy_id"].toString(), enemy.copy());
    referee.start();
    // The work is done in the condition: step() moves the fight on until it answers false.
    while (referee.step()) {
    }
    // The count of turns can drop below zero at the end, which is reported as none left.
    return {referee.fight.total_damage_done, std::max(referee.fight.agility_bar_manager.player_turns, 0)};
}

using WorldBossBalance = GameTest;

// By characters who have only just reached the level, and have no pet or talent.
TEST_F(WorldBossBalance, AFightIsWorthAboutAsMuchAtAnyLevel)
{
    enterVillage();
    server::World world(inContent("server"));
    const Value boss = world.rules("world-boss"), skillDamage = world.rules("levels")["skillDamage"];
    // The boss's own level comes first, then rounder ones up to 100, all held to the same bounds.
    for (const int level : {boss["level"].toInt(), 20, 40, 60, 80, 100}) {
        Character.character_lvl = QString::number(level);
        double worth = 0, left = 0;
        unsigned fights = 0;
        for (const Value& creature : boss["creatures"]) {
            // `fights` also serves as the seed. It differs between the fights of one level and
            // starts again at 0 for the next, so the levels are compared on the same seeds.
            for (int element = 0; element < std::ssize(elements); ++element, ++fights) {
                const Stand stand =
                    strikeWorldBoss(EnemyInfo.getCopy(creature["enemy"].toString()),
                                    Career(world, element, level).record(), boss["turns"].toInt(), fights);
                // Damage is measured in skill hits of that level and then in usual fights. If 10
                // hits are usual, damage worth 5 of them counts as 0.5. The table starts at level
                // 1, hence the index one lower.
                worth += stand.damage / skillDamage[level - 1].toNumber() / boss["usualHits"].toNumber();
                left += stand.turnsLeft;
            }
        }
        std::cout << "level " << level << ": worth " << worth / fights << " usual fights, with " << left / fights
                  << " turns left\n";
        EXPECT_GE(worth / fights, 0.4);
        EXPECT_LE(worth / fights, 1.5);
    }
}

} // namespace
} // namespace balance
