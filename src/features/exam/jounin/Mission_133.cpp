// The second stage: a tower of four floors, and on each somebody who has to be beaten. The last is oneself.
#include "features/exam/jounin/JouninStages.h"

// Lays out the climb in two tables that have to agree. Battles count from 1, and battle n stands
// on map n + 1; .after holds it back until the one before is won, and .needs keeps the stairs shut
// until their own floor is done. So enterMc on map 3 leads to map 4 once battle 2 is won. Map 1 is
// the way in and has no battle, and map 5 has no exit because the last battle is there.
const StoryStage::Plan Mission_133{
    .textArr =
        {"This is the Tower of Returned Letters. Whatever the village couldn't deliver ends up here, and so do you.",
         "It has four floors. Whoever reaches the top has passed; it really is that simple, and that steep.",
         "On each floor an examiner stands before the stairs. Beat them all. They mark you down for squeezing past.",
         "Off you go, then. The door sticks, so push as if you meant it.",
         "You are up, and the last one is down. How did it feel, to meet somebody who knew everything you know?",
         "That was nobody. Wet ink, and a mirror that likes company. People lose to themselves up here all the time.",
         "You didn't. The next test is in the Quiet Wood, and Shin is waiting there. Quietly, I should think.",
         "The tower has returned you. It does that with most things. Rest, and have yourself sent again."},
    .opening = {{{0, 1, 2, 3}, "genzu"}},
    .closing = {{{4, 5, 6}, "genzu"}},
    .failure = {{{7}, "genzu"}},
    .battles = {{.name = "jounin_stage2_1", .map = 2},
                {.name = "jounin_stage2_2", .map = 3, .after = {1}},
                {.name = "jounin_stage2_3", .map = 4, .after = {2}},
                {.name = "jounin_stage2_4", .map = 5, .after = {3}}},
    .exits = {{.map = 1, .element = "enterMc", .to = 2},
              {.map = 1, .element = "exitMc", .to = 1}, // there is no way back to the village
              {.map = 2, .element = "enterMc", .to = 3, .needs = {1}},
              {.map = 3, .element = "enterMc", .to = 4, .needs = {2}},
              {.map = 4, .element = "enterMc", .to = 5, .needs = {3}}},
    .gait = {.step = 15, .reach = 15},
    .service = "JouninExam",
    .report =
        [](const StoryStage& stage) {
            // Sends four separate results in the order of the battles, not a count, so another
            // floor would need another argument.
            return asPlayerKeyFirst(7, stage.hasWon(1), stage.hasWon(2), stage.hasWon(3), stage.hasWon(4));
        },
};
