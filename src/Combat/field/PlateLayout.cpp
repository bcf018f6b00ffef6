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

QRectF boundsOf(const std::vector<QRectF>& parts)
{
    QRectF bounds;
    for (const QRectF& part : parts)
        bounds |= part;
    return bounds;
}

double sharedArea(const QRectF& one, const QRectF& other)
{
    const double width = std::min(one.right(), other.right()) - std::max(one.left(), other.left());
    const double height = std::min(one.bottom(), other.bottom()) - std::max(one.top(), other.top());
    return std::max(width, 0.0) * std::max(height, 0.0);
}

bool isFree(const QRectF& rect, const std::vector<QRectF>& taken)
{
    return QRectF(0, 0, Stage::width, Stage::height).contains(rect) &&
           std::ranges::none_of(taken, [&](const QRectF& other) { return other.intersects(rect); });
}

// From where the plate would lie right on that head. One below is soon taken for that of whoever stands there.
double wayBetween(const QRectF& plate, const QRectF& head)
{
    const double down = plate.bottom() - overAHat - head.top();
    return std::abs(plate.center().x() - head.center().x()) + std::max(-down, 1.5 * down);
}

// Every place near a head is an offer with a cost, and the cheapest of each that get along are taken.
class Layout {
public:
    Layout(const std::vector<Bearer>& side, const std::vector<QRectF>& taken) : side(side), taken(taken)
    {
        for (size_t own = 0; own < side.size(); ++own)
            heads.push_back(headOf({seenPartsOf(own), {}, side[own].forward}));
        for (size_t own = 0; own < side.size(); ++own)
            offers.push_back(offersTo(own));
        choose(0);
    }

    std::vector<Spot> best;

private:
    bool isInFront(size_t one, size_t other) const
    {
        constexpr int rows[] = {1, 0, 2}; // from back to front
        return rows[one] > rows[other];
    }

    // Whose face is behind somebody else is known by the rest.
    std::vector<QRectF> seenPartsOf(size_t own) const
    {
        std::vector<QRectF> seen = side[own].parts;
        for (size_t other = 0; other < side.size(); ++other)
            if (isInFront(other, own))
                std::erase_if(seen, [&](const QRectF& part) {
                    return std::ranges::any_of(side[other].parts, [&](const QRectF& cover) {
                        return sharedArea(part, cover) > part.width() * part.height() * 0.4;
                    });
                });
        return seen.empty() ? side[own].parts : seen;
    }

    std::vector<Offer> offersTo(size_t own) const
    {
        constexpr int steps = 10, stepsDown = 14;
        constexpr double stepAside = 28, stepDown = 20, middle = Stage::width / 2.0;
        const QRectF& head = heads[own];
        QRectF plate({}, side[own].plate);
        std::vector<Offer> found;
        for (int aside = -steps; aside <= steps; ++aside)
            for (int down = -steps; down <= stepsDown; ++down) {
                plate.moveCenter({head.center().x() + aside * stepAside, 0});
                plate.moveBottom(head.top() + overAHat + down * stepDown);
                const bool isOverTheOthers = side[own].forward > 0 ? plate.left() > middle : plate.right() < middle;
                if (!isOverTheOthers && isFree(plate.adjusted(-gap, -gap, gap, gap), taken))
                    found.push_back({plate, wayBetween(plate, head) + costOfCovering(plate, own)});
            }
        std::ranges::sort(found, {}, &Offer::cost);
        return found;
    }

    // Whoever stands in front of its bearer hides it.
    double costOfCovering(const QRectF& rect, size_t own) const
    {
        constexpr double anyFace = 600, ownFigure = 60, figureBehind = 150, figureInFront = 500;
        double cost = 0;
        for (size_t index = 0; index < side.size(); ++index) {
            const double worth = index == own ? ownFigure : isInFront(index, own) ? figureInFront : figureBehind;
            for (const QRectF& part : side[index].parts)
                cost += worth * sharedArea(rect, part);
            cost += anyFace * sharedArea(rect, heads[index].adjusted(0, overAHat, 0, 0));
        }
        return cost / (rect.width() * rect.height());
    }

    void choose(size_t index, double cost = 0)
    {
        if (index == side.size())
            return compare(cost);
        for (const Offer& offer : offers[index]) {
            if (cost + offer.cost >= least)
                return;
            if (!isFree(offer.at.adjusted(-gap, -gap, gap, gap), chosen))
                continue;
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
        const double way = wayBetween(chosen[one], heads[one]) + wayBetween(chosen[other], heads[other]);
        const double swapped = wayBetween(chosen[one], heads[other]) + wayBetween(chosen[other], heads[one]);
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
        Offer cheapest{arrow, ofNone};
        const auto offer = [&](double x, double bottom, double cost) {
            arrow.moveCenter({x, 0});
            arrow.moveBottom(bottom);
            cost += costOfCovering(arrow, own) / 4;
            if (cost < cheapest.cost && isFree(arrow, taken) && !isInTheWay(arrow))
                cheapest = {arrow, cost};
        };
        const double half = arrow.width() / 2, left = plate.left() + half, right = plate.right() - half;
        const double overTheHead = std::clamp(heads[own].center().x(), left, right);
        for (const double x : {overTheHead, left, plate.center().x(), right})
            offer(x, plate.top(), std::abs(x - overTheHead) / 4);
        for (const double x : {plate.left() - half, plate.right() + half})
            offer(x, plate.bottom(), ofTheSide);
        return cheapest;
    }

    const std::vector<Bearer>& side;
    const std::vector<QRectF>& taken;
    std::vector<QRectF> heads;
    std::vector<std::vector<Offer>> offers; // the cheapest first
    std::vector<QRectF> chosen;
    double least = std::numeric_limits<double>::infinity();
};

} // namespace

QRectF headOf(const Bearer& bearer)
{
    constexpr double high = 0.22;
    const QRectF whole = boundsOf(bearer.parts);
    QRectF head;
    for (const QRectF& part : bearer.parts) {
        const bool isInFront = bearer.forward * (part.center().x() - head.center().x()) > 0;
        if (part.top() < whole.top() + high * whole.height() && (head.isEmpty() || isInFront))
            head = part;
    }
    return head;
}

std::vector<Spot> layOut(const std::vector<Bearer>& side, const std::vector<QRectF>& taken)
{
    return Layout(side, taken).best;
}

} // namespace plates
