#include "features/minigames/PhotoHunt.h"
#include "features/minigames/Views.h"

namespace {

using Script = MiniGameStage::Script;

const Script specialJounin{
    .textArr =
        {"The first craft is the weapons. They are kept by a man who has lost a halberd indoors.",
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
const PhotoHunt::Rules byNight{
    .ranomWeaponArr = {15, 25, 30, 35, 35, 40, 40},
    .totalGuestWpn = {2, 3, 4, 5, 6, 7, 7},
    .timerArr = {25, 25, 25, 25, 25, 25, 25},
};

void addPhotoHunts(Registry& registry)
{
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
    registry.view("PhotoHunt-cleared", hunt({start, {"panel.container.wpn1", 2500}}));
    registry.view("PhotoHunt-lost", hunt({{"panel.noPayBtn", 40'000}}));
    registry.view("PhotoHunt-by-night", hunt({start}, ExamManager::Exam::DiduvTutor));
}

const Screens photoHunts{addPhotoHunts, addHuntViews};

} // namespace
