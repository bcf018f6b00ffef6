// The four exams, from their menus to the promotions.
#include "Combat/Rehearsal.h"
#include "features/minigames/HealingHands.h"
#include "features/minigames/PhotoHands.h"
#include "features/minigames/QuickHands.h"
#include "life/Hands.h"

namespace life {
namespace {

// Chapters are numbered from 1 straight through an exam, so chapters 1 and 2 make stage 1, and 3
// and 4 make stage 2.
constexpr int chaptersOfAStage = 2;

// Some battles are over when a helper falls, some when the first enemy does.
bool isLostFor(const combat::Fight& fight)
{
    const auto& team = fight.team(combat::Team::Player);
    // The death of the first fighter always loses. That of a helper loses only while the first
    // enemy stands: if both are down, the battle counts as won.
    return team[0]->isDead() ||
           (std::ranges::any_of(team, &combat::Fighter::isDead) && !fight.team(combat::Team::Enemy)[0]->isDead());
}

// ---- The games, each a stage's first chapter. All but the first have three rounds.

constexpr int rounds = 3;

void huntPhotos(Playthrough& game)
{
    game.click("panel.noPayBtn");
    game.wait(PhotoHands::countdown);
    PhotoHands(game).clearAllStages();
}

void runAlong(Playthrough& game)
{
    game.click("panelMC.btnPay");
    for (int round = 1; round <= rounds; ++round) {
        quickHands::runAlong(game);
        // The button for another round is clicked between rounds only, so twice for three rounds.
        if (round < rounds)
            game.click("panelMC.btnNext");
    }
}

void nameSkills(Playthrough& game)
{
    game.click("panel.noPayBtn");
    for (int round = 1; round <= rounds; ++round) {
        // The text after the slash is the number of skills to name, so "0/12" asks for twelve. It
        // is read afresh in each round, as the number need not stay the same.
        for (int needed = game.text("panel.passTxt").section('/', 1).toInt(); needed > 0; --needed)
            quickHands::nameSkill(game);
        game.wait(500);
        if (round < rounds)
            game.click("panel.againBtn2");
    }
}

void shootBoards(Playthrough& game)
{
    constexpr int pace = 325;
    game.click("panelMC.instMC.btnClose");
    for (int round = 1; round <= rounds; ++round) {
        quickHands::shootBoards(game, pace);
        game.wait(1600);
        if (round < rounds)
            game.click("panelMC.btnNext");
    }
}

void healPatients(Playthrough& game)
{
    constexpr int pace = 420;
    game.click("panel.btnClose");
    for (int round = 1; round <= rounds; ++round) {
        game.wait(HealingHands::introAndCountdown);
        HealingHands(game).playStage(pace);
        if (round < rounds)
            game.click("panel.winNoPay");
    }
}

// In the order of the stages, because playStage picks by chapter / 2. The games are the odd
// chapters: 1 gives index 0, and 7 gives index 3, shootBoards.
constexpr void (*miniGames[])(Playthrough& game){huntPhotos, runAlong, nameSkills, shootBoards, healPatients};

} // namespace

// An exam's battle, on auto. Some of the enemies break it off.
QStringList Hands::endBattle(bool)
{
    wait(800);
    if (!isFighting()) {
        ADD_FAILURE() << "No battle is under way.";
        throw Defeat();
    }
    // The names are noted before the fighting, as there may be no battle left to ask afterwards.
    QStringList enemies;
    for (const combat::Fighter* enemy : BattleManager.getBattle()->fight().team(combat::Team::Enemy))
        enemies << enemy->player_identification;
    rehearsal::waitForTurn(*this);
    lightAutoBattle();
    bool isLost = false;
    waitUntil([&] {
        // The verdict is renewed at every look for as long as there is a battle, and the last one
        // stands once it is gone. A dialogue also ends the wait, for enemies who stop to talk
        // leave the battle unfinished.
        if (Battle* battle = BattleManager.getBattle())
            isLost = isLostFor(battle->fight());
        return !isFighting() || shown("dialogueTxt");
    });
    wait(1250);
    if (isLost)
        throw Defeat();
    return enemies;
}

bool Hands::sitStage(const Exam& exam, int stage)
{
    // Success is read from the exam's own count of passed stages, before and after, and not from
    // how the battles went.
    const int before = passed(exam);
    openMenu(exam);
    const bool hasChapters = exam.firstStage > 10;
    if (hasChapters) {
        // Stage 7 gives part 3, so the fourth stage and its first tab. The part is held at 5
        // because the last stage may have a third chapter: 13 gives the sixth stage, tab 3.
        const int part = std::min((stage - 1) / chaptersOfAStage, 5);
        click(QString("panelMC.panel.stageMc.stage%1").arg(part + 1));
        click(QString("panelMC.panel.rightPanel.tab%1").arg(stage - chaptersOfAStage * part));
        click("panelMC.panel.rightPanel.tabMc.btnClaim");
    } else {
        click("panelMC.panel.stage" + QString::number(stage));
        click("panelMC.panel.rightPanel.tabMc.btnStart");
    }
    try {
        playStage(exam, stage);
    } catch (const Defeat&) {
        // A defeat still has its closing talk, and perhaps a button to claim, before the village
        // comes back.
        wait(1500);
        listen();
        if (shown("btn_claim"))
            tap("btn_claim");
    }
    wait(500);
    expectBackInTheVillage();
    return passed(exam) > before;
}

void Hands::playStage(const Exam& exam, int stage)
{
    listen();
    switch (exam.which) {
    case ExamManager::Exam::Chunin: return playChuninStage(stage);
    case ExamManager::Exam::Jounin: return playJouninStage(stage);
    case ExamManager::Exam::SpecialJounin:
    case ExamManager::Exam::DiduvTutor: break;
    }
    const auto& chapters = exam.which == ExamManager::Exam::DiduvTutor ? lessons : divisions;
    // Chapter ids run on across the exams, so the stage is counted from the exam's first id. A
    // chapter that is not in the list has no route to walk and is one of the games.
    const auto walked = std::ranges::find(chapters, exam.firstStage + stage - 1, &Chapter::id);
    if (walked == chapters.end()) {
        miniGames[stage / chaptersOfAStage](*this);
        wait(1700);
        listen();
        return;
    }
    // The steps of a route are parted by a comma and a space, and are taken strictly in turn.
    for (const QString& step : walked->route.split(", "))
        take(step);
    hearAndFight();
}

void Hands::playChuninStage(int stage)
{
    // The questions are the whole of this stage, so it returns without looking for a battle.
    if (stage == 1) {
        answerQuestions([](int) { return true; });
        return click("panelMC.okBtn");
    }
    if (stage == 2)
        fetchScrolls();
    hearAndFight();
    if (stage == 5)
        takeCertificate();
}

void Hands::playJouninStage(int stage)
{
    // Stage 4 has no branch, as it needs nothing but the talking and fighting at the end. The
    // others first walk or play their way there.
    if (stage == 1) {
        for (int skill = 1; skill <= 6; ++skill)
            makeSeals(learnSeals());
    } else if (stage == 2) {
        for (int floor = 1; floor <= 4; ++floor) {
            walkTo("enterMc");
            beat();
        }
    } else if (stage == 3) {
        for (int level = 1; level <= 4; ++level) {
            // The exits are taken from 4 down to 1 while the barriers go up from 1 to 4. After the
            // last barrier there is no further area to walk to.
            leaveBy(5 - level);
            walkTo("npcMc");
            openBarrier(level);
            wait(1100);
            if (level < 4)
                walkTo("linkAreaMc");
        }
    } else if (stage == 5) {
        walkTo("NpcMc");
    }
    hearAndFight();
    if (stage == 5)
        takeCertificate();
}

void Hands::takeCertificate()
{
    wait(3000);
    // Tapped by position, after time enough for the certificate to appear.
    tapAt({960, 540});
    settle();
}

// For as long as anybody speaks or strikes.
void Hands::hearAndFight()
{
    // Listening comes before the question, since a talk can start a battle and a battle can end in
    // a talk. The loop is over when a talk has ended and no battle follows. A Defeat from
    // endBattle breaks it off.
    while (listenToTheEnd(), isFighting())
        endBattle();
}

void Hands::claimPromotion(const Exam& exam)
{
    openMenu(exam);
    // Without a claim button, the promotion is an animated scroll that takes six seconds before
    // its buttons can be used. The Special Jounin must choose a class on it first, and has a
    // second button to press after the scroll.
    if (shown("panelMC.panel.btnClaim")) {
        click("panelMC.panel.btnClaim");
    } else {
        const QString scroll = "panelMC.panel.finishAni.";
        wait(6000);
        if (exam.which == ExamManager::Exam::SpecialJounin) {
            click(scroll + "classSelectionMC.select_heal");
            click(scroll + "classSelectionMC.btnComfirm");
            tap("btn_confirm");
        }
        tap(scroll + "btnGo");
        if (exam.which == ExamManager::Exam::SpecialJounin)
            tap("panelMC.panel.rewardAni.panelMC.btnGo");
    }
    wait(500);
    acceptReward();
    // The menu may have closed by itself, so it is closed only if it can be.
    if (canClick("panelMC.panel.btnClose"))
        tap("panelMC.panel.btnClose", 2000);
}

} // namespace life
