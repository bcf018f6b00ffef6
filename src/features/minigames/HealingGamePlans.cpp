/*
 * Enters one healing game for two exam missions, each with its own words and numbers, and sets up
 * the views that show it at chosen moments. A script carries the dialogue and the service and
 * stage that hear of a win. The rules go along as a pointer, so they have to outlive the games
 * that use them, which namespace constants do. The views replay taps on the game's buttons, and
 * those with the heron put a ready reply in place before they play.
 */
#include "features/minigames/HealingGame.h"
#include "features/minigames/Views.h"

namespace {

using Script = MiniGameStage::Script;

const Script fieldHospital{
    .textArr = {"The last craft is the healing. You'll know the tent by the noise.",
                "Nobody in there has done anything heroic. They were in the way of people who had.",
                "Give each of them what the doctor has written, in that order. The order is the medicine.",
                "Bandage, potion, herbs. If they faint, they'll get up again, and be offended. Wash your hands.",
                "Look at them walk. Two of them even went in the right direction. You've passed; sit down a moment.",
                "They'll live, they always do. It's the waiting that hurts them. Come back when you are quicker."},
    .opening = {{{0}, "yudai"}, {{1}, "yudai"}, {{2}, "yudai"}, {{3}, "health"}},
    .won = {{{4}, "health"}},
    .lost = {{{5}, "health"}},
    .service = "SpecialJouninExam",
    .stage = 19,
};
const HealingGame::Rules forTeammates{
    .stageTargetScore = {15, 15, 15},
    .stageTime = {45, 45, 45},
    .SEQUENCE_ALL_ARRAY = {{{1, 2, 2}, {2, 3, 3}, {3, 4, 4}}},
};

const Script rainyNight{
    .textArr = {"A tutor's patients can't say where it hurts. Some of them are students. These are not.",
                "It rains, so the whole moor has a cold. The otter was first and would like that noted.",
                "They need more than people do, and they don't say thank you. The fox nearly did.",
                "Dry, fed and asleep. The tanuki has paid in leaves. You've passed.",
                "They've gone home to be ill in peace. Come back; it will rain again."},
    .opening = {{{0}, "yudai"}, {{1}, "health"}, {{2}, "health"}},
    .won = {{{3}, "health"}},
    .lost = {{{4}, "health"}},
    .service = "DiduvTutorExam",
    .stage = 32,
};
const HealingGame::Rules forAnimals{
    .stageTargetScore = {16, 16, 16},
    .stageTime = {45, 50, 55},
    .SEQUENCE_ALL_ARRAY = {{{2, 2, 3}, {2, 3, 4}, {3, 4, 4}}},
};

void addHealingGames(Registry& registry)
{
    addExamStage<HealingGame>(registry, "Mission_201", fieldHospital, &forTeammates);
    addExamStage<HealingGame>(registry, "Mission_251", rainyNight, &forAnimals);
}

void addTentViews(Registry& registry)
{
    using enum ExamManager::Exam;
    // The number after a button is the wait that follows its tap, in milliseconds. It has to
    // outlast the countdown where the running game is to be seen.
    const TapInGame read{"panel.instructionMC.btnRight"}, start{"panel.instructionMC.btnGo", 6750};
    const TapInGame startAndWait{start.button, 55'000};
    registry.view("HealingGame-rules", inMiniGame(SpecialJounin, "stage5c1", 4, {}));
    registry.view("HealingGame-offer", inMiniGame(SpecialJounin, "stage5c1", 4, {read}));
    registry.view("HealingGame-countdown", inMiniGame(SpecialJounin, "stage5c1", 4, {read, {start.button, 1000}}));
    registry.view("HealingGame", inMiniGame(SpecialJounin, "stage5c1", 4, {read, start}));
    const auto withHeron = [=](std::vector<TapInGame> taps) {
        // The views with purchases begin as the others do: rules read, game started, and only then
        // the heron's taps.
        taps.insert(taps.begin(), {read, start});
        return [play = inMiniGame(SpecialJounin, "stage5c1", 4, taps)](Tour& tour) {
            // The reply has to be in place before the taps are played, since they ask for it.
            tour.answer("SpecialJouninExam.extraTime", Value::record({{"status", 1}}));
            play(tour);
        };
    };
    const QString buy = "panel.payPanel.confirmBtn";
    registry.view("HealingGame-heron", withHeron({{buy, 700}}));
    registry.view("HealingGame-passed",
                  withHeron({{buy, 7000}, {buy, 7000}, {buy, 7000}, {buy, 7000}, {buy, 7000}, {buy, 30'000}}));
    // 55 seconds without a tap are more than the 45 that `forTeammates` gives a stage.
    registry.view("HealingGame-lost", inMiniGame(SpecialJounin, "stage5c1", 4, {read, startAndWait}));
    registry.view("HealingGame-in-the-rain", inMiniGame(DiduvTutor, "stage5c1", 3, {read, start}));
}

// Objects at namespace scope are built from top to bottom, so the scripts and rules above exist
// before the screens that refer to them.
const Screens tents{addHealingGames, addTentViews};

} // namespace
