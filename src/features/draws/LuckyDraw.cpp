/*
 * Runs a draw with a machine animation, prize lists, histories and bonus rewards for the number of
 * draws. The `kind` decides whether the request goes out before the animation or at its climax,
 * and whether prizes and milestones come from the game data or from the server. A draw passes
 * through `playGacha`, the request and `reveal`, and the machine plays in at most one of the two.
 */
#include "features/draws/LuckyDraw.h"

#include "Storage/Character.h"
#include "Storage/GameData.h"
#include "app/kit/Grants.h"
#include "app/kit/Price.h"
#include "platform/data/Counted.h"

namespace {

// The prize appears seven frames before the machine returns to its idle pose.
constexpr int prizeRollsOut = 89, machineRests = 96; // frames

// Of rows {id, req}, whose id may end in a count.
std::vector<Milestone> milestonesAsTold(const Value& rows)
{
    std::vector<Milestone> milestones;
    for (const Value& row : rows) {
        // An id such as "material_5:3" becomes the reward "material_5" with a count of 3. Without
        // a colon the count is 0.
        const QString reward = Character.fillRewards({row["id"].toString()}).first();
        milestones.push_back({reward.section(':', 0, 0), row["req"].toInt64(), reward.section(':', 1, 1).toInt()});
    }
    return milestones;
}

} // namespace

// The base copies the stall and background out of `given` before `kind` takes over the rest, as
// bases are built before members.
LuckyDraw::LuckyDraw(Main& main, Clip content, Kind given)
    : DrawScreen(main, std::move(content), given.stall, given.background), kind(std::move(given)),
      preview(panelMC.find("previewMC") ? std::make_unique<SkillPreview>(*this, panelMC["previewMC"]) : nullptr)
{
    if (kind.coversHub)
        coverHub();
    bonusMC.hide();
    panelMC["btnSkip.tick"].hide();
    machineMC.gotoAndStop("idle");
    atFrame(machineMC, machineRests, [this] { machineMC.gotoAndStop("idle"); });

    onClick(panelMC["btnSkip"], [this] { panelMC["btnSkip.tick"].setVisible(!skipsAnimation()); });
    onClick(panelMC["prizelistBtn"], &LuckyDraw::showPrizeList);
    onClick(panelMC["historyBtn"], &LuckyDraw::openBonusRewards);
    onClick(panelMC["worldBtn"], &LuckyDraw::openHistory, "Global Prize History", "getGlobalGachaHistory");
    onClick(panelMC["personalBtn"], &LuckyDraw::openHistory, "Personal Prize History", "getPersonalGachaHistory");
    onClick(bonusMC["btn_close"], [this] { bonusMC.hide(); });
    reloadWith(&LuckyDraw::reload);
    getEventData();
}

void LuckyDraw::getEventData()
{
    auto asking =
        ask(method(kind.dataCall), withCredentials(stall.keyFirst, {Character.account_id}), &LuckyDraw::showCoins);
    if (!kind.asksFirst)
        asking.withoutOverlay();
}

void LuckyDraw::reload()
{
    getEventData();
    // The bonus popup shows server data as well, so it is asked for again, but only while it is
    // open.
    if (bonusMC.isVisible())
        openBonusRewards();
}

void LuckyDraw::playGacha(const Offer& offer)
{
    // When the machine plays first, the request waits for its climax. The tick on the skip button
    // sends it at once.
    if (kind.asksFirst || skipsAnimation())
        sendAmf(offer);
    else
        playMachine([this, offer] { sendAmf(offer); });
}

void LuckyDraw::reveal(const Offer&, const Value&)
{
    // The mirror of `playGacha`: a kind that did not ask first has had its animation by now, so
    // the prize is told without a second one.
    if (!kind.asksFirst || skipsAnimation())
        tellPrize();
    else
        playMachine([this] { tellPrize(); });
}

void LuckyDraw::playMachine(Main::Action atClimax)
{
    // Registered before the machine starts, so the climax cannot pass unheard.
    atFrame(machineMC, prizeRollsOut, atClimax);
    machineMC.gotoAndPlay("draw");
}

void LuckyDraw::showPrizeList()
{
    // A kind with a record needs no request, as its prizes are in the game data.
    if (!kind.record.isEmpty())
        return prizes.open(GameData.get(kind.record)["gacha"]);
    ask(method("getRewardList"), withCredentials(stall.keyFirst, {}),
        [this](const Value& reply) { prizes.open(reply); });
}

// Every service takes the id first here.
void LuckyDraw::openHistory(const QString& title, const QString& name)
{
    // The title is copied, since the reply comes after this call has returned.
    ask(method(name), asPlayer(), [this, title](const Value& reply) { history.open(title, reply["histories"]); });
}

void LuckyDraw::openBonusRewards()
{
    ask(method(kind.bonusCall), withCredentials(stall.keyFirst, {Character.account_id}),
        &LuckyDraw::openBonusRewardsRes);
}

void LuckyDraw::openBonusRewardsRes(const Value& reply)
{
    bonusMC.show();
    bonusMC["txt_draws"].setText("You've drawn " + counted(reply["total_spins"].toInt64(), "time") + " !");
    // The milestones may come from either source, but the claimed flags come from the reply in
    // both cases.
    bonus.fill(kind.record.isEmpty() ? milestonesAsTold(reply["data"])
                                     : Milestone::listOf(GameData.get(kind.record)["gacha"]["milestone"]));
    // Flags are matched to milestones by position alone, so the reply's rows must be in the order
    // of the milestones.
    Value claimed = Value::list();
    for (const Value& row : reply["data"])
        claimed.push(row["claimed"].toBool());
    bonus.showProgress(reply["total_spins"].toInt64(), claimed);
}

void LuckyDraw::onClaimBonusRequest(int index)
{
    // The milestone is named to the server by its index in the list.
    change(method("claimBonusGachaRewards"), withCredentials(stall.keyFirst, {index}), claiming(main, background),
           &LuckyDraw::onClaimBonusResponse)
        .withoutOverlay();
}

void LuckyDraw::onClaimBonusResponse()
{
    if (!kind.staysAfterClaim)
        return bonusMC.hide();
    // The handler receives no reply, so the balance is read from the player's own stock. Asking
    // for the bonus data again then brings the new claimed flags.
    panelMC["IconTxt"].setText(balanceOf(stall.coin));
    openBonusRewards();
}
