#include "features/arena/ArenaRewards.h"

#include "app/kit/RewardSlot.h"
#include "features/arena/Arena.h"
#include "platform/data/Gaps.h"
#include "platform/data/Json.h"

namespace {

constexpr int lowestLeagueWithRewards = 3;
constexpr int leaguesOfSquadPlaces[]{7, 7, 6, 5, 4};

} // namespace

ArenaLeague::ArenaLeague(Main& main, Clip content) : Screen(main, std::move(content))
{
    onClick(clip["panelMC.btn_close"], &ArenaLeague::destroy);
}

ArenaRewards::ArenaRewards(Main& main, Clip content)
    : Screen(main, std::move(content)), panelMC(clip["panelMC"]), leagueMC(panelMC["leagueMC"])
{
    onClick(panelMC["btn_close"], &ArenaRewards::destroy);
    onClick(panelMC["btn_league"], [this] { leagueMC.show(); });
    for (const char* wayOut : {"bg", "btn_close"})
        onClick(leagueMC[wayOut], [this] { leagueMC.hide(); });
    leagueMC.hide();
    for (int place = 0; const int league : leaguesOfSquadPlaces)
        showLeague(panelMC.numbered("league_sq", place++), league);
    getRewardData();
}

void ArenaRewards::onDestroy()
{
    queue.clear();
    overlay.reset();
}

void ArenaRewards::getRewardData()
{
    overlay = main.holdLoading();
    queue.add({main.serverUrl("/api/event/sw"), LoadRequest::Text}, std::bind_front(&ArenaRewards::onLoaded, this));
}

void ArenaRewards::onLoaded(const Loaded& loaded)
{
    overlay.reset();
    const Result<Value> answer = json::read(loaded.text.toUtf8());
    if (!loaded.ok() || !answer || !(*answer)["data"].isRecord()) {
        main.showMessage("The rewards couldn't be loaded. Please try again.");
        if (!loaded.ok())
            destroy();
        return;
    }
    const Value data = withoutGaps((*answer)["data"]);
    panelMC["titleTxt"].setText("Season " + arenaSeasonNumber() + " Shadow War Rewards");
    for (const QString group : {"squad", "winner_squad", "top_global"})
        loadRewardIcons(data[group], group + u'_');
    loadLeagueRewards(data["league"]);
}

void ArenaRewards::loadRewardIcons(const Value& group, const QString& prefix)
{
    for (auto [key, rewards] : group.fields()) {
        if (const qsizetype hyphen = key.indexOf(u'-'); hyphen >= 0)
            key[hyphen] = u'_';
        fillShelf(panelMC.find(prefix + key), rewards);
    }
}

void ArenaRewards::loadLeagueRewards(const Value& leagues)
{
    for (int index = 0; const auto& [key, rewards] : leagues.fields()) {
        if (const Clip badge = leagueMC.find("league" + QString::number(index)))
            showLeague(badge, lowestLeagueWithRewards + index);
        fillShelf(leagueMC.find(key), rewards);
        ++index;
    }
}

// What the art has no shelf or no slot for isn't shown.
void ArenaRewards::fillShelf(const Clip& shelf, const Value& rewards)
{
    for (int index = 0; index < rewards.size(); ++index)
        if (const Clip slot = shelf.find("iconMc" + QString::number(index)))
            showReward(icons, slot, rewards[index].toString());
}
