// Each Kage, on auto battle and against players who have the gear, talents and pet of their level.
#include "support/Balance.h"

namespace balance {
namespace {

using KageBalance = PlayersTest;

// Each fight of a kage is played at several levels by the heroes of that level, and the results
// are judged by rank, so one hard level may be balanced by an easier one.
TEST_F(KageBalance, NoKageIsAWallOrAWalkover)
{
    constexpr int levelsOfARank = 20;
    enterVillage();
    const Value rules = world.rules("kage");
    for (int rank = 0; const Value& kage : rules["kages"]) {
        const QString id = kage["id"].toString();
        Tally ofTheRank;
        std::cout << kage["rank"].toString().toStdString() << " (level: won/life left):";
        // Neighbouring ranks share their border: rank 1 runs 20, 25 and so on to 40, and rank 2
        // begins at 40 again. The rules' own level cuts off what lies below it.
        for (int level = std::max(rules["level"].toInt(), rank * levelsOfARank); level <= (rank + 1) * levelsOfARank;
             level += 5) {
            Character.character_lvl = QString::number(level);
            Tally tally;
            for (const Value& hero : playersAt(level)) {
                for (unsigned seed = 0; seed < 12; ++seed) {
                    Value fresh;
                    tally.add(fightOnce({id}, hero, seed, fresh));
                }
            }
            std::cout << ' ' << level << ": " << tally.winRate() << '/' << tally.lifeLeftInAWin();
            ofTheRank.add(tally);
        }
        std::cout << '\n';
        EXPECT_GE(ofTheRank.winRate(), 40) << id.toStdString();
        EXPECT_LE(ofTheRank.winRate(), rank == 0 ? 95 : 90) << id.toStdString(); // a beginner's is kind
        EXPECT_LE(ofTheRank.lifeLeftInAWin(), 70) << id.toStdString();
        // The rank is counted by hand, so it follows the order of the kages in the rules.
        ++rank;
    }
}

} // namespace
} // namespace balance
