#include "pvp/Standing.h"

#include "app/kit/Countdown.h"

namespace pvp {
namespace {

// A server that says nothing of `active` numbers its seasons from 1.
bool isSeasonRunning(const Value& season)
{
    const Value number = season["number"];
    if (!season["active"].isNone())
        return season["active"] == true && !number.isNone() && number.toInt() >= 0;
    return number.toInt() > 0;
}

QString leagueText(const Value& stats)
{
    const QString league = stats["league_name"].toString();
    QString text = (league.isEmpty() ? "Genin" : league.toHtmlEscaped()) + " League\n" +
                   QString::number(stats["trophy"].toInt()) + " trophies";
    const Value season = stats["season"];
    if (!isSeasonRunning(season))
        return text;
    return text + u'\n' +
           seasonText(season["number"].toInt(), Countdown::TimeLeft::of(season["seconds_left"].toInt64())) +
           QString("\nRanked battles this season: %1/%2")
               .arg(stats["season_battles"].toInt())
               .arg(stats["min_battles"].toInt());
}

} // namespace

void showStanding(const Clip& art, Kestrova& icons, const Value& stats)
{
    for (const auto& [text, number] :
         {std::pair("totalMatchesTxt", "played"), std::pair("winTxt", "won"), std::pair("loseTxt", "lost"),
          std::pair("pointTxt", "pvp_points"), std::pair("trophiesTxt", "trophy"),
          std::pair("disconnectMC.disconnectTxt", "disconnected")})
        art[text].setText(stats[number].toInt64());
    art["disconnectMC"].setVisible(stats["disconnected"].toInt() >= 1);
    const double share = stats["won"].toNumber() / std::max(1.0, stats["played"].toNumber());
    art["winRateTxt"].setText(QString::number(100 * share, 'f', 1) + "%");
    art["leagueMC"].gotoAndStop(frameOfIndex(stats["league"].toInt()));
    icons.showDynamicTooltip(art["leagueMC"], leagueText(stats));
}

} // namespace pvp
