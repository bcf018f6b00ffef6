// What others may have taken, ended or withdrawn since a list was loaded. Whoever is refused it is shown what there is.
#include "support/GameTest.h"

#include <QRegularExpression>

namespace lapsedEntriesTest {
namespace {

struct Entry {
    const char* view;
    QStringList taps;
    const char *change, *list;
};

class LapsedEntries : public GameTest, public testing::WithParamInterface<Entry> {
protected:
    LapsedEntries()
    {
        Registry::whole().views().at(entry.view)(*this);
        server.restoreAll();
        server.refuse(entry.change, "It is gone.", *entry.change == '/' ? 404 : 2);
    }
    void tapEntry()
    {
        for (const QString& button : entry.taps)
            click(button);
    }

    const Entry& entry = GetParam();
};

TEST_P(LapsedEntries, GoFromTheListOnceTheyAreRefused)
{
    const size_t before = server.calls(entry.list).size();
    tapEntry();
    EXPECT_FALSE(told().filter("It is gone.").isEmpty());
    EXPECT_EQ(server.calls(entry.list).size(), before + 1);
}

// Nothing has changed, so nothing must be known before the next tap.
TEST_P(LapsedEntries, HoldNobodyUpWhoCannotReadTheListAnew)
{
    server.breakConnection(entry.list);
    tapEntry();
    wait(1000);
    EXPECT_FALSE(told().isEmpty());
    EXPECT_EQ(told().filter("It is gone."), told());
}

const QString requests = "panelMC.requestMC.row0.", options = "panelMC.friendMC.row5.optionMC.";
const QString crewMembers = "panelMC.member_list.";

INSTANTIATE_TEST_SUITE_P(
    Of, LapsedEntries,
    testing::Values(
        Entry{
            "Social-requests", {requests + "btn_accept"}, "FriendService.acceptFriend", "FriendService.friendRequests"},
        Entry{
            "Social-requests", {requests + "btn_reject"}, "FriendService.removeFriend", "FriendService.friendRequests"},
        Entry{"Social-recommended",
              {"panelMC.recommendationMC.row0.btn_add"},
              "FriendService.addFriend",
              "FriendService.getRecommendations"},
        Entry{"Social-options", {options + "btn_unfriend"}, "FriendService.removeFriend", "FriendService.friends"},
        Entry{"Social-options", {options + "btn_challenge"}, "FriendService.startBerantem", "FriendService.friends"},
        Entry{"Panels.UI_Friend_Profile-stranger",
              {"btn_AddFriend"},
              "FriendService.addFriend",
              "CharacterService.getInfo"},
        Entry{"SpecialDeals", {"panelMC.item_0.buyBtn", "btn_confirm"}, "SpecialDeals.buy", "SpecialDeals.getDeals"},
        Entry{"GiveawayCenter", {"panelMC.btn_join"}, "GiveawayService.participate", "GiveawayService.get"},
        Entry{"BattlePass-on-the-way", {"btn_claimAll"}, "BattlePass.claimAll", "BattlePass.getRoad"},
        Entry{"WorldBoss", {"btn_fight"}, "WorldBoss.startBattle", "WorldBoss.getData"},
        Entry{"ArenaVillage-opponent", {"panelMC.battleMC.btn_fight"}, "ShadowWar.startBattle", "ShadowWar.getEnemies"},
        Entry{"Panels.ClanRequest", {"panel.btn_request"}, "/clan/player/request/*", "/clan/request/available"},
        Entry{"ClanHall-gift", {"sendOnigiriMC.btn_send"}, "/clan/member/*", "/clan/player/clan-members"},
        Entry{"CrewHall-own-members",
              {crewMembers + "member_1", crewMembers + "btn_kick", "btn_confirm"},
              "/crew/player/kick/*",
              "/crew/player/crew/members"}),
    [](const auto& info) {
        return QString("%1_%2")
            .arg(info.param.view)
            .arg(info.index)
            .replace(QRegularExpression("\\W"), "_")
            .toStdString();
    });

} // namespace
} // namespace lapsedEntriesTest
