// `Crew`: the crew web service, and what the screens and battles of the crew war share while it is logged in.
#pragma once

#include "net/GroupService.h"

#include <map>

// Builds the requests of the crew service and keeps the state that the screens and battles of the
// crew war pass to each other. The methods that return a `Request` send nothing; the base class
// puts "/crew" before their paths and sends them later. The phase has to be set before a battle
// request is built, as it becomes part of the path. Screens enter themselves with `addUI`, and the
// end of the log-in closes them and puts the war's state back to its defaults.
class CrewService final : public GroupService {
public:
    CrewService() : GroupService("/crew") {}

    int getPhase() const { return war.phase; } // 1 or 2; 0 until the server has said
    void setPhase(int phase) { war.phase = phase; }
    Value getRewardData() const { return war.rewardData; } // phase_1, phase_2
    void setRewardData(const Value& rewards) { war.rewardData = rewards; }
    Value getBattleData() const { return war.battleData; } // the start's answer, kept for the finish
    // Must be set anew for each battle, as nothing but the next call or the end of the log-in
    // replaces it.
    void setBattleData(const Value& battle) { war.battleData = battle; }
    bool getSkipAnimation() const { return war.isSkipAnimation; }
    void setSkipAnimation(bool skip) { war.isSkipAnimation = skip; }

    // The screens that `destroy` closes, each by its clip; it may be entered from its constructor on.
    void addUI(const QString& key, const Clip& screen) { ui[key] = screen; }
    // Does nothing for a key that isn't entered. The entry is taken out before the screen is
    // destroyed, so a screen that calls this again while closing finds its key gone.
    void removeUI(const QString& key); // closes it

    Request getTokenPool() const { return post("/season/pool", {"t"}); }
    Request getLastSeasonRewards() const { return post("/season/previous", {"c"}); }

    // Asking for "crew.id" is also what lets the base class read a null `crew` as a 404 refusal.
    Request getCrewData() const { return post("/player/crew", {"crew.id"}); } // without a crew, refused with 404
    Request createCrew(const QString& name) const { return post("/create", field("name", name), {"ok"}); }
    Request renameCrew(const QString& name) const { return post("/rename", field("name", name), {"nothing"}); }
    Request upgradeBuilding(Step building) const { return post("/upgrade/building/" + step(building)); }
    Request updateAnnouncement(const QString& text) const
    {
        return post("/announcements", field("announcement", text), {});
    }
    Request restoreStamina() const { return post("/player/stamina/refill", {"data"}); }

    Request getCrewsForRequest() const { return post("/request/available", {"crews"}); }
    Request searchCrewsForRequest(Step query) const { return post("/request/available/" + step(query)); }
    Request sendRequestToCrew(Step crewId) const { return post("/player/request/" + step(crewId), {"data"}); }
    Request quitFromCrew() const { return post("/player/quit"); }

    Request getMembersInfo() const { return post("/player/crew/members", {"members"}); }
    Request inviteCharacter(Step charId) const { return post("/request/" + step(charId) + "/invite", {"ok"}); }
    Request kickMember(Step charId) const { return post("/player/kick/" + step(charId)); }
    Request promoteElder(Step charId) const { return post("/player/promote-elder/" + step(charId)); }
    Request changeCrewMaster(Step charId) const { return post("/player/switch-master/" + step(charId)); }
    Request increaseMaxMembers() const { return post("/upgrade/max-members", {"max_members"}); }

    // Castle 0 stands for no particular one: the path then ends in "/battle/castles/", while
    // castle 3 gives "/battle/castles/3".
    Request getCastles(int castle = 0) const { return post("/battle/castles/" + (castle ? step(castle) : "")); }
    Request getCrewRanks(Step castle) const { return atCastle(castle, "/ranks", {"crews"}); }
    Request getDefenders(Step castle) const { return atCastle(castle, "/defenders", {"defenders"}); }
    Request getRecoverLifeBar(Step castle, const Value& body) const
    {
        return atCastle(castle, "/recovery", {"n"}, body);
    }
    Request recoverCastle(Step castle, const Value& body) const { return atCastle(castle, "/recover", {"a"}, body); }
    // The body is an empty text here, where the shorter `post` would send an empty record.
    Request switchRole(Step castle) const { return post("/battle/role/switch/" + step(castle), "", {"ok"}); }

    // Today's war is for castles, so no screen looks for another crew to fight.
    Request getCrewsForBattle() const { return post("/battle/opponents"); }
    Request searchCrewsForBattle(Step query) const { return post("/battle/opponents/" + step(query)); }
    Request getAttackers() const { return post("/battle/attackers", {"members"}); }
    // With a boss in phase 1 (`c`), for a castle in phase 2 (`b`).
    Request startBattle(const Value& body) const { return inThisPhase("/start", body, {war.phase == 1 ? "c" : "b"}); }
    // Goes to the path of the phase that is set when this is called, so the phase must not change
    // between start and finish.
    Request finishBattle(const Value& body) const { return inThisPhase("/finish", body, {}); }

    Request getMiniGame() const { return post("/player/minigame", {"energy"}); }
    Request startMiniGame() const { return post("/player/minigame/start", {"c"}); }
    Request finishMiniGame(const Value& body) const { return post("/player/minigame/finish", body, {}); }
    Request buyMiniGame(Step package) const { return post("/player/minigame/buy/" + step(package), {"t"}); }

private:
    // Held in one struct so that `onDestroy` can reset it by a single assignment; a field added
    // here is reset with the others.
    struct War {
        int phase = 0;
        Value rewardData = Value::record();
        Value battleData;
        bool isSkipAnimation = false;
    };

    // Runs from the base class's `destroy`, but not while that is delayed, so the screens and the
    // battle's data outlast the opening of a battle.
    void onDestroy() override;
    Request atCastle(Step castle, const char* rest, const QStringList& brings,
                     const Value& body = Value::record()) const
    {
        // Castle 3 with "/ranks" becomes "/crew/battle/castles/3/ranks".
        return post("/battle/castles/" + step(castle) + rest, body, brings);
    }
    Request inThisPhase(const char* rest, const Value& body, const QStringList& brings) const
    {
        // Phase 1 with "/start" becomes "/crew/battle/phase1/start". The phase is read now, not
        // when the request is sent.
        return post("/battle/phase" + step(war.phase) + rest, body, brings);
    }

    War war;
    // A second screen under the same key replaces the first one here without closing it.
    std::map<QString, Clip> ui;
};

inline CrewService Crew;
