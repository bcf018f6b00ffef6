// The game as the host of screens.
#include "app/host/Game.h"

#include "Storage/Character.h"
#include "Storage/FeatureState.h"
#include "Storage/GameDataFiles.h"
#include "app/Log.h"
#include "app/host/LoadQueues.h"
#include "app/kit/GF.h"
#include "app/kit/LoadProgress.h"

namespace {

// Hidden and shown together by handleVillageHUDVisibility. `reused` is built from this list at
// start-up, so this one has to stand first.
const QStringList hub{"Panels.Village", "Panels.HUD"};
const QStringList reused = hub + QStringList{"Panels.ClanVillage"};

void close(std::shared_ptr<Screen>& screen)
{
    // The pointer is emptied before destroy runs, so whatever that sets off no longer finds the
    // screen there.
    if (const auto closing = std::exchange(screen, nullptr))
        closing->destroy();
}

} // namespace

// Null doesn't mean failure: it is also returned for an external panel, which may still be
// loading, and for a screen that is shown without `keep`.
std::shared_ptr<Screen> Game::loadPanel(const QString& name, bool keep)
{
    const Registry::Entry* entry = lookUp(name);
    if (!entry)
        return nullptr;
    if (entry->isExternal) {
        loadExternalSwfPanel(name);
        return nullptr;
    }
    if (name == "Panels.CharacterSelect")
        leaveCharacter();
    // A new panel closes the kept screen. Names with "Popups." leave it alone, and while `combat`
    // is set this step is skipped too.
    if (!name.contains("Popups.") && !combat)
        close(kept);
    if (name == "Combat.Battle" && !prepareBattle())
        return nullptr;
    if (reused.contains(name))
        return showReused(name, *entry);

    const auto screen = show(name, entry->make(*this, {}, {}));
    kept = keep ? screen : nullptr;
    return kept;
}

// A popup lets go of the kept screen without closing it: the battle stays under its result.
std::shared_ptr<Screen> Game::openPopup(const QString& name, const Value& arguments)
{
    const Registry::Entry* entry = lookUp(name);
    if (!entry)
        return nullptr;
    kept.reset();
    return show(name, entry->make(*this, {}, arguments));
}

const Registry::Entry* Game::lookUp(const QString& name)
{
    const Registry::Entry* entry = registry.find(name);
    if (!entry) {
        if (!missing.contains(name))
            missing << name;
        getNotice("This place isn't open yet.");
    }
    return entry;
}

std::shared_ptr<Screen> Game::show(const QString& name, std::shared_ptr<Screen> screen)
{
    // A screen can close itself while it is being made; it must not reach the loader then.
    if (screen->isClosed())
        return nullptr;
    screen->clip.setName(name);
    loader.add(screen->clip);
    return screen;
}

std::shared_ptr<Screen> Game::showReused(const QString& name, const Registry::Entry& entry)
{
    if (!loadedPanels.contains(name) || loadedPanels[name]->isClosed())
        loadedPanels[name] = entry.make(*this, {}, {});
    // This has to come before show, which adds the clan village itself to the loader.
    if (name == "Panels.ClanVillage")
        removeAllChildsFromLoader();
    return show(name, loadedPanels[name]);
}

bool Game::prepareBattle()
{
    returnPanel = Character.battle.origin;
    if (!battleTablesAreBuilt()) {
        // logout empties the toasts, so the message has to follow it.
        logout();
        showMessage("Game library not properly initialized. Trying to relogin");
        return false;
    }
    close(combat);
    if (!Character.battle.keepsStage)
        removeAllChildsFromLoader();
    close(kept);
    removeAllLoadedPanels();
    return true;
}

void Game::loadExternalSwfPanel(const QString& panel, const QString& movie, const Value& arguments)
{
    LoadQueue& panels = LoadQueue::named("panels");
    // Drops a panel that is still loading, so it can't appear after the one asked for last.
    panels.clear();
    const Registry::Entry* entry = lookUp(panel);
    if (!entry)
        return;

    const auto build = [this, panel, entry, arguments](const Clip& content) {
        const auto screen = show(panel, entry->make(*this, content, arguments));
        // Screens that closed by themselves are swept out here, before the new one goes on top.
        dropClosedPanels();
        if (screen)
            externalPanels.push_back({panel, screen});
    };
    // Needs no movie, so it is built at once, but it still joins the stack of external panels.
    if (!entry->isExternal)
        return build({});
    const auto onLoaded = [this, build](const Loaded& loaded) {
        if (loaded.ok())
            return build(loaded.content);
        Log::error("Main", loaded.error); // the movie comes with the game
        showMessage("This screen couldn't be loaded. Please try again.");
    };
    panels.add({"swfpanels/" + (movie.isEmpty() ? panel : movie) + ".swf"}, onLoaded, showProgressIfSlow(*this));
}

// A panel may ask for this after it has closed itself, and then doesn't mean the one beneath.
void Game::removeExternalSwfPanel()
{
    if (externalPanels.empty())
        return;
    const auto screen = externalPanels.back().screen.lock();
    // One call takes one entry, even if its screen has gone: with A below a closed B, B's entry
    // goes and A stays.
    externalPanels.pop_back();
    if (screen)
        screen->destroy();
}

void Game::dropClosedPanels()
{
    std::erase_if(externalPanels, [](const ExternalPanel& panel) {
        const auto screen = panel.screen.lock();
        return !screen || !screen->clip.parent();
    });
}

void Game::removeLoadedPanel(const QString& name)
{
    if (auto entry = loadedPanels.extract(name))
        close(entry.mapped());
}

void Game::removeAllLoadedPanels()
{
    // Goes by names rather than over the map, from which removeLoadedPanel takes entries out.
    for (const QString& name : reused)
        removeLoadedPanel(name);
    backdrop.hide();
}

void Game::handleVillageHUDVisibility(bool visible)
{
    for (const auto& [name, screen] : loadedPanels)
        if (hub.contains(name))
            screen->clip.setVisible(visible);
    if (!visible && !backdrop) {
        // Made when the hub is first hidden, and put at the very bottom, beneath the whole
        // document.
        backdrop = document.parent().addAt(create("HubBackdrop"), 0);
        backdrop.setName("backdrop");
        backdrop.setPointerEnabled(false);
    }
    backdrop.setVisible(!visible);
}

Main::Hold Game::coverHub()
{
    handleVillageHUDVisibility(false);
    // With two holders the hub returns only when the second lets go.
    return share(hubCover, [this] { handleVillageHUDVisibility(true); });
}

bool Game::openStage(const QString& className, const QString& movie)
{
    const Registry::OpenStage open = registry.findStage(className);
    if (open)
        open(*this, movie);
    return bool(open);
}

HudDisplay& Game::HUD()
{
    static HudDisplay nothing;
    const auto found = loadedPanels.find("Panels.HUD");
    if (found == loadedPanels.end() || found->second->isClosed())
        return nothing;
    return dynamic_cast<HudDisplay&>(*found->second);
}

// Nothing that was begun for one character reaches the next: no screen, reply, retry, load or state.
void Game::leaveCharacter()
{
    close(combat);
    close(kept);
    removeAllLoadedPanels();
    for (const Clip& slot : {loader, dialogueSlot, toastSlot, overlaySlot, reconnectSlot})
        GF::removeAllChild(slot);
    removeAllChildsFromLoader(); // a screen that closes tells of its prize there
    // Cleared before the two below are forgotten: a hold that someone still has can no longer act,
    // and the next request makes a new one.
    holds.clear();
    hubCover.reset();
    callsWaiting.reset();

    amf_manager.dropCalls();
    catchingUp.emplace(*this);
    resetWebServices();
    for (const QString& queue : loadQueueNames)
        LoadQueue::named(queue).clear();
    if (runtime.sound.isPlaying("battle"))
        stopAllBgm();

    // Only these two copies outlive the reset below; the rest of Character starts afresh.
    const player::Session session = Character;
    const player::TestBattle testOptions = Character.encyclopedia_battle; // which last for the run
    Character = {session};
    Character.encyclopedia_battle = testOptions;
    endFeatureStates(Lasts::ForTheCharacter);
    battleCount = 0;
    returnPanel.clear();
}

void Game::logout()
{
    leaveCharacter();
    // leaveCharacter carries the session over, so these are cleared after it.
    Character.account_id = Character.sessionkey = {}; // the name stays, for the form
    loadPanel("Managers.LoginManager");
}
