// `Clan`: the client of the clan web service. Its refusals carry `errorMessage`, `statusCode` or both.
#pragma once

#include "net/GroupService.h"

class ClanService final : public GroupService {
public:
    // How the live battle went.
    struct Tally {
        int playerTurnsLeft;
        double totalDamage;
    };

    ClanService() : GroupService("/clan") {}

    void getClanData(Done done) { post("/player/clan", done); } // `statusCode` 404 without a clan
    void createClan(const QString& name, Done done) { post("/create", field("name", name), done); }
    void renameClan(const QString& name, Done done) { post("/rename", field("name", name), done); }
    void upgradeBuilding(Step building, Done done) { post("/upgrade-building/" + step(building), done); }
    void updateAnnouncement(const QString& text, Done done)
    {
        post("/announcement/save", field("announcement", text), done);
    }

    void getClansForRequest(Done done) { post("/request/available", done); }
    void searchClansForRequest(Step query, Done done) { post("/request/available/" + step(query), done); }
    void sendRequestToClan(Step clanId, Done done) { post("/player/request/" + step(clanId), done); }
    void quitFromClan(Done done) { post("/player/quit", done); }

    void getMembersInfo(Done done) { post("/player/clan-members", done); }
    void inviteCharacter(Step charId, Done done) { post("/invite-character/" + step(charId), done); }
    void kickMember(Step charId, Done done) { post("/member/" + step(charId) + "/kick", done); }
    void promoteElder(Step charId, Done done) { post("/member/" + step(charId) + "/promote-elder", done); }
    void swapMaster(Done done) { post("/swap-master", done); }
    void increaseMaxMembers(Done done) { post("/member/increase-max-members", done); }

    void getClansForBattle(Done done) { post("/battle/opponents", done); }
    void searchClansForBattle(Step query, Done done) { post("/battle/opponents/" + step(query), done); }
    void getDefenders(Done done) { post("/battle/defenders", done); }
    void quickAttack(Step clanId, const QString& code, Done done)
    {
        post("/battle/quick/" + step(clanId), field("code", code), done);
    }
    void startManualAttack(Step clanId, const Value& recruitIds, Done done);
    // `result` lists the battle's report, the attacked clan's id, the battle code and the battle's integrity value.
    void finishManualAttack(const Value& result, std::optional<Tally> tally, Done done);
};

inline ClanService Clan;
