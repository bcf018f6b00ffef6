/*
 * Shows the stages of a grade S map, starts the chosen one, and sells and uses the ramen that
 * restores energy. The constructor wires the buttons and popups and then asks for the data; onData
 * keeps the reply in `response`, from which the order popup and the level check later take their
 * numbers. A click that opens a popup stores its subject, `selectedStage` or `buyType`, and the
 * confirming click reads it back. Energy and bowl counts are taken from the server's replies and
 * not worked out here.
 */
#include "features/stages/SMissionMap.h"

#include "Combat/StartMission.h"
#include "Storage/Character.h"
#include "Storage/MissionLibrary.h"
#include "features/stages/GradeSRun.h"
#include "platform/data/Numbers.h"

struct SMissionMap::Ramen {
    const char* id;
    int price; // in tokens
    const char *useButton, *buyButton, *ownedText, *icon;
};

namespace {

// Handlers and `buyType` keep pointers to these rows, and openPurchase tells the bowls apart by
// address, so the rows must be used in place and not copied.
constexpr SMissionMap::Ramen ramenMenu[]{
    {"material_899", 15, "useRefillFiveBtn", "buyFiveBtn", "ownedFiveNumTxt", "fiveIcon"},
    {"material_900", 50, "useRefillAllBtn", "buyFullBtn", "ownedAllNumTxt", "fullIcon"},
};

// Indexed by stage from 0. Its length also decides how many stage buttons are wired and shown, so
// it has to match the buttons in the art.
constexpr int energyUsage[]{10, 12, 14, 16, 25};

void unfoldMapPopup(const Clip& popup)
{
    popup.show();
    popup.gotoAndPlay("show");
}

void foldMapPopup(const Clip& popup)
{
    // A popup that is already leaving is no longer under "show", so a second press doesn't restart
    // its exit.
    if (popup.currentLabel() == "show")
        popup.gotoAndPlay("exit");
}

} // namespace

SMissionMap::SMissionMap(Main& main, Clip content)
    : Screen(main, std::move(content)), panelMC(clip["panelMC"]), popupTreasure(panelMC["popupTreasure"]),
      energyBuyPopup(panelMC["energyBuyPopup"]), getHeartPopup(panelMC["getHeartPopup"])
{
    coverHub();
    onClick(panelMC["btnClose"], &SMissionMap::destroy);
    onClick(panelMC["btnSpin"], [&main] { main.loadExternalSwfPanel("SpinMission"); });
    onClick(panelMC["energyBtn"], unfoldMapPopup, energyBuyPopup);
    for (int stage = 0; stage < std::ssize(energyUsage); ++stage) {
        // Hidden until onData knows how many stages the player has reached.
        panelMC.numbered("btnMission", stage).hide();
        onClick(panelMC.numbered("btnMission", stage), &SMissionMap::openStage, stage);
    }

    for (const Clip& popup : {popupTreasure, energyBuyPopup, getHeartPopup}) {
        popup.hide();
        // The exit plays up to the last frame, and the popup is hidden only there. Without the
        // stop its timeline would run on from the beginning.
        atFrame(popup, popup.totalFrames(), [popup] {
            popup.stop();
            popup.hide();
        });
    }
    onClick(popupTreasure["panel.btnClose"], foldMapPopup, popupTreasure);
    initButton(popupTreasure["panel.goBattleBtn"], &SMissionMap::startStage, "Battle");
    onClick(energyBuyPopup["panel.btnClose"], foldMapPopup, energyBuyPopup);
    for (const Ramen& ramen : ramenMenu) {
        const Clip stall = energyBuyPopup["panel"];
        initButton(stall[ramen.useButton], &SMissionMap::useRamen, "USE", &ramen);
        initButton(stall[ramen.buyButton], &SMissionMap::openPurchase, QString::number(ramen.price), &ramen);
    }
    onClick(getHeartPopup["panel.btnClose"], &SMissionMap::closePurchase);
    initButton(getHeartPopup["panel.buyBtn"], &SMissionMap::buyRamen, "Buy");

    const auto getData = [this] {
        return ask("BattleSystem.getMissionSData", asPlayer(GradeSState.gsMap), &SMissionMap::onData);
    };
    reloadWith(getData);
    getData().orClose();
}

// The bowls are among them, since the wheel above the map can bring one.
std::vector<MoneyRow::Balance> SMissionMap::balances() const
{
    std::vector<MoneyRow::Balance> all{{"gold", panelMC["goldTxt"], panelMC["convertBtn"]},
                                       {"token", panelMC["tokenTxt"], panelMC["getMoreBtn"]}};
    for (const Ramen& ramen : ramenMenu)
        all.push_back({ramen.id, energyBuyPopup["panel.detailMc0"][ramen.ownedText]});
    return all;
}

void SMissionMap::onData(const Value& reply)
{
    response = reply;
    // Kept outside the screen, because the screen is destroyed once the run begins.
    GradeSState.gsEnemyMap = reply["enemy_map"];
    panelMC["mapTxt"].setText("Mission " + reply["map"].orElse(1).toString());
    // The reply counts stages from 1 and the buttons count from 0: a stage of 3 shows buttons 0, 1
    // and 2.
    for (int stage = 0; stage < std::ssize(energyUsage); ++stage)
        panelMC.numbered("btnMission", stage).setVisible(stage < reply["stage"].toInt());
    showEnergy(reply["energy"]);
    showRamen(reply["materials"]);
}

// The maximum comes from `response`, even when the energy comes from a ramen's reply, so onData
// must store its reply before calling this.
void SMissionMap::showEnergy(const Value& energy)
{
    for (const Clip& text : {panelMC["energyTxt"], energyBuyPopup["panel.energyTxt"]})
        text.setText(energy.toString() + "/" + response["max_energy"].toString());
}

void SMissionMap::showRamen(const Value& materials)
{
    for (const Ramen& ramen : ramenMenu)
        energyBuyPopup["panel.detailMc0"][ramen.ownedText].setText(materials[ramen.id].toInt());
}

// ---- The stages.

Value SMissionMap::missionOf(int stage) const
{
    return MissionLibrary.getMissionInfo(MissionLibrary.getMissionIds("s").value(stage));
}

// The higher of the mission's level and the map's: 60 and 80 give 80. openStage shows this number
// and startStage holds the player to it, so both must take it from here.
int SMissionMap::requiredLevel(const Value& mission) const
{
    return std::max(mission["msn_level"].toInt(), response["map_level"].toInt());
}

void SMissionMap::openStage(int stage)
{
    selectedStage = stage;
    const Value mission = missionOf(stage);
    const int map = response["map"].orElse(1).toInt();
    // The fraction is dropped: 150 with a multiplier of 1.25 shows 187. A missing multiplier
    // counts as 1.
    const auto pay = [&](const char* currency) {
        return cutTowardZero(mission["msn_rewards"][currency].toNumber() *
                             response["reward_mult"].orElse(1).toNumber());
    };
    const Clip order = popupTreasure["panel"];
    order["view"].gotoAndStop(frameOfIndex(stage));
    // From the second map on, the title is put together from numbers: map 2 and index 3 give
    // "Mission 2 - Stage 4".
    order["detailTitletxt"].setText(map > 1 ? QString("Mission %1 - Stage %2").arg(map).arg(stage + 1)
                                            : mission["msn_name"].toString());
    order["storydetailtxt"].setText(mission["msn_description"].toString());
    order["wintxt"].setText("Winning Condition: Defeat All Enemies");
    order["losetxt"].setText("Losing Condition: Player is Defeated");
    order["warningtxt"].setText("Minimum Requirement: Level " + QString::number(requiredLevel(mission)));
    order["detailgoldtxt"].setText(pay("gold"));
    order["detailxptxt"].setText(pay("xp"));
    order["teammembertxt"].setText(QString::number(Character.character_recruit_ids.size()) + "/2");
    // Negative because it is shown as a cost: index 3 gives -16.
    order["goBattleBtn.txt2"].setText(-energyUsage[stage]);
    unfoldMapPopup(popupTreasure);
}

// The map stands until the run has begun, which is how the way back finds it.
void SMissionMap::startStage()
{
    const Value mission = missionOf(selectedStage);
    if (requiredLevel(mission) > Character.level())
        return main.showMessage("Level too low!");
    // Stages count from 1 outside this screen, so index 0 goes out as 1. In the callback destroy()
    // comes last, since starting the run still reads `selectedStage` from this screen.
    requestMission(main, mission["msn_id"].toString(), selectedStage + 1,
                   scope.guard([this](const player::BattleKind& kind) {
                       beginGradeSRun(main, selectedStage + 1, kind);
                       destroy();
                   }));
}

// ---- The ramen stall.

void SMissionMap::useRamen(const Ramen* ramen)
{
    // The price is one bowl of the kind that is used. The new count and the new energy both come
    // with the reply.
    change("BattleSystem.refillRamenMissionS", asPlayer(ramen->id), paying({ramen->id, 1}), &SMissionMap::onRamenUsed);
}

void SMissionMap::onRamenUsed(const Value& reply)
{
    showRamen(reply["materials"]);
    showEnergy(reply["energy"]);
    main.showMessage(reply["result"].toString());
}

void SMissionMap::openPurchase(const Ramen* ramen)
{
    // buyRamen depends on this being set, which holds because its button lies in the popup that is
    // unfolded here.
    buyType = ramen;
    for (const Ramen& each : ramenMenu)
        getHeartPopup["panel"][each.icon].setVisible(&each == ramen);
    bowls.offer({"token", ramen->price});
    unfoldMapPopup(getHeartPopup);
}

void SMissionMap::closePurchase()
{
    foldMapPopup(getHeartPopup);
    // The stall from which the purchase was opened is folded too, so the player is back on the
    // map.
    foldMapPopup(energyBuyPopup);
}

void SMissionMap::buyRamen()
{
    // Read once and handed on to onRamenBought, so the message names the amount that was ordered
    // even if the stepper has moved since. Three of the first bowl go out as "material_899:3".
    const int amount = bowls.amount();
    change("BattleSystem.buyRamenMissionS", asPlayer(buyType->id, amount),
           buying(QString("%1:%2").arg(buyType->id).arg(amount), bowls.total()), &SMissionMap::onRamenBought, amount);
}

void SMissionMap::onRamenBought(int amount, const Value& reply)
{
    showRamen(reply["materials"]);
    main.showMessage(QString::number(amount) + " Ramen bought!");
}
