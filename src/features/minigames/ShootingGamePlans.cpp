// When the boards pop up, in both exams: a tenth of a second, how many, and the chance of a face.
#include "features/minigames/QuickHands.h"
#include "features/minigames/ShootingGame.h"
#include "features/minigames/Views.h"
#include "legacy/data/AppData.h"

namespace {

using Waves = std::vector<ShootingGame::Wave>;
// A wave with this count brings a heart instead of boards, so {150, heart} leaves out the chance,
// which is then 0. A wave of boards can't have a count of 100.
constexpr int heart = ShootingGame::oneHeart;

// Ticks rise from entry to entry; keep that order when adding a wave. {60, 2, 75} means two boards
// after 6 seconds, and 75 counts as 80 per cent for a face. The last wave comes at 290 and, with a
// stay of 20, has stood its time at 310, ahead of the end at 32 seconds.
const Waves PATH_LIST_L1{{10, 1, 100},  {20, 1, 75},  {30, 1, 75},  {40, 1, 75},   {60, 2, 75},
                         {70, 1, 75},   {80, 2, 75},  {90, 1, 100}, {100, 3, 50},  {110, 1, 100},
                         {120, 2, 100}, {150, heart}, {160, 3, 50}, {170, 1, 100}, {200, 3, 25},
                         {220, 3, 50},  {240, 2, 75}, {260, 4, 75}, {290, 3, 50}};

// Both exams point at this list, as the second stage of Mission_204 and the first of Mission_247,
// so an edit changes both.
const Waves PATH_LIST_L2{{10, 4, 100}, {20, 2, 75},  {30, 3, 50},  {40, 2, 50},  {60, 2, 50},
                         {70, 2, 100}, {80, 2, 75},  {90, 2, 75},  {100, 3, 75}, {110, 4, 80},
                         {120, 3, 75}, {150, heart}, {160, 3, 50}, {170, 2, 40}, {200, 4, 100},
                         {220, 6, 25}, {240, 2, 75}, {260, 4, 75}, {290, 5, 50}};

// Shared too, as the last stage of both exams. An entry holds either boards or a heart, so the
// heart comes at 149 and the boards of 150 have their own entry.
const Waves PATH_LIST_L3{{10, 8, 60},   {20, 4, 75},  {30, 3, 100}, {40, 2, 75},   {60, 3, 75},   {70, 3, 75},
                         {80, 3, 75},   {90, 4, 75},  {100, 4, 75}, {110, 5, 100}, {120, 2, 100}, {130, 3, 50},
                         {140, 3, 750}, {149, heart}, {150, 4, 75}, {160, 3, 75},  {170, 4, 75},  {180, 5, 50},
                         {190, 4, 60},  {230, 6, 90}, {240, 4, 50}, {260, 6, 75},  {280, 7, 100}};

// Only the tutors' class sees this one.
const Waves inTheRain{{10, 5, 80},  {20, 2, 75},  {30, 3, 60},  {40, 2, 75},  {60, 3, 60},   {70, 2, 100},
                      {80, 3, 75},  {90, 2, 75},  {100, 3, 75}, {110, 4, 80}, {120, 3, 75},  {140, 2, 50},
                      {150, heart}, {160, 3, 50}, {170, 3, 60}, {190, 2, 75}, {200, 4, 100}, {220, 6, 40},
                      {240, 3, 75}, {260, 5, 75}, {280, 5, 75}};

} // namespace

// The numbers in opening, won and lost are places in textArr, counted from zero, so a text put in
// between shifts those behind it.
const ShootingGame::Plan ShootingGame::Mission_204{
    .script = {.textArr = {"Your fourth craft is hitting things, and no others. It is taught in secret, behind the "
                           "laundry.",
                           "The boards are painted. The washing isn't ours.\nShoot one, not the other.",
                           "All down, and the sheets are still white. I'll report the first half.",
                           "Don't worry. The boards will stay up for you. They do that."},
               .opening = {{{0}, "yudai"}, {{1}, "attack"}},
               .won = {{{2}, "attack"}},
               .lost = {{{3}, "attack"}},
               .service = "SpecialJouninExam",
               .stage = 17},
    .stages = {{{"Washing Day", &PATH_LIST_L1}, {"After Closing", &PATH_LIST_L2}, {"Fireworks", &PATH_LIST_L3}}},
    .stay = 20,
};

// The translations keep the same four texts in the same order, because one set of indices serves
// them all. A stay of 18 is 1.8 seconds against 2 in Mission_204, so PATH_LIST_L2 is harder here
// with the same waves.
const ShootingGame::Plan ShootingGame::Mission_247{
    .script =
        {.textArr = {"The same yard, with a class on the wall. They have been told that you never miss.",
                     "I told them. The boards stand for less time now. They are shy in front of children.",
                     "Not one sock. The class would like to be you, and so would I.",
                     "They have seen how it isn't done. That is half of teaching. Come back with the other half."},
         .textsByLanguage =
             {{legacy::AppData::ZH,
               {"還是那個院子，牆頭坐著一班學生。有人告訴他們，你從不失手。",
                "是我說的。現在靶子站得更短了，它們在孩子面前怕羞。", "一隻襪子也沒打中。全班都想成為你，我也想。",
                "他們看到了怎樣做是不行的。教書的一半就是這個。帶著另一半再來吧。"}},
              {legacy::AppData::ES,
               {"El mismo patio, con una clase sentada en el muro. Les han dicho que nunca fallas.",
                "Se lo dije yo. Ahora los blancos aguantan menos en pie. Les da vergüenza delante de los niños.",
                "Ni un calcetín. La clase quiere ser como tú, y yo también.",
                "Han visto cómo no se hace. Eso es la mitad de enseñar. Vuelve con la otra mitad."}}},
         .opening = {{{0}, "yudai"}, {{1}, "attack"}},
         .won = {{{2}, "attack"}},
         .lost = {{{3}, "attack"}},
         .service = "DiduvTutorExam",
         .stage = 30},
    .stages = {{{"First Lesson", &PATH_LIST_L2}, {"Rain Stops Nobody", &inTheRain}, {"Full Moon", &PATH_LIST_L3}}},
    .stay = 18,
};

namespace {

void addTargetYards(Registry& registry)
{
    addExamStage<ShootingGame>(registry, "Mission_204", &ShootingGame::Mission_204);
    addExamStage<ShootingGame>(registry, "Mission_247", &ShootingGame::Mission_247);
}

void addTargetYardViews(Registry& registry)
{
    const auto yard = [](std::vector<TapInGame> taps, ExamManager::Exam exam = ExamManager::Exam::SpecialJounin) {
        return inMiniGame(exam, "stage4c1", 2, std::move(taps));
    };
    const TapInGame start{"panelMC.instMC.btnClose", 7'500}, turn{"panelMC.instMC.btnRight"};
    registry.view("TargetYard-rules", yard({}));
    registry.view("TargetYard-rules-2", yard({turn}));
    registry.view("TargetYard-rules-3", yard({turn, turn}));
    registry.view("TargetYard", yard({start}));
    registry.view("TargetYard-help", yard({start, {"btnHelp"}}));
    // Which boards are faces is left to chance, so a fixed list of taps can't clear the stage: the
    // opening tap runs first, in the same tour, and shootBoards takes over. yard is captured by
    // copy, as the local one is gone once this function returns.
    registry.view("TargetYard-cleared", [yard](Tour& tour) {
        yard({{"panelMC.instMC.btnClose"}})(tour);
        quickHands::shootBoards(tour, 300);
        tour.wait(2000);
    });
    // Nothing is shot here, so the missed faces take the hearts.
    registry.view("TargetYard-lost", yard({{"panelMC.instMC.btnClose", 30'000}}));
    registry.view("TargetYard-school", yard({start}, ExamManager::Exam::DiduvTutor));
}

// Stays at the end: objects in one file are constructed in the order of their definition, so both
// plans exist before this one is built.
const Screens targetYards{addTargetYards, addTargetYardViews};

} // namespace
