// The four exams' menus, from the door in the village to the promotion, and the package that is sold beforehand.
#include "Storage/Lists.h"
#include "support/GameTest.h"

namespace examMenusTest {
namespace {

using testing::ElementsAre, testing::HasSubstr;

// What the menus of the four exams differ in. Two have five stages and a claim button, the others
// have chapters behind tabs and a closing scroll, so the tests tell them apart by the number of
// stages.
struct Exam {
    QString candidate, name, notes, promotion;
    int stages, firstId;
    QString firstStage;
    int newRank;
};
// The ids run on from exam to exam: 1 to 5, 6 to 10, 11 to 23 and 24 to 35.
const Exam chunin{"Stint", "ChuninExam", "exam_chunin", "promoteToChunin", 5, 1, "Mission_55", 3};
const Exam jounin{"Avocet", "JouninExam", "exam_jounin", "promoteToJounin", 5, 6, "Mission_132", 5};
const Exam specialJounin{
    "Crake", "SpecialJouninExam", "exam_specialJounin", "promoteToSpecialJounin", 13, 11, "Mission_200", 7};
const Exam tutor{"Godwit", "DiduvTutorExam", "exam_tutor", "promoteToDiduvTutor", 12, 24, "Mission_250", 9};

const QString panel = "panelMC.panel.", stageList = panel + "stageMc.", page = panel + "rightPanel.tabMc.",
              scroll = panel + "finishAni.";

// Opens a menu as the exam's candidate, either with progress noted on the server or with an answer
// written by the test. What the client shows is then compared with what the server has.
class ExamMenus : public GameTest {
protected:
    void enter(const Exam& exam, int passed = 0)
    {
        id = characterId(exam.candidate);
        // Noted before the candidate enters, so the menu opens on this progress.
        server.setCharacter(Value::record({{exam.notes, Value::record({{"passed", passed}})}}), id);
        enterVillageAs(exam.candidate);
        click("btn_" + exam.name);
        wait(untilItRests);
    }

    // The menus' answers where the story of a test needs others than it can play, with ids of the server's own.
    void visit(const Exam& exam, const QString& statuses)
    {
        // One character stands for the status of one stage: "2130" makes four records with the ids
        // 900 to 903. These ids differ from the real ones on purpose, so a test can see which of
        // the two a menu sends.
        Value records = Value::list();
        for (int stage = 0; stage < statuses.size(); ++stage)
            records.push(Value::record({{"id", 900 + stage}, {"status", QString(statuses[stage])}, {"claimed", "0"}}));
        answer(exam.name + ".getData", Value::record({{"status", 1}, {"data", records}}));
        enter(exam);
    }

    // Notes what is loaded instead of playing it.
    QStringList begin(const QString& stageClass)
    {
        QStringList loaded;
        client().registry.standIn(stageClass, [&](Main&, const QString& movie) { loaded << movie; });
        click(page + (shown(page + "btnStart") ? "btnStart" : "btnClaim"));
        return loaded;
    }

    // What the game believes to own is what the server has noted.
    void expectTheSameBelongings()
    {
        const Value character = server.character(id);
        EXPECT_EQ(Character.rank(), character["rank"]);
        EXPECT_EQ(Character.account_tokens, server.account()["tokens"]);
        EXPECT_EQ(Character.character_class, character["class"].toString());
        // Items are kept in one inventory on the server but in separate lists in the game, told
        // apart by their prefix. Items with other prefixes are passed over.
        for (const auto& [item, count] : character["inventory"].fields())
            for (const auto& [prefix, list] : {std::pair{"wpn_", &Character.character_weapons},
                                               {"set_", &Character.character_sets},
                                               {"back_", &Character.character_back_items}}) {
                if (item.startsWith(prefix)) {
                    EXPECT_EQ(lists::numberOf(*list, item), count) << item.toStdString();
                }
            }
    }

    // The wait, in milliseconds, after a menu is opened. A test may set it to 0 to see what
    // happens at once.
    int id = 0, untilItRests = 2000;
};

// Runs each of its tests once for each of the four exams.
class EachExam : public ExamMenus, public testing::WithParamInterface<Exam> {
protected:
    // From the village to the last tap before the promotion.
    void claim()
    {
        // The five-stage menus are done with one click. The others play a scroll first, which
        // takes the long wait below.
        if (exam.stages == 5)
            return click(panel + "btnClaim");
        wait(6000);
        if (exam.newRank == 7) {
            click(scroll + "classSelectionMC.select_info");
            // Two classes are chosen one after the other, and the question must name the second:
            // the last choice counts.
            click(scroll + "classSelectionMC.select_heal");
            click(scroll + "classSelectionMC.btnComfirm");
            EXPECT_EQ(text("txtMc.txt"), "Are you sure to become a member of Medical Class ?");
            click("btn_confirm");
        }
        wait(1000);
        click(scroll + "btnGo");
        // The special jounin's reward is shown inside the menu and has to be closed there.
        if (exam.newRank == 7) {
            wait(1000);
            click(panel + "rewardAni.panelMC.btnGo");
            wait(1000);
        }
    }

    const Exam exam = GetParam();
};

TEST_P(EachExam, OpensInTheVillageAndItsFirstStageBegins)
{
    enter(exam);
    // The tiles lie directly on the panel in the five-stage menus and in a list of their own in
    // the others.
    const QString stages = exam.stages == 5 ? panel : stageList;
    EXPECT_EQ(at(stages + "stage2").currentLabel(), "locked");
    EXPECT_FALSE(canClick("btn_MissionRoom")) << "the village lies below";
    click(stages + "stage1");
    EXPECT_THAT(begin(exam.firstStage), ElementsAre("mission/" + exam.firstStage.toLower() + ".swf"));
    // The server notes the start under the stage's id, not under its place in the exam.
    EXPECT_EQ(server.character(id)[exam.notes]["started"], exam.firstId);
    EXPECT_TRUE(canClick("btn_" + exam.name)) << "the menu has gone";
}

TEST_P(EachExam, PromotesOnceAndBothSidesAgreeOnIt)
{
    enter(exam, exam.stages);
    claim();
    EXPECT_EQ(Character.rank(), exam.newRank);
    expectTheSameBelongings();
    // The other three exams show their reward on a screen of its own.
    EXPECT_EQ(bool(screen("GetReward")), exam.newRank != 7);
    EXPECT_FALSE(screen("Panels.HUD")["btn_" + exam.name].isVisible()) << "there is nothing left to pass";

    // After a fresh start the promotion must come from the server's record. Opening the menu
    // directly, past the missing button, must not offer it a second time.
    restart();
    enterVillageAs(exam.candidate);
    EXPECT_FALSE(shown("btn_" + exam.name));
    open(exam.name);
    wait(2000);
    EXPECT_FALSE(shown(exam.stages == 5 ? panel + "btnClaim" : panel + "finishAni"));
}

// Two ways to lose a promotion: the request may not reach the server, or just its answer may be
// lost. In the first case nothing has changed and the claim can be repeated; in the second the
// server has already promoted, and the game has to catch up.
TEST_P(EachExam, TellsOfALostPromotionWhichHasCountedOrCanBeClaimedAgain)
{
    const QString method = exam.name + u'.' + exam.promotion;
    enter(exam, exam.stages);
    server.breakConnection(method);
    claim();
    EXPECT_THAT(told().join(u' ').toStdString(), HasSubstr("What you own is as it was"));
    // The candidates start two ranks below the new one, for example at 1 before the chunin exam's
    // 3.
    EXPECT_EQ(Character.rank(), exam.newRank - 2);
    // The notice would lie over the menu, which is needed for the next claim.
    if (const Clip notice = screen("GetNotice"))
        notice.owner()->destroy();

    // The server carries out this claim, yet the game doesn't hear of it. Rank and belongings must
    // agree nevertheless.
    server.loseReply(method);
    claim();
    EXPECT_EQ(Character.rank(), exam.newRank);
    expectTheSameBelongings();
    EXPECT_FALSE(shown(exam.stages == 5 ? panel + "btnClaim" : panel + "finishAni"));
}

// Only the tutors' service is asked by the ids of its records.
TEST_P(EachExam, CountsItsStagesAsItsServiceDoes)
{
    answer(exam.name + ".startStage", Value::record({{"status", 1}, {"result", "start_stage_1"}}));
    // The first stage is open and the rest is filled with zeros, which for five stages gives
    // "10000".
    visit(exam, QString("1").leftJustified(exam.stages, '0'));
    click((exam.stages == 5 ? panel : stageList) + "stage1");
    EXPECT_EQ(begin(exam.firstStage).size(), 1);
    // The third argument of the first call is the stage. The tutors' menu sends the record's id,
    // 900; the others send the stage's own id and ignore that of the record.
    EXPECT_EQ(server.calls(exam.name + ".startStage")[0][2], exam.newRank == 9 ? 900 : exam.firstId);
}

// The exam's name is added to the test's name, so a failure tells which menu it was.
INSTANTIATE_TEST_SUITE_P(Menus, EachExam, testing::Values(chunin, jounin, specialJounin, tutor),
                         [](const auto& exam) { return exam.param.name.toStdString(); });

TEST_F(ExamMenus, ARefusalIsToldAndLeavesTheMenuAsItWas)
{
    enter(chunin);
    click(panel + "stage1");
    server.refuse("ChuninExam.startStage", "The ink is still wet.");
    click(page + "btnStart");
    EXPECT_THAT(told(), ElementsAre("The ink is still wet."));
    server.restoreAll();
    // The server agrees, but to stage 2 when stage 1 was asked for. The menu has to compare the
    // two and stay.
    answer("ChuninExam.startStage", Value::record({{"status", 1}, {"result", "start_stage_2"}}));
    click(page + "btnStart");
    EXPECT_TRUE(canClick(page + "btnStart")) << "that was leave for another stage";
    click(panel + "btnClose");
    EXPECT_TRUE(canClick("btn_ChuninExam"));
}

TEST_F(ExamMenus, AStageThatWasPassedHasNoStartAndTheNextOneDoes)
{
    // 2 is a stage that was passed and 1 one that is open. The third, with its 3, stays locked as
    // the 0 does, and the fifth has no record at all and must be locked too.
    visit(jounin, "2130");
    for (const char* tile : {"stage3", "stage4", "stage5"})
        EXPECT_EQ(at(panel + tile).currentLabel(), "locked") << tile;
    click(panel + "stage1");
    EXPECT_TRUE(shown(page + "completeMC") && !shown(page + "btnStart"));
    EXPECT_EQ(text(page + "titleTxt"), "Stage I - Hand Seals");
    click(panel + "stage2");
    EXPECT_TRUE(!shown(page + "completeMC") && shown(page + "btnStart"));
    EXPECT_EQ(text(page + "titleTxt"), "Stage II - Shinobi Tower");
    EXPECT_FALSE(shown(panel + "btnClaim") || shown(panel + "stage2.tickMC"));
}

TEST_F(ExamMenus, TabsLeadToTheChaptersThatAreOpen)
{
    const QString tab = panel + "rightPanel.tab";
    // The thirteen chapters fill six stages, two in each of the first five and three in the last.
    // So stage 4 has 1 1, stage 5 has 0 0, and stage 6 has 2 1 0: passed, open and locked.
    visit(specialJounin, "2222221100210");
    click(stageList + "stage1");
    EXPECT_TRUE(shown(stageList + "stage1.tickMC") && shown(tab + "1.tickMC") && shown(tab + "2.tickMC"));
    EXPECT_EQ(text(page + "stageMC"), "Finish Chapter 1");
    // The third tab exists for the last stage and is hidden here.
    EXPECT_FALSE(shown(tab + "3"));
    EXPECT_EQ(at(stageList + "stage5").currentLabel(), "locked");

    click(tab + "2");
    EXPECT_EQ(text(page + "titleTxt"), "Unpredicted Attack");
    click(stageList + "stage4");
    click(tab + "2");
    EXPECT_EQ(text(page + "titleTxt"), "Swords vs Ninjutsu");
    EXPECT_FALSE(shown(page + "stageMC") || shown(page + "completeMC"));

    click(stageList + "stage6");
    EXPECT_TRUE(shown(tab + "3.lockMC") && !shown(tab + "2.lockMC"));
    // A locked chapter can still be looked at; its title is shown.
    click(tab + "3");
    EXPECT_EQ(text(page + "titleTxt"), "The Released Beast");
    click(tab + "2");
    EXPECT_EQ(text(page + "titleTxt"), "Kage vs Kage");
    // Refused so that the menu stays and the call can be read without a stage being loaded.
    server.refuse("SpecialJouninExam.startStage", "Not today.");
    click(page + "btnClaim");
    // The second chapter of stage 6 is the twelfth of the exam: 11 + 11 = 22.
    EXPECT_EQ(server.calls("SpecialJouninExam.startStage")[0][2], 22);
}

TEST_F(ExamMenus, AClassIsShownByItsSkillsOwnMovie)
{
    // The separate icons can't be had, so the picture in the tooltip has to come from elsewhere.
    server.refuse("/assets/skill_icons/*", "Gone", 404);
    enter(specialJounin, specialJounin.stages);
    wait(6000);
    hover(scroll + "classSelectionMC.select_info");
    settle();
    EXPECT_EQ(at(scroll + "classSelectionMC.tooltip.iconMC.iconHolder").childCount(), 1);
}

TEST_F(ExamMenus, TheTutorsStagesComeWhenTheServerAnswersAndTheWayOutIsOpenBefore)
{
    // The answer is held back while the menu is already open. Its stages can't be clicked yet, but
    // the candidate isn't caught in it.
    server.silent("DiduvTutorExam.getData");
    enter(tutor);
    EXPECT_FALSE(canClick(stageList + "stage1"));
    EXPECT_TRUE(canClick(panel + "btnClose"));
    server.releaseHeldCalls();
    settle();
    wait(1000);
    click(stageList + "stage1");
    EXPECT_EQ(text(page + "titleTxt"), "Attack of Nemesis");
}

TEST_P(EachExam, SaysWhyItDoesNotOpenAndCanBeLeft)
{
    server.refuse(exam.name + ".getData", "The examiners are at lunch.");
    // Without the wait the message is read as soon as it comes.
    untilItRests = 0;
    enter(exam);
    EXPECT_THAT(told(), ElementsAre("The examiners are at lunch."));
    // A menu may have closed by itself after the refusal or may still be there; both are accepted,
    // as long as the village can be reached.
    if (screen(exam.name))
        click(panel + "btnClose");
    wait(1000);
    EXPECT_TRUE(canClick("btn_" + exam.name));
}

TEST_F(ExamMenus, WithoutASkillNothingBegins)
{
    enter(chunin);
    // Taken from the game's own list after entering, so the menu has to look at it at the moment
    // of the start.
    Character.character_skill_set.clear();
    click(panel + "stage1");
    EXPECT_THAT(begin(chunin.firstStage), testing::IsEmpty());
    EXPECT_THAT(told(), ElementsAre("Please equip at least 1 skill"));
    EXPECT_TRUE(canClick("btn_ChuninExam"));
}

TEST_F(ExamMenus, TheChuninPackageIsPaidOnceAndARefusalCostsNothing)
{
    // This test doesn't go through enter(), so it has to name the character whose belongings are
    // compared.
    id = LocalServer::readyId;
    server.setAccount(Value::record({{"tokens", 2500}}));
    enterVillage();
    open("ChuninPackages");
    const auto buy = [this] {
        click("panelMC.chuninPackage.btn_buy");
        EXPECT_EQ(text("txtMc.txt"), "Confirm buying Chunin Packages for 2000 Tokens ?");
        click("btn_confirm");
    };
    // Closing the question buys nothing. If it did, the purchase that follows would be turned down
    // and bring no reward.
    click("panelMC.chuninPackage.btn_buy");
    click("btn_close");
    buy();
    ASSERT_TRUE(screen("GetReward"));
    screen("GetReward").owner()->destroy();
    // 2500 - 2000 = 500 shows that the package was paid for once.
    EXPECT_EQ(Character.account_tokens, 500);
    EXPECT_TRUE(Character.character_skills.split(',').contains("skill_399"));
    expectTheSameBelongings();

    // The 500 tokens left wouldn't pay for a second package either, but the answer has to name the
    // earlier purchase, and nothing may be taken.
    buy();
    EXPECT_THAT(told(), ElementsAre("You have bought this package already."));
    expectTheSameBelongings();
}

} // namespace
} // namespace examMenusTest
