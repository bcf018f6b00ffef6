#include "pvp/battle/Battle.h"

#include "Combat/field/Plates.h"
#include "Storage/Character.h"
#include "app/Log.h"
#include "pvp/Hub.h"
#include "pvp/PvPSocket.h"
#include "pvp/battle/EffectOverlay.h"
#include "pvp/battle/Fighter.h"
#include "pvp/battle/PvPActionBar.h"
#include "pvp/battle/PvPAgilityBarManager.h"
#include "pvp/battle/PvPBattleHandler.h"
#include "pvp/battle/PvPBattleLoader.h"

using combat::Team;

namespace pvp {
namespace {

// Servers name these fields in two ways.
QString either(const Value& record, const char* name, const char* otherName)
{
    const QString value = record[name].toString();
    return value.isEmpty() ? record[otherName].toString() : value;
}

QString hostOf(const Value& record)
{
    return either(record, "hostId", "host_char_id");
}

} // namespace

Battle::Battle(Main& main, Hub& hub, const Value& record)
    : Screen(main, "PvPBattle"), hub(hub),
      isSpectator(hub.spectatorMode || (record["spectator"].isBool() && record["spectator"].toBool())),
      ownId(Value(isSpectator     ? hostOf(record)
                  : hub.character ? Value(hub.character->getID()).toString()
                                  : Character.char_id.toString())
                .toInt())
{
    const QString background = either(record, "background", "stage");
    vars.battleId = record["battleId"].toString();
    vars.battleBackground = background.isEmpty() ? "mission_1011" : background;
    vars.matchRunning = true;
    setupTeams(record);
    hideEverything();

    battleTooltip = std::make_unique<PvPBattleTooltip>(*this);
    effectOverlay = std::make_unique<EffectOverlay>(*this);
    battleLoader = std::make_unique<PvPBattleLoader>(*this);
    agilityBar = std::make_unique<PvPAgilityBarManager>(*this);
    battleHandler = std::make_unique<PvPBattleHandler>(*this);
}

Battle::~Battle() = default;

void Battle::setupTeams(const Value& record)
{
    const QString host = hostOf(record), enemy = either(record, "enemyId", "enemy_char_id");
    if (host.isEmpty() || enemy.isEmpty())
        return Log::warning("PvPBattleManager", "Missing hostId or enemyId in payload");
    const bool isHost = !isSpectator && Value(host).toInt() == ownId;
    vars.addPlayerToTeam(Team::Player, isHost ? host : enemy);
    vars.addPlayerToTeam(Team::Enemy, isHost ? enemy : host);
    for (const Value& id : record["playerTeam"])
        vars.addPlayerToTeam(Team::Player, id.toString());
    for (const Value& id : record["enemyTeam"])
        vars.addPlayerToTeam(Team::Enemy, id.toString());
}

// What belongs to a fighter appears with it.
void Battle::hideEverything()
{
    for (const char* part : {"char_hpcp", "atbBar", "atk_turnTimerTxt", "actionBar", "charMc_0", "enemyMc_0",
                             "scrollDisplayMc_0", "connectionMC", "btn_UI_Gear"})
        clip[part].hide();
    clip["spectatorViewMC.txt"].setText("0");
}

void Battle::begin()
{
    battleLoader->loadBackground(vars.battleBackground);
    battleLoader->loadPlayer();
    main.stopAllBgm();
    main.startBgm("battle");
}

void Battle::onLoaded()
{
    outfits.onComplete = [this](const std::vector<Loaded>&) { arrangePlates(clip); };
    if (isSpectator)
        beginTurns();
    agilityBar->setup();
    battleHandler->setup();
}

// ---- The fighters.

Clip Battle::getObjectHolder(Team team) const
{
    return clip[team == Team::Player ? "charMc_0" : "enemyMc_0"];
}

void Battle::bringToFront(const Fighter& fighter)
{
    const Clip other = getObjectHolder(combat::otherThan(fighter.team)), own = getObjectHolder(fighter.team);
    if (clip.indexOf(own) < clip.indexOf(other))
        clip.addAt(own, clip.indexOf(other));
}

void Battle::addFighter(Team team, const Value& record)
{
    fighters[size_t(team)] = std::make_unique<Fighter>(*this, team, record);
}

Fighter* Battle::fighterWithId(const Value& characterId) const
{
    for (const auto& fighter : fighters)
        if (fighter && fighter->character_manager.getID() == characterId.toInt())
            return fighter.get();
    return nullptr;
}

PvPActionBar* Battle::actionBar() const
{
    const Fighter* own = fighter(Team::Player);
    return own ? own->actions.bar() : nullptr;
}

void Battle::send(const QString& event, Value fields) const
{
    PvPSocket.emit(event, fields.set("battle_id", vars.battleId));
}

// The result goes with the handler, and asks for the end of the battle once more.
void Battle::onDestroy()
{
    vars.matchRunning = false;
    battleLoader.reset();
    effectOverlay.reset();
    agilityBar.reset();
    battleHandler.reset();
    for (auto& fighter : fighters)
        fighter.reset();
    battleTooltip.reset();
}

} // namespace pvp
