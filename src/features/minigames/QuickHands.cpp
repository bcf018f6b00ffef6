/*
 * Plays minigames from outside, by reading the labels and frames of their clips and clicking as a
 * player would. gameThatStands finds the current game through a weak pointer and gives an empty
 * clip if there is none. runAlong and shootBoards then look again and again until panelMC leaves
 * the label exam, while nameSkill makes one pick and returns.
 */
#include "features/minigames/QuickHands.h"

#include "Storage/SkillLibrary.h"
#include "features/stages/StageLoad.h"

namespace {

Clip gameThatStands()
{
    const auto stage = StageState.exam_stage.lock();
    return stage ? stage->clip : Clip();
}

bool isPlayed(const Clip& game)
{
    return game["panelMC"].currentLabel() == "exam";
}

void waitForPlay(Tour& tour, const Clip& game)
{
    // Gives up after 100 waits of 100 ms, ten seconds in all; the callers' loops then find the
    // game not in play and end at once.
    for (int patience = 100; patience > 0 && !isPlayed(game); --patience)
        tour.wait(100);
}

} // namespace

void quickHands::runAlong(Tour& tour, const std::set<int>& missed)
{
    const Clip game = gameThatStands(), prompt = game["bgMC.mouseMC"];
    waitForPlay(tour, game);
    QString before;
    for (int obstacle = 0; isPlayed(game); tour.wait(40)) {
        const QString asked = prompt.currentLabel();
        // Counts an obstacle only when the label has just turned to tap: idle, tap, tap, idle, tap
        // over five looks makes obstacles 1 and 2. The exchange has to come first, so that before
        // is renewed at each look.
        if (asked == std::exchange(before, asked) || asked != "tap" || missed.contains(++obstacle))
            continue;
        for (int taps = game["bgMC.objectHolder1.taps"].currentFrame(); taps > 0; --taps)
            tour.click("bgMC.mouseMC.clickMask");
    }
}

void quickHands::shootBoards(Tour& tour, int pace)
{
    const Clip game = gameThatStands();
    waitForPlay(tour, game);
    std::vector<int> standing; // the longest first
    while (isPlayed(game)) {
        for (int slot = 1; slot <= 10; ++slot) {
            const Clip board = game["fieldMC"].numbered("enemy", slot), dummy = board.find("objectMC");
            const bool isTarget = board.currentLabel() == "enemy" || board.currentLabel() == "heart";
            const bool stands = isTarget && !dummy.isPlaying() && dummy.currentFrame() > 1;
            // A board that sinks again can still be hit, so it keeps its place in the queue until
            // it is hit or gone.
            const bool leaves = isTarget && dummy.currentLabel() == "dummy_end";
            const auto known = std::ranges::find(standing, slot);
            if (known == standing.end() && stands)
                standing.push_back(slot);
            else if (known != standing.end() && !stands && !leaves)
                standing.erase(known);
        }
        if (!standing.empty())
            tour.click(QString("fieldMC.enemy%1.objectMC").arg(standing.front()));
        tour.wait(pace);
    }
}

void quickHands::nameSkill(Tour& tour, bool rightly)
{
    const Clip panel = gameThatStands()["panel"];
    const auto isAsked = [&] { return panel.currentLabel() == "play" && panel["btnReplay"].isVisible(); };
    for (int patience = 300; patience > 0 && !isAsked(); --patience)
        tour.wait(100);
    const QString played = panel["playedMC.skillHolderMc.animBox"].childAt(0).name();
    const QString name = SkillLibrary.getSkillInfo(played)["skill_name"].toString();
    // With rightly false this picks the first visible plaque that bears another name.
    for (int number = 1; number <= 4; ++number)
        if (const Clip plaque = panel.numbered("option", number);
            plaque.isVisible() && (plaque["nameTxt"].text() == name) == rightly)
            return tour.click("panel." + plaque.name());
}
