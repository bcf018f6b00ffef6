// The second chapters of the five divisions. In the last battle of each, the candidate tries on the division's class.
#include "features/exam/specialjounin/ChapterStages.h"

// Intelligence: into Yami's camp, and out with whoever didn't sign for it.
const StoryStage::Plan Mission_205{
    .textArr = {"The report said that they would attack at noon. It arrived this morning, so that was yesterday.\n"
                "Follow the path into the bamboo. Their watch has two posts, and a man who knows the password.",
                "You there! This is a secret camp. If you can see it, you must be one of us.",
                "One of us? Those feet have been wiped.",
                "That was their whole post office. Thank you; we've been outside since Tuesday, looking like bamboo.\n"
                "We'll take the codes. You may keep the basket.",
                "They have noticed you, and sent you back with a note. It has spelling mistakes. Try again, quietly."},
    .opening = {{{0}, "npc_class"}},
    .closing = {{{3}, "blackops"}},
    .failure = {{{4}, "npc_class"}},
    .battles =
        {{.name = "special_jounin_s1c2_1", .map = 1},
         {.name = "special_jounin_s1c2_2", .map = 2},
         {.name = "special_jounin_s1c2_3", .map = 3, .holder = "npcMc", .words = {{{1}, "darkninja"}, {{2}, "genan"}}}},
    .exits = {{.map = 0, .element = "linkAreaMc", .to = 1},
              {.map = 1, .element = "linkAreaMc", .to = 2, .needs = {1}},
              {.map = 2, .element = "linkAreaMc.link_2", .to = 1, .needs = {2}},
              {.map = 2, .element = "linkAreaMc.link_1", .to = 3, .needs = {2}},
              {.map = 3, .element = "linkAreaMc", .to = 2}},
    .gait = {.step = 15, .reach = 15},
    .service = "SpecialJouninExam",
    .report = specialJouninReport<12>,
};

// Surprise attack: the castle yard holds until evening.
const StoryStage::Plan Mission_206{
    .textArr =
        {"This yard was built for receptions, so we shall receive them. Two lots are announced.\n"
         "Go and stand where they don't expect anybody. I'll stand where they do, and look surprised.",
         "There is a third lot. Their captain wasn't announced at all. I call that rude, and I do it for a living.",
         "The yard stands. So do you, which is the harder part.\n"
         "The Surprise Attack Division would like to thank you, when you least expect it.",
         "They came through the front gate. Nobody had thought of the front gate. Again, please."},
    .opening = {{{0}, "akazosu"}},
    .closing = {{{2}, "maeda"}},
    .failure = {{{3}, "akazosu"}},
    .battles =
        {{.name = "special_jounin_s2c2_1", .map = 1, .holder = "enemy_mc0"},
         {.name = "special_jounin_s2c2_2", .map = 1, .holder = "enemy_mc1"},
         {.name = "special_jounin_s2c2_3", .map = 1, .holder = "npcMc", .after = {2}, .words = {{{1}, "akazosu"}}}},
    .gait = {.step = 15, .reach = 15},
    .service = "SpecialJouninExam",
    .report = specialJouninReport<14>,
};

// Sensors: whatever has been answering on the moor in the backup's voice.
const StoryStage::Plan Mission_207{
    .textArr =
        {"Don't be sad, [playername]. You heard it coming. You only thought that it was the wind, being polite.\n"
         "Shut your eyes, count to ten, and have yourself sent again.",
         "Backup? We have been calling for an hour, and somebody keeps calling back.",
         "It says that it's coming. It has said so from the same place every time.",
         "Then go and see who is so patient. A scout and a porter are in the way. They aren't patient at all.",
         "So it was a tree. It had heard every order given on this moor, and was growing round them.\n"
         "The real backup has arrived, by the way. It was waiting for a signal."},
    .opening = {{{1}, "darkninja"}, {{2}, "butterfly"}, {{3}, "darkninja"}},
    .closing = {{{4}, "yudai"}},
    .failure = {{{0}, "perceive"}},
    .battles = {{.name = "special_jounin_s3c2_1", .map = 1},
                {.name = "special_jounin_s3c2_2", .map = 2, .holder = "npcMc"}},
    .exits = {{.map = 1, .element = "linkAreaMc.link_1", .to = 2, .needs = {1}}},
    .gait = {.step = 15, .reach = 15},
    .service = "SpecialJouninExam",
    .report = specialJouninReport<16>,
};

// Heavy attack: an argument with a quarry.
const StoryStage::Plan Mission_208{
    .textArr = {"[playername], there is an argument in the quarry: swords, or ninjutsu?\n"
                "The quarry has joined in. Please settle it before it picks up the other half of the hill.",
                "I say swords. He says ninjutsu. And that one says nothing, and is coming over.",
                "So it's neither. It's hitting things, very hard, once. We ought to have asked you first.",
                "You were on both sides, and then under one of them. Have a rest, and a shorter argument."},
    .opening = {{{0}, "yudai"}},
    .closing = {{{2}, "darkninja"}},
    .failure = {{{3}, "darkninja"}},
    .battles = {{.name = "special_jounin_s4c2_1", .map = 1, .holder = "npcMc", .words = {{{1}, "kuken"}}}},
    .gait = {.step = 15, .reach = 15},
    .service = "SpecialJouninExam",
    .report = specialJouninReport<18>,
};

// Medicine: the hospital ship is surrounded.
const StoryStage::Plan Mission_209{
    .textArr =
        {"The wounded are on the ship, and Yami is round the ship. That's bad for the tide tables alone.",
         "How many can still fight?", "I can hear forty people saying that they're fine. So, none.",
         "Then it's one healer against one nurse. Go on deck, candidate, and take the bandages.",
         "She isn't ours. Ours don't whistle. She says it's time for everybody's medicine, and she's brought a bucket.",
         "Quiet, at last. They are all asleep, and for the right reason.\n"
         "Now we know what a healer does in a fight. Most of it, apparently.",
         "You took the medicine. You weren't meant to take the medicine! Lie down. We'll begin again."},
    .opening = {{{0}, "npc_class"}, {{1}, "yudai"}, {{2}, "perceive"}, {{3}, "yudai"}},
    .closing = {{{5}, "yudai"}},
    .failure = {{{6}, "panda"}},
    .battles = {{.name = "special_jounin_s5c2_1", .map = 1, .holder = "npcMc", .words = {{{4}, "panda"}}}},
    .gait = {.step = 15, .reach = 15},
    .service = "SpecialJouninExam",
    .report = specialJouninReport<20>,
};
