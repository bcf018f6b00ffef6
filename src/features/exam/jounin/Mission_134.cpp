/*
 * Joins a walk through a wood to a word puzzle that takes the place of fighting. The plan holds
 * the maps and the order of the barriers; when one is met, the fight override starts kekkaiGame
 * with its number. The game answers through two callbacks: solved goes to openBarrier, which
 * reports a won battle to StoryStage, and failed goes to the failure talk.
 */
#include "features/exam/jounin/Mission_134.h"

namespace {

// Map 1 is the hub, and barriers 1 to 4 stand on maps 3, 5, 7 and 9. The link names run the other
// way, from link_4 for the first barrier to link_1 for the last, so go by .to and .needs.
const StoryStage::Plan quietWood{
    .textArr = {"The Quiet Wood. This is a test of thinking, so there's no need to limber up.",
                "Four barriers stand in here, and each is shut with a word made of runes. Find the word, and it opens.",
                "Ten tries for each. If one of them beats you, you take the whole test again. They talk to each other.",
                "Off you go, and quickly. The wood gets ideas after dark.",
                "All four, and you leant on none of them! Chiyo expects you at the temple. Bring people.",
                "Ten tries, and it's still shut. It says that you were close, but it says that to everybody."},
    .opening = {{{0}, "shin"}, {{1}, "shin"}, {{2}, "shin"}, {{3}, "shin"}},
    .closing = {{{4}, "shin"}},
    .failure = {{{5}, "shin"}},
    .battles = {{.map = 3, .holder = "npcMc"},
                {.map = 5, .holder = "npcMc", .after = {1}},
                {.map = 7, .holder = "npcMc", .after = {2}},
                {.map = 9, .holder = "npcMc", .after = {3}}},
    .exits = {{.map = 1, .element = "linkAreaMc.link_4", .to = 3},
              {.map = 1, .element = "linkAreaMc.link_3", .to = 5, .needs = {1}, .locked = "Map locked."},
              {.map = 1, .element = "linkAreaMc.link_1", .to = 9, .needs = {3}, .locked = "Map locked."},
              {.map = 1, .element = "linkAreaMc.link_2", .to = 7, .needs = {2}, .locked = "Map locked."},
              {.map = 3, .element = "linkAreaMc", .to = 1},
              {.map = 5, .element = "linkAreaMc", .to = 1},
              {.map = 7, .element = "linkAreaMc", .to = 1},
              {.map = 9, .element = "linkAreaMc", .to = 1}},
    .gait = {.step = 15, .reach = 15, .snaps = true},
    .gaits = {{1, {.step = 10, .reach = 10}}},
    .counter = "Seals %1 / 4",
    .service = "JouninExam",
    .report = [](const StoryStage& stage) { return asPlayerKeyFirst(8, stage.winCount()); },
};

} // namespace

// The base is built first, so the panel is taken from its clip and not from content, which has
// been moved from by then.
Mission_134::Mission_134(Main& main, Clip content)
    : StoryStage(main, std::move(content), &quietWood),
      kekkaiGame(*this, clip["panelMC.Kekkai"],
                 {.solved = [this] { openBarrier(); }, .failed = [this] { showFailDialog(); }})
{
}

void Mission_134::openBarrier()
{
    playSound("reward");
    battleWon();
}
