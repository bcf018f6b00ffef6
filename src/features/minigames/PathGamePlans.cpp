// The way to the forward post office, in both exams.
#include "features/minigames/PathGame.h"
#include "features/minigames/QuickHands.h"
#include "features/minigames/Views.h"
#include "legacy/data/AppData.h"

using legacy::AppData;

// A point's tick is compared for equality, one point a step, so ticks have to start at 1 or later
// and rise strictly; a repeated one would never match, and the end behind it would never come.
// `OBJECT_ENDING` goes last, as the run bar takes the last tick for the whole way. An obstacle
// holds the stage for 75 ticks of the clock, 15 of the path, so 15 is the smallest gap at which
// the next still comes up. `hits` follows the order of `Obstacle`, and each translation keeps the
// seven entries of `textArr`.
const PathGame::Plan PathGame::Mission_202{
    .script = {.textArr = {"Your second craft is being on time. The forward post office is still open. Nobody has told "
                           "it about the war.",
                           "That's my causeway. Whatever stands on it is on fire, has an axe, or is a hole.",
                           "You carry the mail, [playername]. Each thing in your way wants its own number of taps.\n"
                           "Not one more. They take offence.",
                           "Wait until the ring has closed. Taps before that are only nerves.\n"
                           "Three rounds. If you're late, they close for lunch.",
                           "On time, [playername]. The clerk nearly looked up.",
                           "Here's your report, with a stamp. The scorch marks are yours.",
                           "They had closed. The letters will keep, and so will the causeway, mostly."},
               .textsByLanguage =
                   {{AppData::PT,
                     {"O seu segundo ofício é a pontualidade. O correio avançado continua aberto. Ninguém lhe falou da "
                      "guerra.",
                      "Este é o meu passadiço. O que está em cima dele arde, tem um machado ou é um buraco.",
                      "As cartas são com você, [playername]. Cada coisa no caminho quer o seu próprio número de "
                      "toques.\nNem mais um. Elas se ofendem.",
                      "Espere o anel se fechar. Antes disso, os toques são só nervos.\n"
                      "Três voltas. Se chegar tarde, fecham para o almoço.",
                      "Na hora certa, [playername]. O funcionário quase levantou os olhos.",
                      "Aqui está o seu relatório, com carimbo. As queimaduras são suas.",
                      "Já tinham fechado. As cartas aguentam, e o passadiço também, quase todo."}},
                    {AppData::ZH,
                     {"你的第二門手藝是準時。前線郵局還開著。沒有人告訴它打仗了。",
                      "那是我的棧道。上面的東西，不是著了火，就是拿著斧頭，再不然就是個洞。",
                      "[playername]，信由你送。路上每樣東西都有自己要的點擊次數。\n多一下都不行，它們會生氣。",
                      "等圓環合上再點，早點的只算緊張。\n"
                      "跑三趟，[playername]。遲到的話，他們就去吃午飯了。",
                      "準時，[playername]。櫃員差點抬起頭來。", "這是你的報告，蓋過章了。焦痕是你自己的。",
                      "他們已經關門了。信放著不會壞，棧道大致上也不會。"}},
                    {AppData::DE,
                     {"Dein zweites Handwerk ist die Pünktlichkeit. Das vordere Postamt hat noch geöffnet. Vom Krieg "
                      "hat ihm niemand erzählt.",
                      "Das ist mein Steg. Was darauf steht, brennt, hat eine Axt oder ist ein Loch.",
                      "Du trägst die Post, [playername]. Was dir im Weg steht, will genau so oft angetippt werden, wie "
                      "es will.\nNicht einmal mehr. Sonst ist es beleidigt.",
                      "Warte, bis der Ring sich geschlossen hat. Vorher sind es nur die Nerven.\n"
                      "Drei Runden. Wer zu spät kommt, steht vor der Mittagspause.",
                      "Pünktlich, [playername]. Der Beamte hätte fast aufgeblickt.",
                      "Hier ist dein Bericht, mit Stempel. Die Brandflecken sind von dir.",
                      "Sie hatten schon zu. Die Briefe halten sich, und der Steg auch, größtenteils."}}},
               .opening = {{{0}, "yudai"}, {{1}, "maeda"}, {{2}, "maeda"}, {{3}, "maeda"}},
               .won = {{{4}, "maeda"}, {{5}, "maeda"}},
               .lost = {{{6}, "maeda"}},
               .service = "SpecialJouninExam",
               .stage = 13,
               .tooFewTokens = "Token not enough"},
    .hits = {1, 1, 3, 2, 3, 2},
    .stages = {{{"The Morning Round",
                 70,
                 {{20, OBJECT_TREASURY},
                  {45, OBJECT_HOLD},
                  {65, OBJECT_LIGHT},
                  {85, OBJECT_LIGHT2},
                  {105, OBJECT_LIGHT2},
                  {125, OBJECT_TREASURY},
                  {145, OBJECT_HOLD},
                  {160, OBJECT_HOLD},
                  {180, OBJECT_ENEMY},
                  {200, OBJECT_LIGHT2},
                  {220, OBJECT_LIGHT},
                  {240, OBJECT_TREASURY},
                  {260, OBJECT_TREASURY},
                  {280, OBJECT_HOLD},
                  {300, OBJECT_LIGHT2},
                  {315, OBJECT_ENDING}}},
                {"The Noon Round",
                 70,
                 {{20, OBJECT_ENEMY},
                  {40, OBJECT_ENEMY},
                  {65, OBJECT_HOLD},
                  {85, OBJECT_TREASURY},
                  {105, OBJECT_ENEMY},
                  {125, OBJECT_LIGHT},
                  {145, OBJECT_TRAP},
                  {165, OBJECT_TRAP},
                  {185, OBJECT_LIGHT2},
                  {200, OBJECT_LIGHT2},
                  {215, OBJECT_LIGHT},
                  {230, OBJECT_ENEMY},
                  {245, OBJECT_HOLD},
                  {260, OBJECT_TREASURY},
                  {275, OBJECT_HOLD},
                  {290, OBJECT_ENEMY},
                  {315, OBJECT_ENDING}}},
                {"The Last Collection",
                 59,
                 {{15, OBJECT_ENEMY},
                  {30, OBJECT_HOLD},
                  {45, OBJECT_TRAP},
                  {60, OBJECT_ENEMY},
                  {75, OBJECT_LIGHT},
                  {90, OBJECT_HOLD},
                  {110, OBJECT_TRAP},
                  {125, OBJECT_ENEMY},
                  {140, OBJECT_LIGHT2},
                  {155, OBJECT_TRAP},
                  {165, OBJECT_HOLD}, // never seen: the trap is still on the way
                  {180, OBJECT_TRAP},
                  {195, OBJECT_TRAP},
                  {210, OBJECT_ENEMY},
                  {225, OBJECT_LIGHT2},
                  {245, OBJECT_ENDING}}}}},
};

// In winter, before a class. The stakes want two taps now.
const PathGame::Plan PathGame::Mission_249{
    .script = {.textArr = {"A tutor goes first. The same causeway, in winter, with a class behind you taking notes.",
                           "I've told the raiders to practise. They were touched that somebody asked.",
                           "They still want three taps once the ring has closed, [playername].\n"
                           "The stakes want two now. The rest hasn't learned anything.",
                           "If you fall, fall instructively.",
                           "On time, [playername]. Your class has written down: don't touch the fire.",
                           "Go and sit down. You'll want the practice.",
                           "They had closed. Your class has written that down, too."},
               .opening = {{{0}, "yudai"}, {{1}, "maeda"}, {{2}, "maeda"}, {{3}, "maeda"}},
               .won = {{{4}, "maeda"}, {{5}, "maeda"}},
               .lost = {{{6}, "maeda"}},
               .service = "DiduvTutorExam",
               .stage = 26,
               .tooFewTokens = "Token not enough"},
    .hits = {1, 2, 3, 2, 3, 2},
    .stages = {{{"Before Breakfast",
                 60,
                 {{15, OBJECT_HOLD},
                  {30, OBJECT_ENEMY},
                  {45, OBJECT_LIGHT},
                  {60, OBJECT_HOLD},
                  {75, OBJECT_TREASURY},
                  {95, OBJECT_ENEMY},
                  {110, OBJECT_TRAP},
                  {125, OBJECT_LIGHT2},
                  {140, OBJECT_HOLD},
                  {155, OBJECT_ENEMY},
                  {175, OBJECT_TREASURY},
                  {190, OBJECT_HOLD},
                  {205, OBJECT_TRAP},
                  {220, OBJECT_ENEMY},
                  {235, OBJECT_LIGHT},
                  {250, OBJECT_HOLD},
                  {270, OBJECT_ENDING}}},
                {"After Dark",
                 65,
                 {{15, OBJECT_ENEMY},
                  {30, OBJECT_HOLD},
                  {45, OBJECT_ENEMY},
                  {60, OBJECT_TREASURY},
                  {75, OBJECT_TRAP},
                  {90, OBJECT_HOLD},
                  {105, OBJECT_LIGHT2},
                  {120, OBJECT_ENEMY},
                  {135, OBJECT_TREASURY},
                  {150, OBJECT_ENEMY},
                  {170, OBJECT_LIGHT},
                  {185, OBJECT_HOLD},
                  {200, OBJECT_TRAP},
                  {215, OBJECT_HOLD},
                  {230, OBJECT_ENEMY},
                  {245, OBJECT_LIGHT2},
                  {260, OBJECT_TREASURY},
                  {275, OBJECT_ENEMY},
                  {295, OBJECT_ENDING}}},
                {"The Parents' Evening",
                 66,
                 {{15, OBJECT_TRAP},      {30, OBJECT_ENEMY},  {45, OBJECT_HOLD},   {60, OBJECT_ENEMY},
                  {75, OBJECT_HOLD},      {90, OBJECT_LIGHT},  {105, OBJECT_ENEMY}, {120, OBJECT_TREASURY},
                  {135, OBJECT_ENEMY},    {150, OBJECT_TRAP},  {165, OBJECT_HOLD},  {180, OBJECT_LIGHT2},
                  {195, OBJECT_ENEMY},    {210, OBJECT_HOLD},  {225, OBJECT_TRAP},  {240, OBJECT_ENEMY},
                  {255, OBJECT_TREASURY}, {270, OBJECT_ENEMY}, {285, OBJECT_HOLD},  {300, OBJECT_ENDING}}}}},
};

namespace {

// `PathGame` keeps a reference to its plan and not a copy, so a plan has to outlive its games;
// these two are static members and do. The missions share all of the code and differ in data
// alone: words, taps, times and paths.
void addFrontLines(Registry& registry)
{
    // The first round ends at tick 315, which is 63 seconds of running out of 70. One miss takes 5
    // and leaves 2 on arrival; two leave nothing, unless more time is bought. The last round is
    // shorter but kinder: 245 ticks are 49 seconds out of 59, and two misses use up exactly the 10
    // to spare.
    addExamStage<PathGame>(registry, "Mission_202", &PathGame::Mission_202);
    // This plan leaves 6 seconds to spare in each round: 270 ticks are 54 seconds out of 60, 295
    // are 59 out of 65, and 300 are 60 out of 66. One miss thus leaves a single second. A purchase
    // adds 10, which pays for two more misses and again leaves one. Its obstacles are at least 15
    // ticks apart, so none of them is dropped.
    addExamStage<PathGame>(registry, "Mission_249", &PathGame::Mission_249);
}

// Each view taps and then waits, so its picture depends on how long title, countdown and run take.
// A change to the clock or to a first obstacle calls for another look at these waits.
void addFrontLineViews(Registry& registry)
{
    // The views run later, so they hold copies of `run` and of the taps, and nothing in them
    // refers back to this function. The 4 equals the number of opening entries in both plans.
    const auto run = [](std::vector<TapInGame> taps, ExamManager::Exam exam = ExamManager::Exam::SpecialJounin) {
        return inMiniGame(exam, "stage2c1", 4, std::move(taps));
    };
    // In spite of its name, `btnPay` on the sheet of rules costs nothing: `showBriefing` ties it
    // to `onOpening`, which begins the round. Tokens are spent with the `confirmBtn` of the pay
    // panel.
    const TapInGame start{"panelMC.btnPay", 7700};
    registry.view("FrontLine-rules", run({}));
    registry.view("FrontLine-countdown", run({{start.button, 800}}));
    registry.view("FrontLine", run({start}));
    // The first obstacle comes up after 20 * 5 = 100 ticks of running, or 4 seconds, and is met 45
    // ticks later, at 5.8. Without a tap it is a miss. The wait has to cover the title and the
    // countdown as well.
    registry.view("FrontLine-missed", run({{"panelMC.btnPay", 9200}}));
    // The help stops both the clock and the redraw, so the run stands still behind it.
    registry.view("FrontLine-help", run({start, {"bgMC.btnHelp"}}));
    registry.view("FrontLine-arrived", [run](Tour& tour) {
        run({{"panelMC.btnPay"}})(tour);
        quickHands::runAlong(tour);
    });
    // Without taps, each obstacle is a miss. The eighth comes up at tick 160 and is met at 169,
    // when 34 seconds have gone and seven misses have cost 35. One of the 70 is left, and the
    // eighth penalty takes it. The rest of the 80 seconds is room for title, countdown, stumbles
    // and the last act.
    registry.view("FrontLine-lost", run({{"panelMC.btnPay", 80'000}}));
    // The first obstacle of the winter plan comes at tick 15 instead of 20, so the same wait shows
    // it a second further on.
    registry.view("FrontLine-in-winter", run({start}, ExamManager::Exam::DiduvTutor));
}

// Stands below the plans, so that they are built before it.
const Screens frontLines{addFrontLines, addFrontLineViews};

} // namespace
