// The hall's page of members.
#include "features/crew/hall/CrewHall.h"

void CrewHall::wireMembers()
{
    onClick(memberList["btn_kick"], &CrewHall::askAboutMember, QString("Please select a member to kick"),
            QString("Are you sure that you want to kick this member from your crew?"), &CrewHall::onRemoveMember);
    onClick(memberList["btn_promote"], &CrewHall::askAboutMember, QString("Please select a member to promote"),
            QString("Are you sure that you want to promote this member as Crew Master?"), &CrewHall::onPromoteMember);
    onClick(memberList["btn_promoteElder"], &CrewHall::askAboutMember,
            QString("Please select a member to promote to elder"),
            QString("Are you sure that you want to promote this member as Crew Elder?"), &CrewHall::onPromoteElder);
}

void CrewHall::initMember()
{
    memberList["btn_kick"].setVisible(crew::isMasterOrElder());
    memberList["btn_promote"].setVisible(crew::isMaster());
    memberList["btn_promoteElder"].setVisible(crew::isMaster());
    ask(Crew.getMembersInfo(), &CrewHall::initMemberData).refusedAs("Error: ");
}

void CrewHall::initMemberData(const Value& reply)
{
    memberList["txt_total"].setText(crew::outOf(reply["members"].size(), CrewState.crew_data["max_members"]));
    crewMembers.show(reply["members"], crewMembers.page());
}

void CrewHall::renderCrewMember(const PagedList::Row& row)
{
    row.slot["role"].gotoAndStop(row.entry["role"].toInt());
}

void CrewHall::askAboutMember(const QString& lacking, const QString& question, void (CrewHall::*deed)(const Value&))
{
    const Value id = crewMembers.picked()["char_id"];
    id.isNone() ? main.getNotice(lacking) : confirm(question, deed, id);
}

void CrewHall::onRemoveMember(const Value& id)
{
    change(Crew.kickMember(id), [this] {
        main.showMessage("Member has been kicked");
        crewMembers.goTo(1);
        refreshData();
    }).orLookAgain();
}

void CrewHall::onPromoteMember(const Value& id)
{
    change(Crew.changeCrewMaster(id), [this] {
        main.getNotice("Member has been promoted to Crew Master");
        closeWithVillage();
    }).orLookAgain();
}

void CrewHall::onPromoteElder(const Value& id)
{
    change(Crew.promoteElder(id), [this, id, name = crewMembers.picked()["name"]] {
        CrewState.crew_data.set("elder_id", id).set("elder_name", name);
        main.getNotice("Member has been promoted to Crew Elder");
        closePanel();
    }).orLookAgain();
}
