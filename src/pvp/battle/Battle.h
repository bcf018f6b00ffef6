#pragma once

#include "app/Screen.h"
#include "pvp/battle/PvPBattleVars.h"

namespace pvp {

class EffectOverlay;
class Fighter;
class Hub;
class PvPActionBar;
class PvPAgilityBarManager;
class PvPBattleHandler;
class PvPBattleLoader;
class PvPBattleTooltip;

// The scene of a live battle, with the parts that play it. The player stands on the left; who only watches sees the
// host on the right.
class Battle final : public Screen {
public:
    Battle(Main& main, Hub& hub, const Value& record);
    ~Battle() override;

    void begin();
    void onLoaded();
    void beginTurns() const { clip["waitingMC"].hide(); } // the server has said whose turn it is, or will

    using Screen::icons;
    using Screen::main;
    Hub& hub;
    const bool isSpectator;
    const int ownId; // of the fighter whose side this is; a spectator's is the host
    PvPBattleVars vars;
    LoadQueue outfits;

    Clip getObjectHolder(combat::Team team) const;
    void bringToFront(const Fighter& fighter);

    void addFighter(combat::Team team, const Value& record);
    Fighter* fighter(combat::Team team) const { return fighters[size_t(team)].get(); } // null until it has loaded
    Fighter* fighterWithId(const Value& characterId) const;
    PvPActionBar* actionBar() const; // null for a spectator, and until the player's fighter has loaded

    PvPBattleLoader& loader() { return *battleLoader; }
    PvPBattleHandler& handler() { return *battleHandler; }
    EffectOverlay& overlay() { return *effectOverlay; }
    PvPBattleTooltip& tooltip() { return *battleTooltip; }

    void send(const QString& event, Value fields = Value::record()) const; // with the battle's id

private:
    void setupTeams(const Value& record);
    void hideEverything();
    void onDestroy() override;

    std::array<std::unique_ptr<Fighter>, 2> fighters;
    std::unique_ptr<PvPBattleTooltip> battleTooltip;
    std::unique_ptr<EffectOverlay> effectOverlay;
    std::unique_ptr<PvPBattleLoader> battleLoader;
    std::unique_ptr<PvPAgilityBarManager> agilityBar;
    std::unique_ptr<PvPBattleHandler> battleHandler;
};

} // namespace pvp
