/*
 * Takes a battle apart in guarded steps. battleFinish ends it for good: it releases the fighters,
 * clears the screen, drops the battle's lists and clip, and then notes the time and the
 * statistics. deleteBattleLikeFinish shares the first two steps but keeps the clip and the lists,
 * and callMcToReload sends that clip back to its start. The order matters, since the early steps
 * work on what forgetBattle drops.
 */
#include "legacy/client/battle/TearDown.h"

#include "legacy/client/battle/FirstBattle.h"
#include "legacy/client/objects/Character.h"
#include "legacy/client/objects/Pet.h"
#include "legacy/client/shell/MapMenu.h"
#include "legacy/client/shell/Party.h"
#include "legacy/client/shell/State.h"
#include "legacy/client/social/Achievement.h"
#include "legacy/client/utils/Mixer.h"
#include "platform/display/Stage.h"

namespace legacy {

void TearDown::battleFinish()
{
    Stage::current().setFocus({});
    releaseFighters();
    battle.guarded(
        "battleFinish :: Step 4.1 :: ",
        [this] {
            // The flag is cleared as it is read, so a second call doesn't stop music that was
            // begun by something else.
            if (std::exchange(battle.onBattleMusic, false))
                the<Mixer>().stopMusic();
        },
        false);
    clearScreen();
    // Comes after the other two steps: releaseFighters walks the fighter lists and clearScreen
    // empties holders inside battleMc, and both are gone after this.
    forgetBattle();

    if (battle.isNetwork()) {
        const unsigned now = Battle::getTimeStamp();
        battle.finish_battle_time = int(now);
        // Subtracting as unsigned keeps the length right for stamps too large for an int, which
        // are stored as negative numbers: 3000000060 less 3000000000 is still 60.
        battle.whole_battle_time = int(now - unsigned(battle.start_battle_time));
    }
    Party& party = the<Party>();
    if (party.isNewChar && party.isNewCharByCreate) {
        // Cleared before the first battle's character creation starts, so that a later
        // battleFinish takes the other branch.
        party.isNewChar = false;
        the<FirstBattle>().createCharacter();
    } else {
        the<Achievement>().flushBattleStat();
    }
}

void TearDown::deleteBattleLikeFinish()
{
    // The clip outlives this battle, so the fighters' parts must be taken out of it by name.
    // battleMc has to be set here, as it is used without a test.
    for (const char* name :
         {"atbBar", "playerMc_1", "playerPetMc", "partyMc_1", "partyPetMc1", "partyMc_2", "partyPetMc2", "enemyMc_1",
          "enemyPetMc_1", "enemyMc_2", "enemyPetMc_2", "enemyMc_3", "enemyPetMc_3"})
        battle.battleMc->clip.find(name).removeFromParent();
    releaseFighters();
    clearScreen();
    battle.pvpSyncLogSaved = battle.pvpLogTimeSaved = false;
    PvpState& pvp = the<PvpState>();
    if (pvp.PvpPlayerPost == "quick" || pvp.PvpPlayerPost == "tournament")
        pvp.PvpPlayerPlace = pvp.PvpPlayerPost;
}

void TearDown::callMcToReload()
{
    battle.battleMc->cancelRematchCountdown();
    battle.battleMc->clip.gotoAndStop("init");
}

// ---- Its steps

void TearDown::releaseFighters() const
{
    // Applied to the player, both sides and the pets alike; the cast gives null for whatever isn't
    // a pet, and only pets have their cooldowns reset.
    const auto release = [](const FighterPtr& fighter) {
        fighter->resetBattleData();
        fighter->removeParent();
        fighter->setCharMc({});
        if (const auto pet = std::dynamic_pointer_cast<Pet>(fighter))
            pet->resetSkillCooldown();
    };
    battle.guarded("battleFinish :: Step 1 :: ", [this] {
        if (battle.battleMc)
            battle.battleMc->clip.gotoAndStop(Timeline::IDLE);
    });
    battle.guarded("battleFinish :: Step 2 :: ", [&] {
        if (const auto self = player())
            release(self);
    });
    battle.guarded("battleFinish :: Step 3 :: ", [&] {
        for (const auto* side : {&battle.enemyArr, &battle.partyArr, &battle.petArr})
            std::ranges::for_each(*side, release);
    });
}

void TearDown::clearScreen() const
{
    battle.guarded("battleFinish :: Step 5 :: ", [this] { the<MapMenu>().mapMenu()->hideChatInput(); });
    battle.guarded("battleFinish :: Step 4.2 :: ", [this] {
        for (const char* holder : {"displayHolder", "specialHolder"})
            if (battle.battleMc)
                battle.battleMc->clip.find(holder).removeChildren();
    });
    // These are shared pointers, and would otherwise keep released fighters alive and leave a mark
    // or an aim from the old battle.
    battle.attacker = battle.defender = battle.selectedTarget = battle.defaultTarget = nullptr;
    battle.consumablesUsed = battle.battleResult = 0;
    battle.repGain = 0;
    battle.bossId = "";
    battle.use_seal_enemy = battle.seal_enemy = battle.spy_enemy = false;
    battle.isPartyControllable = false;
    the<GameTables>().battleRuleArr = Value::list();
    the<BattleFlags>().actionChecker = true;
}

// Called by battleFinish alone. A rematch therefore keeps its fighter lists, the count of
// rematches and the round counter.
void TearDown::forgetBattle() const
{
    battle.battleMc = nullptr;
    battle.enemyArr.clear();
    battle.partyArr.clear();
    battle.petArr.clear();
    battle.rematchTimes = battle.battleRoundCounter = battle.battleDamageLog = 0;
    battle.specialHpData = Value::record();
    BattleFlags& flags = the<BattleFlags>();
    flags.battleId = "";
    flags.battleModeSpecial = false;
    if (flags.senjutsuFeature) {
        flags.senninModeBtn.hide();
        flags.senninModeBtn.setPointerEnabled(false);
    }
}

} // namespace legacy
