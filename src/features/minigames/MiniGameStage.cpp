/*
 * Runs the frame around a mini-game: it locks the pointer for the opening words, hands over to
 * `startGame`, sells time while the game runs, and turns its end into closing words. A purchase is
 * under way exactly as long as `tokensIfPaid` holds a value; that one field stops the game's
 * clock, bars a second purchase and settles what a lost reply left open. Success, refusal and the
 * later check all end in `goOn`, which frees the pointer and tells the game.
 */
#include "features/minigames/MiniGameStage.h"

#include "Storage/Character.h"
#include "app/kit/Price.h"
#include "legacy/data/AppData.h"
#include "net/AmfManager.h"

namespace {

constexpr int sealFalls = 42, reportIsRead = 62; // frames of `mission-complete`

} // namespace

// The texts are picked while `given` is still whole, since the base is built before `script` takes
// it over. A language without an entry gets `textArr`.
MiniGameStage::MiniGameStage(Main& main, Clip content, Script given)
    : ExamStage(main, std::move(content), given.textsByLanguage.value(legacy::AppData::lang, given.textArr)),
      script(std::move(given))
{
    failures.errorScreen = false;
    reloadWith(&MiniGameStage::settleDoubt);
    clip.setPointerEnabled(false);
    showDialogue(script.opening, [this] {
        clip.setPointerEnabled(true);
        startGame();
    });
}

void MiniGameStage::onShowPayPanel(const Clip& panel)
{
    payPanel = panel;
    onClick(panel["confirmBtn"], &MiniGameStage::confirmBuyTime);
    showTokens();
}

Running MiniGameStage::runClock(int milliseconds, Main::Action tick)
{
    // Ticks that fall into a purchase are dropped and not made up for, so the game goes on from
    // where it stood.
    return scope.every(milliseconds, [this, tick = std::move(tick)] {
        if (!isBuying())
            tick();
    });
}

// Both exams' games buy from the same service. A game that stands still for long shows why.
void MiniGameStage::confirmBuyTime()
{
    constexpr int moment = 1000;
    if (isBuying() || !canBuyTime())
        return;
    if (Character.account_tokens < paymentCost)
        return main.showMessage(script.tooFewTokens);
    // With 100 tokens this is 70. `settleDoubt` takes a fresh balance of 70 as paid and one of 100
    // as not.
    tokensIfPaid = Character.account_tokens - paymentCost;
    clip.setPointerEnabled(false);
    after(moment, [this] {
        if (isBuying())
            overlay = main.holdLoading();
    });
    showTokens();
    playSound("coin");
    onPaying();
    change("SpecialJouninExam.extraTime", script.buysKeyFirst ? asPlayerKeyFirst() : asPlayer(),
           paying({"token", paymentCost}), &MiniGameStage::confirmBuyTimeResponse)
        .withoutOverlay()
        .otherwise(&MiniGameStage::onTimeRefused);
}

void MiniGameStage::confirmBuyTimeResponse(const Value&)
{
    goOn(true);
}

void MiniGameStage::onTimeRefused(const Value& reply)
{
    reportFailure(main, reply, failures);
    // With the connection lost it is open whether the tokens are gone, so clock and pointer stay
    // held until `settleDoubt`.
    if (!AmfManager::isConnectionLost(reply))
        goOn(false);
}

// After a lost reply, the balance has been read anew.
void MiniGameStage::settleDoubt()
{
    if (isBuying())
        goOn(tokensIfPaid == Character.account_tokens);
}

void MiniGameStage::goOn(bool isPaid)
{
    tokensIfPaid.reset();
    overlay.reset();
    clip.setPointerEnabled(true);
    showTokens();
    isPaid ? onTimeBought() : onNothingBought();
}

// The panel may be folded away.
void MiniGameStage::showTokens() const
{
    payPanel.find("myTokenTxt").setText(tokensIfPaid.value_or(Character.account_tokens));
}

void MiniGameStage::onComplete(const Clip& animation, const QString& title)
{
    atFrame(animation, sealFalls, [=] { animation["lbl_success_title"].setText(title); });
    atFrame(animation, reportIsRead, &MiniGameStage::showWinDialog);
}

// It stays to be seen behind the last words, but nothing in it can be touched or goes on.
void MiniGameStage::endGame()
{
    // Cleared before the words begin, or a tick could end the game a second time behind them.
    scope.clear();
    clip.setPointerEnabled(false);
}

// The two services disagree on what comes first.
void MiniGameStage::showWinDialog()
{
    endGame();
    const bool isKeyFirst = script.service != "DiduvTutorExam";
    const Value arguments =
        isKeyFirst ? asPlayerKeyFirst(script.stage, Value::list()) : asPlayer(script.stage, Value::list());
    showDialogue(script.won, [this, arguments] { finishStage(script.service + ".finishStage", arguments); });
}

void MiniGameStage::showFailDialog()
{
    if (isWon())
        return showWinDialog();
    endGame();
    showDialogue(script.lost, [this] { backToVillage(); });
}

void MiniGameStage::showWay(const Clip& icon, double share, double end)
{
    constexpr double start = 85;
    // Half way to an `end` of 580 is 85 + 495 * 0.5 = 332.5.
    icon.setX(start + (end - start) * share);
    icon.parent()["trail"].setScaleX(share);
}
