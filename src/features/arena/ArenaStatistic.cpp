#include "features/arena/ArenaStatistic.h"

#include "Storage/Character.h"
#include "app/figures/OutfitManager.h"
#include "app/kit/PlayerArt.h"
#include "features/arena/Arena.h"
#include "net/GroupStates.h"

namespace {

// Each pair is an element's name behind "txt_", and the field that it shows.
using StatisticFields = std::initializer_list<std::pair<const char*, const char*>>;

void showCounts(const Clip& box, const Value& record, StatisticFields fields)
{
    for (const auto& [element, field] : fields)
        box[QString("txt_") + element].setText(record[field].toString());
}

void showWinRates(const Clip& box, const Value& record, StatisticFields fields)
{
    for (const auto& [element, field] : fields) {
        box[QString("txt_") + element].setText(record[field].toString() + "%");
        box[QString("bar_") + element]["bar"].setScaleX(std::clamp(record[field].toNumber() / 100, 0.0, 1.0));
    }
}

QColor colorOfGrade(const QString& grade)
{
    static const QHash<QString, QRgb> colors{{"S+", 0xFFD700}, {"S", 0xFFE767}, {"A+", 0xE21EFF}, {"A", 0xDC97FF},
                                             {"B+", 0x1E90FF}, {"B", 0x97E8FF}, {"C+", 0x32CD32}, {"C", 0x6CCF70}};
    return colors.value(grade.toUpper(), 0xFFFFFF);
}

} // namespace

ArenaStatistic::ArenaStatistic(Main& main, Clip content)
    : Screen(main, std::move(content)), panelMC(clip["panelMC"]), detailMC(panelMC["detailMC"]),
      tabs(*this, {.tabs = namedClips(detailMC, {"btn_seasonal_stats", "btn_overall_stats"}),
                   .chosen = std::bind_front(&ArenaStatistic::changeTab, this)})
{
    failures.errorScreen = false;
    onClick(panelMC["btn_close"], &ArenaStatistic::destroy);
    onClick(panelMC["btn_view_more"], &ArenaStatistic::openDetail);
    onClick(detailMC["btn_close"], [this] { detailMC.hide(); });
    const Clip page = detailMC["seasonalStatsMC"];
    onClick(page["btn_prev"], [this] { showSeason(currentSeasonIndex + 1); });
    onClick(page["btn_next"], [this] { showSeason(currentSeasonIndex - 1); });
    onClick(page["btn_search"], &ArenaStatistic::searchSeason);
    page["txt_search"].allowCharacters("0-9");
    detailMC.hide();
    showPortrait();
    ask(arenaService, arenaAction("getProfile"), &ArenaStatistic::onProfile).orClose();
}

void ArenaStatistic::onProfile(const Value& reply)
{
    overallStats = reply["overall"];
    seasonalStats = reply["seasonal"];
    if (!seasonalStats.isEmpty())
        return showSummaries();
    main.getNotice("No seasonal stats found");
    destroy();
}

void ArenaStatistic::showPortrait()
{
    getPlayerHead(main, panelMC["infoMC.holder"]);
    showFigure(main, panelMC["char_mc"], Outfit::ofCharacter());
    showSquad(panelMC["squadIcon"], ArenaState.squad_data["squad"]);
    showLeague(panelMC["leagueIcon"], ArenaState.squad_data["rank"]);
    panelMC["infoMC.txt_name"].setHtml(Character.colorifyText(Character.char_id, Character.character_name));
    panelMC["infoMC.txt_level"].setText("Lv. " + Character.character_lvl);
}

void ArenaStatistic::showSummaries() const
{
    const Clip seasonal = panelMC["seasonalStatsMC"], overall = panelMC["overallStatsMC"];
    const Value newest = seasonalStats[0];
    seasonal["txt_season"].setText("Season " + newest["season"].toString());
    seasonal["txt_season_date"].setText(newest["started_at"].toString() + " - " + newest["ended_at"].toString());
    showCounts(seasonal, newest["stats"], {{"total_battle", "total_battles"}});
    showWinRates(seasonal, newest["stats"],
                 {{"win_rate_attack", "win_rate_attack"}, {"win_rate_defend", "win_rate_defend"}});
    showCounts(overall, overallStats, {{"played_season", "seasons_played"}, {"total_battle", "total_battles"}});
    showWinRates(overall, overallStats,
                 {{"win_rate_attack", "overall_attack_win_rate"}, {"win_rate_defend", "overall_defend_win_rate"}});
}

void ArenaStatistic::openDetail()
{
    currentSeasonIndex = 0;
    detailMC.show();
    tabs.choose(0);
}

void ArenaStatistic::changeTab(int tab)
{
    detailMC["seasonalStatsMC"].setVisible(tab == 0);
    detailMC["overallStatsMC"].setVisible(tab == 1);
    tab == 0 ? showSeason(currentSeasonIndex) : showOverall();
}

void ArenaStatistic::showSeason(int index)
{
    currentSeasonIndex = index;
    const Clip page = detailMC["seasonalStatsMC"];
    const Value season = seasonalStats[index];
    page["txt_search"].setText("");
    page["txt_season"].setText("Season " + season["season"].toString());
    showCounts(page, season, {{"season_start_date", "started_at"}, {"season_end_date", "ended_at"}});
    showCounts(page, season["stats"],
               {{"total_attack", "attacks"},
                {"total_attack_win", "attack_win"},
                {"total_defend", "defends"},
                {"total_defend_win", "defend_win"},
                {"avg_battle_time", "avg_battle_time"},
                {"total_battle", "total_battles"}});
    showWinRates(page, season["stats"],
                 {{"win_rate_attack", "win_rate_attack"}, {"win_rate_defend", "win_rate_defend"}});
    page["btn_prev"].setVisible(index < seasonalStats.size() - 1);
    page["btn_next"].setVisible(index > 0);
}

void ArenaStatistic::searchSeason()
{
    const int wanted = detailMC["seasonalStatsMC.txt_search"].text().toInt();
    for (int index = 0; index < seasonalStats.size(); ++index)
        if (seasonalStats[index]["season"].toInt() == wanted)
            return showSeason(index);
    main.showMessage("Season not found");
}

void ArenaStatistic::showOverall() const
{
    const Clip page = detailMC["overallStatsMC"];
    showCounts(page, overallStats,
               {{"total_attack", "total_attacks"},
                {"total_attack_win", "total_attack_wins"},
                {"total_defend", "total_defends"},
                {"total_defend_win", "total_defend_wins"},
                {"total_battle", "total_battles"},
                {"avg_battle_season", "avg_battles_per_season"},
                {"performance_grade", "performance_grade"},
                {"best_season", "best_season"},
                {"worst_season", "worst_season"},
                {"played_season", "seasons_played"}});
    for (const char* rate : {"overall_attack_win_rate", "overall_defend_win_rate", "overall_win_rate",
                             "best_season_win_rate", "worst_season_win_rate"})
        showWinRates(page, overallStats, {{rate, rate}});
    page["txt_performance_grade"].setTextColor(colorOfGrade(overallStats["performance_grade"].toString()));
}
