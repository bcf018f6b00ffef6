// A frame of the exams' mini-games at their busiest: forty pictures that fly over the bench, the lamp that is carried
// over them, four patients at once, and a skill that plays in shadows.
#include "bench/Figure.h"
#include "bench/GameInPlay.h"
#include "features/minigames/HealingGame.h"
#include "features/minigames/PhotoHunt.h"
#include "features/minigames/SkillQuiz.h"
#include "features/stages/StageLoad.h"
#include "platform/draw/Renderer.h"

namespace {

const MiniGameStage::Script script{
    .textArr = {"Go on."}, .opening = {{{0}, "health"}}, .service = "DiduvTutorExam", .stage = 24};

const PhotoHunt::Rules crowded{.ranomWeaponArr = {40}, .totalGuestWpn = {7}, .timerArr = {300}};
const SkillQuiz::Rules quiz{.totalCorrectOfMission = {9}, .timerArr = {10}};
const HealingGame::Rules longRows{.stageTargetScore = {99}, .stageTime = {300}, .SEQUENCE_ALL_ARRAY = {{{5, 5, 5}}}};

// One turn is one frame: the game goes on by 25 ms and is drawn. The first picture is drawn before
// the timing. If beforeFrame is given, it runs within the timing, with 0 on the first turn, 1 on
// the next and so on.
void measureGameFrames(benchmark::State& state, Playthrough& play, const std::function<void(int)>& beforeFrame = {})
{
    Renderer renderer;
    renderer.render(play.client().stage.root);
    for (int frame = 0; auto _ : state) {
        if (beforeFrame)
            beforeFrame(frame++);
        play.wait(25);
        renderer.render(play.client().stage.root);
    }
}

template <class Game, class Rules>
void beginGame(Playthrough& play, const QString& movie, const Rules& rules)
{
    play.enterVillage();
    // The rules are passed by address, so they must live as long as the stage may read them. The
    // callers pass constants that last until the program ends.
    loadStage<Game>(play.main(), movie, script, &rules);
    play.settle();
    play.click("clickMc");
}

void beginHunt(Playthrough& play)
{
    beginGame<PhotoHunt>(play, "mission/mission_250.swf", crowded);
    play.click("panel.noPayBtn");
}

} // namespace

// Measures from the first moment of the hunt: 80 frames of 25 ms are its first two seconds.
FIGURE_NAMED(photoHuntOpening, "photo-hunt-opening-frame", kMillisecond, Iterations(80))
{
    GameInPlay play;
    beginHunt(play);
    measureGameFrames(state, play);
}

FIGURE_NAMED(photoHuntLamp, "photo-hunt-lamp-frame", kMillisecond, Iterations(80))
{
    GameInPlay play;
    beginHunt(play);
    // Lets six seconds of the hunt pass untimed, so that these frames come well after those of the
    // opening figure.
    play.wait(6000);
    measureGameFrames(state, play, [&](int frame) {
        // The pointer crosses from x = 300 to 300 + 79 * 16 = 1564 while it swings between y = 200
        // and 600, once in about 57 frames. So it is somewhere else in each frame.
        play.client().stage.pointerMoved({300.0 + frame * 16, 400 + 200 * std::sin(frame / 9.0)});
    });
}

FIGURE_NAMED(healingGame, "healing-game-frame", kMillisecond, Iterations(80))
{
    GameInPlay play;
    beginGame<HealingGame>(play, "mission/mission_251.swf", longRows);
    play.click("panel.instructionMC.btnRight");
    play.click("panel.instructionMC.btnGo");
    // The game runs for 16 seconds before the first measured frame, to have filled up by then.
    play.wait(16'000);
    measureGameFrames(state, play);
}

FIGURE_NAMED(skillQuiz, "skill-quiz-frame", kMillisecond, Iterations(80))
{
    GameInPlay play;
    beginGame<SkillQuiz>(play, "mission/mission_248.swf", quiz);
    play.click("panel.noPayBtn");
    // The wait begins after the tap that starts the quiz, and brings it to the skill that is to be
    // measured.
    play.wait(2200);
    measureGameFrames(state, play);
}
