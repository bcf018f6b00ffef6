/*
 * Plays the talent screens against the test server: upgrading skills in the trees, converting
 * tokens into TP and buying talents in the shop, plus the layout of a tree on its own. Tests of
 * the fixture write a character to the server, enter the village and open a screen from there.
 * Results are then read from places that have to agree: the screen's texts, the client's Character
 * and the server's record.
 */
#include "features/talents/Talents.h"
#include "Storage/GameData.h"
#include "support/GameTest.h"

namespace {

using testing::Contains;

class Talents : public GameTest {
protected:
    void enterWith(const Value& fields)
    {
        // Defaults go in first and the test's own fields over them, so a test names just what
        // matters to it. Both come before enterVillage, so that the client starts out with them.
        server.setCharacter(Value::record(
            {{"level", 60}, {"rank", 6}, {"talents", {"legwork", "", ""}}, {"talent_skills", Value::record()}}));
        server.setCharacter(fields);
        enterVillage();
    }

    void openTrees(int points, const Value& levels = Value::record())
    {
        enterWith(Value::record({{"tp", points}, {"talent_skills", levels}}));
        click("btn_TalentPanel");
    }

    void openStock(const Value& fields)
    {
        enterWith(fields);
        click("btn_TalentShop");
        click("btnEnter");
    }

    void confirmAfter(const QString& button)
    {
        click(button);
        wait(500);
        // The question is read before the confirming click, and kept for the test to compare.
        question = text("txtMc.txt");
        click("btn_confirm");
    }

    static QString skill(int place, const QString& part)
    {
        return QString("panelMC.BloodlineMC.tree.skill_%1.%2").arg(place).arg(part);
    }

    QString question;
};

TEST_F(Talents, TheFifthLevelUnlocksWhatHangsFromASkillAndCountsHoweverTheScreenIsLeft)
{
    // Level 4 is one short of what the skill in place 1 asks for. The upgrade costs 100 of the 130
    // TP, which leaves the 30 expected below.
    openTrees(130, Value::record({{"skill_1000", 4}}));
    EXPECT_EQ(text(skill(1, "skillLvTxt")), "Lv: 0/10");
    EXPECT_TRUE(shown(skill(1, "addBtnDim")));
    EXPECT_FALSE(shown(skill(1, "addBtn")));
    EXPECT_TRUE(shown("panelMC.SecretMC_1.emptyMC.btnDiscover"));

    click(skill(0, "addBtn"));
    confirmAfter("sheet.upgradeMC.btnTrain");
    EXPECT_EQ(question, "Are you sure want to use 100 TP to Upgrade Doorstep Kick to level 5");
    EXPECT_EQ(text(skill(0, "skillLvTxt")), "Lv. 5/10");
    EXPECT_EQ(text("panelMC.yourBPTxt"), "30");
    EXPECT_TRUE(canClick(skill(1, "addBtn")));

    click("panelMC.SecretMC_1.emptyMC.btnDiscover");
    EXPECT_TRUE(screen("Panels.TalentShop"));
    EXPECT_EQ(Character.character_talent_skills, "skill_1000:5");
}

TEST_F(Talents, MaxModePromisesWhatTheServerThenGives)
{
    // Levels 1 to 3 cost 5, 10 and 25 TP: 40 points pay for all three, while 39 stop at level 2
    // with 15 spent. In the last case 100 points don't pay for level 7, so the target stays 6 and
    // the price is 0.
    const struct {
        int level, points, target, price;
    } cases[]{{0, 40, 3, 40}, {0, 39, 2, 15}, {0, 9000, 10, 2540}, {6, 100, 6, 0}};
    enterWith(Value::record());
    for (const auto& [level, points, target, price] : cases) {
        SCOPED_TRACE(points);
        server.setCharacter(Value::record({{"tp", points}, {"talent_skills", Value::record({{"skill_1000", level}})}}));
        // The village isn't entered again for each case, so the client's own count of points is
        // set by hand.
        Character.character_tp = QString::number(points);
        open("Panels.TalentPanel");
        click(skill(0, "addBtn"));
        click("sheet.upgradeMC.btnTrainMax");
        EXPECT_EQ(text("sheet.upgradeMC.next.levelTxt"), "Next Level: " + QString::number(target));
        EXPECT_EQ(text("sheet.upgradeMC.priceTxt"), QString::number(price) + "TP");
        confirmAfter("sheet.upgradeMC.btnTrain");
        EXPECT_EQ(server.character()["talent_skills"]["skill_1000"], target);
        EXPECT_EQ(Character.tp(), points - price);
        // A case that buys nothing leaves the sheet open, as checked after the loop, so it has to
        // be the last one.
        if (price > 0)
            click("panelMC.btnExit");
    }
    EXPECT_THAT(told(), Contains("You don't have enough TP."));
    EXPECT_TRUE(shown("sheet.upgradeMC"));
}

TEST_F(Talents, AnUpgradeWhoseReplyIsLostShowsUpAllTheSame)
{
    openTrees(20);
    // The server carries out the upgrade but its answer gets lost; 15 of 20 TP left shows that
    // level 1 was paid for.
    server.loseReply("TalentService.upgradeSkill");
    click(skill(0, "addBtn"));
    confirmAfter("sheet.upgradeMC.btnTrain");
    EXPECT_FALSE(shown("sheet"));
    EXPECT_EQ(text(skill(0, "skillLvTxt")), "Lv. 1/10");
    EXPECT_EQ(text("panelMC.yourBPTxt"), "15");
}

TEST_F(Talents, ASkillMayHangFromOneThatNoTreeShows)
{
    enterWith(Value::record({{"tp", 20}}));
    GameData.get("talent_description")["talent_legwork_skill_1"].set("talent_link_skill_id", "skill_1999");
    // The link needs level 5: at 4 the button stays hidden, at 5 it appears, though skill_1999 has
    // no place in the tree.
    for (const int level : {4, 5}) {
        const Value unseen =
            Value::record({{"item_id", "skill_1999"}, {"item_level", level}, {"talent_type", "legwork"}});
        answer("TalentService.getTalentSkills", Value::record({{"status", 1}, {"data", Value::list({unseen})}}));
        click("btn_TalentPanel");
        EXPECT_EQ(shown(skill(0, "addBtn")), level == 5);
        click("panelMC.btnExit");
    }
}

TEST_F(Talents, WithoutItsListTheScreenSaysSoAndCloses)
{
    server.breakConnection("TalentService.getTalentSkills");
    openTrees(0);
    EXPECT_THAT(told(), Contains("Unable to get talent data"));
    EXPECT_FALSE(screen("Panels.TalentPanel"));
}

TEST_F(Talents, EachPackGivesWhatItsQuestionNames)
{
    openTrees(0);
    click("panelMC.btnConvertBP");
    click("panelMC.convertBtn");
    EXPECT_FALSE(shown("btn_confirm"));
    for (int pack = 0; pack < 4; ++pack) {
        // Taken before the purchase; the server's figures after it give the differences that the
        // question must have named.
        const qint64 points = Character.tp(), tokens = Character.account_tokens;
        click("panelMC.p" + QString::number(pack));
        confirmAfter("panelMC.convertBtn");
        EXPECT_EQ(question, QString("Are you sure that you want to boost %1TP For %2Token")
                                .arg(server.character()["tp"].toInt() - points)
                                .arg(tokens - server.account()["tokens"].toInt()));
    }
    EXPECT_EQ(text("panelMC.yourTokenTxt"), server.account()["tokens"].toString());
    click("panelMC.btnClose");
    EXPECT_EQ(text("panelMC.yourBPTxt"), "995");
}

TEST_F(Talents, ASecretTalentFillsTheNextPlaceAndTheLastTakesASpecialJounin)
{
    // The default legwork fills the first place, hence Learned. The secret talent goes to the
    // second, and for the last one rank 5 is too low.
    openStock(Value::record({{"rank", 5}, {"gold", 50'000'000}}));
    EXPECT_EQ(text("panelMC.offerMC.padTxt"), "Learned");
    click("panelMC.btnSecret");
    click("panelMC.entry_1");
    confirmAfter("panelMC.offerMC.btnDiscover");
    EXPECT_EQ(Character.character_talent_2, GameData.get("talent_shop")["secret"][1]["id"].toString());
    EXPECT_LT(Character.gold(), 50'000'000);
    EXPECT_EQ(text("panelMC.txt_gold"), server.character()["gold"].toString());
    EXPECT_TRUE(shown("panelMC.entry_1.owned"));
    EXPECT_FALSE(shown("panelMC.entry_0.owned"));

    click("panelMC.entry_0");
    EXPECT_FALSE(shown("panelMC.offerMC.btnDiscover"));
    EXPECT_EQ(text("panelMC.offerMC.padTxt"), "Must Sp.Jounin");
}

TEST_F(Talents, EveryTalentOfTheWorldCanBeBoughtFromItsPage)
{
    server.setAccount(Value::record({{"tokens", 1'000'000}}));
    openStock(Value::record({{"gold", 500'000'000}, {"talents", {"", "", ""}}}));
    QStringList bought;
    for (const char* kind : {"extreme", "secret"}) {
        for (int index = 0; index < GameData.get("talent_shop")[kind].size(); ++index) {
            if (index > 0 && index % 4 == 0)
                click("panelMC.btnNextPage");
            // A page holds four entries: index 4 turns the page and is entry_0 there.
            click("panelMC.entry_" + QString::number(index % 4));
            confirmAfter("panelMC.offerMC.btnDiscover");
            wait(4000);
            // One of the two places is filled, so joining them gives the bought id whichever it
            // was. Client and server are then emptied to make room for the next.
            bought << Character.character_talent_1 + Character.character_talent_2;
            Character.character_talent_1 = Character.character_talent_2 = "";
            server.setCharacter(Value::record({{"talents", {"", "", ""}}}));
        }
        if (shown("panelMC.btnSecret"))
            click("panelMC.btnSecret");
    }
    EXPECT_THAT(bought, testing::UnorderedElementsAreArray(GameData.get("talent_info").keys()));
}

TEST(TreeLayout, SkillsNeverShareASpotEvenIfTheirLinksMakeNoSense)
{
    // a and b hang from each other, c from a skill that isn't there, d from e, and the last has no
    // id. The layout must still end, and put d one row below e.
    const std::vector<TreeSkill> tree{{.id = "a", .links = {"b"}},
                                      {.id = "b", .links = {"a"}},
                                      {.id = "c", .links = {"gone"}},
                                      {.id = "d", .links = {"e"}},
                                      {.id = "e"},
                                      {}};
    const std::vector<QPoint> spots = layOutTree(tree);
    for (const QPoint spot : spots)
        EXPECT_EQ(std::ranges::count(spots, spot), 1);
    EXPECT_EQ(spots[3].y(), spots[4].y() + 1);
}

} // namespace
