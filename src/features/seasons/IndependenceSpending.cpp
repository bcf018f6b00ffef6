/*
 * Shows a row of rewards for tokens spent and lets the player claim them. The rows come from the
 * game data, while the sum spent and the claims come from the server and are kept in response.
 * Each change to response is followed by initUI, which redraws everything from it.
 */
#include "features/seasons/IndependenceSpending.h"

#include "Storage/Character.h"
#include "Storage/GameData.h"

IndependenceSpending::IndependenceSpending(Main& main, Clip content) : Screen(main, std::move(content))
{
    failures.errorScreen = false;
    onClick(panelMC["btnClose"], &IndependenceSpending::destroy);
    // Draws the rows before any answer is there, so the screen isn't blank while getData waits.
    initUI();
    reloadWith(&IndependenceSpending::getData);
    getData();
}

void IndependenceSpending::getData()
{
    ask("IndependenceEvent2025.getSpendingRewards", asPlayer(), &IndependenceSpending::onGetEventData).orClose();
}

void IndependenceSpending::onGetEventData(const Value& reply)
{
    response = reply;
    initUI();
}

void IndependenceSpending::initUI()
{
    panelMC["tokenTxt"].setText(response["spent"].toString());
    track.fill(Milestone::listOf(GameData.get("independence2025")["spending"]));
    track.showProgress(response["spent"].toInt64(), response["rewards"]);
}

// The request names the row by its sum, and not every server's reply names the reward.
void IndependenceSpending::claimReward(int row)
{
    // The row's reward is copied now, so the callback has something to grant when the reply names
    // none, and it doesn't depend on the track by then.
    const auto claim = [&main = main, shown = track[row].reward()](const Value& reply) {
        const Value reward = reply["reward"].orElse(shown);
        Character.addRewards(reward);
        main.giveReward(Main::Gift::Got, reward, "independence");
    };
    change("IndependenceEvent2025.claimSpendingRewards", asPlayer(track[row].requirement), claim,
           &IndependenceSpending::onRewardClaimed, row)
        .withoutOverlay();
}

void IndependenceSpending::onRewardClaimed(int row)
{
    // Marks the claim in the stored reply, so the redraw shows it without asking the server again.
    response["rewards"].setAt(row, true);
    initUI();
}
