// The finale in three chapters, without any class but one's own wits.
#include "features/exam/specialjounin/ChapterStages.h"

// Three constant plans hold the chapters as data, and no function is defined here. Lines are named
// by their index in textArr, counted from 0, and are shared out among the opening, the closing,
// the failure and the words of a battle. In the first plan 0 and 1 open, 2 is spoken in the
// battle, 3 closes and 4 follows a failure. Neighbouring literals without a comma between them are
// one entry, so a comma after the line break in entry 3 would make its second half entry 4, and
// the failure would speak that.
const StoryStage::Plan Mission_210{
    .textArr = {"There is a cage under the burning field. Somebody opened it, to see whether it was locked.",
                "It was locked. I tried it twice. The second time I had the key.",
                "I have been in there for three hundred years with one chair. DON'T tell me that it's Monday.",
                "It has gone back in. It says it's warmer, and that the chair is just right by now.\n"
                "I shall give back the key. I shall give it to you, and then I'd like to sit down.",
                "It has your hat, [playername]. We'll tell people that it was a small beast, and a very large hat."},
    .opening = {{{0}, "yudai"}, {{1}, "darkninja"}},
    .closing = {{{3}, "darkninja"}},
    .failure = {{{4}, "yudai"}},
    .battles = {{.name = "special_jounin_s6c1_1", .map = 1, .holder = "npcMc", .words = {{{2}, "bull"}}}},
    .gait = {.step = 15, .reach = 15},
    .service = "SpecialJouninExam",
    .report = specialJouninReport<21>,
};

// The indices are plain numbers, so an entry added to textArr or taken out of it moves those
// behind it. Entry 4 counts too: the opening runs from 0 to 3, the closing takes 5 and 6, and the
// failure takes 7, which would lie past the end if one entry were dropped. The battle's words are
// a scene here instead of a line of text.
const StoryStage::Plan Mission_211{
    .textArr =
        {"Vadar. You are in my chair, and that is my seal.",
         "It's everybody's seal now. I've signed for the castle, the moor, and forty barrels of fish.",
         "The fish were for a wedding.",
         "Then I've signed for the wedding. Stay where you are! Somebody is coming up to keep you company.", "",
         "He fought for me because I had signed for him. You have torn up the paper. How did you know which one?",
         "It was the one that he was holding. Go after Vadar, all of you. I'll see to the fish.",
         "The door has held better than we did. Get up. A Kage never loses; he adjourns."},
    .opening = {{{0}, "yudai"}, {{1}, "vadarnomask"}, {{2}, "yudai"}, {{3}, "vadarnomask"}},
    .closing = {{{5}, "vadarnomask"}, {{6}, "yudai"}},
    .failure = {{{7}, "yudai"}},
    .battles =
        {{.name = "special_jounin_s6c2_1", .map = 1, .holder = "npcMc", .words = {{.scene = {"storyMC", 2, 253}}}}},
    .gait = {.step = 15, .reach = 15},
    .service = "SpecialJouninExam",
    .report = specialJouninReport<22>,
};

// Fourteen entries, 0 to 13. The opening goes through 0 to 8 in order, the closing takes 10, 11
// and 12, and 13 is kept for a failure. The scene storyMC2 stands in the closing list between 11
// and 12, so its place in the list is its place in the telling. The named fields must keep the
// order in which Plan declares them, or the plan doesn't compile.
const StoryStage::Plan Mission_212{
    .textArr = {"I have all of it now. Every name, every seal, every borrowed umbrella. WHY IS IT SO TIGHT?",
                "Because none of it was made for you.",
                "[playername], he can't take it off, and he can't hold it in. Everybody whom you have helped is here.",
                "Intelligence is here. We came by the back way, and have read his diary.",
                "Surprise Attack is here. I've been here since breakfast.", "Heavy Attack is here. That was the door.",
                "Medicine is here. Nobody is to say that they're fine.",
                "Sensors are here, [playername]. I can hear his seams.",
                "Then you lead. You have tried on everything that we know. Now go as you are.", "",
                "It's over. Vadar? You may sign out.",
                "I can't remember which one was mine. It was a short name. People used to call it at dinner time.",
                "We looked it up for him. He's in the post room now, and very careful with other people's letters.\n"
                "Go home. There is a choice to be made, and five divisions who pretend that they don't mind.",
                "He has outgrown the room, [playername]. Come out, count your friends, and then let's go back in."},
    .opening = {{{0}, "vadarrage"},
                {{1}, "yudai"},
                {{2}, "yudai"},
                {{3}, "npc_class"},
                {{4}, "maeda"},
                {{5}, "attack"},
                {{6}, "health"},
                {{7}, "perceive"},
                {{8}, "yudai"}},
    .closing = {{{10}, "yudai"}, {{11}, "vadarnomask"}, {.scene = {"storyMC2", 1, 490}}, {{12}, "yudai"}},
    .failure = {{{13}, "yudai"}},
    .battles =
        {{.name = "special_jounin_s6c3_1", .map = 1, .holder = "npcMc", .words = {{.scene = {"storyMC1", 2, 121}}}}},
    .gait = {.step = 15, .reach = 15},
    .service = "SpecialJouninExam",
    .report = specialJouninReport<23>,
};
