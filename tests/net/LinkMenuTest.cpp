/*
 * Follows links as a banner or menu would and checks which screen opens or which notice appears.
 * LinkMenu::open() asks the local server for season, login and membership before a village may
 * open, and the tests change one of these answers at a time. Probes stand in for the target
 * screens, so only the way to them is tested. The last two tests hold back the final answer to see
 * what happens in the meantime.
 */
#include "app/kit/LinkMenu.h"

#include "app/Probe.h"
#include "net/AmfManager.h"
#include "net/Crew.h"
#include "net/GroupStates.h"
#include "support/GameTest.h"

using testing::ElementsAre;

namespace {

class Links : public GameTest {
protected:
    // The probes must be registered before a link is followed. The id and the session key belong
    // together and make the player count as logged in.
    Links()
    {
        for (const char* name : {"Panels.ClanVillage", "Panels.ClanCreate", "CrewVillage", "CrewCreate", "ArenaVillage",
                                 "id.kestrova.pvp.PvP", "Panels.Recharge", "Fair"})
            client().registry.standIn<Probe>(name);
        Character.char_id = LocalServer::readyId;
        Character.sessionkey = server.openSession(LocalServer::readyId);
    }

    // The names of the screens that the link opens, and the words of its notices.
    QStringList follow(const QString& link)
    {
        // Tests call this several times, and a screen left from the last link would be reported
        // again.
        main().removeAllChildsFromLoader();
        LinkMenu::open(main(), link);
        settle();
        QStringList seen;
        // A notice yields its words and a screen without a text its name, so one list can hold
        // both.
        for (const Clip& standing : screens())
            seen << standing.property("text").orElse(standing.name()).toString();
        // Nothing may be left in the loading layer once the link is done, unless the error screen
        // is up.
        EXPECT_TRUE(screen("ErrorManager") || main().loader.parent()["loaderMC"].childCount() == 0);
        return seen;
    }
};

TEST_F(Links, WithoutAClanOrCrewThePlayerMayFoundOne)
{
    EXPECT_THAT(follow("ClanWar"), ElementsAre("Panels.ClanCreate"));
    EXPECT_THAT(follow("Crew"), ElementsAre("CrewCreate"));
    // Following the links has also filled the season's state, even though neither led to a
    // village.
    EXPECT_GT(ClanState.clan_timestamp.value().secondsLeft(), 0);
    EXPECT_GT(CrewState.crew_season.toInt(), 0);
    EXPECT_GT(Crew.getPhase(), 0);
    EXPECT_THAT(Crew.getRewardData().keys(), ElementsAre("phase_1", "phase_2"));

    // A reply that says null outright must lead to the same screens as the server's usual answer
    // above.
    answer("/clan/player/clan", Value::record({{"clan", nullptr}}));
    answer("/crew/player/crew", Value::record({{"crew", nullptr}}));
    EXPECT_THAT(follow("ClanWar"), ElementsAre("Panels.ClanCreate"));
    EXPECT_THAT(follow("Crew"), ElementsAre("CrewCreate"));
}

TEST_F(Links, AMemberEntersTheVillage)
{
    server.setCharacter(Value::record({{"clan", Value::record({{"id", 3}})}, {"crew", Value::record({{"id", 4}})}}));
    EXPECT_THAT(follow("ClanWar"), ElementsAre("Panels.ClanVillage"));
    EXPECT_THAT(follow("Crew"), ElementsAre("CrewVillage"));
    // These values come from the server's clan and crew, so the village finds its data already
    // loaded when it opens.
    EXPECT_EQ((Value{ClanState.clan_data["name"], ClanState.clan_char_data["stamina"], CrewState.crew_data["name"],
                     CrewState.crew_char_data["stamina"]}),
              (Value{"Night Herons", 100, "Slack Water", 100}));
}

TEST_F(Links, WhatFailsIsToldAndOpensNothing)
{
    // Names with a slash are web requests, refused with an HTTP status. The others are remote
    // calls, refused with a status inside the reply.
    const auto refused = [&](const QString& name) { server.refuse(name, "Closed.", name.contains('/') ? 401 : 2); };
    const auto broken = [&](const QString& name) { server.breakConnection(name); };
    // The steps are broken one by one in the order season, login, membership. A refused login
    // tells its code, while a login that never got through has none to tell.
    const struct {
        QString link, request;
        std::function<void(const QString&)> tamper;
        QString words;
    } cases[]{
        {"ClanWar", "/clan/season", refused, "Closed."},
        {"Crew", "/crew/season", broken, "Crew server is unreachable.\nProbably maintenance.\nPlease try again later"},
        {"ClanWar", "/clan/auth/login", refused, "Unable login to Clan Server\nCode: 401"},
        {"Crew", "/crew/auth/login", broken, "Unable login to Crew Server"},
        {"ClanWar", "/clan/player/clan", broken, "Unable to get info from Clan Server"},
        {"ClanWar", "/clan/player/clan", refused, "Unable to get info from Clan Server"},
        {"Crew", "/crew/player/crew", refused, "Unable to get info from Crew Server"},
        {"ShadowWar", "ShadowWar.getSeason", refused, "Closed."},
        {"PvP", "PvPService.checkAccess", broken, AmfManager::connectionLost()["result"].toString()},
    };
    for (const auto& [link, request, tamper, words] : cases) {
        tamper(request);
        // The notice must be the only thing seen, which also rules out that a village opened
        // beside it.
        EXPECT_THAT(follow(link), ElementsAre(words));
        // Without this, the season refused in the first case would stop the later clan links
        // before they reach their own step.
        server.restoreAll();
    }
}

TEST_F(Links, TheArenaOpensInItsSeasonOnly)
{
    EXPECT_THAT(follow("ShadowWar"), ElementsAre("ArenaVillage"));
    EXPECT_GT(ArenaState.shadow_war_season["season"]["num"].toInt(), 0);
    answer("ShadowWar.getSeason", Value::record({{"status", 1}, {"active", false}}));
    EXPECT_THAT(follow("ShadowWar"), ElementsAre("No active season"));
}

TEST_F(Links, LiveBattlesNeedAnAddress)
{
    answer("PvPService.checkAccess", Value::record({{"status", 1}, {"url", "ws://127.0.0.1"}}));
    EXPECT_THAT(follow("PvP"), ElementsAre("id.kestrova.pvp.PvP"));
    answer("PvPService.checkAccess", Value::record({{"status", 1}, {"result", "Soon."}}));
    EXPECT_THAT(follow("PvP"), ElementsAre("Soon."));
    // A good status alone is not enough: with neither an address nor a message, the error screen
    // appears instead. Its text is read directly, so what follow() returns isn't needed.
    answer("PvPService.checkAccess", Value::record({{"status", 1}}));
    follow("PvP");
    EXPECT_EQ(text("errorCode"), "Error Code: Unknown Error");
}

TEST_F(Links, ABannerNamesAScreenOrAPanelWithItsMovie)
{
    EXPECT_THAT(follow("Panels.Recharge"), ElementsAre("Panels.Recharge"));
    EXPECT_THAT(follow("Fair|Stalls"), ElementsAre("Fair"));
    // The same name opens nothing without the bar and the movie behind it, although a probe is
    // registered for it.
    EXPECT_THAT(follow("Fair"), testing::IsEmpty());
}

// A slow last answer would otherwise open its village twice, or take the stage from a battle begun meanwhile.
TEST_F(Links, NothingElseCanBeBegunOnTheWayIn)
{
    Character.sessionkey.clear();
    enterVillage();
    for (const auto& [link, last] : {std::pair("ClanWar", "/clan/player/clan"), {"Crew", "/crew/player/crew"}}) {
        // Only the last request is held, so the way in has got through the earlier steps and is
        // waiting here.
        server.silent(last);
        LinkMenu::open(main(), link);
        settle();
        EXPECT_FALSE(canClick("clanBtn")) << link;
        server.releaseHeldCalls();
        settle();
        // The screen that opened has to go before the button can be clicked again.
        screens().front().owner()->destroy();
        EXPECT_TRUE(canClick("clanBtn")) << link;
    }
}

TEST_F(Links, LoggingOutEndsTheWayIn)
{
    server.silent("/clan/player/clan");
    LinkMenu::open(main(), "ClanWar");
    settle();
    main().logout();
    // The answer arrives after the logout and must not open a screen any more.
    server.releaseHeldCalls();
    settle();
    EXPECT_FALSE(screen("Panels.ClanCreate"));
}

} // namespace
