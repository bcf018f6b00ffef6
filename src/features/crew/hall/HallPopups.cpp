#include "features/crew/hall/HallPopups.h"

#include "Storage/Util.h"
#include "features/crew/hall/CrewHall.h"

namespace {

constexpr int RENAME_PRICE_TOKEN = 3000;
constexpr int MAX_TOTAL_MEMBERS = 40, placesAStep = 10, tokensAPlace = 10;

QString wordForLeaving()
{
    return crew::isMaster() ? "DISBAND" : "QUIT";
}

} // namespace

CrewManagement::CrewManagement(Main& main, CrewHall& hall) : GroupScreen(main, "CrewManagement"), hall(hall)
{
    onClick(clip["btn_close"], &CrewManagement::destroy);
    onClick(clip["btn_rename"], [this] { renameMC.show(); });
    onClick(clip["btn_increase"], &CrewManagement::openIncreaseMember);
    clip["btn_rename"].setVisible(crew::isMaster());
    reloadWith([this] { increaseMC.isVisible() ? openIncreaseMember() : finish(); });

    for (const Clip& panel : {renameMC, increaseMC}) {
        panel.hide();
        onClick(panel["btn_close"], [this, panel] {
            panel.hide();
            renameMC["txt_name"].setText("");
        });
    }
    renameMC["txt_warning"].setText("Attention:\n- Rename Crew Cost " + QString::number(RENAME_PRICE_TOKEN) +
                                    " Tokens\n- Rename Crew Will Cost Crew Tokens\n- 30 Days Cooldown After Rename\n"
                                    "- Crew Rename is Closed 7 Days Before Final Day");
    onClick(renameMC["btn_confirm"], &CrewManagement::crewRenameConfirmation);
    onClick(increaseMC["btn_buy"], &CrewManagement::onIncreaseMember);
    onClick(increaseMC["btn_getMore"], [&main] { main.loadPanel("Panels.Recharge"); });
}

void CrewManagement::crewRenameConfirmation()
{
    const QString name = renameMC["txt_name"].text();
    confirm("Are you sure that you want to rename your crew to " + name + "?", &CrewManagement::onCrewRename, name);
}

void CrewManagement::onCrewRename(const QString& name)
{
    change(Crew.renameCrew(name), [this] {
        main.showMessage("Crew Name Successfully Renamed!");
        finish();
    }).orNotice("Failed to rename crew. Please try again later");
}

// On fresh records: the other leader may have made room.
void CrewManagement::openIncreaseMember()
{
    ask(Crew.getCrewData(), crew::keepRecords, &CrewManagement::showIncrease).afterFailure([this] {
        increaseMC.hide();
    });
}

void CrewManagement::showIncrease()
{
    hall.initProfile();
    const int cap = CrewState.crew_data["max_members"].toInt();
    const int raised = cap + std::clamp(MAX_TOTAL_MEMBERS - cap, 0, placesAStep);
    increaseMC["txt_cap"].setText(cap);
    increaseMC["txt_new_cap"].setText(raised);
    increaseMC["txt_price"].setText(raised * tokensAPlace);
    increaseMC["txt_balance"].setText(CrewState.crew_data["tokens"].toString());
    increaseMC.show();
}

void CrewManagement::onIncreaseMember()
{
    const auto onRaised = [this](const Value& reply) {
        CrewState.crew_data.set("max_members", reply["max_members"]);
        main.giveMessage("You've successfully upgraded max member to " + reply["max_members"].toString());
        finish();
    };
    change(Crew.increaseMaxMembers(), onRaised).orLookAgain();
}

void CrewManagement::finish()
{
    destroy();
    hall.refreshData();
}

CrewQuit::CrewQuit(Main& main, CrewHall& hall) : GroupScreen(main, "CrewQuit"), hall(hall)
{
    onClick(clip["btn_close"], &CrewQuit::destroy);
    onClick(clip["btn_confirm"], &CrewQuit::secondQuitConfirm);
    clip.hide();
    // Whoever has no crew any more has left it.
    reloadWith(
        [this] { getCrew().afterFailure(&CrewQuit::destroy).ifRefused([this] { this->hall.closeWithVillage(); }); });
    getCrew().orClose();
}

// On fresh records: whether the player leads it decides between leaving the crew and ending it.
Screen::PendingCall CrewQuit::getCrew()
{
    return ask(Crew.getCrewData(), crew::keepRecords, &CrewQuit::show);
}

void CrewQuit::show()
{
    clip.show();
    clip["txt_title"].setText("Type " + wordForLeaving() + " to Confirm");
}

void CrewQuit::secondQuitConfirm()
{
    if (clip["txt_word"].text() != wordForLeaving())
        return main.showMessage("Wrong confirmation text");
    confirm(crew::isMaster() ? "Are you sure that you want to disband this crew?"
                             : "Are you sure that you want to quit from your crew?",
            &CrewQuit::quitAMF);
}

void CrewQuit::quitAMF()
{
    change(Crew.quitFromCrew(), [this] { hall.closeWithVillage(); }).refusedAs("Error: ").orLookAgain();
}

DamageBonusTable::DamageBonusTable(Main& main) : Screen(main, "CrewDamageBonus")
{
    onClick(clip["btn_close"], &DamageBonusTable::destroy);
    for (int index = 0; const Clip row = clip.find("row_" + QString::number(index + 1)); ++index) {
        const Value step = crew::gameData()["damage_bonus"][index];
        row.setVisible(step.isRecord());
        row["txt_damage"].setText(Util::formatNumberWithDot(step["damage"]));
        row["txt_description"].setText(step["description"].toString());
    }
}
