/*
 * Lets a screen win a cleared stage without a fight. The screen calls loadStatus() for the
 * server's figures and offer() for the stage it shows, in either order, as both redraw the button.
 * The popup then takes a count between 1 and most(), and doSkip() sends it. Success closes the
 * screen, while a failure tells the player and loads the status again. What a skip may cost is
 * asked of the screen through setup.fee each time, so it follows the screen's present choice.
 */
#include "features/hunts/SkipBattle.h"

#include "Storage/Character.h"
#include "app/CatchUp.h"
#include "app/kit/BattleRewards.h"
#include "app/kit/Grants.h"
#include "features/hunts/SkipControls.h"

namespace {

// The reply's counts are totals and not differences. For tickets the old stock is removed and the
// new one added: 5 owned and 3 in the reply leaves 3. A total of 0 only removes, and a reply
// lacking either ticket field leaves the tickets alone.
void takeSkipCounts(const QString& material, const Value& reply)
{
    if (!material.isEmpty() && reply.has("material"))
        Character.replaceMaterials(material, reply["material"].toInt());
    if (!reply.has("ticket_item") || !reply.has("tickets"))
        return;
    const QString ticket = reply["ticket_item"].toString();
    if (const int owned = Character.getEssentialAmount(ticket); owned > 0)
        Character.removeEssentials(ticket, owned);
    if (reply["tickets"].toInt() > 0)
        Character.addEssentials(ticket, reply["tickets"].toInt());
}

void takeSkip(Main& main, const QString& panel, const QString& material, const Value& reply)
{
    takeSkipCounts(material, reply);
    takeExperience(reply);
    main.returnPanel = panel;
    const Value result = reply["result"];
    battleRewards(main, result[0].toString(), result[1].toString(), result[2], reply["level_up"].toBool(), reply);
}

} // namespace

// Whether the screen's art has a popup of its own decides where both button and popup come from.
// isDrawn is read while the clips after it are built, so it must be declared before them.
SkipBattle::SkipBattle(Screen& screen, Setup given)
    : ScreenPart(screen), setup(std::move(given)), isDrawn(!screen.clip.find("skPop")),
      skBtn(isDrawn ? drawSkipButton() : screen.clip["skBtn"]),
      skPop(isDrawn ? drawSkipPopup(screen.clip) : screen.clip["skPop"]), skBox(skPop["skBox"])
{
    // The drawn button goes directly above the fight button in the stacking order. Art that brings
    // its own button keeps its place.
    if (const Clip panel = setup.fightButton.parent(); isDrawn)
        panel.addAt(skBtn, panel.indexOf(setup.fightButton) + 1).setScale(setup.scale);
    wire(skBtn, [this] { openPopup(); });
    // Both buttons run in a circle. With 4 at most, plus goes from 4 to 1 and minus from 1 to 4.
    // If most() has dropped to 0, the count still stays at 1.
    wire(skBox["skPlus"], [this] { showCount(skCount >= most() ? 1 : skCount + 1); });
    wire(skBox["skMinus"], [this] { showCount(skCount <= 1 ? std::max(most(), 1) : skCount - 1); });
    wire(skBox["skGo"], [this] { doSkip(); });
    wire(skBox["skCancel"], [this] { skPop.hide(); });
    withdraw();
}

void SkipBattle::wire(const Clip& button, Main::Action handler)
{
    onClick(button, std::move(handler));
    if (!isDrawn)
        return;
    eventHandler.addListener(button, Event::RollOver, [button](Event&) { lightSkipButton(button, true); });
    eventHandler.addListener(button, Event::RollOut, [button](Event&) { lightSkipButton(button, false); });
}

// Without a status there is no skipping, and nothing to tell. Badges may be claimed or bought while it is under way.
void SkipBattle::loadStatus()
{
    // The watch starts before the request leaves. If something changed on the way, the reply's
    // count may be older than the character's own, which then takes its place.
    const Main::OnReply take = scope.guard([this, hasCrossed = main.catchUp().watchForChanges()](Value reply) {
        if (reply.has("material") && !setup.material.isEmpty() && hasCrossed())
            reply.set("material", Character.getMaterialAmount(setup.material));
        onStatus(reply);
    });
    main.service("SkipBattle.getStatus", {Character.char_id, setup.feature, Character.sessionkey}, take);
}

void SkipBattle::onStatus(const Value& reply)
{
    // A failed answer empties the status, so stage() finds nothing and openPopup() does not open.
    skStatus = isSuccess(reply) ? reply : Value();
    if (skStatus.isNone())
        return;
    takeSkipCounts(setup.material, reply);
    renderButton();
    // Optional: the hunting house redraws its posters here, while the garden gives no such
    // function.
    if (setup.loaded)
        setup.loaded();
}

void SkipBattle::offer(int stage)
{
    offered = stage;
    renderButton();
}

void SkipBattle::withdraw()
{
    offered.reset();
    skBtn.hide();
    skPop.hide();
}

// With nothing on offer the comparison fails for every key, so the result is empty then, as it is
// for an unknown stage.
Value SkipBattle::stage() const
{
    for (const Value& each : skStatus["stages"])
        if (each["key"].toInt() == offered)
            return each;
    return {};
}

void SkipBattle::renderButton() const
{
    constexpr int rise = 72;
    // The drawn button's right edge lies at the fight button's right edge plus the overhang, so
    // the garden's -51 draws it inwards. At a scale of 1.7 it starts 72 * 1.7 = 122.4 above the
    // fight button's top.
    if (const QRectF fight = setup.fightButton.boundsIn(skBtn.parent()); isDrawn)
        skBtn.moveTo(fight.right() + setup.overhang - skipButtonSize.width() * setup.scale,
                     fight.top() - rise * setup.scale);
    skBtn.setVisible(skStatus["enabled"].toBool() && stage()["cleared"].toBool());
    skBtn["subTxt"].setText(QString("free %1/%2 · tickets %3")
                                .arg(stage()["free_left"].toInt())
                                .arg(skStatus["free_max"].toInt())
                                .arg(skStatus["tickets"].toInt()));
}

qint64 SkipBattle::skipsOwned() const
{
    // Widened before adding, so that two large counts cannot overflow an int.
    return qint64(stage()["free_left"].toInt()) + skStatus["tickets"].toInt();
}

// The smallest limit wins. With 10 per call, 2 free skips and 3 tickets, and a fee that is covered
// 4 times, it is 4; if only 3 are left today, it is 3. Nothing below 0 comes out.
int SkipBattle::most() const
{
    const int count = int(std::min<qint64>({skStatus["max_per_call"].toInt(), skipsOwned(), setup.fee().enoughFor}));
    const int today = skStatus["daily_left"].toInt(); // below 0: no limit
    return std::max(0, today < 0 ? count : std::min(count, today));
}

void SkipBattle::openPopup()
{
    if (stage().isNone())
        return;
    const Fee fee = setup.fee();
    const int today = skStatus["daily_left"].toInt();
    // The refusals go from the skips themselves to the day's limit and then to the fee, and only
    // the first that applies is told. A negative limit passes, as it stands for none.
    if (skipsOwned() <= 0)
        return main.showMessage("No free skips left for this boss today. Buy Skip Tickets in the Shop (Essentials).");
    if (today == 0)
        return main.showMessage("You have reached today's skip limit.");
    if (fee.enoughFor <= 0)
        return main.showMessage(fee.lacking);

    const QStringList lines{"Win instantly without fighting (same rewards).", fee.each,
                            QString("Free skips today: %1/%2   Skip Tickets: %3")
                                .arg(stage()["free_left"].toInt())
                                .arg(skStatus["free_max"].toInt())
                                .arg(skStatus["tickets"].toInt()),
                            today < 0 ? fee.left : fee.left + "   Daily skips left: " + QString::number(today)};
    skBox["bodyTxt"].setText(lines.join(u'\n'));
    showCount(1);
    skPop.show();
}

void SkipBattle::showCount(int count)
{
    skCount = count;
    skBox["skCountTxt"].setText("x" + QString::number(count));
    skBox["skGo.txt"].setText("Skip x" + QString::number(count));
}

void SkipBattle::doSkip()
{
    // The screen may have withdrawn its offer, and without a stage there is nothing to send.
    if (!offered)
        return;
    skPop.hide();
    // The guard covers only the inner call, so the answer to Call is true whatever becomes of the
    // telling.
    const auto onFailure = [tell =
                                scope.guard([this](const Value& reply) { onSkipFailed(reply); })](const Value& reply) {
        tell(reply);
        return true;
    };
    Call{.request = {"SkipBattle.skip", {Character.char_id, setup.feature, *offered, skCount, Character.sessionkey}},
         .isChange = true,
         .apply = std::bind_front(takeSkip, std::ref(main), setup.panel, setup.material),
         .onSuccess = scope.guard([this](const Value&) { screen.destroy(); }),
         .onFailure = onFailure,
         .reload = scope.guard(setup.reload)}
        .send(main);
}

void SkipBattle::onSkipFailed(const Value& reply)
{
    if (reply["status"].toInt() == 2)
        main.showMessage(reply["result"].toString());
    else
        main.getError(reply["error"].toString());
    // The refusal may mean that the figures on show are out of date, so they are asked for again.
    loadStatus();
}
