/*
 * Runs a memory game over six levels, each a round of showing, covering and repeating a row of
 * seals. The constructor plays the opening talk, initialScreen then attaches the handlers once,
 * and resetQuestion prepares a round. From there startExam, getExam and the timer lead to
 * turnTimerCompleted, which opens the tablets, and gotoSelected collects picks until checkAnswer
 * can judge them. The frame of mc_Result follows these phases, and its pointer is on in the Begin
 * phase alone. Much depends on the length of answer, which sets how many icons are shown and when
 * a try is complete.
 */
#include "features/exam/jounin/Mission_132.h"

#include "Storage/NumberUtil.h"
#include "Storage/SkillLibrary.h"

#include <numeric>

namespace {

// emptySlot and coveredSlot follow the seals 1 to 10 in one numbering of frames, which is why
// showRow can take either as its filler.
constexpr int seals = 10, lastLevel = 6, emptySlot = 11, coveredSlot = 12, blankButton = 12;

struct Level {
    int length;  // of the sequence
    int seconds; // to learn it
    std::array<int, 10> skills;
};
constexpr Level levels[lastLevel]{
    {2, 10, {13, 16, 10, 20, 1, 38, 12, 34, 9, 24}},   {2, 10, {6, 17, 28, 11, 14, 25, 7, 31, 22, 33}},
    {4, 16, {29, 30, 19, 18, 5, 15, 32, 44, 23, 25}},  {6, 26, {45, 46, 21, 47, 27, 49, 48, 50, 40, 51}},
    {8, 28, {52, 67, 53, 70, 54, 71, 55, 72, 56, 73}}, {10, 30, {74, 65, 75, 66, 76, 63, 77, 64, 78, 69}},
};

// An order of all ten seals.
std::vector<int> shuffled(const std::function<double()>& draw)
{
    std::vector<int> rest(seals), order;
    std::iota(rest.begin(), rest.end(), 1);
    while (!rest.empty()) {
        // Needs a draw from 0 up to but not including 1, since 1 would point past the end. With
        // ten seals left, 0.35 gives place 3, which is seal 4; erasing it keeps the order free of
        // repeats.
        const auto place = rest.begin() + int(draw() * double(rest.size()));
        order.push_back(*place);
        rest.erase(place);
    }
    return order;
}

// They are the technique's own, so they are the same each time.
std::vector<int> sealsOf(int skill, int level)
{
    // The level is part of the seed, so skill 25, which stands in levels 2 and 3, gets the seeds
    // 2025 and 3025. Changing this formula, or the way shuffled draws, changes the seals of the
    // techniques.
    PM_PRNG fixed(quint32(1000 * level + skill));
    std::vector<int> order = shuffled([&] { return fixed.nextDouble(); });
    order.resize(size_t(levels[level - 1].length));
    return order;
}

// Not every number is taught here; for the others there is one that is.
QString skillOfNumber(int number)
{
    // Pads to two digits: 5 becomes "skill_05".
    const QString id = QString("skill_%1").arg(number, 2, 10, QChar(u'0'));
    if (SkillLibrary.getSkillInfo(id)["skill_id"] == id)
        return id;
    QStringList taught;
    for (int type = 1; type <= 7; ++type)
        taught += SkillLibrary.getSkillIds(type);
    // The larger-of-1 guard avoids a division by zero when nothing is taught, and value() then
    // falls back to the id that was asked for.
    return taught.value(number % std::max<int>(1, int(taught.size())), id);
}

} // namespace

Mission_132::Mission_132(Main& main, Clip content)
    : ExamStage(
          main, std::move(content),
          {"Welcome to the jounin exam, and to the one day of the year on which I wear the hat.",
           "Five tests make a Jounin.\nNobody has ever asked for a sixth.",
           "I'll watch from the shade. If I look asleep, I'm marking.", "Has it begun? No? Then I'm early again.",
           "IS THAT A CANDIDATE? GOOD. I LIKE THE SMALL ONES.", "In my day there were rocks in it.",
           "To the exam hall, everybody. Shoes off, please. The floor is older than the village.",
           "[playername]! I'd hoped that it would be you.\nI'm the examiner, so I mustn't smile.\nI'm smiling inside.",
           "I show you a technique, and the hand seals that make it. Then I cover them, and you make them again, in "
           "order.\n"
           "Six techniques. At the third mistake, we go home.",
           "All six! I'd have needed the book. The second test is at the Tower of Returned Letters. Follow the post.",
           "That was the third. Hands forget; it's why we write things down. Shake them out, and come again."}),
      panelMC(clip["panelMC"]), mc_Result(panelMC["mc_Result"])
{
    clearBoard();
    panelMC["skill_icon"].hide();
    showRound();
    showDialogue({{{0}, "yudai"},
                  {{1}, "yudai"},
                  {{2}, "mizukage"},
                  {{3}, "kazekage"},
                  {{4}, "raikage"},
                  {{5}, "tsuchikage"},
                  {{6}, "yudai"},
                  {{7}, "shin"},
                  {{8}, "shin"}},
                 [this] { initialScreen(); });
}

void Mission_132::initialScreen()
{
    panelMC["helpmc"].hide();
    panelMC["skill_icon"].show();
    onClick(mc_Result, &Mission_132::startExam);
    for (int button = 1; button <= seals; ++button) {
        const Clip tablet = panelMC.numbered("btn_", button);
        onClick(tablet, &Mission_132::gotoSelected, button);
        on(tablet, Event::RollOver, [tablet] { tablet.setScale(1.07); });
        on(tablet, Event::RollOut, [tablet] { tablet.setScale(1); });
    }
    resetQuestion();
}

void Mission_132::resetQuestion()
{
    const Level& level = levels[currentQuestionNumber - 1];
    const int skill = level.skills[size_t(NumberUtil::getRandom() * double(level.skills.size()))];
    // The seals come from the number in the table, even where skillOfNumber puts another
    // technique's name and icon on the board.
    answer = sealsOf(skill, currentQuestionNumber);
    userAnswers.clear();

    const QString skillId = skillOfNumber(skill);
    panelMC["txt_skillname"].setText(SkillLibrary.getSkillInfo(skillId)["skill_name"].toString());
    icons.loadIconSWF("skills", skillId, panelMC["skill_icon.iconHolder"]);
    // Must come before showRow, because it hides all ten icons and showRow brings back those that
    // the answer needs. It also opens the start button again.
    clearBoard();
    showRow({}, emptySlot);
}

void Mission_132::startExam()
{
    // Turns the pointer off along with the new frame, so a second press in the next half second
    // can't start a second countdown.
    showResult(Pressed);
    after(500, &Mission_132::getExam);
}

void Mission_132::getExam()
{
    showRow(answer, emptySlot);
    // Unlike the seals of a technique, the places of the tablets are drawn afresh each time, so
    // the order can't be learnt by position.
    std::ranges::copy(shuffled(NumberUtil::getRandom), shownOn.begin());
    for (int button = 1; button <= seals; ++button) {
        panelMC.numbered("btn_", button).gotoAndStop(shownOn[size_t(button - 1)]);
        letAnswer(button, false);
    }
    showResult(Memorising);
    secondsLeft = levels[currentQuestionNumber - 1].seconds;
    mc_Result["txt_timmer"].setText(secondsLeft);
    scope.every(
        1000, [this] { turnTimerTick(); }, secondsLeft, [this] { turnTimerCompleted(); });
}

void Mission_132::turnTimerTick()
{
    // Counts down before showing: with 10 seconds the first tick shows 9.
    mc_Result["txt_timmer"].setText(--secondsLeft);
}

void Mission_132::turnTimerCompleted()
{
    showRow({}, coveredSlot);
    for (int button = 1; button <= seals; ++button)
        letAnswer(button, true);
    showResult(Answering);
}

void Mission_132::gotoSelected(int button)
{
    // A used tablet stays shut for the rest of the try, which costs nothing because an answer
    // never holds the same seal twice.
    letAnswer(button, false);
    // Stores the seal and not the button: if button 3 shows seal 8, then 8 is what gets compared.
    userAnswers.push_back(shownOn[size_t(button - 1)]);
    showRow(userAnswers, coveredSlot);
    landSeal();
    if (userAnswers.size() == answer.size())
        checkAnswer();
}

void Mission_132::checkAnswer()
{
    // Shuts the tablets that weren't used, so no further pick can lengthen userAnswers while the
    // result is on show.
    for (int button = 1; button <= seals; ++button)
        letAnswer(button, false);
    win = userAnswers == answer;
    showResult(win ? Right : Wrong);
    playSound(win ? "reward" : "dodge");
    if (win) {
        // The sixth right answer raises the number to 7 and leaves before showRound and
        // resetQuestion, which would read past the end of levels.
        if (++currentQuestionNumber > lastLevel)
            return showDialogue({{{9}, "shin"}}, [this] { onPass(); });
        showRound();
        after(2500, &Mission_132::resetQuestion);
        return;
    }
    // Empties heart 3 first, then 2, then 1, as the old value names the clip. The level stays as
    // it is, so the next round draws again from the same ten techniques.
    panelMC.numbered("mc_heart_", heart--).gotoAndStop("empty");
    if (heart == 0)
        showDialogue({{{10}, "shin"}}, [this] { backToVillage(); });
    else
        after(2000, &Mission_132::resetQuestion);
}

void Mission_132::onPass()
{
    finishStage("JouninExam.finishStage", asPlayerKeyFirst(6, win, currentQuestionNumber));
}

// ---- What is shown.

void Mission_132::clearBoard()
{
    for (int place = 1; place <= seals; ++place) {
        // letAnswer turns the pointer on, so it has to be turned off after this call and not
        // before, or blank tablets could be clicked.
        letAnswer(place, true);
        panelMC.numbered("btn_", place).gotoAndStop(blankButton);
        panelMC.numbered("btn_", place).setPointerEnabled(false);
        panelMC.numbered("icon_", place).hide();
    }
    showResult(Begin);
}

void Mission_132::showResult(Result result)
{
    mc_Result.gotoAndStop(result);
    mc_Result.setPointerEnabled(result == Begin);
}

void Mission_132::showRound()
{
    panelMC["txt_round"].setText(QString("Skill: %1 / 6").arg(currentQuestionNumber));
}

// The row stands in the middle, as long as the answer. What isn't among the seals is filled with the rest.
void Mission_132::showRow(const std::vector<int>& seals, int rest)
{
    for (size_t place = 0; place < answer.size(); ++place) {
        const Clip icon = iconAt(place);
        icon.show();
        icon.gotoAndStop(place < seals.size() ? seals[place] : rest);
    }
}

Clip Mission_132::iconAt(size_t place) const
{
    // Centres the row among ten icons: two seals give offset 5 and use icons 5 and 6, while ten
    // give 1 and use them all.
    const int offset = 5 - (int(answer.size()) - 1) / 2;
    return panelMC.numbered("icon_", offset + int(place));
}

void Mission_132::landSeal()
{
    // Needs at least one pick, as the subtraction would wrap round on an empty list; gotoSelected
    // adds the pick first.
    const Clip icon = iconAt(userAnswers.size() - 1);
    icon.setScale(1.35);
    scope.tween(icon, {.scaleX = 1, .scaleY = 1}, 180, Ease::BackOut);
}

void Mission_132::letAnswer(int button, bool enabled)
{
    panelMC.numbered("btn_", button).setPointerEnabled(enabled);
    // Undoes the growth from hovering, in case a tablet is shut while the pointer is still on it.
    panelMC.numbered("btn_", button).setScale(1);
    enableButton(panelMC.numbered("btn_", button), enabled);
}
