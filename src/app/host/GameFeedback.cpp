// The ways in which the game speaks to the player.
#include "app/host/Game.h"

#include "Storage/NumberUtil.h"
#include "app/kit/GF.h"
#include "app/popups/Dialogue.h"
#include "app/popups/GetReward.h"
#include "app/popups/Notices.h"

namespace {

// A "PvPBattle" counts by its class name in the loader, whether or not `combat` is set.
bool isFighting(const Main& main)
{
    const auto isLiveBattle = [](const Clip& shown) { return shown.className() == "PvPBattle"; };
    return (main.combat && main.combat->clip.isOnStage()) || std::ranges::any_of(main.loader.children(), isLiveBattle);
}

} // namespace

void Game::showMessage(const QString& text)
{
    // The returned hold is dropped at once; a caller that wants the toast to stay keeps the hold
    // instead.
    holdMessage(text);
}

Main::Hold Game::holdMessage(const QString& text)
{
    constexpr QPointF underTheHeads(36, 122);
    return showScreen<Messages>(toastSlot, *this, text, toastSlot, isFighting(*this) ? underTheHeads : QPointF())
        ->hold();
}

void Game::giveMessage(const QString& text)
{
    const Clip message = showScreen<Popup_msg>(toastSlot, *this, text)->clip;
    if (isFighting(*this)) // between the pools and the face of a giant
        message.setMatrix({1.25, 0, 0, 1.25, 218, -182});
}

void Game::getNotice(const QString& text)
{
    // Lets go of the screen without closing it, so the next loadPanel doesn't close it as the kept
    // one.
    kept.reset();
    showScreen<GetNotice>(loader, *this, text);
}

void Game::loading(bool show)
{
    // Emptied in both cases, so overlays don't pile up, and loading(false) also takes down an
    // error screen.
    GF::removeAllChild(overlaySlot);
    if (!show)
        return;
    const Clip background = overlaySlot.add(create("LoadingMC"))["bg"];
    background.gotoAndStop(NumberUtil::randomInt(1, background.totalFrames()));
}

// The overlay goes with the last answer. A call neither covers the error screen nor takes it down.
Main::Hold Game::holdLoading()
{
    // Whatever lies there already stays, be it the overlay of an earlier call or the error screen.
    if (overlaySlot.childCount() == 0)
        loading(true);
    return share(callsWaiting, [this] {
        // The loading clip comes from create and has no owner, while a screen's clip has one; that
        // tells the two apart.
        if (overlaySlot.childCount() > 0 && !overlaySlot.childAt(0).owner())
            loading(false);
    });
}

void Game::getError(const QString& code)
{
    loading(false);
    if (const Registry::Entry* entry = lookUp("Managers.ErrorManager"))
        overlaySlot.add(entry->make(*this, {}, code)->clip);
}

void Game::showBanInfo(const QString& type, const QString& reason, const QString& message, const QString& punishment)
{
    openPopup(
        "Managers.BanManager",
        Value::record({{"ban_type", type}, {"reason", reason}, {"message", message}, {"punishment", punishment}}));
}

void Game::showDialogue(const QStringList& lines, Action done, const QString& portrait)
{
    // One dialogue at a time: a new one takes the place of the old.
    GF::removeAllChild(dialogueSlot);
    showScreen<Dialogue>(dialogueSlot, *this, lines, std::move(done), portrait);
}

void Game::showDialogueNew(const QStringList& lines, Action done, const Clip& picture)
{
    GF::removeAllChild(dialogueSlot);
    showScreen<Dialogue>(dialogueSlot, *this, lines, std::move(done), "")->addNpcImage(picture);
}

void Game::giveReward(Gift kind, const Value& rewards, const QString& background)
{
    kept.reset();
    showScreen<GetReward>(loader, *this, kind, rewards, background);
}

void Game::getPromotion(const Value& banner)
{
    openPopup("Panels.GetPromotion", banner);
}

void Game::levelUp()
{
    openPopup("Popups.LevelUp");
}

void Game::getUpdate()
{
    openPopup("Panels.Update");
}

ToolTip& Game::tooltip()
{
    // Made on first use and kept, so each caller gets the same one.
    if (!sharedTooltip)
        sharedTooltip.emplace(create("ToolTip"));
    return *sharedTooltip;
}
