/*
 * Plays a mission's script: for a game event it fetches the current step's list of entries and
 * works through them in order. setEventData starts a list, playEvent acts on one entry, and
 * nextStep moves on when a dialogue or cinematic has ended; past the last entry the map is shown.
 * curMissionStep is the place in the mission, curEventStep the place in the current list. A battle
 * against a copy of the player needs a profile from the server first, so it starts in the reply.
 */
#include "legacy/client/battle/CommandBar.h"
#include "legacy/client/data/BattleData.h"
#include "legacy/client/data/DataParser.h"
#include "legacy/client/link/AMFConnector.h"
#include "legacy/client/link/Account.h"
#include "legacy/client/missions/Mission.h"
#include "legacy/client/objects/Character.h"
#include "legacy/client/shell/BattleLaunch.h"
#include "legacy/client/shell/MapMenu.h"
#include "legacy/client/shell/Party.h"
#include "legacy/client/shell/Reports.h"
#include "legacy/client/shell/Requests.h"
#include "legacy/client/shell/Screens.h"
#include "legacy/utils/Out.h"

namespace legacy {

bool Mission::dispatchGameEvent(const QString& event)
{
    if (!curMission)
        return false;
    const Value events = curMission->getData(curMissionStep, event);
    // Stored even if there is nothing for this event, so the entries of the previous event are
    // gone afterwards.
    setEventData(events);
    return !events.isNone();
}

void Mission::setEventData(const Value& events, unsigned increment)
{
    curEventData = events;
    if (events.isNone())
        return;
    // Has to be tested before the increment, since curMissionStep may no longer be 0 after it.
    if (curMissionStep == 0 && state == 1)
        addState(stateWords.data);
    // Both counters are settled before playEvent, which reads curEventStep to recognise a first
    // entry and may take one off curMissionStep again.
    curMissionStep += increment;
    curEventStep = 0;
    playEvent(events[0]);
}

void Mission::dialogueFinish(unsigned index)
{
    // The list goes on after the given entry: with an index of 2, nextStep plays entry 3.
    curEventStep = index;
    nextStep();
}

void Mission::finishCinematics()
{
    // The old clip goes first, because nextStep may put up another cinematic at once.
    the<Screens>().removeMC();
    nextStep();
}

void Mission::nextStep()
{
    if (!curMission)
        return;
    ++curEventStep;
    if (int(curEventStep) < curEventData.size())
        playEvent(curEventData[int(curEventStep)]);
    else
        the<MapMenu>().gotoMap(); // where the next game event asks for the next step
}

// Whatever isn't played here waits for the next call.
void Mission::playEvent(const Value& event)
{
    const QString type = event["type"].toString();
    // Some types depend on the place in the list: battle buttons count only as the first entry, an
    // end with a function only as a later one.
    const bool isFirst = curEventStep == 0;
    if (type == EVT_TEXT) {
        the<Party>().showDialogue(curEventData, curEventStep);
    } else if (type == EVT_MC) {
        playCinematics();
    } else if (type == EVT_BATTLE) {
        startBattle(event);
    } else if (type == EVT_BATTLE_BUTTON && isFirst) {
        the<CommandBar>().enableButtons(event["buttonArr"]);
        --curMissionStep; // it is no step of its own
    } else if (type == EVT_MAP_MISSION) {
        enterMap(event);
    } else if (type == EVT_ENGAGE) {
        the<BattleLaunch>().initEngage();
    } else if (type == EVT_END && !isFirst && !event["fn"].isNone()) {
        callScript(event["fn"].toString());
    } else if (type == EVT_FINISH) {
        completeMission();
    } else if (type == EVT_FAIL) {
        failMission();
    }
}

// It may end the mission.
void Mission::callScript(const QString& function)
{
    // The local pointer holds on to the mission while its own function runs, even if that function
    // resets curMission.
    const MissionClipPtr mission = curMission;
    try {
        mission->call(function);
    } catch (const std::exception& error) {
        Out::error("Mission", function + " :: " + error.what());
    }
}

void Mission::playCinematics()
{
    const MissionClipPtr mission = curMission;
    if (!mission)
        return;
    const Value event = curEventData[int(curEventStep)];
    const Clip cinematic = getMovieClip(event["name"].toString());
    // The entry's own function gets the clip before initCinematics does. If either throws, the
    // rest of the block is skipped and the log is sent, but the clip is still played.
    try {
        if (!event["fn"].isNone())
            mission->call(event["fn"].toString(), cinematic);
        mission->initCinematics(cinematic);
    } catch (const std::exception& error) {
        Out::error("Mission", QString("playCinematics :: Step 1 :: ") + error.what());
        the<Reports>().submitLogDump();
    }
    the<Screens>().playCinematics(cinematic);
}

void Mission::startBattle(const Value& event)
{
    if (event["enemySelf"].isNone())
        the<BattleLaunch>().setEnemy(event["enemies"]);
    else
        fightSelf(event["enemySelf"][0]);
}

// ---- A battle against a copy of the player, as the server knows them

void Mission::fightSelf(const Value& strength)
{
    // Kept in members because they are needed when the reply comes, after this call has returned.
    SelfEnemyHPMod = unsigned(strength["hpmod"].toInt());
    SelfEnemyCPMod = unsigned(strength["cpmod"].toInt());
    SelfEnemyispet = unsigned(strength["ispet"].toInt());

    const auto character = the<Party>().getMainChar();
    if (!character)
        return;
    Value arguments{the<Account>().getAccountSessionKey(), QString::number(character->getCharacterId())};
    if (curEventStep == 0)
        arguments.push(true);
    the<Requests>().showAmfLoading();
    the<AMFConnector>().service("CharacterDAO.getCharacterProfileById", arguments,
                                [this](const Value& reply) { gotCharacterProfile(reply); });
}

void Mission::gotCharacterProfile(const Value& reply)
{
    if (reply["status"].toString() == AMFData::STATUS_ERROR)
        return the<Requests>().onError(reply["error"].toString());
    the<Requests>().hideAmfLoading();

    Challenged copy{.dbChar = the<DataParser>().parseRawCharacter(reply["result"], true)};
    // Current and maximum values get the same factor, so their proportion stays: 300 of 500 HP
    // with a factor of 2 becomes 600 of 1000.
    const auto multiply = [&](const char* pool, unsigned factor) {
        copy.dbChar.set(pool, copy.dbChar[pool].toNumber() * factor);
    };
    copy.dbChar.set(DBCharacterData::ID, 1);
    multiply(DBCharacterData::HP, SelfEnemyHPMod);
    multiply(DBCharacterData::MAX_HP, SelfEnemyHPMod);
    multiply(DBCharacterData::CP, SelfEnemyCPMod);
    multiply(DBCharacterData::MAX_CP, SelfEnemyCPMod);
    if (SelfEnemyispet == 1 && reply["pet_data"].isRecord()) {
        copy.petData = reply["pet_data"];
        copy.petData.set("id", 1);
    }
    the<Battle>().subType = BattleData::SUBTYPE_NORMAL;
    the<BattleLaunch>().initChallenge({copy});
}

} // namespace legacy
