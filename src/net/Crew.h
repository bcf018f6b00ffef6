// `Crew`: the client of the crew web service, and what the screens and battles of the crew war share while it is
// logged in. Its refusals carry `errorMessage` and mostly `code`.
#pragma once

#include "net/GroupService.h"

#include <map>

class CrewService final : public GroupService {
public:
    CrewService() : GroupService("/crew") {}

    int getPhase() const { return war.phase; } // 1 or 2; 0 until the server has said
    void setPhase(int phase) { war.phase = phase; }
    Value getRewardData() const { return war.rewardData; } // phase_1, phase_2
    void setRewardData(const Value& rewards) { war.rewardData = rewards; }
    Value getBattleData() const { return war.battleData; } // the start's answer, kept for the finish
    void setBattleData(const Value& battle) { war.battleData = battle; }
    bool getSkipAnimation() const { return war.isSkipAnimation; }
    void setSkipAnimation(bool skip) { war.isSkipAnimation = skip; }

    // The screens that `destroy` closes, each by its clip; it may be entered from its constructor on.
    void addUI(const QString& key, const Clip& screen) { ui[key] = screen; }
    void removeUI(const QString& key); // closes it

    void getTokenPool(Done done) { post("/season/pool", done); }
    void getLastSeasonRewards(Done done) { post("/season/previous", done); }

    void getCrewData(Done done) { post("/player/crew", done); } // `code` 404 without a crew
    void createCrew(const QString& name, Done done) { post("/create", field("name", name), done); }
    void renameCrew(const QString& name, Done done) { post("/rename", field("name", name), done); }
    void upgradeBuilding(Step building, Done done) { post("/upgrade/building/" + step(building), done); }
    void updateAnnouncement(const QString& text, Done done)
    {
        post("/announcements", field("announcement", text), done);
    }

    void getCrewsForRequest(Done done) { post("/request/available", done); }
    void searchCrewsForRequest(Step query, Done done) { post("/request/available/" + step(query), done); }
    void sendRequestToCrew(Step crewId, Done done) { post("/player/request/" + step(crewId), done); }
    void quitFromCrew(Done done) { post("/player/quit", done); }

    void getMembersInfo(Done done) { post("/player/crew/members", done); }
    void inviteCharacter(Step charId, Done done) { post("/request/" + step(charId) + "/invite", done); }
    void kickMember(Step charId, Done done) { post("/player/kick/" + step(charId), done); }
    void promoteElder(Step charId, Done done) { post("/player/promote-elder/" + step(charId), done); }
    void changeCrewMaster(Step charId, Done done) { post("/player/switch-master/" + step(charId), done); }
    void increaseMaxMembers(Done done) { post("/upgrade/max-members", done); }

    void getCastles(Done done, int castle = 0) { post("/battle/castles/" + (castle ? step(castle) : ""), done); }
    void getCrewRanks(Step castle, Done done) { post(atCastle(castle, "/ranks"), done); }
    void getDefenders(Step castle, Done done) { post(atCastle(castle, "/defenders"), done); }
    void getRecoverLifeBar(Step castle, const Value& body, Done done)
    {
        post(atCastle(castle, "/recovery"), body, done);
    }
    void recoverCastle(Step castle, const Value& body, Done done) { post(atCastle(castle, "/recover"), body, done); }
    void switchRole(Step castle, Done done) { post("/battle/role/switch/" + step(castle), "", done); }

    void getCrewsForBattle(Done done) { post("/battle/opponents", done); }
    void searchCrewsForBattle(Step query, Done done) { post("/battle/opponents/" + step(query), done); }
    void getAttackers(Done done) { post("/battle/attackers", done); }
    void startBattle(const Value& body, Done done) { post("/battle/phase" + step(war.phase) + "/start", body, done); }
    void finishBattle(const Value& body, Done done)
    {
        postUntilAnswered("/battle/phase" + step(war.phase) + "/finish", body, done);
    }

    void getMiniGame(Done done) { post("/player/minigame", done); }
    void startMiniGame(Done done) { post("/player/minigame/start", done); }
    void finishMiniGame(const Value& body, Done done) { post("/player/minigame/finish", body, done); }
    void buyMiniGame(Step package, Done done) { post("/player/minigame/buy/" + step(package), done); }

private:
    struct War {
        int phase = 0;
        Value rewardData = Value::record();
        Value battleData;
        bool isSkipAnimation = false;
    };

    void onDestroy() override;
    static QString atCastle(Step castle, const char* rest) { return "/battle/castles/" + step(castle) + rest; }

    War war;
    std::map<QString, Clip> ui;
};

inline CrewService Crew;
