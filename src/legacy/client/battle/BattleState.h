#pragma once

#include "legacy/client/base/Fighter.h"
#include "legacy/client/outside/BattleDoc.h"

namespace legacy {

class SoundObject;

// What the battle screen, its command bar, the playback and the results tell each other. There is one battle at a time,
// and `Battle` holds its state.

// Each battle begins with these anew, a rematch too.
struct BattleCounters {
    unsigned round = 0; // the player's actions so far
    FighterPtr attacker, defender;
    FighterPtr selectedTarget; // it bears the mark
    FighterPtr defaultTarget;  // it bore the mark before a party member was to be chosen
    bool noCoolDown = false;   // the attacker's next skill leaves none
    unsigned consumablesUsed = 0;
    unsigned battleResult = 0; // 1 won, 2 lost: of clans' and players' battles
    int repGain = 0;           // the clan's reputation
    QString battleLog = "";    // for the clan war's result
    int bossRewardXp = 0, bossRewardGold = 0;
};

// The panel on which players agree to fight again. A fresh battle screen clears them.
struct RematchFlags {
    bool bWaitingToStartRematch = false; // only then does a player's leaving show
    bool bRematchAnyPlayerOpponentLeft = false, bRematchTimedOut = false, bRematchPressedOk = false,
         bRematchOnePlayerWantRematch = false;
};

// What the server gave for a battle between players.
struct PvpGains {
    int myCurrencyGain = 0, myPointGain = 0;
    bool pvpCurrencyGainDisplay = false, pvpPointGainDisplay = false; // whether it gave any at all
    bool pvpshowMyDisconnectText = false;                             // nothing for one who left
    Value myPvEReward; // against the computer: "xp100", "gold50" and items' ids; missing if there is no list
    int myPvEScore = 0;
    bool disconnect = false; // won, since somebody has left
};

struct BattleState : BattleCounters, RematchFlags, PvpGains {
    QString type;          // null until a battle is set up
    unsigned subType = 0;  // `BattleData::SUBTYPE_…`
    BattleDocPtr battleMc; // null between battles

    // ---- Who fights. The player is in none of the first three.
    std::vector<FighterPtr> enemyArr, partyArr, petArr; // as they were added
    std::vector<FighterPtr> characterArr;               // everyone but the pets
    int battleRoundCounter = 0;                         // the player's turns in a local battle
    Value lastBattleAction;                             // the last one that was played
    int battleDamageLog = 0;                            // the last damage
    Value syncCoolDownObj = Value::record();            // turns by skill, from outside

    // ---- The choice of a command and its target.
    bool isActionBarShow = false, bGearBtnEnabled = true;
    bool isPartyControllable = false; // the player commands the recruited ones, too
    bool canSelectparty = false, canSelectpartyDead = false;
    FighterPtr holdTargetIsMember;        // the ally that a skill is to heal
    bool isTriggerSkill2002 = false;      // that class skill still has to show its effect
    bool isPlayingSkillAnimation = false; // until the class skill's effect has ended

    // ---- A boss that can be sealed. The record is what the HP bar's popup shows; whoever begins such a battle chooses
    // the item that its button uses, `itemId`.
    Value specialHpData = sealingBar();
    bool use_seal_enemy = false, seal_enemy = false, spy_enemy = false; // items that were tried, and took

    // ---- Bosses, hunts and clans.
    static inline const QStringList eventBossArr{"enemy309", "enemy310", "enemy311", "enemy312",
                                                 "enemy313", "enemy314", "enemy315", "enemy317"};
    QString bossId = ""; // or several, joined by ","
    int roomId = 0;      // of a hunt
    QString huntingHash = "", ClanWarHash = "";
    bool connectingAmf = false; // a finish request is under way
    int prestigeGain = 0;
    Value rewardList; // ids, for the popup
    bool isShowLevelUp = false;

    // ---- Battles between players.
    static constexpr int REMATCH_TIME_LIMIT = 31; // seconds
    bool isCompletedDailyFirstBonus = false;
    int rematchTimes = 0;
    int start_battle_time = 0, finish_battle_time = 0, whole_battle_time = 0; // milliseconds
    Value loadingQuitArr = Value::list();                                     // ids of those who left too early
    bool pvpSyncLogSaved = false, pvpLogTimeSaved = false;

    // ---- What is heard and seen behind the fighters.
    std::shared_ptr<SoundObject> battleMusic; // of the next battles; null until the first
    bool onBattleMusic = false;               // the music is this screen's
    Clip battleBg, battleBgDefault;           // the chosen one, and the usual one

protected:
    static Value sealingBar();
};

} // namespace legacy
