/*
 * Runs a written test along the timeline of panelMC, where three frames call onWelcome,
 * onQuestions and onResultFrame, and buttons send it on from each. The questions are shuffled
 * once, when the stage is built, and question_nr then walks through them. `questions` and
 * `answers` share their index, so neither may change its order during the test. After a pass both
 * are reported through finishStage, otherwise the last button leads back to the village.
 */
#include "features/exam/chunin/Mission_55.h"

#include "Storage/NumberUtil.h"
#include "app/popups/Dialogue.h"

namespace {

constexpr int welcomeFrame = 13, questionFrame = 23, resultFrame = 48, neededAnswers = 3;

// As the server gets it: the question, its options, the right one's place among them from 0, and its number.
Value question(int id, const char* q, const Value& options, int right)
{
    return Value::record({{"q", q}, {"c", options}, {"a", right}, {"id", id}});
}

Value drawQuestions()
{
    // The right option must not be at place 0, since that is what a question left unanswered
    // counts as. There must be five questions, as `answers` has five places and the titles say "/
    // 5", and no more than five options, one for each answer clip.
    Value bank{
        question(1, "What did Shin press into your hand on your first day?",
                 {"A letter opener", "A fish", "A bamboo stick", "The bill", "Nothing. [playername] was born armed."},
                 2),
        question(2, "You have run out of CP. What do you do?",
                 {"Attack, but sadly", "Dodge the question", "Run", "Charge", "Borrow some from the enemy"}, 3),
        question(3, "Which art shows people what isn't there?",
                 {"Taijutsu", "Genjutsu", "Legwork", "Bookkeeping", "Hospitality"}, 1),
        question(
            4, "How many friends can come along on a mission?",
            {"One, and he carries", "Two", "Three, if they share a hat", "All of them", "It depends on the dumplings"},
            1),
        question(5, "Which of these gives you back HP?",
                 {"A scroll", "A rice ball", "An apology", "A whetstone", "A short walk"}, 1)};
    Value drawn = Value::list();
    // Each question drawn is taken out of the bank, so none comes twice and the loop ends when all
    // are out.
    while (!bank.isEmpty()) {
        // The place is valid as long as getRandom stays below 1: with five questions left, 0.5
        // gives 2.5 and so place 2.
        const int place = int(NumberUtil::getRandom() * bank.size());
        drawn.push(bank[place]);
        bank.removeAt(place);
    }
    return drawn;
}

} // namespace

Mission_55::Mission_55(Main& main, Clip content)
    : ExamStage(main, std::move(content),
                {"Good morning. This is the chunin exam, and I'm Yuuhi. The first part is written: five questions, one "
                 "right answer each. You may look out of the window. The herons don't know, either."}),
      panelMC(clip["panelMC"]), questions(drawQuestions())
{
    atFrame(panelMC, welcomeFrame, &Mission_55::onWelcome);
    atFrame(panelMC, questionFrame, &Mission_55::onQuestions);
    atFrame(panelMC, resultFrame, &Mission_55::onResultFrame);
}

void Mission_55::onWelcome()
{
    panelMC.stop();
    panelMC["npcName"].setText("Yuuhi:");
    panelMC["npcTxt"].setText(textArr[0]);
    onClick(panelMC["startBtn"], &Mission_55::gotoExam);
}

void Mission_55::gotoExam()
{
    panelMC.gotoAndPlay("exam");
    panelMC["table.title"].setText("Question 1 / 5");
}

void Mission_55::onQuestions()
{
    panelMC.stop();
    for (int option = 1; option <= 5; ++option)
        onClick(panelMC.numbered("answer_", option), &Mission_55::gotoSelected, option);
    onClick(panelMC["resultBtn"], &Mission_55::nextQuestion);
    loadQuestion();
}

void Mission_55::loadQuestion()
{
    const Value asked = questions[question_nr];
    panelMC["table.title"].setText(QString("Question %1 / 5").arg(question_nr + 1));
    panelMC["table.question"].setText(asked["q"].toString());
    // The clips are the same for each question, so the mark of the previous choice has to be
    // cleared. '@' comes just before 'A' in the character table, so option 1 is lettered A and
    // option 5 is E.
    for (int option = 1; option <= asked["c"].size(); ++option) {
        const Clip answer = panelMC.numbered("answer_", option);
        answer.gotoAndStop("normal");
        answer["txt"].setText(
            QString("%1) %2").arg(QChar(u'@' + option)).arg(withPlayerName(asked["c"][option - 1].toString())));
    }
    // At the fifth question question_nr is 4, and the button for the results takes the place of
    // the other. Both call nextQuestion, which finds no further question and plays the results.
    const bool isLast = question_nr + 1 == questions.size();
    offClick(panelMC["nextBtn"]); // a hurried second tap is no answer to the question that it brings
    onClick(panelMC["nextBtn"], &Mission_55::nextQuestion);
    panelMC["nextBtn"].setVisible(!isLast);
    panelMC["resultBtn"].setVisible(isLast);
}

// The last choice counts.
void Mission_55::gotoSelected(int option)
{
    for (int other = 1; other <= 5; ++other)
        panelMC.numbered("answer_", other).gotoAndStop(other == option ? "selected" : "normal");
    // Clips count from 1 and the data from 0: a tap on answer_3 stores 2, which is right where the
    // question's "a" is 2.
    answers.setAt(question_nr, option - 1);
}

void Mission_55::nextQuestion()
{
    // The number is raised before it is compared: going from 3 to 4 loads the fifth question, and
    // from 4 to 5 ends the test.
    if (++question_nr < questions.size())
        loadQuestion();
    else
        panelMC.gotoAndPlay("results");
}

// A question without an answer counts as the first option, which is never right.
void Mission_55::onResultFrame()
{
    panelMC.stop();
    int right = 0;
    for (int place = 0; place < questions.size(); ++place) {
        const int answer = answers[place].toInt(), wanted = questions[place]["a"].toInt();
        const Clip mark = panelMC.numbered("ansMc_", place);
        mark["tickMc"].gotoAndStop(answer == wanted ? "right" : "wrong");
        mark["yourAnsTxt"].setText(QString("Your Answer : %1").arg(answer + 1));
        mark["corrAnsTxt"].setText(QString("Correct Answer : %1").arg(wanted + 1));
        right += answer == wanted;
    }
    const bool pass = right >= neededAnswers;
    // Three right answers give index 0 and "great", four "excellent", five "perfect". The list is
    // read only after a pass, so the index can't be negative. With a lower neededAnswers or more
    // questions it would need more words: five right with two needed would ask for index 3.
    panelMC["resultMc"].gotoAndStop(pass ? QStringList{"great", "excellent", "perfect"}[right - neededAnswers]
                                         : "fail");
    onClick(panelMC["okBtn"], pass ? &Mission_55::onFinishStage1 : &Mission_55::backToVillage);
}

void Mission_55::onFinishStage1()
{
    // A second tap while the report is under way would send it twice.
    offClick(panelMC["okBtn"]);
    finishStage("ChuninExam.finishStage", asPlayerKeyFirst(1, true, questions, answers));
}
