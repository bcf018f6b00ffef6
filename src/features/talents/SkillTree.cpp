/*
 * Lays out and draws a tree of skills. `show` takes the skills, fills a slot for each and calls
 * `arrange`, which turns the grid spots from `layOutTree` into positions within the art and then
 * has the wood drawn between them. The wood reads the slots' positions, so the slots must be moved
 * first. Whether `setup.open` is set decides between a tree with levels and a plain one.
 */
#include "features/talents/SkillTree.h"

#include "app/kit/ToolTip.h"
#include "build/Theme.h"

#include <QLineF>

namespace {

constexpr double widestHalfColumn = 175;
constexpr double trunkWidth = 58, thinningPerTier = 0.7;
const QColor grownWood(theme::ink), promisedWood(0xd0bb8e);

// Gives indexes into `tree`, in tree order. Links to skills that aren't in the tree are left out
// here, though they still count in `learn`.
std::vector<size_t> parentsOf(const TreeSkill& skill, const std::vector<TreeSkill>& tree)
{
    std::vector<size_t> parents;
    for (size_t place = 0; place < tree.size(); ++place)
        if (skill.links.contains(tree[place].id))
            parents.push_back(place);
    return parents;
}

// A skill stands one tier above the highest that it hangs from. Links that run in a circle end at the last tier.
std::vector<QPoint> tiersOf(const std::vector<TreeSkill>& tree)
{
    std::vector<QPoint> spots(tree.size());
    const int last = int(tree.size()) - 1;
    // Each round lifts a skill above its parents, and the longest chain of n skills has n - 1
    // links, so that many rounds settle it in whatever order they are listed. For C on B on A,
    // listed as C, B, A, the first round gives C 1 and B 1, the second gives C 2.
    for (int round = 0; round < last; ++round)
        for (size_t place = 0; place < tree.size(); ++place)
            for (const size_t parent : parentsOf(tree[place], tree))
                spots[place].setY(std::clamp(spots[parent].y() + 1, spots[place].y(), last));
    return spots;
}

// The places of a tier, each with the middle of its parents and in that order, so that few boughs cross.
using TreeRow = std::vector<std::pair<double, size_t>>;
// The x of the tiers below must be set already, as the middle is taken from them. Without parents
// the middle is 0, and equal middles fall back to the order of the tree.
TreeRow rowOf(int tier, const std::vector<TreeSkill>& tree, const std::vector<QPoint>& spots)
{
    TreeRow row;
    for (size_t place = 0; place < tree.size(); ++place) {
        if (spots[place].y() != tier)
            continue;
        const std::vector<size_t> parents = parentsOf(tree[place], tree);
        double middle = 0;
        for (const size_t parent : parents)
            middle += spots[parent].x() / double(parents.size());
        row.emplace_back(middle, place);
    }
    std::ranges::sort(row);
    return row;
}

// A brush stroke that arrives at `to` from below, and thins on its way. A trunk sets out upwards, a bough sideways.
QPolygonF boughBetween(QPointF from, QPointF to, double width, bool isTrunk = false)
{
    const QPointF way = to - from;
    QPainterPath spine(from);
    const QPointF setOut = isTrunk ? QPointF(0, way.y() * 0.6) : QPointF(way.x() * 0.55, way.y() * -0.1);
    spine.cubicTo(from + setOut, to - QPointF(way.x() * 0.15, way.y() * (isTrunk ? 0.3 : 0.75)), to);

    constexpr int steps = 20;
    QPolygonF outline;
    for (int step = 0; step <= steps; ++step) {
        const double along = double(step) / steps;
        // The width falls evenly to 0.7 of its start, and the sine makes the edges waver by up to
        // 7 percent.
        const double half = width / 2 * (1 - (1 - thinningPerTier) * along) * (1 + 0.07 * std::sin(along * 11));
        const QPointF aside = QLineF::fromPolar(half, spine.angleAtPercent(along) + 90).p2();
        // One side grows at the end of the list and the other at the front, so the 42 points run
        // round the outline in order.
        outline.append(spine.pointAtPercent(along) + aside);
        outline.prepend(spine.pointAtPercent(along) - aside);
    }
    return outline;
}

} // namespace

// Without links `lowestLink` keeps its initial 10, so a root skill can rise at once. The minimum
// can only fall, so call this once on a fresh skill.
void TreeSkill::learn(const std::function<int(const QString& id)>& levelOf)
{
    level = levelOf(id);
    for (const QString& link : links)
        lowestLink = std::min(lowestLink, levelOf(link));
}

// Goes from the root upwards, since each row is centred over parents that must have their x. Three
// skills in a chain get x 0, 1, 0: the second would stand on the first and moves right, the third
// would stand on the second and moves left.
std::vector<QPoint> layOutTree(const std::vector<TreeSkill>& tree)
{
    std::vector<QPoint> spots = tiersOf(tree);
    int firstBelow = 0, left = 0, right = 0;
    for (int tier = 0; tier < std::ssize(tree); ++tier) {
        const TreeRow row = rowOf(tier, tree, spots);
        if (row.empty())
            continue;
        // Neighbours are two half columns apart, so a row of three spans 4 and begins 2 to the
        // left of its middle.
        const int span = 2 * (int(row.size()) - 1);
        double wanted = -span / 2.0;
        for (const auto& [aboveParents, place] : row)
            wanted += aboveParents / double(row.size());

        // Straight above the tier below, it gives way to the side that keeps the tree in balance.
        int column = int(std::lround(wanted));
        // An even distance between the first columns of two rows would put skills straight above
        // each other, so the row moves by one. Comparing doubled centres keeps the balance test in
        // whole numbers.
        if (tier > 0 && (column - firstBelow) % 2 == 0)
            column += 2 * column + span <= left + right ? 1 : -1;
        firstBelow = column;
        left = std::min(left, column);
        right = std::max(right, column + span);
        for (const auto& [aboveParents, place] : row)
            spots[place].setX(std::exchange(column, column + 2));
    }
    return spots;
}

SkillTree::SkillTree(Screen& screen, Setup given) : ScreenPart(screen), setup(std::move(given))
{
    // Counts the slots that the art numbers from skill_0 without a gap. The handlers copy the
    // number, as `places` goes on changing.
    for (; slotAt(places); ++places) {
        const Clip slot = slotAt(places);
        for (const char* button : {"addBtn", "detailBtn"})
            onClick(slot.find(button), [this, place = places] { setup.open(skills[place]); });
        scope.on(slot, Event::RollOver, [this, slot, place = places](Event&) {
            // There can be fewer skills than slots, and a skill without an id has nothing to tell.
            if (place < skills.size() && !skills[place].id.isEmpty())
                main.tooltip().show(setup.tooltip(skills[place]), {.fixedWidth = 350, .isTitled = true}, slot);
        });
    }
    show({});
}

void SkillTree::show(std::vector<TreeSkill> tree)
{
    skills = std::move(tree);
    // Skills beyond the art's slots are dropped; this never lengthens the list.
    skills.resize(std::min(skills.size(), places));
    setup.art.setVisible(!skills.empty());
    for (size_t place = 0; place < places; ++place) {
        slotAt(place).setVisible(place < skills.size());
        leavesAt(place).setVisible(place < skills.size());
        if (place < skills.size())
            fill(place);
    }
    if (!skills.empty())
        arrange();
}

// Spreads the skills over the art's `crown`.
void SkillTree::arrange()
{
    const std::vector<QPoint> spots = layOutTree(skills);
    const QRect extent = QPolygon(QList<QPoint>(spots.begin(), spots.end())).boundingRect();
    const QRectF crown = setup.art["crown"].boundsIn(setup.art);
    // QRect counts both end columns, so x from -1 to 1 has width 3 but spans 2 half columns. The 1
    // keeps a single column from dividing by zero, as it does for a single tier below.
    const double halfColumn = std::min(widestHalfColumn, crown.width() / std::max(1, extent.width() - 1));
    const double tierHeight = crown.height() / std::max(1, extent.bottom());
    for (size_t place = 0; place < skills.size(); ++place) {
        const double x = crown.center().x() + (spots[place].x() - (extent.left() + extent.right()) / 2.0) * halfColumn;
        // Tier 0 lies on the crown's bottom edge, and higher tiers go up by subtracting, as y
        // grows downwards.
        for (const Clip& part : {slotAt(place), leavesAt(place)})
            part.moveTo(std::round(x), std::round(crown.bottom() - spots[place].y() * tierHeight));
    }
    drawWood(spots);
}

// The roots stand most of the way from the art's origin to the lowest skills.
void SkillTree::drawWood(const std::vector<QPoint>& spots)
{
    const TreeRow lowest = rowOf(0, skills, spots);
    QPointF foot;
    for (const auto& [aboveParents, place] : lowest)
        foot.rx() += 0.6 * slotAt(place).x() / double(lowest.size());
    setup.art["roots"].setX(foot.x());

    const Clip wood = setup.art["wood"];
    wood.clearDrawing();
    // Pale wood goes first, so that grown boughs are painted over it where they cross. Trunks are
    // drawn in the second pass, always as grown.
    for (const bool grown : {false, true}) {
        for (size_t place = 0; place < skills.size(); ++place) {
            const std::vector<size_t> parents = parentsOf(skills[place], skills);
            const QPointF tip = slotAt(place).position();
            // Matches the thinning of a stroke: 64 at tier 0, 46.6 at tier 1 and about 34.4 at
            // tier 2.
            const double width = trunkWidth * std::pow(thinningPerTier, spots[place].y()) + 6;
            if (parents.empty() && grown)
                wood.drawPolygon(boughBetween(foot, tip, width, true), grownWood);
            if (isGrown(skills[place]) == grown)
                for (const size_t parent : parents)
                    wood.drawPolygon(boughBetween(slotAt(parent).position(), tip, width),
                                     grown ? grownWood : promisedWood);
        }
    }
}

void SkillTree::fill(size_t place)
{
    const TreeSkill& skill = skills[place];
    const Clip slot = slotAt(place);
    const bool isKnown = !skill.id.isEmpty(), isAtTop = skill.level >= TreeSkill::topLevel;
    // A skill at the top is not locked even if a link's level is too low, and a tree without
    // `open` has no locks.
    const bool isLocked = setup.open && !isAtTop && !skill.canLvlUP();

    slot["skill"].gotoAndStop(isLocked ? "question_mark" : "enable");
    const Clip holder = slot["holder"];
    holder.setVisible(isKnown && !isLocked);
    // The holder remembers which skill's icon it has, so showing the tree again after an upgrade
    // doesn't load it anew.
    if (holder.isVisible() && holder.property("skill") != skill.id) {
        holder.setProperty("skill", skill.id);
        icons.loadIconSWF("skills", skill.id, holder);
    }

    const Clip leaves = leavesAt(place);
    leaves.gotoAndStop(isAtTop ? "flowering" : isGrown(skill) ? "green" : "pale");
    if (!setup.open)
        return;
    // The leaves grow from 0.8 at level 0 through 0.9 at 5 to full size at 10, and no further for
    // higher levels.
    leaves.setScale(0.8 + 0.02 * std::min(skill.level, TreeSkill::topLevel));
    slot["skillLvTxt"].setText(skill.level > 0 ? QString("Lv. %1/10").arg(skill.level) : setup.unlearned);
    // At most one of the three buttons is visible: add, its dim twin for a locked skill, or detail
    // at the top.
    slot["addBtn"].setVisible(isKnown && !isAtTop && !isLocked);
    slot.find("addBtnDim").setVisible(isLocked);
    slot["detailBtn"].setVisible(isAtTop);
}
