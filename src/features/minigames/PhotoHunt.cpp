/*
 * Runs a search game over seven stages: pictures are strewn over a bench, and the player clicks
 * those whose icons the pockets show. A stage goes from onShow2, which draws and lays out the
 * pictures, through a countdown to onShow3, which starts the clock. From then on takesClicks is
 * the gate: a click shuts it, and it opens again once the found picture has landed or the lost
 * heart has emptied. The first ids in wpn are the targets, and wpnHighlight and onTheirWay go by
 * the same index. A stage ends with the last picture landing, the clock or the last heart.
 */
#include "features/minigames/PhotoHunt.h"

#include "legacy/utils/GF.h"
#include "legacy/utils/NumberUtil.h"
#include "platform/display/Stage.h"

namespace {

using legacy::NumberUtil;

// Weapon ids run from 1 to NUM_OF_WEAPONS, and an id is also the frame at which item_MC shows that
// weapon.
constexpr int NUM_OF_WEAPONS = 40, fullHeart = 3, secondsBought = 30;
constexpr int topX = 200, topY = 240, downX = 1720, downY = 820; // where the pictures come to lie
constexpr QPointF centre{960, 540};
constexpr double radiusX = 600, radiusY = 280;
constexpr double hoverScale = 1.1;

// The frames at which the art is ready.
constexpr int heartIsGone = 17, rightIsMarked = 23, wrongIsMarked = 29;
constexpr int bannerIsRead = 19, timeUpIsRead = 57;

// None comes to lie right on another if it can be helped, for a finger can't lift one to look under it.
std::vector<QPointF> drawPlaces(size_t count)
{
    // A place is drawn again while it lies less than 125 from an earlier one: (500, 500) and (560,
    // 580) are 100 apart, so the second is drawn anew. After 30 draws the last one stands, or a
    // bench without room would keep the loop going forever.
    constexpr double apart = 125;
    constexpr int mostDraws = 30;
    std::vector<QPointF> places;
    while (places.size() < count) {
        QPointF place;
        const auto isNear = [&](QPointF other) { return QLineF(place, other).length() < apart; };
        for (int draw = 0; draw < mostDraws && (draw == 0 || std::ranges::any_of(places, isNear)); ++draw) {
            place.setX(NumberUtil::randomInt(topX, downX));
            place.setY(NumberUtil::randomInt(topY, downY));
        }
        places.push_back(place);
    }
    return places;
}

Running moveWithATurn(Scope& scope, const Clip& picture, QPointF to, int milliseconds, Scope::Action done = {})
{
    const Pose there{.x = to.x(), .y = to.y(), .rotation = NumberUtil::randomInt(0, 720)};
    return scope.tween(picture, there, milliseconds, Ease::QuadOut, std::move(done));
}

} // namespace

// The rules are kept by reference, so they must not be null and must outlive the game. The
// handlers are set once for all stages, which is why the click handler asks takesClicks each time.
PhotoHunt::PhotoHunt(Main& main, Clip content, Script script, const Rules* rules)
    : MiniGameStage(main, std::move(content), std::move(script)), rules(*rules), panel(clip["panel"]),
      container(panel["container"])
{
    panel.hide();
    scope.on(clip, Event::Press, [this](const Event& event) { carryLight(pressedAt = event.stagePoint); });
    scope.on(clip, Event::Move, [this](const Event& event) { lookAround(event.stagePoint); });
    scope.on(container, Event::Move, [this](const Event& event) { overWpn(pictureAt(event.stagePoint)); });
    scope.on(container, Event::RollOut, [this](const Event&) { outWpn(); });
    scope.on(container, Event::Click, [this](const Event& event) {
        if (const Clip picture = pictureAt(event.stagePoint); picture && takesClicks)
            clickWpn(picture);
    });
}

void PhotoHunt::startGame()
{
    panel.show();
    showHead();
    showRules(panel);
    onClick(panel["noPayBtn"], &PhotoHunt::onShow2);
}

void PhotoHunt::showHead()
{
    panel["stageTxt"].setText(QString("Stage %1 / %2").arg(noOfMission).arg(totalMission));
    onClick(panel["btnHelp"], &PhotoHunt::turFun);
    onClick(panel["btnClose"], &PhotoHunt::showFailDialog);
}

// Of the current stage: on the intro, between stages and on the help sheet.
void PhotoHunt::showRules(const Clip& sheet) const
{
    sheet["lbl_itemCount"].setText("x" + QString::number(at(rules.totalGuestWpn)));
    sheet["lbl_lifeCount"].setText("x" + QString::number(fullHeart));
    sheet["lbl_timeCount0"].setText(QString::number(at(rules.timerArr)) + "s");
}

// ---- A stage begins.
void PhotoHunt::onShow2()
{
    panel.gotoAndStop("ready");
    showHead();
    panel["stageReady.txt"].setText(QString("Stage %1").arg(noOfMission));
    clip["mission_bg"].gotoAndStop(std::min(noOfMission, 3));
    panel.find("night").setPointerEnabled(false);
    // The order matters: clearMission draws the ids, mission1 lays out a picture for each, and
    // showTargets reads the first of them into the pockets.
    clearMission();
    mission1();
    showTargets();
    atFrame(panel["readyMC"], countdownIsOver, &PhotoHunt::onShow3);
}

// A finger that slides over the bench is looking for something, and picks nothing as it is lifted.
void PhotoHunt::lookAround(QPointF stagePoint)
{
    constexpr double slip = 30;
    Stage& stage = Stage::current();
    // A press at (400, 500) that has moved to (440, 500) is 40 away, more than slip, so its click
    // is dropped before it can cost a heart.
    if (stage.isPointerDown() && QLineF(pressedAt, stagePoint).length() > slip)
        stage.cancelClick();
    carryLight(stagePoint);
}

// By night the player sees what the lamp in hand falls on. The dark around it is nearly four stages large; more
// would be painted anew with each step. So the lamp stays within a rim.
void PhotoHunt::carryLight(QPointF stagePoint)
{
    constexpr double rim = 60;
    const QPointF light = panel.fromStage(stagePoint);
    panel.find("night").moveTo(std::round(std::clamp(light.x(), rim, Stage::width - rim)),
                               std::round(std::clamp(light.y(), rim, Stage::height - rim)));
}

void PhotoHunt::clearMission()
{
    heart = fullHeart;
    timeLeft = at(rules.timerArr);
    showTime();
    container.removeChildren();
    wpn.clear();
    // Ids already drawn are passed over, so a pick can match one target at most. The loop ends
    // only if the stage asks for no more than NUM_OF_WEAPONS pictures.
    while (int(wpn.size()) < at(rules.ranomWeaponArr))
        if (const int id = NumberUtil::randomInt(1, NUM_OF_WEAPONS); std::ranges::find(wpn, id) == wpn.end())
            wpn.push_back(id);
    // Must not be longer than wpn, as target n is the id at wpn[n].
    wpnHighlight.assign(size_t(at(rules.totalGuestWpn)), false);
}

// The pictures come out of the middle. In all stages but the second they first make a circle.
void PhotoHunt::mission1()
{
    const std::vector<QPointF> places = drawPlaces(wpn.size());
    // Sized before the loop, since callbacks of the first flights write into it by index later on.
    onTheirWay.assign(wpn.size(), {});
    for (size_t index = 0; index < wpn.size(); ++index) {
        const Clip picture = container.add(clip["item_MC"].another());
        picture.setName("wpn" + QString::number(index + 1));
        picture["wpn.picture"].gotoAndStop(wpn[index]);
        picture.moveTo(centre.x(), centre.y());
        picture.setRotation(NumberUtil::randomInt(0, 359));
        const QPointF place = places[index];
        const int late = int(index);
        if (noOfMission == 2) {
            // The sixth picture, with late at 5, takes 1000 + 60 * 5 = 1300 ms, so they come to
            // rest one after another.
            onTheirWay[index] = moveWithATurn(scope, picture, place, 1000 + 60 * late);
            continue;
        }
        // With 10 pictures the first has angle 0 and flies to (1560, 540), and the sixth has half
        // a turn and flies to (360, 540).
        const double angle = 2 * M_PI * double(index) / double(wpn.size());
        const QPointF onCircle = centre + QPointF(radiusX * std::cos(angle), radiusY * std::sin(angle));
        moveWithATurn(scope, picture, onCircle, 1000,
                      [=, this] { onTheirWay[index] = moveWithATurn(scope, picture, place, 1000 + 40 * late); });
    }
}

void PhotoHunt::showTargets()
{
    for (int pocket = 1; const Clip icon = panel.find("icon" + QString::number(pocket)); ++pocket) {
        icon.setVisible(pocket <= int(wpnHighlight.size()));
        if (icon.isVisible())
            icon["itemPreview"].gotoAndStop(wpn[size_t(pocket - 1)]);
    }
}

void PhotoHunt::onShow3()
{
    panel.gotoAndStop("play");
    panel["pulse"].setPointerEnabled(false);
    if (const Clip heron = panel.find("payBtn"))
        onClick(heron, &PhotoHunt::buyTime);
    addWpnEvent();
    countdown = runClock(1000, [this] { countDown(); });
}

// ---- The clock.
void PhotoHunt::countDown()
{
    // Runs once a second. Bought time can lift timeLeft above 10 again, which quiets the beats
    // until the clock is back at 10.
    --timeLeft;
    showTime();
    if (timeLeft == 10 || timeLeft == 5)
        playSound("heartbeat");
    if (timeLeft <= 10) {
        panel["clock"].gotoAndPlay("beat");
        panel["pulse"].gotoAndPlay("beat");
    }
    if (timeLeft <= 0)
        timeEndMission();
}

// The last target may be on its way to the roll: then the stage is won all the same.
void PhotoHunt::timeEndMission()
{
    countdown.stop();
    removeWpnEvent();
    if (!isAllFound())
        showBanner("timeUp", timeUpIsRead, &PhotoHunt::endStage);
}

void PhotoHunt::showTime() const
{
    panel["clock.timerTxt"].setText(timeLeft);
}

// ---- The pictures.
void PhotoHunt::addWpnEvent()
{
    // Asked by callbacks that may come late: if the clock runs out while a found picture flies or
    // a heart empties, timeLeft is 0 and the clicks stay shut.
    takesClicks = timeLeft > 0 && heart > 0;
}

void PhotoHunt::removeWpnEvent()
{
    takesClicks = false;
    // Also forgets the highlighted picture, so that a later RollOut finds nothing to reset and
    // can't wipe the look that clickWpn sets.
    outWpn();
}

// The uppermost that is drawn there. Most are thin, so failing that, one that is near.
Clip PhotoHunt::pictureAt(QPointF stagePoint) const
{
    std::vector<Clip> pictures = container.children();
    // The children come in drawing order, the last on top, so the search goes backwards. Each part
    // is tried on all pictures before the next: a lower picture hit on its own shape beats an
    // upper one that is merely near.
    std::ranges::reverse(pictures);
    for (const char* part : {"wpn", "near"}) {
        const auto found =
            std::ranges::find_if(pictures, [&](const Clip& each) { return each[part].covers(stagePoint); });
        if (found != pictures.end())
            return *found;
    }
    return {};
}

void PhotoHunt::overWpn(const Clip& picture)
{
    if (!takesClicks || picture == highlighted)
        return;
    outWpn();
    highlighted = picture;
    picture.setScale(hoverScale);
    picture["wpn"].gotoAndStop("highlight");
    legacy::GF::moveToFront(picture);
}

void PhotoHunt::outWpn()
{
    if (const Clip picture = std::exchange(highlighted, {})) {
        picture.setScale(1);
        picture["wpn"].gotoAndStop("normal");
    }
}

void PhotoHunt::clickWpn(const Clip& picture)
{
    removeWpnEvent();
    playSound("pick");
    const int id = picture["wpn.picture"].currentFrame();
    // With wpn = {12, 7, 31} and two targets, picture 7 matches target 1 and goes to icon2, while
    // 31 only lies on the bench and counts as wrong.
    for (size_t target = 0; target < wpnHighlight.size(); ++target) {
        if (wpn[target] != id || wpnHighlight[target])
            continue;
        wpnHighlight[target] = true;
        // Its flight to the bench may still be under way and would pull against the flight to the
        // pocket.
        onTheirWay[target].stop();
        const Clip icon = panel.numbered("icon", int(target) + 1);
        icon.gotoAndPlay("itemClear");
        return markPicture(picture, "selected", "mc_correct", rightIsMarked,
                           [=, this] { returnToIcon(picture, icon); });
    }
    markPicture(picture, "fail", "mc_wrong", wrongIsMarked, [picture] {
        picture["ans"].removeChildren();
        picture["wpn"].gotoAndStop("normal");
    });
    loseLife();
}

void PhotoHunt::markPicture(const Clip& picture, const QString& look, const QString& mark, int frames,
                            Main::Action then)
{
    picture["wpn"].gotoAndStop(look);
    legacy::GF::moveToFront(picture);
    const Clip stamp = picture["ans"].add(clip[mark].another());
    // Counters the picture's own turn: on one turned by 90 degrees the stamp stands at -90 and is
    // seen upright.
    stamp.setRotation(-picture.rotation());
    atFrame(stamp, frames, then);
}

void PhotoHunt::returnToIcon(const Clip& picture, const Clip& icon)
{
    // The icon and the picture lie in different clips, so the spot (80, 50) within the icon goes
    // through stage coordinates into the container's.
    const QPointF pocket = container.fromStage(icon.toStage({80, 50}));
    const Pose inThePocket{.x = pocket.x(), .y = pocket.y(), .scaleX = 0.4, .scaleY = 0.4, .alpha = 0};
    scope.tween(picture, inThePocket, 600, Ease::QuadIn, [=, this] { removeWpn(picture); });
}

void PhotoHunt::removeWpn(const Clip& picture)
{
    picture.removeFromParent();
    if (!isAllFound())
        return addWpnEvent();
    countdown.stop();
    container.removeChildren();
    showBanner("clear", bannerIsRead, &PhotoHunt::showClearMission);
}

// The hearts empty from the last to the first.
void PhotoHunt::loseLife()
{
    // Reads heart before lowering it: with 3 left, mc_heart_3 empties and 2 remain.
    const Clip icon = panel.numbered("mc_heart_", heart--);
    icon.gotoAndPlay("empty");
    panel["pulse"].gotoAndPlay("beat");
    playSound("wrong");
    if (heart > 0)
        return atFrame(icon, heartIsGone, &PhotoHunt::addWpnEvent);
    countdown.stop();
    endStage();
}

// ---- A stage ends.
void PhotoHunt::showBanner(const QString& state, int frames, void (PhotoHunt::*next)())
{
    panel.gotoAndStop(state);
    atFrame(panel["bannerMC"], frames, next);
}

void PhotoHunt::endStage()
{
    container.removeChildren();
    showBanner("end", bannerIsRead, &PhotoHunt::failMission);
}

void PhotoHunt::showClearMission()
{
    if (noOfMission < totalMission)
        return winMission();
    panel.gotoAndStop("complete");
    onComplete(panel["completeMC"]);
}

void PhotoHunt::winMission()
{
    // Raised first, so that the label and showRules speak of the stage to come.
    ++noOfMission;
    panel.gotoAndStop("win");
    panel["lbl_NextStage"].setText("Next level " + QString::number(noOfMission));
    showRules(panel);
    onClick(panel["winNoPay"], &PhotoHunt::onShow2);
}

void PhotoHunt::failMission()
{
    panel.gotoAndStop("lose");
    onClick(panel["againBtn"], &PhotoHunt::showFailDialog);
    onClick(panel["btnClose"], &PhotoHunt::showFailDialog);
}

// ---- Beside the game, which runs on.
void PhotoHunt::turFun()
{
    const Clip help = clip["tutmc11"];
    help.gotoAndStop(2);
    showRules(help);
    // Has to follow showRules, which writes the stage's count into the same label.
    help["lbl_itemCount"].setText("=1");
    onClick(help["btnClose"], [help] { help.gotoAndStop(1); });
}

void PhotoHunt::buyTime()
{
    const Clip payPanel = panel["payPanel"];
    // A toggle: frame 2 is open, frame 1 closed. The pay button, the panel's own close button and
    // onTimeBought all come here; the last counts on the panel being open, as this would open a
    // closed one.
    if (payPanel.currentFrame() == 2)
        return payPanel.gotoAndStop(1);
    payPanel.gotoAndStop(2);
    onClick(payPanel["btnClose"], &PhotoHunt::buyTime);
    onShowPayPanel(payPanel);
}

void PhotoHunt::onTimeBought()
{
    buyTime();
    timeLeft += secondsBought;
    showTime();
}
