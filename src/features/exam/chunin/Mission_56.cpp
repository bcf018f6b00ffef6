// The second stage: two scrolls, which others hold, open the gate at the far end of the moor.
#include "features/exam/chunin/ChuninStages.h"

namespace {

// It must be larger than the maps, since each half ends this far from its line.
constexpr double farAway = 10000;

// Half of a map, and more: whoever's feet are beyond that line.
QRectF eastOf(double x)
{
    // x grows to the east, so eastOf(1200) reaches from 1200 to 11200. In height it goes from
    // -10000 to 10000, which leaves y open in practice.
    return {x, -farAway, farAway, 2 * farAway};
}
QRectF westOf(double x)
{
    // A rectangle is given by its left edge, so that has to lie farAway before the line:
    // westOf(200) reaches from -9800 to 200.
    return {x - farAway, -farAway, farAway, 2 * farAway};
}
QRectF northOf(double y)
{
    // y grows downwards, so north means the smaller values: northOf(300) reaches from -9700 to
    // 300.
    return {-farAway, y - farAway, 2 * farAway, farAway};
}
QRectF southOf(double y)
{
    return {-farAway, y, 2 * farAway, farAway};
}

} // namespace

// Map 6 is the crossing: it leads to 1, 9 and 5, and each of them leads back. Map 5 also leads on
// to 10, where the gate needs both battles. Neither battle names another in `after`, so they can
// be won in any order. The & keeps what two halves have in common, so the second battle is met
// where x is above 1200 and y below 450. After one victory the counter reads "Scrolls 1 / 2".
const StoryStage::Plan Mission_56{
    .textArr =
        {"I'm Raiga, and this is the Scroll War. It isn't a war. We call it that so that people wear boots.",
         "Each team on this moor holds a scroll. You need two. Nobody sells, and everybody has been asked.",
         "Two thirds of you will be home by tonight. The dumplings are better there, if that's a comfort.",
         "Nobody carries two scrolls alone. Look after your team, even the one who is admiring the herons.",
         "Once more, for that one: two scrolls, taken from other teams, and then to the gate. Over the line, please.",
         "Two scrolls, and only slightly chewed. Congratulations! The third test is inside, and so is the tea.",
         "This gate takes two scrolls. I've asked it about exceptions. It's a gate."},
    .opening = {{{0, 1, 2, 3}, "raiga"}},
    .closing = {{{5}, "shin"}},
    .battles = {{.name = "stage2_1", .map = 9}, {.name = "stage2_2", .map = 5, .region = eastOf(1200) & northOf(450)}},
    .exits = {{.map = 1, .to = 6, .words = {{{4}, "raiga"}}, .region = eastOf(1500)},
              {.map = 6, .to = 1, .region = westOf(200)},
              {.map = 6, .to = 9, .region = eastOf(1550)},
              {.map = 6, .to = 5, .region = northOf(300)},
              {.map = 9, .to = 6, .region = westOf(200)},
              {.map = 5, .to = 6, .region = southOf(800)},
              {.map = 5, .to = 10, .region = eastOf(1500)},
              {.map = 10,
               .element = "exitMc",
               .to = StoryStage::theEnd,
               .needs = {1, 2},
               .refusal = {{{6}, "shin"}},
               .region = eastOf(600)},
              {.map = 10, .to = 5, .region = westOf(120)}},
    .gait = {.step = 15, .reach = 15, .snaps = true},
    .counter = "Scrolls %1 / 2",
    .service = "ChuninExam",
    .report =
        [](const StoryStage& stage) { return asPlayerKeyFirst(2, stage.hasWon(2), stage.hasWon(1), stage.winCount()); },
};
