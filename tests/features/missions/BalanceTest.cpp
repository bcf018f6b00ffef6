// Every mission, fought alone and on auto battle by those who have only just reached its level.
#include "support/Balance.h"

#include "Storage/MissionLibrary.h"
#include "app/Call.h"
#include "features/stages/GradeSStage.h"

namespace balance {
namespace {

// The two bounds press from opposite sides: leastWon is a floor under the win rate over the whole
// grade, mostLifeLeft a ceiling on the life left in the battles won.
struct Grade {
    const char* key;
    int leastWon, mostLifeLeft; // in per cent
};

// The key picks the missions and also names the test, so it must be unique and made of letters,
// digits or underscores. Grade S is fought by a fixture of its own further down.
constexpr Grade grades[]{{"c", 85, 60},       {"b", 85, 50},  {"a", 80, 72}, {"daily", 90, 60},
                         {"special", 90, 60}, {"tp", 90, 65}, {"ss", 50, 50}};

class MissionBalance : public PlayersTest, public testing::WithParamInterface<Grade> {
protected:
    Tally fight(const Value& mission)
    {
        constexpr unsigned battles = 100;
        // This stays set after the battles, and the test reads it back to tell whether the mission
        // counts as a late one.
        Character.battle.mission_level = mission["msn_level"].toInt();
        const int level = mission["msn_level"].toInt();
        const std::vector<Value> heroes = newcomersAt(level, 40);
        Tally tally;
        // Seeds 0 to 99 make up the sample, and the heroes take turns. With 40 of them, the first
        // twenty fight three times and the others twice. An empty list would divide by zero.
        for (unsigned seed = 0; seed < battles; ++seed) {
            Value fresh;
            tally.add(fightOnce(mission["msn_enemy"].toStringList(), heroes[seed % heroes.size()], seed, fresh));
        }
        return tally;
    }
};

TEST_P(MissionBalance, AutoBattleWinsButNotWithoutEffort)
{
    enterVillage();
    constexpr int leastOfAMission = 40, lateLevel = 60, mostOfALateOne = 94;
    const Grade& grade = GetParam();
    Tally all;
    QStringList rates;
    for (const QString& id : MissionLibrary.getMissionIds(grade.key)) {
        // Without foes there is nothing to fight, and the mission must not weigh on the rates.
        if (MissionLibrary.getMissionInfo(id)["msn_enemy"].isEmpty())
            continue; // a game
        const Tally tally = fight(MissionLibrary.getMissionInfo(id));
        EXPECT_GE(tally.winRate(), leastOfAMission) << id.toStdString();
        rates << QString::number(tally.winRate());
        all.add(tally);
        if (Character.battle.mission_level >= lateLevel) {
            // Of 100 battles in a mission of level 60 or above, at least six have to be lost.
            EXPECT_LE(tally.winRate(), mostOfALateOne) << id.toStdString();
        }
    }
    // A key that finds no battles would leave the rates below without meaning, so the test stops
    // here.
    ASSERT_GT(all.battles, 0);
    EXPECT_GE(all.winRate(), grade.leastWon);
    EXPECT_LE(all.lifeLeftInAWin(), grade.mostLifeLeft);
    std::cout << all.winRate() << "% won, with " << all.lifeLeftInAWin() << "% of life left; by mission "
              << rates.join(u' ').toStdString() << '\n';
}

INSTANTIATE_TEST_SUITE_P(Grades, MissionBalance, testing::ValuesIn(grades),
                         [](const auto& each) { return each.param.key; });

// Grade S asks for a pet, talents and a class as well. Godwit has them for the first map, Bittern for the later ones.
class GradeSBalance : public GameTest, public testing::WithParamInterface<int> {
protected:
    // The second stage is three battles and the third mostly five, with no rest between them.
    static std::vector<QStringList> lineupsOf(int stage, const Value& mission)
    {
        // Stages 1, 2 and 3 give 1, 3 and 5 battles against the same foes.
        if (stage <= 3)
            return std::vector(2 * stage - 1, mission["msn_enemy"].toStringList());
        std::vector<QStringList> lineups;
        for (const auto& battle : (stage == 4 ? GradeSStage::Mission_277 : GradeSStage::Mission_278).battles)
            lineups.push_back(battle.lineup);
        return lineups;
    }

    // A whole run counts as one battle. The first defeat ends it; otherwise the win carries the
    // lowest life left, so 0.8, 0.35 and 0.6 give 0.35.
    Tally runOnce(int stage, const Value& mission, const Value& hero, unsigned seed)
    {
        Tally hardest{1, 1, 1};
        Value status;
        for (QStringList lineup : lineupsOf(stage, mission)) {
            // An id that the map doesn't replace stays as it is.
            for (QString& id : lineup)
                id = map["enemies"][id].orElse(id).toString();
            // From stage 4 on a battle begins with a clean status, while earlier stages hand it
            // on.
            if (stage > 3)
                status = {};
            const Tally battle = fightOnce(lineup, hero, seed++, status);
            if (battle.wins == 0)
                return battle;
            hardest.lifeLeft = std::min(hardest.lifeLeft, battle.lifeLeft);
        }
        return hardest;
    }

    const Value map = server::World(inContent("server")).rules("grade-s")["maps"][GetParam() - 1];
};

TEST_P(GradeSBalance, EachStageIsWonWholeButNotWithoutEffort)
{
    enterVillage();
    Value hero;
    main().service("CharacterService.getInfo", asPlayer(characterId(GetParam() == 1 ? "Godwit" : "Bittern"), "MISSION"),
                   [&](const Value& record) { hero = record; });
    settle();
    constexpr unsigned runs = 20;
    for (int stage = 1; stage <= 5; ++stage) {
        const Value mission = MissionLibrary.getMissionInfo(MissionLibrary.getMissionIds("s")[stage - 1]);
        // The higher level counts: a mission of 80 on a map of 85 is fought at 85.
        hero["character_data"].set("character_level", std::max(mission["msn_level"].toInt(), map["level"].toInt()));
        Tally tally;
        for (unsigned run = 0; run < runs; ++run)
            tally.add(runOnce(stage, mission, hero, 10 * run));
        EXPECT_GE(tally.winRate(), 50) << stage;
        EXPECT_LE(tally.lifeLeftInAWin(), 75) << stage;
        std::cout << "stage " << stage << ": " << tally.winRate() << "% won, with " << tally.lifeLeftInAWin()
                  << "% of life left\n";
    }
}

INSTANTIATE_TEST_SUITE_P(Maps, GradeSBalance, testing::Values(1, 2, 3), testing::PrintToStringParamName());

} // namespace
} // namespace balance
