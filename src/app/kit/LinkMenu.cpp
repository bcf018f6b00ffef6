#include "app/kit/LinkMenu.h"

#include "Storage/Character.h"
#include "app/Call.h"
#include "app/CatchUp.h"
#include "net/Clan.h"
#include "net/Crew.h"
#include "net/GroupStates.h"

namespace {

// Clans and crews are entered in the same three steps: the season, the log-in, the player's own group.
struct Group {
    QString name;
    GroupService& service;
    const char* codeKey; // where its refusals have their number
    void (*keepSeason)(const Value& answer);
    void (*enter)(Main& main);
};

void keep(Value& field, const Value& answered)
{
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
    if (answer.has("rp1") && answer.has("rp2"))
        Crew.setRewardData(Value::record({{"phase_1", answer["rp1"]}, {"phase_2", answer["rp2"]}}));
}

// The loading overlay stays until the answer comes: the last one takes the stage from whatever was begun meanwhile.
Http::OnAnswer behindOverlay(Main& main, Main::OnReply next)
{
    return [wait = main.holdLoading(), next](const Value& answer, const QString&) mutable {
        wait.reset();
        next(answer);
    };
}

// A shop may have led here that lies over the screen itself.
bool isOpen(Main& main, const QString& screen)
{
    return std::ranges::any_of(main.loader.children(), [&](const Clip& open) { return open.name() == screen; });
}

void enterClan(Main& main)
{
    Clan.getClanData(behindOverlay(main, [&main](const Value& answer) {
        if (answer["clan"].isRecord() && answer["char"].isRecord()) {
            ClanState.clan_data = answer["clan"];
            ClanState.clan_char_data = answer["char"];
            main.loadPanel("Panels.ClanVillage");
            main.refreshHud(); // a clan village that was open already redraws with it
        } else if (answer["statusCode"].toInt() == 404) {
            if (!isOpen(main, "Panels.ClanCreate"))
                main.loadPanel("Panels.ClanCreate");
        } else {
            main.getNotice("Unable to get info from Clan Server");
        }
    }));
}

void enterCrew(Main& main)
{
    Crew.getCrewData(behindOverlay(main, [&main](const Value& answer) {
        if (answer["crew"].isRecord() && answer["char"].isRecord()) {
            CrewState.crew_data = answer["crew"];
            CrewState.crew_char_data = answer["char"];
            main.loadExternalSwfPanel("CrewVillage");
        } else if (answer["code"].toInt() == 404) {
            if (!isOpen(main, "CrewCreate"))
                main.loadExternalSwfPanel("CrewCreate");
        } else {
            main.getNotice("Unable to get info from Crew Server");
        }
    }));
}

void logIn(Main& main, const Group& group)
{
    const auto onAuth = [&main, group](const Value& answer) {
        if (answer["access_token"].toBool()) {
            group.service.authToken(answer["access_token"].toString());
            return group.enter(main);
        }
        const QString code = answer[group.codeKey].toString();
        main.getNotice("Unable login to " + group.name + " Server" + (code.isEmpty() ? "" : "\nCode: " + code));
        if (code == "401")
            main.catchUp().ask(); // the game server knows whether the session has ended
    };
    group.service.login(Character.char_id, Character.sessionkey, behindOverlay(main, onAuth));
}

void openGroup(Main& main, const Group& group)
{
    group.service.getSeason(behindOverlay(main, [&main, group](const Value& answer) {
        if (!answer["errorMessage"].isMissing())
            return main.getNotice(answer["errorMessage"].toString());
        if (!answer.toBool())
            return main.getNotice(group.name +
                                  " server is unreachable.\nProbably maintenance.\nPlease try again later");
        group.keepSeason(answer);
        logIn(main, group);
    }));
}

void openArena(Main& main)
{
    const auto enter = [&main](const Value& season) {
        ArenaState.takeSeason(season);
        keep(Character.sw_season_number, season["season"]["num"]);
        if (season["active"].toBool())
            main.loadExternalSwfPanel("ArenaVillage");
        else
            main.getNotice("No active season");
    };
    Call{.method = "ShadowWar.executeService",
         .arguments = {"getSeason", asPlayer()},
         .onSuccess = enter,
         .style = {.refusal = FailureStyle::Notice}}
        .send(main);
}

void openPvP(Main& main)
{
    const auto checkAccess = [&main](const Value& reply) {
        if (isSuccess(reply) && reply.has("url"))
            main.loadPanel("id.kestrova.pvp.PvP");
        else if (reply.has("result"))
            main.showMessage(reply["result"].toString());
        else
            main.getError("Unknown Error");
        return true;
    };
    Call{
        .method = "PvPService.checkAccess", .arguments = asPlayer(), .onSuccess = checkAccess, .onFailure = checkAccess}
        .send(main);
}

} // namespace

void LinkMenu::open(Main& main, const QString& link)
{
    if (link == ClanWar)
        openGroup(main, {"Clan", Clan, "statusCode", keepClanSeason, enterClan});
    else if (link == CrewWar)
        openGroup(main, {"Crew", Crew, "code", keepCrewSeason, enterCrew});
    else if (link == ShadowWar)
        openArena(main);
    else if (link == PvP)
        openPvP(main);
    else if (link.startsWith("Panels."))
        main.loadPanel(link);
    else if (link.contains('|'))
        main.loadExternalSwfPanel(link.section('|', 0, 0), link.section('|', 1, 1));
}
