#pragma once

#include "features/groups/GroupScreen.h"
#include "features/groups/PickList.h"

class CrewHall;

// Taking people on: an invitation by character id, and the list of those who have asked.
class CrewInvitation : public GroupScreen {
public:
    CrewInvitation(Main& main, CrewHall& hall);

private:
    void sendInviteRequest();
    void initRequestMember(int page = 1);
    void decide(bool accepts);
    void send(const Request& decision, const QString& done, const QString& failed);

    CrewHall& hall;
    const Clip inviteMC = clip["inviteMC"], requestsMC = clip["requestsMC"];
    PickList memberRequest;
};
