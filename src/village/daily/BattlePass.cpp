#include "village/daily/BattlePass.h"

#include "Storage/Character.h"
#include "app/figures/OutfitManager.h"
#include "app/kit/Grants.h"
#include "app/kit/PlayerArt.h"
#include "platform/data/Counted.h"

#include <cmath>

namespace {

constexpr int stepsOfASheet = 6;
constexpr double sheetWidth = 1700, paintedAhead = 90; // of the walker

Value partOf(const Value& list, int first)
{
    Value part = Value::list();
    for (int place = 0; place < stepsOfASheet; ++place)
        part.push(list[first + place]);
    return part;
}

} // namespace

BattlePass::BattlePass(Main& main, Clip content)
    : Screen(main, std::move(content)), steps(*this, {.slots = numberedClips(clip, "step_", stepsOfASheet),
                                                      .controls = {clip},
                                                      .show = std::bind_front(&BattlePass::showStep, this),
                                                      .afterPage = std::bind_front(&BattlePass::showSheet, this),
                                                      .hidesIdleArrows = true}),
      everybodys(*this, silk("free", false)), premium(*this, silk("premium", true))
{
    onClick(clip["btn_close"], &BattlePass::destroy);
    onClick(clip["btn_claimAll"], &BattlePass::claimAll);
    onClick(clip["btn_emblem"], [this] {
        this->main.loadPanel("Panels.Recharge");
        destroy();
    });
    clip["btn_emblem"].setVisible(!Character.isPremium());
    showFigure(main, clip["walker.figure"], Outfit::ofCharacter());

    clip.hide();
    reloadWith(&BattlePass::getRoad);
    getRoad();
}

MilestoneTrack::Setup BattlePass::silk(const QString& name, bool isPremium)
{
    const QString prize = name + "_%1.";
    const auto claim = [this, isPremium](int row) {
        const int step = (steps.page() - 1) * stepsOfASheet + row;
        change("BattlePass.claim", asPlayer(season, isPremium ? road.size() + step : step), grantRewards,
               &BattlePass::onClaimed)
            .orLookAgain(); // the season on show may have ended
    };
    return {.art = clip,
            .requirement = prize + "lock.battlesTxt",
            .slot = prize + "iconMc",
            .claim = prize + "btn_claim",
            .lock = prize + "lock",
            .tick = prize + "tick",
            .unit = {},
            .claiming = claim};
}

void BattlePass::getRoad()
{
    ask("BattlePass.getRoad", asPlayer(), &BattlePass::unroll).orUnavailable("Battle Pass", "road");
}

// It opens on the sheet on which the player stands.
void BattlePass::unroll(const Value& reply)
{
    season = reply["season"].toInt();
    road = reply["road"];
    prizes = reply["prizes"];
    showProgress(reply["progress"]);
    steps.show(road, int(std::ceil(way() / stepsOfASheet)));
    seasonsEnd.startSeason(clip["seasonTxt"], season, reply["seconds_left"].toInt64(),
                           [this] { ask("BattlePass.getRoad", asPlayer(), &BattlePass::unroll).unseen(); });
    clip.show();
}

void BattlePass::showStep(const PagedList::Row& row) const
{
    row.slot["numberTxt"].setText(row.index + 1);
    row.slot["seal"].setVisible(battles >= row.entry.toInt64());
}

void BattlePass::showSheet()
{
    const int first = (steps.page() - 1) * stepsOfASheet;
    for (const char* layer : {"sheetMC.sketch", "sheetMC.paintedMC.painting"})
        clip[layer].gotoAndStop(steps.page());
    everybodys.fill(Milestone::listOf(partOf(prizes, first)));
    premium.fill(Milestone::listOf(partOf(prizes, road.size() + first)));
    showPrizes();
    showWalker();
}

void BattlePass::showWalker() const
{
    const int sheet = steps.page();
    const double onSheet = way() - (sheet - 1) * stepsOfASheet;
    const bool isHere = onSheet <= stepsOfASheet && (onSheet > 0 || sheet == 1);
    const bool isPainted = onSheet >= stepsOfASheet;
    const QPointF feet = placeOn(std::clamp<double>(onSheet, 0, stepsOfASheet));
    clip["walker"].setVisible(isHere);
    clip["walker"].moveTo(feet.x(), feet.y());
    clip["brush"].setVisible(isHere && !isPainted);
    clip["brush"].moveTo(feet.x() + paintedAhead, feet.y());
    clip["sheetMC.paintedMC"].setVisible(isHere || isPainted);
    clip["sheetMC.paintedMC.wash"].setX(isPainted ? sheetWidth : feet.x() + paintedAhead - clip["sheetMC"].x());
}

QPointF BattlePass::placeOn(double onSheet) const
{
    const auto spot = [this](int step) {
        const Clip slip = clip.numbered("step_", std::max(step, 1) - 1);
        return step == 0 ? clip["start"].position() : slip.position() + slip["spot"].position();
    };
    const int last = int(onSheet), next = std::min(last + 1, stepsOfASheet);
    return spot(last) + (onSheet - last) * (spot(next) - spot(last));
}

double BattlePass::way() const
{
    qint64 from = 0;
    for (int step = 0; step < road.size(); ++step) {
        const qint64 to = road[step].toInt64();
        if (battles < to)
            return step + double(battles - from) / double(to - from);
        from = to;
    }
    return road.size();
}

void BattlePass::showProgress(const Value& progress)
{
    battles = progress["battles"].toInt64();
    claimed = progress["claimed"];
    const int next = int(way());
    clip["wonTxt"].setText(counted(battles, "battle") + " won");
    clip["nextTxt"].setText(next < road.size()
                                ? QString("%1 more to step %2").arg(road[next].toInt64() - battles).arg(next + 1)
                                : "You have walked the whole road");
    clip["btn_claimAll"].setVisible(isAnythingWaiting());
}

bool BattlePass::isAnythingWaiting() const
{
    const int open = Character.isPremium() ? prizes.size() : road.size();
    for (int prize = 0; prize < open; ++prize)
        if (!claimed[prize].toBool() && battles >= prizes[prize]["requirement"].toInt64())
            return true;
    return false;
}

void BattlePass::showPrizes()
{
    const int first = (steps.page() - 1) * stepsOfASheet;
    everybodys.showProgress(battles, partOf(claimed, first));
    premium.showProgress(Character.isPremium() ? battles : 0, partOf(claimed, road.size() + first));
}

void BattlePass::claimAll()
{
    change("BattlePass.claimAll", asPlayer(season), grantRewards, &BattlePass::onClaimed).orLookAgain();
}

void BattlePass::onClaimed(const Value& reply)
{
    showProgress(reply["progress"]);
    showPrizes();
    showGranted(main, reply, reply["rewards"]);
}
