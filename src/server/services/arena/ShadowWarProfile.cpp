// A player's figures in the arena, by season and in all.
#include "server/Service.h"
#include "server/services/arena/ArenaSeason.h"

namespace server::shadowWarProfileService {
namespace {

struct Tally {
    int attacks = 0, attackWins = 0, defends = 0, defendWins = 0;

    // A percentage with one decimal: 2 of 3 gives 1000 * 2 / 3 = 666.7, rounded to 667, so 66.7.
    // For a whole of 0 it is 0, which avoids the division.
    static double share(int part, int whole) { return whole > 0 ? std::round(1000.0 * part / whole) / 10 : 0; }

    Tally& add(const Value& figures)
    {
        attacks += figures["attacks"].toInt();
        attackWins += figures["attack_wins"].toInt();
        defends += figures["defends"].toInt();
        defendWins += figures["defend_wins"].toInt();
        return *this;
    }

    int battles() const { return attacks + defends; }
    // Attacks and defences weigh by their number: 1 win in 1 attack and none in 3 defences make
    // 25, not 50.
    double winRate() const { return share(attackWins + defendWins, battles()); }
};

// Only a won battle is known to have ended, so the time is that of those.
Value seasonalRecord(const Value& figures)
{
    const Tally tally = Tally().add(figures);
    // The divisor is at least 1, so a season without a won attack doesn't divide by 0. Fractions
    // of a second are dropped: 200 seconds over 3 wins give 66, shown as 1:06.
    const int seconds = figures["seconds"].toInt() / std::max(1, tally.attackWins);
    const Value stats = Value::record({{"total_battles", tally.battles()},
                                       {"attacks", tally.attacks},
                                       {"attack_win", tally.attackWins},
                                       {"win_rate_attack", Tally::share(tally.attackWins, tally.attacks)},
                                       {"defends", tally.defends},
                                       {"defend_win", tally.defendWins},
                                       {"win_rate_defend", Tally::share(tally.defendWins, tally.defends)},
                                       {"avg_battle_time", QString::asprintf("%d:%02d", seconds / 60, seconds % 60)}});
    return Value::record({{"season", figures["season"]},
                          {"started_at", figures["started_at"]},
                          {"ended_at", figures["ended_at"]},
                          {"stats", stats}});
}

// Answers the first grade whose limit the win rate reaches, so the higher limits have to come
// first: were 50 listed before 80, a rate of 85 would get the grade for 50. Without a battle, or
// below every limit, it is "-".
QString gradeOf(const Tally& tally, const Value& grades)
{
    for (const auto& [grade, least] : grades.fields())
        if (tally.battles() > 0 && tally.winRate() >= least.toNumber())
            return grade;
    return "-";
}

// A season without a battle is neither the best nor the worst, unless there is no other.
Value overallRecord(const std::vector<Value>& seasons, const Value& grades)
{
    // Needs at least one season, since an empty list has no best or worst and the average divides
    // by its size. getProfile puts the current season in before any past one.
    Tally all;
    std::vector<Value> fought;
    for (const Value& figures : seasons) {
        all.add(figures);
        if (Tally().add(figures).battles() > 0)
            fought.push_back(figures);
    }
    const auto rateOf = [](const Value& figures) { return Tally().add(figures).winRate(); };
    // On equal rates the first in the list is taken, for the best as for the worst, and a single
    // season fought is both.
    const Value best = std::ranges::max(fought.empty() ? seasons : fought, {}, rateOf);
    const Value worst = std::ranges::min(fought.empty() ? seasons : fought, {}, rateOf);
    // The average per season counts the seasons without a battle too: 7 battles in 3 seasons give
    // 2.3.
    return Value::record({{"seasons_played", seasons.size()},
                          {"total_battles", all.battles()},
                          {"total_attacks", all.attacks},
                          {"total_attack_wins", all.attackWins},
                          {"total_defends", all.defends},
                          {"total_defend_wins", all.defendWins},
                          {"overall_attack_win_rate", Tally::share(all.attackWins, all.attacks)},
                          {"overall_defend_win_rate", Tally::share(all.defendWins, all.defends)},
                          {"overall_win_rate", all.winRate()},
                          {"avg_battles_per_season", std::round(10.0 * all.battles() / double(seasons.size())) / 10},
                          {"performance_grade", gradeOf(all, grades)},
                          {"best_season", best["season"]},
                          {"best_season_win_rate", rateOf(best)},
                          {"worst_season", worst["season"]},
                          {"worst_season_win_rate", rateOf(worst)}});
}

Value getProfile(Player& player, Call& call)
{
    ArenaSeason season = ArenaSeason::settled(call);
    season.enrol(player);
    // The current season goes first and the past ones follow, which sets the order of `seasonal`
    // and decides ties in overallRecord.
    std::vector<Value> seasons{season.figuresOf(player)};
    std::ranges::copy(ArenaSeason::pastSeasons(player), std::back_inserter(seasons));
    Value seasonal = Value::list();
    for (const Value& figures : seasons)
        seasonal.push(seasonalRecord(figures));
    return success({{"overall", overallRecord(seasons, season.rules["grades"])}, {"seasonal", seasonal}});
}

const Service service("ShadowWar", {{"getProfile", getProfile}});

} // namespace
} // namespace server::shadowWarProfileService
