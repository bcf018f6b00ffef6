// The fifth stage: the ferry that isn't caught, and a new rank in writing.
#include "features/exam/chunin/ChuninStages.h"

const StoryStage::Plan Mission_59{
    .textArr =
        {"They're at the old ferry, waiting for the tide. It has no business here, so far from the sea, but it comes.",
         "Wren and Moss go with you. They know the water, and they've been paid until morning.",
         "Softly, now. There's the boat, there's Ken, and there's a man with a dumpling in each hand.",
         "Kojima! The village would still like its library book back.", "Genzu. You've grown a beard. It doesn't help.",
         "Let the boy go, and we'll forget the fine.",
         "He has written us eleven names tonight. I'm a baker now. I have a cousin in the hills.",
         "Do you know how long it is since anybody wrote to me? I'd have answered, too.",
         "I'm Aniki again. I was Aniki before, but look how he does the A.", "You could have asked. There's a form.",
         "There's always a form. Hold my dumplings.",
         "You came! I left the last name unfinished, so that they'd have to wait for it. Was that brave, or slow?",
         "Both. From the inside, most brave things are slow. Is anybody hurt? Only the baker?",
         "[playername]. You led people whom you hadn't chosen to a place that you didn't know, and all of them are "
         "back.",
         "There's no more to a Chunin than that. The rest is handwriting.",
         "From today you lead a team, and sign for it. I'd like to see anybody scratch that out.",
         "I taught you how to hold a knife. I don't know who taught you this, but I'll say that it was me.",
         "Congratulations! Kojima and Aniki are filling in the form. They're on the second page, and it's going well."},
    .opening = {{{0, 1}, "yudai"},
                {{2}, "shin"},
                {{3}, "genzu"},
                {{4}, "kojima"},
                {{5}, "genzu"},
                {{6, 7}, "kojima"},
                {{8}, "aniki"},
                {{9}, "shin"},
                {{10}, "aniki"}},
    .closing = {{{11}, "ken"}, {{12}, "shin"}, {{13, 14, 15}, "yudai"}, {{16}, "shin"}, {{17}, "genzu"}},
    .battles = {{.name = "stage5"}},
    .scene = "ExamFerry",
    .certificate = StoryStage::Certificate{.movie = "mission/mission_59.swf", .name = "%1", .rank = "Chunin"},
    .service = "ChuninExam",
    .report = [](const StoryStage&) { return asPlayerKeyFirst(5, enemiesOf("stage5")); },
};
