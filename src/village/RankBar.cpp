#include "village/RankBar.h"

#include "app/kit/Badges.h"

namespace {

constexpr int levelsInBand = 20;

constexpr struct Band {
    const char* title;
    int badge;
    int lowestRank;     // which its exam awards
    bool badgeWhenDone; // with the next exam due, `badge` stands in place of the character's own
} bands[]{
    {"Genin", 1, 0, true},           {"Chunin", 3, 2, true},       {"Jounin", 5, 4, true},
    {"Special Jounin", 7, 6, false}, {"Diduv Tutor", 9, 8, false},
};
constexpr int lastBand = std::size(bands) - 1;

void showBadge(const Clip& icon, int rank)
{
    showRank(icon, std::clamp(rank, 1, bands[lastBand].badge));
}

} // namespace

void showRankProgress(const Clip& statusBar, int level, int rank)
{
    level = std::clamp(level, 0, lastBand * levelsInBand);
    const bool examIsDue = level > 0 && level % levelsInBand == 0 && rank < bands[level / levelsInBand].lowestRank;
    const int band = level / levelsInBand - examIsDue;
    if (band == lastBand)
        return statusBar.hide();

    const Band &current = bands[band], &next = bands[band + 1];
    const int levelsDone = level - band * levelsInBand;
    const Clip bar = statusBar["bar"];
    bar.gotoAndStop(QString("lv%1").arg(levelsDone));
    bar["rankbasetxt"].setText(current.title);
    bar["ranktxt"].setText(next.title);
    bar["txt"].setText(examIsDue ? "Take the exam now!" : QString("%1 levels to go").arg(levelsInBand - levelsDone));
    showBadge(bar["iconBase"], band == 0 || (examIsDue && current.badgeWhenDone) ? current.badge : rank);
    showBadge(bar["icon"], next.badge);
}
