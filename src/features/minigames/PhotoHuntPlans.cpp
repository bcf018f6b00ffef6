/*
 * Holds what differs between three versions of the PhotoHunt game, each a Script with its talk and
 * a Rules with its numbers, and registers them along with the views for the tour. addPhotoHunts
 * hands each Rules on by address and PhotoHunt keeps a reference to it, so these must stay objects
 * that live as long as the program.
 */
#include "features/minigames/PhotoHunt.h"
#include "features/minigames/Views.h"

namespace {

using Script = MiniGameStage::Script;

// The numbers in opening, won and lost are indices into textArr, so a line added or moved there
// changes who says what.
const Script specialJounin{
    .textArr =
        {"The first craft is the weapons. They are kept by somebody who has lost a halberd indoors.",
         "I'm Bramble. Everything on this bench has its place. I only need to know where that place has gone.",
         "All of them! And I was about to forge new ones. Your eyes have passed; take the rest of yourself to the "
         "next chapter.",
         "Never mind. It was under something, it always is. Come back when your eyes have slept."},
    .opening = {{{0}, "yudai"}, {{1}, "npc_class"}},
    .won = {{{2}, "npc_class"}},
    .lost = {{{3}, "npc_class"}},
    .service = "SpecialJouninExam",
    .stage = 11,
};
// Entry n - 1 belongs to stage n. A stage can't ask for more than 40 pictures, nor for more
// targets than it has pictures or pockets. Stages 3 and 4 both lay out 25 pictures for 30 seconds,
// but with 3 and then 4 targets.
const PhotoHunt::Rules byDay{
    .ranomWeaponArr = {5, 15, 25, 25, 30, 35, 35},
    .totalGuestWpn = {1, 2, 3, 4, 5, 6, 7},
    .timerArr = {30, 30, 30, 30, 30, 30, 30},
};

const Script tutor{
    .textArr = {"Who teaches must find things that others have put away. Bramble has put away everything.",
                "You again! It's tidier now: all of it is on the one bench. I've turned the lamp down, the moths were "
                "reading.",
                "Even the flute. I've told my customers that it was stolen. Well done, tutor; say nothing.",
                "It's dark, I know. That is what the chapter is called. Do come again."},
    .opening = {{{0}, "yudai"}, {{1}, "npc_class"}},
    .won = {{{2}, "npc_class"}},
    .lost = {{{3}, "npc_class"}},
    .service = "DiduvTutorExam",
    .stage = 24,
};
// Here the clock grows with the stages, yet there is less of it for a target: 25 seconds for 2 at
// first, 40 for 7 at the end. The last stage lays out all 40 weapons, so each is there exactly
// once.
const PhotoHunt::Rules byNight{
    .ranomWeaponArr = {10, 15, 20, 25, 30, 35, 40},
    .totalGuestWpn = {2, 3, 4, 5, 6, 7, 7},
    .timerArr = {25, 25, 30, 35, 40, 40, 40},
};

// A mission for those who train with Lichen.
const Script lichens{
    .textArr = {"Lichen says that a mind at rest notices what is missing. He has rested on my bench since Tuesday.",
                "So look, and don't think. That's the whole lesson, and it would fit on a smaller scroll.",
                "Nothing is missing any more. Lichen will say that nothing ever was. Take your scroll.",
                "You were thinking. I could hear it from here. Come back when you've forgotten why."},
    .opening = {{{0}, "npc_class"}, {{1}, "npc_class"}},
    .won = {{{2}, "npc_class"}},
    .lost = {{{3}, "npc_class"}},
};
const PhotoHunt::Rules atRest{
    .ranomWeaponArr = {10, 20, 25, 30, 35, 35, 40},
    .totalGuestWpn = {2, 3, 4, 5, 6, 7, 7},
    .timerArr = {30, 30, 30, 30, 30, 30, 30},
};

void addPhotoHunts(Registry& registry)
{
    addExamStage<PhotoHunt>(registry, "Msn_134", lichens, &atRest);
    addExamStage<PhotoHunt>(registry, "Mission_200", specialJounin, &byDay);
    addExamStage<PhotoHunt>(registry, "Mission_250", tutor, &byNight);
}

void addHuntViews(Registry& registry)
{
    const auto hunt = [](std::vector<TapInGame> taps, ExamManager::Exam exam = ExamManager::Exam::SpecialJounin) {
        return inMiniGame(exam, "stage1c1", 2, std::move(taps));
    };
    const TapInGame start{"panel.noPayBtn", 3500};
    registry.view("PhotoHunt-rules", hunt({}));
    registry.view("PhotoHunt", hunt({start}));
    registry.view("PhotoHunt-heron", hunt({start, {"panel.payBtn"}}));
    registry.view("PhotoHunt-help", hunt({start, {"panel.btnHelp"}}));
    // The first picture laid out is a target, and byDay has just one in stage 1, so this single
    // tap clears it.
    registry.view("PhotoHunt-cleared", hunt({start, {"panel.container.wpn1", 2500}}));
    // 40 seconds outlast the 30 that byDay gives the first stage, which is lost as nothing is
    // picked.
    registry.view("PhotoHunt-lost", hunt({{"panel.noPayBtn", 40'000}}));
    const auto mission = [](int wordsHeard) {
        // wordsHeard is captured by value, since the view may run long after mission has returned.
        // Two words are the whole opening of lichens.
        return [wordsHeard](Tour& tour) {
            tour.enterVillageAs("Bittern");
            loadMissionMiniGame(tour.main(), "msn_134", "Msn_134");
            tour.wait(0);
            for (int word = 0; word < wordsHeard; ++word)
                tour.click("clickMc");
            tour.wait(500);
        };
    };
    registry.view("PhotoHunt-bramble", mission(0));
    registry.view("PhotoHunt-mission", mission(2));
    registry.view("PhotoHunt-by-night", hunt({start}, ExamManager::Exam::DiduvTutor));
}

const Screens photoHunts{addPhotoHunts, addHuntViews};

} // namespace
