// The hall's management (a new name, a new master, more places), and leaving the clan.
#include "features/clan/ClanHall.h"
#include "features/clan/ClanPopups.h"

namespace {

bool leavingDisbands()
{
    return isClanMaster() && ClanState.clan_data["elder_id"].isNone();
}

QString wordForLeaving()
{
    return leavingDisbands() ? "DISBAND" : "QUIT";
}

void forgetClan(const Value&)
{
    belongTo({});
}

} // namespace

void ClanHall::wireManagement()
{
    clanManagementMC.hide();
    onClick(generalMC["btn_manage"], &ClanHall::openManagement);
    onClick(clanManagementMC["btn_close"], &ClanHall::closeManagement);
    onClick(clanManagementMC["btn_rename"], &ClanHall::openRename);
    onClick(clanManagementMC["btn_swap"], &ClanHall::askToSwapMaster);
    onClick(clanManagementMC["btn_increaseMember"],
            [this] { refreshData([this] { showScreen<ClanIncreaseMembers>(clip, main); }, true); });
    onClick(clanRenameMC["btn_close"], &ClanHall::closeManagement);
    onClick(clanRenameMC["btn_confirm"], &ClanHall::askToRename);

    quitMC.hide();
    onClick(generalMC["btn_quit"], &ClanHall::openQuit);
    onClick(quitMC["btn_close"], [this] { quitMC.hide(); });
    onClick(quitMC["btn_confirm"], &ClanHall::askToQuit);
}

void ClanHall::openManagement()
{
    clanManagementMC.show();
    clanRenameMC.hide();
    clanManagementMC["btn_rename"].setVisible(isClanMaster());
    clanManagementMC["btn_swap"].setVisible(isClanMaster());
    clanManagementMC["rolledUpMC"].setVisible(!isClanMaster());
}

void ClanHall::closeManagement()
{
    clanRenameMC["txt_name"].setText("");
    clanManagementMC.hide();
}

void ClanHall::openRename()
{
    clanRenameMC.show();
    clanRenameMC["txt_warning"].setText("Attention:\n- Rename Clan Cost 3000 Tokens\n- Rename Clan Will Cost Clan "
                                        "Tokens\n- 30 Days Cooldown After Rename\n- Clan Rename is Closed 7 Days "
                                        "Before Final Day");
}

void ClanHall::askToRename()
{
    confirm("Are you sure that you want to change your clan name to " + clanRenameMC["txt_name"].text() + " ?",
            &ClanHall::rename);
}

void ClanHall::rename()
{
    change(Clan.renameClan(clanRenameMC["txt_name"].text()), &ClanHall::onRenamed);
}

void ClanHall::onRenamed()
{
    main.showMessage("Clan Name Successfully Renamed!");
    closeManagement();
    refreshData();
}

void ClanHall::askToSwapMaster()
{
    if (ClanState.clan_data["elder_name"].isNone())
        return main.showMessage("Your clan don't have elder");
    confirm("Are you sure that you want to swap master and elder?", &ClanHall::swapMaster);
}

void ClanHall::swapMaster()
{
    change(Clan.swapMaster(), &ClanHall::onMasterSwapped);
}

void ClanHall::onMasterSwapped()
{
    main.showMessage("Elder Successfully Promoted to Master!");
    closeManagement();
    refreshData();
}

// On fresh records: whether there is an elder decides between leaving the clan and ending it.
void ClanHall::openQuit()
{
    refreshData([this] { quitMC.show(); }, true);
}

void ClanHall::showQuit()
{
    quitMC["txt_title"].setText("Type " + wordForLeaving() + " to Confirm");
    quitMC["txt_warning"].setText("Attention:\n- Must Type in Upper Case\n- Can't Quit/Disband Clan on Final Day");
}

void ClanHall::askToQuit()
{
    if (quitMC["txt_word"].text() != wordForLeaving())
        return main.showMessage("Wrong confirmation text");
    confirm(leavingDisbands() ? "Are you sure that you want to disband this clan?"
                              : "Are you sure that you want to quit from your clan?",
            &ClanHall::quit);
}

void ClanHall::quit()
{
    const auto leave = [&game = main] { leaveClanVillage(game); };
    change(Clan.quitFromClan(), forgetClan, leave).refusedAs("Error: ").orLookAgain();
}
