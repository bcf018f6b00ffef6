/*
 * Plays the effects of a table into a scene. Each layer of an effect has keys for its place,
 * scale, turn and opacity, and for each frame shown the layer's time is worked out, the part for
 * that time chosen and the values between the keys computed. The drawings come from one sheet, are
 * recoloured and then kept in the effect for further use. A layer's tracks go behind or in front
 * of the figures, in the order of the table.
 */
#include "moviec/assets/Effect.h"

#include "moviec/assets/Timing.h"

namespace moviec {
namespace {

const QString effectsFile = "effects/effects.json", partsFile = "effects/effects.svg";
constexpr double asGoodAsArrived = 0.7; // of the way

// A key is [frame, values …, ease]. Outside of the keys the nearest one holds.
std::vector<double> valuesAt(const Value& keys, double time)
{
    // Finds the last key that isn't later than `time`.
    int index = 0;
    while (index + 1 < keys.size() && keys[index + 1][0].toNumber() <= time)
        ++index;
    // After the last key there is no next one; `to` is then the same key, the span is 0 and its
    // values hold.
    const Value from = keys[index], to = keys[index + 1].orElse(from);
    const double span = to[0].toNumber() - from[0].toNumber();
    // The ease belongs to the key that is being approached, not to the one being left.
    const double share = span > 0 ? easedAs(to[to.size() - 1].toString(), (time - from[0].toNumber()) / span) : 0;
    std::vector<double> values;
    // Leaves out the frame at the front and the ease at the end.
    for (int i = 1; i + 1 < from.size(); ++i)
        values.push_back(std::lerp(from[i].toNumber(), to[i].toNumber(), share));
    return values;
}

// Several parts take turns, each for its `hold` or for the last one named.
QString partAt(const Value& layer, int age)
{
    const Value parts = layer["part"], holds = layer["hold"];
    if (!parts.isList())
        return parts.toString();
    // With parts a and b and holds [3, 1], ages 0 to 2 show a, 3 shows b, and 4 to 6 show a again.
    // Each turn takes at least 1 from the age, so the loop ends even for a hold of 0.
    for (int turn = 0;; ++turn) {
        const int index = turn % parts.size();
        age -= std::max(1, (holds.isList() ? holds[std::min(index, holds.size() - 1)] : holds).toInt());
        if (age < 0)
            return parts[index].toString();
    }
}

// A part that isn't drawn is a mistake of the table, and told with its line there.
void needPart(Workbench& bench, const QString& part)
{
    if (bench.svg(partsFile).root.find(part))
        return;
    const QString above = QString::fromUtf8(bench.read(effectsFile)).section('"' + part + '"', 0, 0);
    throw Error(effectsFile, 1 + int(above.count('\n')), QString("no part is called \"%1\"").arg(part));
}

} // namespace

movie::SpritePtr playedOnce(int frames, std::vector<movie::Track> tracks)
{
    return std::make_shared<movie::Sprite>(movie::Sprite{frames, std::move(tracks), {}, {{frames, {}}}});
}

std::vector<movie::Track> Scene::tracks() const
{
    std::vector<movie::Track> all = behind;
    all.insert(all.end(), figures.begin(), figures.end());
    all.insert(all.end(), front.begin(), front.end());
    return all;
}

// `fillsStage` reads `table`, which is declared before `size` and therefore already set. Such an
// effect ignores the wished size.
Effect::Effect(Workbench& bench, const QString& name, const Colors& colors, double size)
    : table(bench.json(effectsFile)["effects"][name]), frames(table["frames"].toInt()), bench(bench),
      main(colors.value("main", table["colours"][0].toString())),
      second(colors.value("second", table["colours"][1].toString())), size(fillsStage() ? 1 : size)
{
    if (table.isNone())
        throw Error(effectsFile, 0, QString("there is no effect \"%1\"").arg(name));
}

void Effect::show(Scene& scene, const Showing& showing)
{
    for (const Value& layer : table["layers"])
        showLayer(layer["behind"].toBool() ? scene.behind : scene.front, layer, showing);
}

void Effect::showLayer(std::vector<movie::Track>& tracks, const Value& layer, const Showing& showing)
{
    const Value keys = layer["keys"];
    // A layer lives from its first key through its last one, counted in the effect's own frames.
    const int born = keys[0][0].toInt(), gone = keys[keys.size() - 1][0].toInt() + 1;
    QString shown;
    for (int frame = showing.first; frame <= showing.last; ++frame) {
        // The effect's time starts at 1: at speed 2, an effect shown from frame 21 is at 5 on
        // frame 23.
        const double time = 1 + (frame - showing.first) * showing.speed;
        const bool isLeftOut = showing.withoutFlight && shareOfWay(layer, time) < asGoodAsArrived;
        const QString part = time >= born && time < gone && !isLeftOut ? partAt(layer, int(time) - born) : QString();
        // A track holds a single shape, so a change of part starts a new one, as does a return
        // after a pause.
        if (!part.isEmpty() && part != shown) {
            const bool swapped = layer["swap"].toBool();
            // Has to come before the call of `shape`, which enters the part into `shapes`. A part
            // is thus looked up in the sheet only the first time.
            if (!shapes.contains({part, swapped}))
                needPart(bench, part);
            tracks.push_back({shape(part, swapped), {}, frame});
        }
        if ((shown = part).isEmpty())
            continue;

        enum { X, Y, ScaleX, ScaleY, Turn, Alpha, Count };
        std::vector<double> v = valuesAt(keys, time);
        // Short keys are filled up with 0, so the reads below stay in range. A key without an
        // opacity is therefore invisible.
        v.resize(Count);
        movie::Key key{frame, showing.space};
        // The last call acts first: the part is scaled, turned and moved, then sized, then carried
        // along the way. So the size doesn't change how far a flight goes.
        key.matrix.translate(showing.distance * shareOfWay(layer, time), 0).scale(size, size);
        key.matrix.translate(v[X], v[Y]).rotate(v[Turn]).scale(v[ScaleX], v[ScaleY]);
        key.color.multiplier[3] = float(v[Alpha]);
        tracks.back().keys.push_back(std::move(key));
        tracks.back().last = frame;
    }
}

// 0 is at the caster and 1 at the target. A flight reads its share from keys, those of the layer
// before those of the effect; at 0.5 and a distance of 300 the part is at x = 150.
double Effect::shareOfWay(const Value& layer, double time) const
{
    if (table["at"] == "flight")
        return valuesAt(layer["way"].orElse(table["way"]), time).at(0);
    return table["at"] == "target" ? 1 : 0;
}

movie::ShapePtr Effect::shape(const QString& part, bool swapped)
{
    // A new entry is null, and is filled through this reference.
    movie::ShapePtr& shape = shapes[{part, swapped}];
    if (!shape)
        shape = shapeOf(recolored(drawingOf(bench, partsFile, part),
                                  {{"main", swapped ? second : main}, {"second", swapped ? main : second}}));
    return shape;
}

} // namespace moviec
