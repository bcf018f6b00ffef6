/*
 * Runs the arena's main screen: construction wires the buttons, starts the season clock and asks
 * the server for the player's status. The reply is kept in the shared ArenaState, and the squad
 * card is filled from there once its movie has played to the right frame. When the clock runs out,
 * the next season is fetched; if it is active, the clock starts again and the status is asked for
 * anew. The opponents and the squad board are made with this screen and destroyed with it, while
 * the chat is made on demand.
 */
#include "features/arena/ArenaVillage.h"

#include "Storage/Character.h"
#include "features/arena/Arena.h"
#include "features/arena/ArenaBoards.h"
#include "features/arena/ArenaOpponents.h"
#include "net/GroupStates.h"

namespace {

// A frame of the card's movie. Playback starts at frame 2 and stops here, where the card's fields
// are written.
constexpr int squadCardFilledAt = 43;

// By the squad's id.
constexpr struct {
    const char* button;
    const char* header;
} squadBanners[]{{"btn_AssaultSquad", "Assault Squad"},
                 {"btn_AmbushSquad", "Ambush Squad"},
                 {"btn_MedicGuardSquad", "Medic Guard"},
                 {"btn_KageGuardSquad", "Kage Guard Squad"},
                 {"btn_HqGuardSquad", "HQ Guard"}};

constexpr struct {
    const char* button;
    const char* panel;
} arenaSideScreens[]{{"btn_league", "ArenaLeague"},
                     {"btn_rewards", "ArenaRewards"},
                     {"btn_leaderboard", "ArenaLeaderboard"},
                     {"btn_hint", "ArenaPreset"},
                     {"btn_card", "ArenaStatistic"}};

} // namespace

ArenaVillage::ArenaVillage(Main& main, Clip content)
    : Screen(main, std::move(content)), panelMC(clip["panelMC"]), cardMC(panelMC["cardMC"]),
      opponents(makeScreen<ArenaOpponents>(main, panelMC["battleMC"], [this] { destroy(); })),
      board(makeScreen<SquadBoard>(main, panelMC["leaderboardMC"], [this] { destroy(); }))
{
    failures.refusal = FailureStyle::Notice;
    onClick(panelMC["btn_close"], &ArenaVillage::destroy);
    onClick(panelMC["btn_battle"], [this] { opponents->getBattleData(); });
    // The counter runs along with the rows, so each handler keeps its own id: 0 for the Assault
    // Squad, 4 for HQ Guard. Reordering the table would open the wrong squad.
    for (int squad = 0; const auto& [button, header] : squadBanners)
        onClick(panelMC[button], [this, id = squad++, name = header] { board->openSquadInfo(id, name); });

    const Clip menu = panelMC["dropdownMc"];
    onClick(panelMC["dropdownBtn"], &ArenaVillage::handleDropdown);
    onClick(menu["close_btn"], &ArenaVillage::handleDropdown);
    for (const auto& [button, panel] : arenaSideScreens)
        onClick(menu[button], [&main, name = panel] { main.loadExternalSwfPanel(name); });
    onClick(menu["btn_leaderboardRealtime"], [&main] { main.openWebPage("leaderboard"); });
    onClick(menu["btn_WorldChat"], &ArenaVillage::openWorldChat);
    menu.hide();

    // The hook is set before the status is asked for, so it is in place when the reply sets the
    // card playing.
    atFrame(cardMC, squadCardFilledAt, &ArenaVillage::initCardSquad);
    closeCard();
    showSeason();
    if (ArenaState.season_end && ArenaState.season_end->secondsLeft() == 0) // during a battle
        getNextSeason();
    getShadowWarData();
}

void ArenaVillage::onDestroy()
{
    opponents->destroy();
    board->destroy();
    if (chat)
        chat->destroy();
}

void ArenaVillage::getShadowWarData()
{
    ask(arenaService, arenaAction("getStatus"), &ArenaVillage::onDataResponse).orClose();
}

void ArenaVillage::onDataResponse(const Value& status)
{
    // Stored before the card plays, because initCardSquad gets no argument and reads the status
    // from here.
    ArenaState.squad_data = status;
    coverHub();
    if (!status["show_profile"].toBool())
        return;
    cardMC.show();
    cardMC.gotoAndPlay(2);
}

// Called when the movie reaches its frame, not when the reply comes. The confirm button therefore
// has no handler until then.
void ArenaVillage::initCardSquad()
{
    const Value status = ArenaState.squad_data;
    cardMC.stop();
    cardMC["seasonTxt"].setText("Shadow War Season " + arenaSeasonNumber());
    cardMC["seasonDateTxt"].setText(ArenaState.shadow_war_season["season"]["date"].toString());
    showSquad(cardMC["squadIcon"], status["squad"]);
    showLeague(cardMC["leagueIcon"], status["rank"]);
    cardMC["trophyTxt"].setText(status["trophy"].toInt());
    cardMC["nicknameTxt"].setText("[" + Value(Character.char_id).toString() + "] " + Character.character_name);
    cardMC["squadTxt"].setHtml("You are assigned to <font color=\"#ffff00\">" +
                               Character.getSquadFullName(status["squad"].toInt()) + "</font>");
    onClick(cardMC["confirmBtn"], &ArenaVillage::closeCard);
}

// Also gives the card its first state. It is parked on frame 1 so that a later status can play it
// from frame 2 again.
void ArenaVillage::closeCard()
{
    cardMC.hide();
    cardMC.gotoAndStop(1);
}

void ArenaVillage::showSeason()
{
    // The number is written even where no end is known; in that case the clock isn't started.
    panelMC["arenaSeasonEnd.seasonTxt"].setText(arenaSeasonNumber());
    if (!ArenaState.season_end)
        return;
    const auto showTime = [this](const Countdown::TimeLeft& left) {
        panelMC["arenaSeasonEnd.daysTxt"].setText(left.days);
        panelMC["arenaSeasonEnd.hoursTxt"].setText(left.hours);
        panelMC["arenaSeasonEnd.minutesTxt"].setText(left.minutes);
    };
    seasonClock.start(*ArenaState.season_end, showTime, [this] { getNextSeason(); });
}

// Where the next one is yet to come, the clock stands still.
void ArenaVillage::getNextSeason()
{
    const auto enter = [this](const Value& season) {
        if (!season["active"].toBool())
            return;
        // ArenaState has to take the season first, since showSeason reads the number and the end
        // from it. A reply without a number leaves the character's old one in place.
        ArenaState.takeSeason(season);
        Character.sw_season_number = season["season"]["num"].orElse(Character.sw_season_number);
        main.refreshHud();
        showSeason();
        // The status goes through the same handler as at opening, so the squad card comes up again
        // if the reply asks for it.
        ask(arenaService, arenaAction("getStatus"), &ArenaVillage::onDataResponse).unseen();
    };
    ask(arenaService, arenaAction("getSeason"), enter).unseen();
}

void ArenaVillage::handleDropdown()
{
    panelMC["dropdownMc"].setVisible(!panelMC["dropdownMc"].isVisible());
}

void ArenaVillage::openWorldChat()
{
    // A second opening replaces the first chat. The pointer is kept so that onDestroy can take the
    // chat down too.
    if (chat)
        chat->destroy();
    chat = main.openPopup("Panels.WorldChat");
}
