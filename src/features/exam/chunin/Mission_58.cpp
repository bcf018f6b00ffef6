// The fourth stage: the final, to which somebody comes who wasn't invited.
#include "features/exam/chunin/ChuninStages.h"

const StoryStage::Plan Mission_58{
    .textArr =
        {"There you are! I've put our names on the list. Yours has a little heron on it.",
         "They say that I have the best hand in the village. I can write anybody's name so that they'd pay for it.",
         "Mother says not to mention that in front of strangers.", "Wise woman. We happen to be strangers.",
         "This is a final. Guests sit at the back, and sign at the front.",
         "Sign? We scratched our names out, Yudai. No debts, no summons, no grandmothers. It was lovely, for a year.",
         "But nobody bakes a cake for a man without a name. So we've come for somebody who can write us new ones.",
         "That's you, small one. Mind your head.",
         "He's light. Doesn't anybody feed him? We'll get him something on the way.", "We aren't monsters.",
         "He has me by the collar! It's a good collar!", "The exam is over, everybody. You were all very promising.",
         "Close the gate. No, with them on this side!", "They've taken Ken! And he has my pencil!",
         "Three of theirs have stayed to hold the door. They look as if they did it for a living.",
         "[playername], you're the nearest. Get through those three, and I'll count it as the test.", "",
         "They won't hold another door. Now after the rest, and bring the boy home. Who else can spell "
         "\"certificate\"?"},
    .opening = {{{0, 1, 2}, "ken"},
                {{3}, "kojima"},
                {{4}, "yudai"},
                {{5, 6}, "kojima"},
                {{7, 8, 9}, "aniki"},
                {{10}, "ken"},
                {{11}, "kojima"},
                {{12}, "yudai"},
                {{13}, "kara"},
                {{14}, "shin"},
                {{15}, "genzu"}},
    .closing = {{{17}, "yudai"}},
    .battles = {{.name = "stage4"}},
    .scene = "ExamFinal",
    .service = "ChuninExam",
    .report = [](const StoryStage&) { return asPlayerKeyFirst(4, enemiesOf("stage4")); },
};
