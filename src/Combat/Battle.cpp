// The scene from its set-up to its end.
#include "Combat/Battle.h"

#include "Combat/controls/PlayerControls.h"
#include "Combat/field/Figures.h"
#include "Combat/field/Plates.h"
#include "Combat/finish/Finish.h"
#include "Combat/rules/fighters/Fighter.h"
#include "Combat/scene/AgilityBar.h"
#include "Combat/scene/BattleHints.h"
#include "Combat/scene/BattleLoader.h"
#include "Combat/scene/FightSetup.h"
#include "Storage/Character.h"
#include "Storage/GearBuffs.h"
#include "app/Log.h"
#include "app/clips/Animation.h"
#include "app/kit/BattleRewards.h"
#include "app/popups/Notices.h"

namespace {

// Milliseconds from loaded fighters to the agility bar, from there to the first run, and from the
// end of the match to its result.
constexpr int timeToAgilityBar = 200, timeToFirstRun = 500, timeToFinish = 1200;

// Either condition is enough: level 81 at a low rank sees it, and so does rank 8 at level 20, but
// level 80 at rank 7 doesn't.
bool seesSageInterface()
{
    return Character.level() > 80 || Character.rank() >= 8;
}

} // namespace

Battle::Battle(Main& main) : Screen(main, "Battle") {}

Battle::~Battle() = default;

// The Fight is handed the figures and the controls by reference, so both are built before it.
// Loading comes last, because its answer goes on to steps that use all the rest.
void Battle::setupView(const Lineup& lineup)
{
    hideEverything();
    clip["rekrut"].setText(QString("%1/2").arg(lineup.players.size() - 1)); // the player isn't counted
    field = std::make_unique<Figures>(*this);
    playerControls = std::make_unique<PlayerControls>(*this);
    match =
        std::make_unique<combat::Fight>(setupOf(lineup), clientTables(), clientDice(), *field, *playerControls, *this);
    hints = std::make_unique<BattleHints>(*this);
    loader = std::make_unique<BattleLoader>(*this, lineup);
    loader->loadBackground();
    // On success the opening goes on by timers: 200 ms to the agility bar, then 500 ms to the
    // first run. The loading overlay stays up until that run starts or the match is stopped.
    loader->loadFighters([this](bool complete) {
        if (complete)
            after(timeToAgilityBar, [this] { setupAgilityBar(); });
        else
            leaveWithNotice();
    });
    // Silence first: the other way round, the battle's own music would be stopped too.
    main.stopAllBgm();
    main.startBgm("battle");
}

// The fighters show their holders as they arrive, and the controls hide their own.
void Battle::hideEverything()
{
    for (const char* part : {"char_hpcp", "atbBar"})
        clip[part].hide();
    for (const Clip& holder : slotHolders())
        holder.hide();
    for (int slot = 0; slot < combat::slotsPerTeam; ++slot)
        clip.numbered("scrollDisplayMc_", slot).hide();
    if (!seesSageInterface())
        hideSageInterface(clip);
    clip["versionTxt"].setText(QString(Character.build_num).remove("Public "));
}

// Keys and clicks count from here on, not while the fighters load. The agility bar has to exist
// before the run starts, since moveHeads uses it without asking.
void Battle::setupAgilityBar()
{
    playerControls->begin();
    wireInput();
    targetChanged();
    match->agility_bar_manager.setupHeadsAndAgility();
    hints->showTotalDamageHint();
    field->lineUp();
    agilityBar = std::make_unique<AgilityBar>(*this);
    after(timeToFirstRun, [this] { startFirstRun(); });
}

void Battle::startFirstRun()
{
    showScreen<Animation>(main.loader, main);
    main.loading(false);
    match->startRun();
}

// The way back waits until the notice has been read, since the panel that opens again would cover it.
void Battle::leaveWithNotice()
{
    stopMatch();
    cancelBattle(main);
    const auto notice = showScreen<GetNotice>(clip, main, "A fighter couldn't be loaded. Please try again.");
    // The delay of 0 lets the removal of the notice finish before the scene is left.
    scope.on(notice->clip, Event::RemovedFromStage, [this](Event&) { after(0, [this] { returnFromBattle(main); }); });
}

void Battle::after(int milliseconds, combat::Next next)
{
    scope.after(milliseconds, std::move(next));
}

void Battle::showMessage(const QString& text)
{
    main.showMessage(text);
}

// The name is dropped while the interface is hidden or the settings or the chat are open. An open
// gear panel doesn't hold it back, and a panel that was closed but is still held counts as shut.
void Battle::announce(const QString& skillName)
{
    const auto isOpen = [](const std::shared_ptr<Screen>& panel) { return panel && !panel->isClosed(); };
    if (showGUI && !isOpen(option) && !isOpen(world_chat))
        main.giveMessage(skillName);
}

void Battle::getNotice(const QString& text)
{
    main.getNotice(text);
}

void Battle::turnEnds()
{
    playerControls->turnEnds();
    hints->hideDragonHuntHint();
}

// Whoever came forward to act steps back into the ranks, and the fallen lie behind all who stand.
void Battle::moveHeads()
{
    // A copy, since the order at rest is needed again next time. Each raised holder goes in front
    // of those raised before, so the list ends up back to front. With A, B, C and B fallen, the
    // order becomes B, A, C, and B lies behind.
    std::vector<Clip> ranks = holdersAtRest;
    std::ranges::stable_partition(ranks, [this](const Clip& holder) { return field->hasFallen(holder); });
    for (const Clip& holder : ranks)
        raiseHolder(holder);
    agilityBar->moveHeads([this] { match->agility_bar_manager.onAmbush(); });
}

void Battle::playersTurnBegins()
{
    hints->showDragonHuntHint();
    hints->showTotalDamageHint();
}

void Battle::enemyLostHealth()
{
    hints->showTotalDamageHint();
}

// The first enemy is the one that is captured, so the enemy team must have somebody in it.
void Battle::preCaptureEnemy()
{
    field->playAnimation(*match->enemy_team_players.front(), "dead");
}

void Battle::showPercentageHpOfEnemy()
{
    hints->showPercentageHpOfEnemy();
}

void Battle::loadBackground()
{
    loader->loadBackground();
}

void Battle::stageChanged()
{
    loader->setStageBGTo(match->setup.stage_mode);
}

// The flag has to fall before targetChanged, which then sets the target arrows to idle and stops
// there, without bringing a target forward.
void Battle::stopMatch()
{
    match->vars.MATCH_RUNNING = false;
    turnEnds();
    targetChanged();
    main.loading(false);
}

void Battle::runAway()
{
    // The flag is shared with endBattle, so whichever comes first decides how the match ends.
    // Running away neither raises the battle count nor goes through finishBattle.
    if (std::exchange(hasEnded, true))
        return;
    stopMatch();
    battleRewards(main, "0", "0", "Run");
}

void Battle::endBattle(bool won)
{
    // A closed scene starts no ending. After that the exchange lets a single call through, so the
    // count goes up once and one result follows, 1200 ms later.
    if (isClosed() || std::exchange(hasEnded, true))
        return;
    stopMatch();
    ++main.battleCount;
    after(timeToFinish, [this, won] { endBattleAndCallAmf(won); });
}

// What follows may destroy the scene.
void Battle::endBattleAndCallAmf(bool won)
{
    // The outcome is worked out before finishBattle is entered, while the Fight is sure to exist.
    finishBattle(main, outcomeOf(*match, won));
}

// The blow that has caused this is still being resolved.
void Battle::continueStage5Jounin()
{
    // Set without a test, so that a later endBattle or runAway returns at once. This ending is
    // always a win, skips the 1200 ms and leaves the battle count alone.
    hasEnded = true;
    stopMatch();
    after(0, [this] { endBattleAndCallAmf(true); });
}

// The Fight goes with the object, since a rule may still be running.
void Battle::onDestroy()
{
    Log::debug("Battle", "destroy");
    // Each pointer is emptied before its panel is destroyed, so nothing that happens during the
    // destruction finds it here.
    for (std::shared_ptr<Screen>* panel : {&gear, &option, &world_chat})
        if (const auto open = std::exchange(*panel, nullptr))
            open->destroy();
    // There is no Fight yet if the scene goes before setupView. The resets below need no such
    // test, as resetting an empty pointer does nothing.
    if (match)
        match->vars.MATCH_RUNNING = false;
    loader.reset();
    hints.reset();
    agilityBar.reset();
    playerControls.reset();
    field.reset();
    for (GearTable* table : std::initializer_list<GearTable*>{&WeaponBuffs, &AccessoryBuffs, &BackItemBuffs})
        table->clearCached();
    // The action bars add to this list as the player acts, and the next battle has to start with
    // an empty one.
    Character.battle_logs = Value::list();
}
