#pragma once

#include "legacy/client/Context.h"
#include "legacy/client/base/Fighter.h"
#include "platform/display/Clip.h"

namespace legacy {

// The battle screen, so far what the fighters ask of it.
class Battle : public Member {
public:
    static constexpr const char *TYPE_LOCAL = "local", *TYPE_NETWORK = "network";

    explicit Battle(Context& context) : Member(context) {}

    FighterPtr getAttacker() const { return attacker; }
    FighterPtr getDefender() const { return defender; }
    std::vector<FighterPtr> getEnemyArr() const { return enemyArr; } // in their order
    void selectTarget(const FighterPtr& fighter);                    // a click on its frame
    bool getShowChaos() const;
    void reverseShowChaosChecking();
    void syncHpCpCommandAction();
    void enableButtons(const Value& names);        // of the action bar
    void setBattleBg(const Clip& background = {}); // of the next battles; empty: the usual one
    void updateSPButton();                         // the sage mode's
    void disableSPButton();

    void showRematch(unsigned characterId); // that player would fight again
    // In this order they make a network battle anew, on the same screen.
    void resetBattleSetting();
    void deleteBattleLikeFinish();
    void callMcToReload();

    QString type;         // null until a battle is set up
    unsigned subType = 0; // `BattleData::SUBTYPE_…`
    std::vector<FighterPtr> enemyArr, partyArr, petArr;
    FighterPtr attacker, defender;
    FighterPtr holdTargetIsMember;    // the ally that a skill is to heal
    bool isPartyControllable = false; // the player commands the recruited ones, too
    QString bossId = "";
    bool use_seal_enemy = false, seal_enemy = false, spy_enemy = false; // items that were tried, and took
    Value specialHpData = Value::record();                              // of a boss that can be sealed
    int battleDamageLog = 0;                                            // the last damage
    Value syncCoolDownObj = Value::record();
};

} // namespace legacy
