// `Clan`: the clan web service.
#pragma once

#include "net/GroupService.h"

// Names each action of the clan service as a method that only builds a `Request`; nothing goes out
// until that is handed to `send`. The base class puts "/clan" before each path, and `step` encodes
// ids and typed texts so that each stays one step of it. The last argument lists the fields by
// which a success is known. A manual battle takes two requests, `startManualAttack` and then
// `finishManualAttack`, whose `result` carries the battle code.
class ClanService final : public GroupService {
public:
    // How the live battle went.
    struct Tally {
        // Counts down from the 7 turns of a battle; the finish sends the turns used, not this
        // number.
        int playerTurnsLeft;
        // May have a fraction, which the finish drops.
        double totalDamage;
    };

    ClanService() : GroupService("/clan") {}

    // Asking for "clan.id" is also what lets the base class read a null `clan` as a 404 refusal.
    Request getClanData() const { return post("/player/clan", {"clan.id"}); } // without a clan, refused with 404
    Request createClan(const QString& name) const { return post("/create", field("name", name), {"ok"}); }
    Request renameClan(const QString& name) const { return post("/rename", field("name", name), {"ok"}); }
    Request upgradeBuilding(Step building) const { return post("/upgrade-building/" + step(building)); }
    Request updateAnnouncement(const QString& text) const
    {
        return post("/announcement/save", field("announcement", text), {});
    }
    Request restoreStamina() const { return post("/player/stamina/refill", {"ok"}); }

    Request getClansForRequest() const { return post("/request/available", {"clans"}); }
    Request searchClansForRequest(Step query) const { return post("/request/available/" + step(query), {"clans"}); }
    Request sendRequestToClan(Step clanId) const { return post("/player/request/" + step(clanId), {"result"}); }
    Request quitFromClan() const { return post("/player/quit"); }

    Request getMembersInfo() const { return post("/player/clan-members", {"members"}); }
    Request inviteCharacter(Step charId) const { return post("/invite-character/" + step(charId), {"ok"}); }
    Request kickMember(Step charId) const { return post("/member/" + step(charId) + "/kick"); }
    Request promoteElder(Step charId) const { return post("/member/" + step(charId) + "/promote-elder"); }
    Request swapMaster() const { return post("/swap-master"); }
    Request increaseMaxMembers() const { return post("/member/increase-max-members", {"max_members"}); }

    Request getClansForBattle() const { return post("/battle/opponents", {"clans"}); }
    Request searchClansForBattle(Step query) const { return post("/battle/opponents/" + step(query), {"clans"}); }
    Request getDefenders() const { return post("/battle/defenders", {"members"}); }
    Request quickAttack(Step clanId, const QString& code) const
    {
        return post("/battle/quick/" + step(clanId), field("code", code), {"reputation"});
    }
    // Each recruit's id is sent as an integer, whatever kind of value the list holds.
    Request startManualAttack(Step clanId, const Value& recruitIds) const;
    // `result` lists the battle's report, the attacked clan's id, the battle code and the battle's integrity value.
    Request finishManualAttack(const Value& result, std::optional<Tally> tally) const;
};

inline ClanService Clan;
