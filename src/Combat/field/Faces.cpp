/*
 * Measures what the figures and the interface cover on the stage, and moves the fighter in slot 1
 * of each side to where its face can be seen. A head is taken from the art's own "head" clip if
 * there is one, and otherwise guessed from the highest and foremost parts. The face is then
 * sampled as points on a coarse grid, and each possible step is weighed by how much of the face
 * stays hidden and how far it goes. Positions are read as they are at the time of the call, so the
 * figures must already stand in their holders.
 */
#include "Combat/field/Faces.h"

#include "Combat/rules/Place.h"
#include "platform/display/Stage.h"

namespace {

constexpr int grain = 12; // what lies closer together counts as one point

using Point = std::pair<int, int>; // in grains

// Only clips without children give a rectangle, since a container's bounds would blur its parts
// into one. An invisible clip drops out with everything inside it.
void addPartsOf(const Clip& figure, std::vector<QRectF>& parts)
{
    if (!figure.isVisible())
        return;
    const QRectF bounds = figure.childCount() == 0 ? figure.boundsIn({}) : QRectF();
    if (!bounds.isEmpty())
        parts.push_back(bounds);
    for (const Clip& child : figure.children())
        addPartsOf(child, parts);
}

// Among what reaches highest, it is what is furthest in front: a tail may stand higher than the face.
QRectF likelyHeadAmong(const std::vector<QRectF>& parts, double forward)
{
    // A part counts as high if its top lies within the upper 22 percent of the whole: for a figure
    // from 100 to 300, above 144.
    constexpr double high = 0.22;
    QRectF whole, head;
    for (const QRectF& part : parts)
        whole |= part;
    for (const QRectF& part : parts) {
        // The sign of forward turns the comparison round for figures that face left, so "in front"
        // means the same for both sides.
        const bool isInFront = forward * (part.center().x() - head.center().x()) > 0;
        if (part.top() < whole.top() + high * whole.height() && (head.isEmpty() || isInFront))
            head = part;
    }
    return head;
}

// What the art calls so, if anything.
Clip drawnHead(const Clip& holder)
{
    for (const Clip& figure : holder["charMc"].children())
        if (const Clip head = figure.find("head"))
            return head;
    return {};
}

// A row of the head's points for each height, from the top. Horns, branches and a hat's tip are narrow, so it begins
// with the first row that is half as wide as the widest.
std::vector<std::vector<Point>> rowsOfFace(const Clip& holder)
{
    // Without a named head the whole figure is tested for cover, but still only within the
    // rectangle guessed for the head.
    const Clip named = drawnHead(holder), drawn = named ? named : holder["charMc"];
    const QRectF head = headOf(holder);
    std::vector<std::vector<Point>> rows;
    size_t widest = 0;
    // The first row is the next grid line below the top. A head from 100 to 160 is sampled at rows
    // 9 to 13, which are 108 to 156 on the stage.
    for (int y = int(head.top()) / grain + 1; y < head.bottom() / grain; ++y) {
        std::vector<Point>& row = rows.emplace_back();
        for (int x = int(head.left()) / grain + 1; x < head.right() / grain; ++x)
            if (drawn.covers(QPointF(x, y) * grain))
                row.emplace_back(x, y);
        widest = std::max(widest, row.size());
    }
    // If the widest row has 8 points, rows are dropped until one has at least 4. If no point is
    // covered, the first row already passes and the empty rows stay.
    rows.erase(rows.begin(), std::ranges::find_if(rows, [&](const auto& row) { return 2 * row.size() >= widest; }));
    return rows;
}

// The shortest step that shows the face, or as much of it as can be. Up is away from the player, and so is back.
QPointF stepIntoView(const Clip& holder, const std::vector<Clip>& before, const std::vector<QRectF>& taken)
{
    constexpr int furthestBack = 20, furthestUp = 3;
    constexpr double worthOfTheFace = 1500, fairShare = 0.1;
    // The figure's layer is scaled against its forward direction, so the sign of the scale points
    // backwards.
    const int back = holder["charMc"].scaleX() < 0 ? -1 : 1;
    std::vector<Point> face;
    for (const std::vector<Point>& row : rowsOfFace(holder))
        face.insert(face.end(), row.begin(), row.end());
    // Neighbouring steps test mostly the same points, so each answer is kept and the costly test
    // against the other figures is made once per point.
    std::map<Point, bool> known;
    const auto isHidden = [&](const Point& point) {
        const auto [entry, isNew] = known.try_emplace(point);
        const QPointF place = QPointF(point.first, point.second) * grain;
        // Off the stage counts as hidden too, or a step could push the face out of view to escape
        // the others.
        if (isNew)
            entry->second =
                !QRectF(0, 0, Stage::width, Stage::height).contains(place) ||
                std::ranges::any_of(taken, [&](const QRectF& rect) { return rect.contains(place); }) ||
                std::ranges::any_of(before, [&](const Clip& other) { return other["charMc"].covers(place); });
        return entry->second;
    };
    Point best;
    double least = std::numeric_limits<double>::infinity();
    // Going further aside can't pay once that distance alone costs as much as the best step so
    // far.
    for (int aside = 0; aside <= furthestBack && grain * aside < least; ++aside)
        for (int up = 0; up <= furthestUp; ++up) {
            const auto hidden = std::ranges::count_if(face, [&](const Point& point) {
                return isHidden({point.first + back * aside, point.second - up});
            });
            // A face without points has a share of 0, so standing still costs nothing and the
            // search ends there.
            const double share = double(hidden) / double(std::max<size_t>(face.size(), 1));
            // Up to a tenth of the face may be hidden for free. With 30 percent hidden, staying
            // costs 1500 * 0.2 = 300, while a clear place 5 aside and 1 up costs 12 * hypot(5, 3),
            // about 70. Height counts threefold, so steps go sideways if they can.
            const double cost = worthOfTheFace * std::max(0.0, share - fairShare) + grain * std::hypot(aside, 3 * up);
            if (cost < least) {
                least = cost;
                best = {back * aside, -up};
            }
        }
    return QPointF(best.first, best.second) * grain;
}

} // namespace

std::vector<QRectF> interfaceOf(const Clip& scene)
{
    std::vector<QRectF> taken{{586, 116, 530, 76}}; // where skills are called out
    const auto take = [&](const Clip& clip) {
        if (clip)
            taken.push_back(clip.boundsIn(scene));
    };
    // These count whether or not they are visible now, while the boards and the total damage below
    // count only when they are.
    for (const char* part :
         {"char_hpcp", "woodFrame", "autoBtn", "speedBtn", "atbBar", "atk_turnTimerTxt", "btn_WorldChat", "btn_UI_Gear",
          "btnOption", "btn_UI_Option", "btn_close", "logo", "chatBoxMc", "actionBar.shelf", "actionBar.btnAttack",
          "actionBar.btnCharge", "actionBar.btnDodge", "actionBar.btnRun"})
        take(scene.find(part));
    for (const char* part : {"totalDamageHint", "actionBar.boardMC", "actionBar1.boardMC", "actionBar2.boardMC"})
        if (const Clip clip = scene.find(part); clip.isVisible())
            take(clip);
    for (const char* side : {"charPetMc_", "enemyPetMc_"})
        for (int slot = 0; slot < combat::slotsPerTeam; ++slot)
            if (const Clip pet = scene.find(side + QString::number(slot)); pet.isVisible())
                take(pet["wood"]);
    return taken;
}

std::vector<QRectF> partsOf(const Clip& holder)
{
    std::vector<QRectF> parts;
    addPartsOf(holder["charMc"], parts);
    return parts;
}

QRectF headOf(const Clip& holder)
{
    if (const Clip head = drawnHead(holder))
        return head.boundsIn({});
    // Negating the scale gives back the direction in which the fighter faces.
    return likelyHeadAmong(partsOf(holder), -holder["charMc"].scaleX());
}

QRectF faceOf(const Clip& holder)
{
    QRectF face = headOf(holder);
    for (const std::vector<Point>& row : rowsOfFace(holder))
        if (!row.empty()) {
            // A grid point stands for the middle of its grain, so the edge lies half a grain
            // higher: row 9 gives 102, not 108. If no row has points, the head's own top stays.
            face.setTop((row.front().second - 0.5) * grain);
            break;
        }
    return face;
}

void showFaces(const Clip& scene)
{
    constexpr int behind = 1;
    const std::vector<QRectF> taken = interfaceOf(scene);
    for (const QString side : {"char", "enemy"}) {
        const Clip holder = scene.numbered(side + "Mc_", behind), pet = scene.numbered(side + "PetMc_", behind);
        std::vector<Clip> before;
        for (int slot = 0; slot < combat::slotsPerTeam; ++slot)
            if (const Clip other = scene.numbered(side + "Mc_", slot); slot != behind && other.isVisible())
                before.push_back(other);
        if (!holder.isVisible())
            continue;
        const QPointF step = stepIntoView(holder, before, taken);
        // The pet takes the same step, so it keeps its distance from its master.
        for (const Clip& clip : {holder, pet})
            clip.moveTo(clip.x() + step.x(), clip.y() + step.y());
    }
}
