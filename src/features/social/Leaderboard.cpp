#include "features/social/Leaderboard.h"

#include "Storage/Character.h"
#include "app/kit/Badges.h"
#include "app/kit/RewardSlot.h"

namespace {

constexpr int boardTabs = 5, rewardBands = 4, rewardsOfABand = 4;

} // namespace

Leaderboard::Leaderboard(Main& main, Clip content, const Value& event)
    : Screen(main, std::move(content)), event(event.toString()),
      tabs(*this, {.tabs = numberedClips(panelMC, "tab", boardTabs),
                   .chosen = [this](int tab) { getData(categories[tab][0]); }})
{
    onClick(panelMC["btnClose"], &Leaderboard::destroy);
    onClick(panelMC["btnReward"], &Leaderboard::openRewards);
    onClick(rewardMC, &Leaderboard::closeRewards);
    icons.showDynamicTooltip(panelMC["btn_help"], "Leaderboard points will be frozen after the timer ends.");
    rewardMC.hide();
    showTabs();
    getData(nullptr);
}

void Leaderboard::getData(const Value& category)
{
    ask("LeaderboardService.getData", asPlayer(category), &Leaderboard::showBoard).orClose();
}

void Leaderboard::showBoard(const Value& reply)
{
    if (categories.isMissing()) {
        categories = reply["categories"].orElse(Value::list());
        showTabs();
        if (const int tab = tabOfEvent(); tab >= 0 && tab != tabs.current())
            return tabs.choose(tab);
    }
    rewards = reply["rewards"];
    panelMC["titleTxt"].setText(reply["title"].toString());
    panelMC["playerKillTxt"].setText(reply["kill_text"].toString());
    showFreeze(reply);
    board.show(reply["data"]);
}

// A server may only say it in words.
void Leaderboard::showFreeze(const Value& reply)
{
    freeze.stop();
    panelMC["timerTxt"].setText(reply["freeze"].toString());
    if (!reply.has("freeze_in"))
        return;
    const auto showTime = [this](const Countdown::TimeLeft& left) { panelMC["timerTxt"].setText(left.text()); };
    freeze.start(Deadline(reply["freeze_in"].toInt64()), showTime, [this] {
        const auto showIfStillOpen = [this, tab = tabs.current()](const Value& board) {
            if (tab == tabs.current())
                showBoard(board);
        };
        ask("LeaderboardService.getData", asPlayer(categories[tabs.current()][0]), showIfStillOpen).unseen();
    });
}

// The server's first answer is that of the last tab.
void Leaderboard::showTabs()
{
    tabs.mark(categories.size() - 1);
    for (int tab = 0; tab < boardTabs; ++tab) {
        tabs[tab].setVisible(tab < categories.size());
        tabs[tab]["txt"].setText(categories[tab][1].toString());
    }
}

// The server's key may leave out the year.
int Leaderboard::tabOfEvent() const
{
    for (int tab = 0; tab < std::min(categories.size(), boardTabs); ++tab)
        if (const QString key = categories[tab][0].toString(); !key.isEmpty() && event.startsWith(key))
            return tab;
    return -1;
}

void Leaderboard::openRewards()
{
    QStringList bands = rewards.keys();
    std::ranges::stable_sort(bands, {}, [](const QString& band) { return band.section(u'-', 0, 0).toInt(); });
    for (int row = 0; row < rewardBands; ++row)
        showBand(row, bands.value(row));
    rewardMC.show();
}

void Leaderboard::closeRewards()
{
    rewardMC.hide();
    for (const Clip& slot : rewardMC.children())
        for (const char* holder : {"rewardIcon.iconHolder", "skillIcon.iconHolder"})
            slot.find(holder).removeChildren();
}

// A row without a band stays empty.
void Leaderboard::showBand(int row, const QString& band)
{
    rewardMC.numbered("lbl_name_", row).setText(band.isEmpty() ? band : "Rewards Rank " + band);
    const QStringList ids = Character.fillRewards(rewards[band].toStringList());
    for (int place = 0; place < rewardsOfABand; ++place) {
        const Clip slot = rewardMC[QString("iconMc%1_%2").arg(row).arg(place)];
        slot.setVisible(place < ids.size());
        if (slot.isVisible())
            showReward(icons, slot, ids[place]);
    }
}

PvpLeaderboard::PvpLeaderboard(Main& main, Clip content) : Screen(main, std::move(content))
{
    onClick(panelMC["btnClose"], &PvpLeaderboard::destroy);
    panelMC["titleTxt"].setText("PvP Leaderboard");
    ask("PvPService.getLeaderboard", asPlayer(), &PvpLeaderboard::leaderboardResponse);
}

void PvpLeaderboard::leaderboardResponse(const Value& reply)
{
    const Clip own = panelMC["userInfoMc"];
    own["trophiesTxt"].setText(reply["trophy"].toString());
    own["nameTxt"].setHtml(Character.colorifyText(Character.char_id, Character.character_name));
    own["rankTxt"].setText(reply["pos"].toString());
    showRank(own["charRankMc"], Character.rank());
    board.show(reply["data"]);
}
