// Every boss of the hunts, fought alone and on auto battle by the ready characters.
#include "features/missions/Balance.h"

#include "app/Call.h"

namespace balance {
namespace {

class HuntBalance : public GameTest, public testing::WithParamInterface<const char*> {
protected:
    void SetUp() override
    {
        enterVillageAs(GetParam());
        main().service("CharacterService.getInfo", asPlayer(Character.char_id, "EVENT"),
                       [this](const Value& record) { hero = record; });
        settle();
    }

    void expectFair(const char* hunt, const std::vector<QStringList>& lineups)
    {
        constexpr unsigned battles = 20;
        // The others' pets and talents keep them whole against any boss that Stint can beat.
        const bool isPampered = Character.character_name != "Stint" && Character.character_name != "Crake";
        std::cout << GetParam() << ", " << hunt << " (won/life left):";
        for (const QStringList& enemies : lineups) {
            Tally tally;
            for (unsigned seed = 0; seed < battles; ++seed) {
                Value fresh;
                tally.add(fightOnce({}, enemies, hero, seed, fresh));
            }
            std::cout << ' ' << tally.winRate() << '/' << tally.lifeLeftInAWin();
            EXPECT_GE(tally.winRate(), 40) << enemies[0].toStdString();
            if (!isPampered) {
                EXPECT_LE(tally.lifeLeftInAWin(), 85) << enemies[0].toStdString();
            }
        }
        std::cout << '\n';
    }

    Value hero;
    const Value rules = server::World(inContent("server")).rules("hunts");
};

// Each entry is an id or a list of them, in that field if one is named.
std::vector<QStringList> lineupsOf(const Value& entries, const char* field = nullptr)
{
    std::vector<QStringList> lineups;
    for (const Value& entry : entries)
        lineups.push_back((field ? entry[field] : entry).toString().split(u','));
    return lineups;
}

TEST_P(HuntBalance, BossesThatGrowAreBeatenButNotWithoutEffort)
{
    expectFair("house", lineupsOf(rules["house"]["zones"]));
    if (Character.level() >= rules["dragons"]["level"].toInt())
        expectFair("dragons", lineupsOf(GameData.get("dragon_hunt")["bosses"], "id"));
    expectFair("monsters", lineupsOf(rules["monster"]["bosses"]));
}

INSTANTIATE_TEST_SUITE_P(Ready, HuntBalance, testing::Values("Stint", "Avocet", "Crake", "Godwit", "Bittern"),
                         [](const auto& each) { return each.param; });

using GardenBalance = GameTest;

// By characters who have only just reached its level, and have no pet or talent.
TEST_F(GardenBalance, EachBossIsBeatenAtItsLevelButNotWithoutEffort)
{
    enterVillage();
    server::World world(inContent("server"));
    for (const Value& boss : GameData.get("eudemon")["bosses"]) {
        Tally tally;
        for (int element = 0; element < std::ssize(elements); ++element) {
            const Value hero = Career(world, element, boss["lvl"].toInt()).record();
            for (unsigned seed = 0; seed < 6; ++seed) {
                Value fresh;
                tally.add(fightOnce({}, boss["id"].toStringList(), hero, seed, fresh));
            }
        }
        std::cout << "level " << boss["lvl"].toInt() << ": " << tally.winRate() << '/' << tally.lifeLeftInAWin()
                  << '\n';
        EXPECT_GE(tally.winRate(), 50) << boss["name"].toString().toStdString();
        EXPECT_LE(tally.lifeLeftInAWin(), 60) << boss["name"].toString().toStdString();
    }
}

} // namespace
} // namespace balance
