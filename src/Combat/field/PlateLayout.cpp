/*
 * Finds the cheapest arrangement of plates and arrows for one side by a search that cuts off
 * hopeless branches. Each bearer first gets a list of possible places, sorted by cost. The search
 * then picks one per bearer, in the order of the side, and only a full set is charged for its
 * arrows and for plates that could be read as another's. The cheapest full set is the result.
 */
#include "Combat/field/PlateLayout.h"

#include "platform/display/Stage.h"

namespace plates {
namespace {

constexpr double overAHat = 6, gap = 4;
constexpr QSizeF arrowSize(50, 68); // it hops

struct Offer {
    QRectF at;
    double cost;
};

double sharedArea(const QRectF& one, const QRectF& other)
{
    // Either length is negative when the two lie apart, and two negative ones would multiply to a
    // positive area, so each is cut off at zero first.
    const double width = std::min(one.right(), other.right()) - std::max(one.left(), other.left());
    const double height = std::min(one.bottom(), other.bottom()) - std::max(one.top(), other.top());
    return std::max(width, 0.0) * std::max(height, 0.0);
}

double areaOf(const QRectF& rect)
{
    return rect.width() * rect.height();
}

bool isFree(const QRectF& rect, const std::vector<QRectF>& taken)
{
    // The rectangle must lie wholly on the stage. Edges that merely touch don't count as an
    // intersection.
    return QRectF(0, 0, Stage::width, Stage::height).contains(rect) &&
           std::ranges::none_of(taken, [&](const QRectF& other) { return other.intersects(rect); });
}

// From where the plate would lie right on that head. One below is soon taken for that of whoever stands there.
double wayBetween(const QRectF& plate, const QRectF& head)
{
    // Positive when the plate hangs lower than its ideal place. Being 20 too low costs 30, being
    // 20 too high only 20.
    const double down = plate.bottom() - overAHat - head.top();
    return std::abs(plate.center().x() - head.center().x()) + std::max(-down, 1.5 * down);
}

// Every place near a head is an offer with a cost, and the cheapest of each that get along are taken.
class Layout {
public:
    Layout(const std::vector<Bearer>& side, const std::vector<QRectF>& taken) : side(side), taken(taken)
    {
        // All offers must exist before the search starts, since it reads the cheapest ones of the
        // bearers still to come.
        for (size_t own = 0; own < side.size(); ++own)
            offers.push_back(offersTo(own));
        choose(0);
    }

    std::vector<Spot> best;

private:
    std::vector<Offer> offersTo(size_t own) const
    {
        // A grid of 21 by 25 places: up to 280 to either side, and from 200 above the ideal height
        // to 280 below it.
        constexpr int steps = 10, stepsDown = 14;
        constexpr double stepAside = 28, stepDown = 20, middle = Stage::width / 2.0;
        const QRectF& head = side[own].head;
        QRectF plate({}, side[own].plate);
        std::vector<Offer> found;
        for (int aside = -steps; aside <= steps; ++aside)
            for (int down = -steps; down <= stepsDown; ++down) {
                plate.moveCenter({head.center().x() + aside * stepAside, 0});
                plate.moveBottom(head.top() + overAHat + down * stepDown);
                // A plate may reach across the middle of the stage, but not lie wholly beyond it.
                const bool isOverTheOthers = side[own].forward > 0 ? plate.left() > middle : plate.right() < middle;
                if (!isOverTheOthers && isFree(plate.adjusted(-gap, -gap, gap, gap), taken))
                    found.push_back({plate, wayBetween(plate, head) + costOfCovering(plate, own)});
            }
        std::ranges::sort(found, {}, &Offer::cost);
        return found;
    }

    // Whoever acts or is aimed at comes to the front, and may hide the others' plates.
    double costOfCovering(const QRectF& rect, size_t own) const
    {
        constexpr double anyFace = 2500, ownFigure = 60, anotherFigure = 600;
        double cost = 0;
        for (size_t index = 0; index < side.size(); ++index)
            for (const QRectF& part : side[index].parts)
                cost += (index == own ? ownFigure : anotherFigure) * sharedArea(rect, part);
        // Now the cost is per share of the rectangle: half of it over one part of another figure
        // costs 300. Parts that overlap each other count separately.
        cost /= areaOf(rect);
        for (const Bearer& bearer : side) {
            // Measured against the smaller of the two, so a small face wholly hidden costs the
            // full 2500 even under a wide plate. The floor of 1 keeps an empty face from causing a
            // division by zero.
            const double smaller = std::min(areaOf(rect), std::max(areaOf(bearer.face), 1.0));
            cost += anyFace * sharedArea(rect, bearer.face) / smaller;
        }
        return cost;
    }

    void choose(size_t index, double cost = 0)
    {
        if (index == side.size())
            return compare(cost);
        // A lower bound for the bearers to come, as if each got its cheapest place.
        double leastForTheRest = 0;
        for (size_t later = index + 1; later < side.size(); ++later)
            leastForTheRest += offers[later].empty() ? 0 : offers[later].front().cost;
        for (const Offer& offer : offers[index]) {
            // Later offers cost no less, so the whole loop can end here. With 300 spent, 200 due
            // at least and a best of 900, an offer of 400 stops it. This holds because compare()
            // only ever adds costs.
            if (cost + offer.cost + leastForTheRest >= least)
                return;
            if (!isFree(offer.at.adjusted(-gap, -gap, gap, gap), chosen))
                continue;
            // The index in `chosen` is the bearer's index in `side`, so each push needs its pop.
            chosen.push_back(offer.at);
            choose(index + 1, cost + offer.cost);
            chosen.pop_back();
        }
    }

    void compare(double cost)
    {
        std::vector<Spot> spots;
        for (size_t own = 0; own < side.size(); ++own) {
            const Offer arrow = arrowOn(own);
            spots.push_back({chosen[own], arrow.at});
            cost += arrow.cost;
            for (size_t other = 0; other < own; ++other)
                cost += costOfMistaking(own, other);
        }
        if (cost < least) {
            least = cost;
            best = std::move(spots);
        }
    }

    // If the two would lie better the other way round, that is how they are read.
    double costOfMistaking(size_t one, size_t other) const
    {
        constexpr double leastLead = 60;
        const double way = wayBetween(chosen[one], side[one].head) + wayBetween(chosen[other], side[other].head);
        const double swapped = wayBetween(chosen[one], side[other].head) + wayBetween(chosen[other], side[one].head);
        // Swapping the two should be worse by 60 or more. With a way of 100 and a swapped way of
        // 130, the lead is 30 short and costs 120.
        return 4 * std::max(0.0, way + leastLead - swapped);
    }

    Offer arrowOn(size_t own) const
    {
        constexpr double underAnother = 12, ofTheSide = 50, ofNone = 1000;
        const QRectF& plate = chosen[own];
        const auto isInTheWay = [&](const QRectF& arrow) {
            return std::ranges::any_of(chosen, [&](const QRectF& other) {
                return other != plate && other.adjusted(-gap, -gap, gap, underAnother).intersects(arrow);
            });
        };
        QRectF arrow(plate.topLeft(), arrowSize);
        // If no place fits, the arrow stays at the plate's top left corner for 1000, and the
        // arrangement still counts.
        Offer cheapest{arrow, ofNone};
        const auto offer = [&](double x, double bottom, double cost) {
            arrow.moveCenter({x, 0});
            arrow.moveBottom(bottom);
            cost += costOfCovering(arrow, own) / 4;
            if (cost < cheapest.cost && isFree(arrow, taken) && !isInTheWay(arrow))
                cheapest = {arrow, cost};
        };
        const double half = arrow.width() / 2, left = plate.left() + half, right = plate.right() - half;
        // Needs a plate at least as wide as the arrow, or the limits of the clamp would cross.
        const double overTheHead = std::clamp(side[own].head.center().x(), left, right);
        for (const double x : {overTheHead, left, plate.center().x(), right})
            offer(x, plate.top(), std::abs(x - overTheHead) / 4);
        for (const double x : {plate.left() - half, plate.right() + half})
            offer(x, plate.bottom(), ofTheSide);
        return cheapest;
    }

    const std::vector<Bearer>& side;
    const std::vector<QRectF>& taken;
    std::vector<std::vector<Offer>> offers; // the cheapest first
    std::vector<QRectF> chosen;
    // Any first full arrangement beats this. If none is found, `best` stays empty.
    double least = std::numeric_limits<double>::infinity();
};

} // namespace

std::vector<Spot> layOut(const std::vector<Bearer>& side, const std::vector<QRectF>& taken)
{
    return Layout(side, taken).best;
}

} // namespace plates
