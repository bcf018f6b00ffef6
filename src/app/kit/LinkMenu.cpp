/*
 * Opens what a link names, after asking the server where the link is one of four features. Clans
 * and crews share a chain of calls, openGroup, logIn and openRecords, each started by the success
 * of the one before, while a Group supplies what differs between them. Season, token and records
 * are put into shared state along the way, before the village is opened. The arena and PvP need
 * one call each, and other links go straight to main.
 */
#include "app/kit/LinkMenu.h"

#include "Storage/Character.h"
#include "app/Call.h"
#include "net/Clan.h"
#include "net/Crew.h"
#include "net/GroupStates.h"

namespace {

// Clans and crews are entered in the same three steps: the season, the log-in, the player's own group.
struct Group {
    QString name;
    GroupService& service;
    void (*keepSeason)(const Value& season);
    Request (*records)();
    void (*enter)(Main& main, const Value& records);
    void (*offerToFound)(Main& main);
};

void keep(Value& field, const Value& answered)
{
    // A value that the answer lacks leaves the field as it was, so a partial answer doesn't wipe
    // what is known.
    field = answered.orElse(field);
}

void keepClanSeason(const Value& answer)
{
    ClanState.takeSeason(answer);
    keep(Character.clan_season_number, answer["season"]);
}

void keepCrewSeason(const Value& answer)
{
    keep(CrewState.crew_timestamp, answer["timestamp"]);
    keep(CrewState.crew_season, answer["season"]);
    keep(Character.crew_season_number, answer["season"]);
    if (answer.has("phase"))
        Crew.setPhase(answer["phase"].toInt());
    // Both phases are handed over as one record, so a reply with just one of them changes nothing.
    if (answer.has("rp1") && answer.has("rp2"))
        Crew.setRewardData(Value::record({{"phase_1", answer["rp1"]}, {"phase_2", answer["rp2"]}}));
}

// A shop may have led here that lies over the screen itself.
bool isOpen(Main& main, const QString& screen)
{
    return std::ranges::any_of(main.loader.children(), [&](const Clip& open) { return open.name() == screen; });
}

void enterClan(Main& main, const Value& records)
{
    // Stored before the panel is loaded, so that it can't come up with the records of an earlier
    // visit.
    ClanState.clan_data = records["clan"];
    ClanState.clan_char_data = records["char"];
    main.loadPanel("Panels.ClanVillage");
    main.refreshHud(); // a clan village that was open already redraws with it
}

void offerToFoundClan(Main& main)
{
    if (!isOpen(main, "Panels.ClanCreate"))
        main.loadPanel("Panels.ClanCreate");
}

void enterCrew(Main& main, const Value& records)
{
    CrewState.crew_data = records["crew"];
    CrewState.crew_char_data = records["char"];
    main.loadExternalSwfPanel("CrewVillage");
}

void offerToFoundCrew(Main& main)
{
    if (!isOpen(main, "CrewCreate"))
        main.loadExternalSwfPanel("CrewCreate");
}

// These live as long as the program, which lets the handlers below keep a reference to their group
// while a call is under way. The lambdas capture nothing and so fit the plain function pointers of
// Group.
const Group clan{"Clan", Clan, keepClanSeason, [] { return Clan.getClanData(); }, enterClan, offerToFoundClan};
const Group crew{"Crew", Crew, keepCrewSeason, [] { return Crew.getCrewData(); }, enterCrew, offerToFoundCrew};

void openRecords(Main& main, const Group& group)
{
    const auto onFailure = [&main, &group](const Value& reply) {
        // Code 404 is taken to mean that the player has no group yet, and leads to founding one.
        // Other failures end in a notice.
        if (reply["code"].toInt() == 404)
            group.offerToFound(main);
        else
            main.getNotice("Unable to get info from " + group.name + " Server");
        return true;
    };
    Call{.request = group.records(),
         .onSuccess = [&main, &group](const Value& records) { group.enter(main, records); },
         .onFailure = onFailure}
        .send(main);
}

void logIn(Main& main, const Group& group)
{
    const auto onAuth = [&main, &group](const Value& reply) {
        // The token has to be in place before the request for the records is made.
        group.service.authToken(reply["access_token"].toString());
        openRecords(main, group);
    };
    const auto onFailure = [&main, &group](const Value& reply) {
        // Read as text, so that a missing code can be told from a number: "500" adds a second line
        // "Code: 500", an empty one adds nothing.
        const QString code = reply["code"].toString();
        main.getNotice("Unable login to " + group.name + " Server" + (code.isEmpty() ? "" : "\nCode: " + code));
        return true;
    };
    Call{.request = group.service.login(Character.char_id, Character.sessionkey),
         .onSuccess = onAuth,
         .onFailure = onFailure}
        .send(main);
}

void openGroup(Main& main, const Group& group)
{
    const auto enter = [&main, &group](const Value& season) {
        // Kept before the log-in, so the season is up to date even if the log-in then fails.
        group.keepSeason(season);
        logIn(main, group);
    };
    const QString unreachable = group.name + " server is unreachable.\nProbably maintenance.\nPlease try again later";
    // A refusal and a lost connection both end in a notice, but the text about maintenance is for
    // the lost one. Neither goes on to the log-in.
    Call{.request = group.service.getSeason(),
         .onSuccess = enter,
         .style = {.refusal = FailureStyle::Notice, .lost = unreachable, .lostAs = FailureStyle::Notice}}
        .send(main);
}

void openArena(Main& main)
{
    const auto enter = [&main](const Value& season) {
        // The season is stored whether or not it is active; that flag decides just between the
        // village and the notice.
        ArenaState.takeSeason(season);
        keep(Character.sw_season_number, season["season"]["num"]);
        if (season["active"].toBool())
            main.loadExternalSwfPanel("ArenaVillage");
        else
            main.getNotice("No active season");
    };
    Call{.request = {"ShadowWar.executeService", {"getSeason", asPlayer()}},
         .onSuccess = enter,
         .style = {.refusal = FailureStyle::Notice}}
        .send(main);
}

void openPvP(Main& main)
{
    // Serves success and failure alike, because the content of the reply decides: a successful one
    // with a "url" opens the panel, otherwise a "result" is shown as a message, and a reply with
    // neither is an error. The address itself isn't used here.
    const auto checkAccess = [&main](const Value& reply) {
        if (isSuccess(reply) && reply.has("url"))
            main.loadPanel("id.kestrova.pvp.PvP");
        else if (reply.has("result"))
            main.showMessage(reply["result"].toString());
        else
            main.getError("Unknown Error");
        return true;
    };
    Call{.request = {"PvPService.checkAccess", asPlayer()}, .onSuccess = checkAccess, .onFailure = checkAccess}.send(
        main);
}

} // namespace

void LinkMenu::open(Main& main, const QString& link)
{
    // The four names must match exactly. The prefix is tested before the bar, so "Panels.A|B"
    // would go to loadPanel whole, while "Shop|PetShop" is split into the panel "Shop" and the
    // movie "PetShop".
    if (link == ClanWar)
        openGroup(main, clan);
    else if (link == CrewWar)
        openGroup(main, crew);
    else if (link == ShadowWar)
        openArena(main);
    else if (link == PvP)
        openPvP(main);
    else if (link.startsWith("Panels."))
        main.loadPanel(link);
    else if (link.contains('|'))
        main.loadExternalSwfPanel(link.section('|', 0, 0), link.section('|', 1, 1));
}
