/*
 * Plays the season leaderboard, the trophy leaderboard and the arena chooser. Most boards here
 * come from prepared replies or from wins and trophies written to the server first, so that ranks
 * and pages can be foretold. The helper places turns what the rows show into one line, which makes
 * a whole page comparable at once. Refusals come from the server, and the screens pass on its
 * words and close.
 */
#include "SocialTest.h"

namespace {

class Boards : public SocialTest {
protected:
    // Gives, for example, "1 2 3 11 on 2/2". With no rows the join is empty, and the text begins
    // with the space before "on".
    QString places()
    {
        QStringList listed;
        for (int row = 0; row < 10; ++row)
            if (const QString place = QString("panelMC.rankInfoMc%1").arg(row); shown(place))
                listed << text(place + ".rankTxt");
        return listed.join(' ') + " on " + text("panelMC.pageTxt");
    }

    static Value ranked(int count)
    {
        const Value sets = Value::record({{"hair_style", "hair_01_0"}, {"face", "face_01_0"}});
        Value rows = Value::list();
        // Every row claims rank 1, so the ranks 1, 2, 3 and so on that the test expects can only
        // come from a row's place in the list.
        for (int place = 1; place <= count; ++place)
            rows.push(Value::record({{"char_id", place + 6}, {"name", "<i>"}, {"rank", 1}, {"sets", sets}}));
        return rows;
    }
};

TEST_F(Boards, TheFirstThreeStayWhileTheOthersArePaged)
{
    enterVillage();
    // Three places stay on every page and seven more are turned, so 10 fit on one page, where
    // btnNext changes nothing, and the eleventh stands alone under the first three on page two.
    const std::pair<int, const char*> cases[]{
        {0, " on 1/1"}, {2, "1 2 on 1/1"}, {10, "1 2 3 4 5 6 7 8 9 10 on 1/1"}, {11, "1 2 3 11 on 2/2"}};
    for (const auto& [count, expected] : cases) {
        // An empty board is answered without any data field, which the screen has to take as no
        // rows.
        server.answer("LeaderboardService.getData", count ? reply(1, {{"data", ranked(count)}}) : reply(1));
        open("Leaderboard");
        click("panelMC.btnNext");
        EXPECT_EQ(places(), expected);
        EXPECT_FALSE(shown("panelMC.tab0"));
        click("panelMC.btnClose");
    }
}

TEST_F(Boards, ATabAsksForItsBoardAndARefusalClosesAll)
{
    // Written before the board is opened, so that character 1 leads one tab with 900 wins while
    // another tab still shows 0.
    server.setShared("season-wins/christmas/2026-03", Value::record({{"1", 900}}));
    enterVillage();
    open("Leaderboard");
    EXPECT_EQ(at("panelMC.tab2").currentLabel(), "selected");
    click("panelMC.tab1");
    EXPECT_EQ(text("panelMC.playerKillTxt"), "Your wins: 0");
    click("panelMC.tab2");
    EXPECT_EQ(text("panelMC.rankInfoMc0.nameTxt") + text("panelMC.rankInfoMc0.killTxt"), "Heron900");
    click("panelMC.rankInfoMc4");
    EXPECT_EQ(text("txt_name"), text("panelMC.rankInfoMc4.nameTxt"));
    EXPECT_FALSE(shown("skill_1"));
    click("btn_close");

    // The bands arrive with 11-50 first, yet rank 2 must head the list. It has two rewards and the
    // other band one, so iconMc1_1 and the whole third row stay hidden.
    const Value bands = Value::record({{"11-50", Value::list({"gold_1"})}, {"2", {"hair_01_%s", "wpn_01"}}});
    server.answer("LeaderboardService.getData", reply(1, {{"rewards", bands}}));
    click("panelMC.tab0");
    click("panelMC.btnReward");
    EXPECT_EQ(text("panelMC.rewardMC.lbl_name_0"), "Rewards Rank 2");
    EXPECT_FALSE(shown("panelMC.rewardMC.iconMc1_1") || shown("panelMC.rewardMC.iconMc2_0"));
    // The clip is held on to because its path may not be shown once the rewards close; by then its
    // icon must have been taken out.
    const Clip icon = at("panelMC.rewardMC.iconMc0_1.rewardIcon.iconHolder");
    EXPECT_EQ(icon.childCount(), 1);
    click("panelMC.rewardMC");
    EXPECT_EQ(icon.childCount(), 0);

    server.refuse("LeaderboardService.getData", "Still counting.");
    click("panelMC.tab1");
    EXPECT_EQ(lastTold(), "Still counting.");
    EXPECT_FALSE(screen("Leaderboard"));
}

TEST_F(Boards, TheTrophyBoardMarksThePlayersOwnRow)
{
    int trophies = 9000;
    // The trophies fall from 9000 by one for each id, so character 1, the last, gets 8996 and the
    // fifth row, rankInfoMc4.
    for (const int id : {2, 3, 4, 5, 1})
        server.setCharacter(Value::record({{"pvp", Value::record({{"trophy", trophies--}})}}), id);
    enterVillage();
    open("PvpLeaderboard");
    EXPECT_EQ(text("panelMC.userInfoMc.rankTxt") + ' ' + text("panelMC.userInfoMc.trophiesTxt"), "5 8996");
    EXPECT_EQ(at("panelMC.rankInfoMc4.bgMC").currentLabel(), "player");
    EXPECT_EQ(at("panelMC.rankInfoMc3.bgMC").currentLabel(), "normal");
}

TEST_F(Boards, TheArenasChooserOpensLiveBattlesOnlyWhereThereAreAny)
{
    enterVillage();
    // Without the feature the chooser shows a lock. Once it is added below, the server still has
    // the last word through checkAccess.
    Character.features.clear();
    server.answer("ShadowWar.getSeason", reply(1, {{"active", false}}));
    click("btn_Scroll_Arena");
    EXPECT_TRUE(shown("pvpLock"));
    click("btn_Arena");
    EXPECT_EQ(lastTold(), "No active season");
    click("btn_close");

    Character.features << "pvp";
    server.refuse("PvPService.checkAccess", "Not today.");
    click("btn_Scroll_Arena");
    click("btn_Pvp");
    EXPECT_EQ(lastTold(), "Not today.");
    EXPECT_FALSE(screen("Popups.Scroll_Arena"));
}

} // namespace
