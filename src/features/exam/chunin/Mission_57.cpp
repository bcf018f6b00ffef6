// The third stage: three duels in the ring.
#include "features/exam/chunin/ChuninStages.h"

const StoryStage::Plan Mission_57{
    .textArr = {"Welcome to the third test. I'm not Shin. People ask, so I say it first.",
                "There are more of you than there are chairs in the final. We settle that one at a time.",
                "Three duels. Whoever wins stays, and whoever loses gets a towel.",
                "No friends, no hired help, and no biting the referee. That last rule is new.",
                "First against [playername]: Blot, who has never finished a page without an accident.",
                "That's one. Next comes Sedge, from upriver. She has revised everything twice.",
                "[playername] again! Sedge would like to see your notes.",
                "Last comes Flint. He answers every question with a rock.",
                "And that's the third. [playername] stays. The rock goes home.",
                "The final isn't for one alone. Find two friends before it, or hire some; it's what friends are for.",
                "Now sit down. There is a chair left after all."},
    .opening = {{{0, 1, 2, 3}, "notshin1"}, {{4}, "notshin1"}},
    .closing = {{{8, 9, 10}, "notshin1"}},
    .battles = {{.name = "stage3_1"},
                {.name = "stage3_2", .words = {{{5}, "notshin1"}}},
                {.name = "stage3_3", .words = {{{6}, "notshin1"}, {{7}, "notshin1"}}}},
    .scene = "ExamRing",
    .service = "ChuninExam",
    .report =
        [](const StoryStage&) {
            // The battle names are repeated by hand, so a duel added or renamed above has to be
            // changed here too.
            return asPlayerKeyFirst(3, 0, enemiesOf("stage3_1") + enemiesOf("stage3_2") + enemiesOf("stage3_3"));
        },
};
