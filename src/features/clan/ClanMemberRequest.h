#pragma once

#include "app/figures/OutfitManager.h"
#include "features/clan/ClanScreen.h"
#include "features/groups/PickList.h"

// The master's and the elder's in-tray: who has asked to join, and the box in which somebody is invited by id.
class ClanMemberRequest : public ClanScreen {
public:
    explicit ClanMemberRequest(Main& main);

private:
    void getMembersTable();
    void onAcceptReq();
    void onRejectReq();
    void onRejectAllReq();
    bool hasSelection();
    void decide(const QString& question, bool accepts, const Request& request);
    void onDecided(bool accepts);

    void onInviteMember();
    void searchCharacter();
    void showCard(const QString& id, const Value& reply);
    void sendInviteRequest();

    const Clip addMemberMC = clip["addMemberMC"], characterInfo = addMemberMC["characterInfo"];
    PickList members;
    QString char_id; // of the last search that found somebody
    std::optional<OutfitManager> outfit;
};
