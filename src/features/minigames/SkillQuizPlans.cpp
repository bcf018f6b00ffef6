// What is asked on the sail, in both exams.
#include "features/minigames/QuickHands.h"
#include "features/minigames/SkillQuiz.h"
#include "features/minigames/Views.h"
#include "legacy/data/AppData.h"

namespace {

using Script = MiniGameStage::Script;
using legacy::AppData;

// The numbers in opening, won and lost are indexes into textArr, beside the name of the speaker: 0
// and 1 open the chapter, 2 closes a won game and 3 a lost one. The lists in textsByLanguage hold
// the same four texts in the same order, so a line added or moved in one has to move in the others
// as well, or the indexes point to the wrong words.
const Script Mission_203{
    .textArr = {"Your third craft is knowing what is about to hit you. Most people find out afterwards.",
                "My sail is the screen. Look at what is played on it, then tell me its name.\nThe frogs know, but they "
                "aren't allowed to say.",
                "You knew them all by their sleeves. Nobody will surprise you now, which is a pity on birthdays.",
                "It was the other one. It often is. Come back when I've filled the lamp."},
    .textsByLanguage =
        {{AppData::PT,
          {"O seu terceiro ofício é saber o que está prestes a atingi-lo. A maioria só descobre depois.",
           "A minha vela é a tela. Veja o que se apresenta nela e diga-me o nome.\nOs sapos sabem, mas não podem "
           "dizer.",
           "Reconheceu todos pelas mangas. Ninguém mais vai surpreendê-lo, o que é uma pena nos aniversários.",
           "Era o outro. Costuma ser. Volte quando eu tiver enchido a lâmpada."}},
         {AppData::ZH,
          {"你的第三門手藝，是知道什麼東西正要打到你。多數人事後才知道。",
           "我的船帆就是幕布。看清上面演的是什麼，再告訴我它的名字。\n青蛙知道，但牠們不准說。",
           "你光看袖子就全認出來了。從此沒有人能給你驚喜，生日時有點可惜。",
           "是另一個。往往都是另一個。等我添滿燈油再來吧。"}},
         {AppData::CN,
          {"你的第三门手艺，是知道什么东西正要打到你。多数人事后才知道。",
           "我的船帆就是幕布。看清上面演的是什么，再告诉我它的名字。\n青蛙知道，但它们不准说。",
           "你光看袖子就全认出来了。从此没有人能给你惊喜，生日时有点可惜。",
           "是另一个。往往都是另一个。等我添满灯油再来吧。"}},
         {AppData::DE,
          {"Dein drittes Handwerk: wissen, was dich gleich trifft. Die meisten erfahren es hinterher.",
           "Mein Segel ist die Leinwand. Sieh dir an, was darauf gespielt wird, und nenn mir den Namen.\nDie Frösche "
           "wissen es, dürfen aber nichts sagen.",
           "Du hast alle am Ärmel erkannt. Dich überrascht niemand mehr. Schade um die Geburtstage.",
           "Es war das andere. Das ist es oft. Komm wieder, wenn ich die Lampe gefüllt habe."}},
         {AppData::ES,
          {"Tu tercer oficio es saber qué está a punto de golpearte. Casi todos se enteran después.",
           "Mi vela es la pantalla. Mira lo que se representa en ella y dime su nombre.\nLas ranas lo saben, pero no "
           "pueden decirlo.",
           "Los has reconocido todos por las mangas. Ya nadie te sorprenderá, una lástima en los cumpleaños.",
           "Era el otro. Suele serlo. Vuelve cuando haya llenado la lámpara."}}},
    .opening = {{{0}, "yudai"}, {{1}, "perceive"}},
    .won = {{{2}, "perceive"}},
    .lost = {{{3}, "perceive"}},
    .service = "SpecialJouninExam",
    .stage = 15,
    .tooFewTokens = "Not enough token",
    .buysKeyFirst = true,
};
// The first total is what the view SkillQuiz-cleared meets with its three right answers.
const SkillQuiz::Rules inColour{.totalCorrectOfMission = {3, 6, 9}, .timerArr = {10, 10, 10}};

// It has no textsByLanguage, so textArr is its one source of words.
const Script Mission_248{
    .textArr = {"A tutor knows every skill in the dark, and from behind. That is where pupils practise.",
                "I've put the lamp behind them. You get the shadows; the colours have gone home.\nThe frogs still "
                "aren't allowed to say.",
                "All of them, in the dark. Your pupils will think that you have eyes in the back of your head. Let "
                "them.",
                "They do look alike without their colours. So do we all. Come back tomorrow night."},
    .opening = {{{0}, "yudai"}, {{1}, "perceive"}},
    .won = {{{2}, "perceive"}},
    .lost = {{{3}, "perceive"}},
    .service = "DiduvTutorExam",
    .stage = 28,
    .tooFewTokens = "Not enough token",
    .buysKeyFirst = true,
};
// Harder than inColour at the start, with 4 and 7 in place of 3 and 6, while the last total stays
// 9. The timers shrink from 10 to 8 instead of staying level.
const SkillQuiz::Rules inShadows{.totalCorrectOfMission = {4, 7, 9}, .timerArr = {10, 9, 8}};

void addSkillQuizzes(Registry& registry)
{
    // The rules are handed over by address. They are constants of the namespace, so the pointers
    // hold for as long as the program runs.
    addExamStage<SkillQuiz>(registry, "Mission_203", Mission_203, &inColour);
    addExamStage<SkillQuiz>(registry, "Mission_248", Mission_248, &inShadows);
}

void addSkillQuizViews(Registry& registry)
{
    // The 2 is the number of taps that carry the player through the opening, one for each of its
    // two texts. A script with a longer opening needs more, or the taps that follow land on the
    // words instead of the game.
    const auto quiz = [](std::vector<TapInGame> taps, ExamManager::Exam exam = ExamManager::Exam::SpecialJounin) {
        return inMiniGame(exam, "stage3c1", 2, std::move(taps));
    };
    // Both tap the same button and differ in how long they wait afterwards: 2.7 seconds or 7.
    const TapInGame start{"panel.noPayBtn", 2700}, asked{"panel.noPayBtn", 7000};
    // The right answers come first, then the wrong ones. With 1 and 1, answer 0 passes true to
    // nameSkill and answer 1 passes false. The steps run long after this function has returned, so
    // quiz and the numbers are captured by copy.
    const auto answered = [quiz](int right, int wrong, int then) {
        return [=](Tour& tour) {
            quiz({{"panel.noPayBtn"}})(tour);
            for (int answer = 0; answer < right + wrong; ++answer)
                quickHands::nameSkill(tour, answer < right);
            tour.wait(then);
        };
    };
    registry.view("SkillQuiz-rules", quiz({}));
    registry.view("SkillQuiz", quiz({start}));
    // The server's answer is laid down before the game is entered, so that it is there by the time
    // the pay panel is confirmed.
    registry.view("SkillQuiz-heron", [quiz, asked](Tour& tour) {
        tour.answer("SpecialJouninExam.extraTime", Value::record({{"status", 1}}));
        quiz({asked, {"panel.payPanel.confirmBtn", 200}})(tour);
    });
    registry.view("SkillQuiz-help", quiz({asked, {"panel.btnHelp"}}));
    registry.view("SkillQuiz-right", answered(1, 0, 400));
    registry.view("SkillQuiz-wrong", answered(1, 1, 1200));
    registry.view("SkillQuiz-cleared", answered(3, 0, 1000));
    // Two right answers stay one short of the first total of 3, and eight wrong ones follow.
    registry.view("SkillQuiz-lost", answered(2, 8, 3500));
    // The other exam also changes who plays: inMiniGame enters the village as Godwit for it, and
    // as Crake otherwise.
    registry.view("SkillQuiz-shadows", quiz({start}, ExamManager::Exam::DiduvTutor));
}

// Stands last because objects of one source are built from top to bottom, so the scripts and rules
// above exist before it does.
const Screens skillQuizzes{addSkillQuizzes, addSkillQuizViews};

} // namespace
