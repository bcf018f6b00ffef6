/*
 * Runs the tree itself: fetches its state, draws it, and sends watering, buying and harvesting to
 * the server. Successful replies pass through showState, which replaces the whole state and
 * redraws. The first good answer to getData sets isServed, and from then on the tree is real;
 * until then a fixed seedling is shown and watering merely plays its animation.
 */
#include "features/events/DivineTree.h"

#include "Storage/GameData.h"
#include "app/kit/Frames.h"
#include "app/kit/Grants.h"
#include "app/kit/Price.h"
#include "net/AmfManager.h"

namespace {

constexpr int ripeTreeLevel = 3, tokensForWater = 10;

} // namespace

DivineTree::DivineTree(Main& main, Clip content) : Screen(main, std::move(content)), record(GameData.get("divinetree"))
{
    failures.errorScreen = false;
    wireControls();
    wirePopups();
    closeWatering();
    // Draws before any reply has come, so initUI has to manage with an empty state.
    initUI();
    reloadWith([this] {
        treeListMC.hide(); // the tree says what has been planted
        getData();
        if (milestoneMC.isVisible())
            openMilestone();
    });
    getData();
}

void DivineTree::wireControls()
{
    onClick(panelMC["btn_close"], &DivineTree::destroy);
    onClick(panelMC["btn_Headquarter"], [this] {
        main.loadExternalSwfPanel("Headquarter");
        destroy();
    });
    onClick(treeMC, &DivineTree::claimRewards);
    onClick(panelMC["btn_watering_can"], &DivineTree::watering);
    onClick(panelMC["btn_buy_water"], [this] {
        confirm(QString("Are you sure that you want to buy water for %1 tokens?").arg(tokensForWater),
                &DivineTree::buyWater);
    });
    atFrame(ani_watering, ani_watering.totalFrames(), &DivineTree::closeWatering);
}

void DivineTree::getData()
{
    // Success and failure go to the same method, which tells them apart by the reply.
    ask("DivineTree.getData", asPlayer(), &DivineTree::onData).otherwise(&DivineTree::onData);
}

// A fault of the server only means that it keeps no trees. So may a refusal, which is told all the same.
void DivineTree::onData(const Value& reply)
{
    if (isSuccess(reply)) {
        isServed = true;
        return showState(reply);
    }
    const bool isFault = AmfManager::isServerFault(reply);
    // Once served, a failure is reported and the last state stays on screen. Before that, a lost
    // connection closes the screen, and other failures lead to the seedling, with a message if it
    // was a refusal and no server fault.
    if (isServed || (isRefusal(reply) && !isFault))
        reportFailure(main, reply, failures);
    if (!isServed)
        AmfManager::isConnectionLost(reply) && !isFault ? destroy() : dummyResponse();
}

void DivineTree::dummyResponse()
{
    // Level 0 matters: it keeps treeMC hidden, so claimRewards, which does not look at isServed,
    // cannot be clicked.
    state = Value::record(
        {{"level", 0}, {"experience", 23}, {"tree", "tree_rosethornsentinel"}, {"chance", 3}, {"total_harvest", 17}});
    initUI();
}

void DivineTree::showState(const Value& reply)
{
    state = reply["data"];
    initUI();
}

void DivineTree::initUI()
{
    frame.refresh();
    const int level = state["level"].toInt(), experience = state["experience"].toInt();
    const int needed = record["experience"][level].toInt();
    panelMC["txt_level"].setText(level == 0 ? "Seedling" : QString("Level %1").arg(level));
    panelMC["txt_experience"].setText(QString("%1 / %2").arg(experience).arg(needed));
    // The floor of 1 avoids dividing by zero when no requirement is found, and the clamp keeps a
    // surplus inside the bar: 150 of 100 still draws as 1.
    panelMC["treeBar"].setScaleX(std::clamp(double(experience) / std::max(needed, 1), 0.0, 1.0));
    panelMC["txt_chances"].setText(QString("Watering Chances: %1").arg(state["chance"].toInt()));

    QString name = "Choose a seed";
    for (const Value& kind : record["trees"])
        if (kind["id"] == state["tree"])
            name = kind["name"].toString();
    panelMC["txt_kind"].setText(name);
    panelMC["btn_seed"].setVisible(level == 0);
    treeMC.setVisible(level > 0);
    // This is what holds back a harvest before level 3, as claimRewards makes no check of its own.
    treeMC.setPointerEnabled(level == ripeTreeLevel);
    treeMC["ripeMC"].setVisible(level == ripeTreeLevel);
    safeGoto(treeMC, state["tree"].toString());
    // Looked up after the move to the kind's frame, so it is the levelMC found there.
    treeMC["levelMC"].gotoAndStop(level);
}

void DivineTree::watering()
{
    if (isServed)
        change("DivineTree.water", asPlayer(), &DivineTree::wateringResponse);
    else
        wateringResponse(Value::record({{"data", state}}));
}

void DivineTree::wateringResponse(const Value& reply)
{
    showState(reply);
    // The can stays hidden until the last frame calls closeWatering, so a second watering cannot
    // start during the animation.
    panelMC["btn_watering_can"].hide();
    ani_watering.show();
    ani_watering.gotoAndPlay(1);
}

void DivineTree::closeWatering()
{
    ani_watering.stop();
    ani_watering.hide();
    panelMC["btn_watering_can"].show();
}

void DivineTree::buyWater()
{
    // The price is the constant that the question quoted. Without a served tree, nothing is sent
    // or paid.
    if (isServed)
        change("DivineTree.buyWater", asPlayer(), paying({"token", tokensForWater}), &DivineTree::showState);
}

void DivineTree::claimRewards()
{
    change("DivineTree.harvest", asPlayer(), grantRewards, [this](const Value& reply) {
        showState(reply);
        showGranted(main, reply, reply["rewards"]);
    });
}
