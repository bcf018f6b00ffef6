// Enemies, people and pets: a creature or a dressed person, acting the sections that its record lists.
#include "moviec/assets/Generators.h"
#include "moviec/assets/Move.h"
#include "moviec/assets/Timing.h"
#include "multiplayer/battle/Formation.h"
#include "platform/display/Clip.h"

namespace moviec {
namespace {

// How the battle treats one kind of fighter.
struct Kind {
    // The scale of the fighter's space in its clip.
    double shownAt;
    double gap; // to the front fighter of the other side
    // How far the fighter steps forward before it strikes, by the `posType` of the attack. It
    // shortens the way to the target.
    QHash<QString, double> advances;
    // Passed on to the staging of moves; a kind may have none.
    std::optional<QTransform> fullScreen;
};

// The transform mirrors a stage 1920 wide: x = 200 becomes 1720.
const Kind enemy{0.8, battleGap, fighterAdvances, QTransform(-1, 0, 0, 1, 1920, 0)};
const Kind npc{0.75, battleGap, fighterAdvances, std::nullopt};
// A pet stands behind its master, so its way to the other side is longer by that much.
const Kind pet{0.75, battleGap + petBehindItsMaster, petAdvances, QTransform::fromScale(0.5, 0.5)};

const QRectF headBox(-50, -50, 100, 100);
// Its lower edge is at 0, so a picture aligned to the bottom stands on the ground line.
const QRectF bodyBox(-200, -400, 400, 400);

// A record with a `picture` is a creature with a palette. Otherwise it is a person, put together
// from the named pieces of its outfit.
Figure figureOf(Workbench& bench, const Value& art)
{
    if (!art.has("picture"))
        return Figure::person(bench, {art["set"].toString(), art["hair"].toString(), art["face"].toString(),
                                      art["weapon"].toString(), art["back"].toString(), colorsOf(art)});
    return Figure::creature(bench, art["picture"].toString(), paletteCalled(bench, art["palette"].toString()));
}

// Only people have a dodge of their own; the others hop back.
Stances plainSection(const Figure& figure, const QString& pose, int length)
{
    // Only a missing dodge has a substitute, made below from the standby pose. Other poses are
    // asked for by name as they are.
    if (pose != "dodge" || figure.has(pose))
        return figure.motion(pose).perform(length);
    Stances stances = figure.motion("standby").perform(length);
    swell(stances, {{{"root", {-7, {-130, -45}}}, {"head", {-10}}, {"tail", {20}}}});
    return stances;
}

// Some are so long that they would fall on whoever stands before them. They are thrown back.
void keepToItsSide(Stances& fall, const Figure& figure, double room)
{
    // How far the last stance reaches past the room on the right, where the other side stands:
    // with a right edge at 260 and room for 200 it is 60. A figure that fits isn't moved.
    const double beyond = std::max(0.0, boundsOf(figure.picture(fall.back())).right() - room);
    // The shift grows over the whole fall, and its share reaches 1 on the last frame, so the
    // figure doesn't jump.
    for (size_t frame = 0; frame < fall.size(); ++frame)
        fall[frame].joints["root"].offset.rx() -= beyond * easedAs("out", double(frame + 1) / double(fall.size()));
}

// Gives the distance to the target in the units of the clip. The clip is shown enlarged by the
// stage and by `size_x`, so both are divided out: a gap of 500, an advance of 200, a stage scale
// of 1 and a `size_x` of 1.5 give 200.
Staging stagingOf(const Kind& kind, const Value& record, const QString& label)
{
    const Value attacks = record["attacks"];
    const auto attack = std::ranges::find(attacks, Value(label), [](const Value& one) { return one["animation"]; });
    // A section that isn't an attack has no advance, and is staged with the full gap.
    const double advance = attack == attacks.end() ? 0 : kind.advances.value((*attack)["posType"].toString());
    return {fighterSpace(kind.shownAt), (kind.gap - advance) / stageScale / record["size_x"].orElse(1).toNumber(),
            kind.fullScreen};
}

// For one who changes its element: a sign that hangs before its chest, with a frame for each.
movie::Track elementSign(Workbench& bench, const Kind& kind, int frames)
{
    // The label of the frame first, then the name of the drawing, which differs for thunder.
    const std::pair<QString, QString> symbols[]{
        {"wind", "wind"}, {"fire", "fire"}, {"thunder", "lightning"}, {"earth", "earth"}, {"water", "water"}};
    movie::Sprite sign{.frames = 0};
    for (const auto& [label, symbol] : symbols) {
        const int frame = ++sign.frames;
        sign.tracks.push_back(
            {shapeOf(drawingOf(bench, "kit/kit.svg", "symbol-" + symbol)), {}, frame, frame, {{frame}}});
        sign.labels.push_back({label, frame});
        // Each frame stops, so the sign stays on the element it was sent to.
        sign.rules[frame] = {movie::EndRule::Stop};
    }
    // The factors act from left to right: the sign is shrunk and hung at the chest, then turned to
    // face left, then scaled along with the fighter.
    const QTransform place = QTransform(0.8, 0, 0, 0.8, -34, -212) * facingLeft * fighterSpace(kind.shownAt);
    return {std::make_shared<movie::Sprite>(std::move(sign)), "elementeffect", 1, frames, {{1, place}}};
}

// A pet's plate lies at its feet, so one that flies keeps low over it. It falls no further than to the ground.
void keepLow(Stances& stances, const Figure& figure)
{
    constexpr double flyingHeight = 14;
    // y grows downwards, so the height above the ground is the negated lower edge.
    const auto heightOf = [&](const Stance& stance) { return -boundsOf(figure.picture(stance)).bottom(); };
    Stance lowered = stances.front();
    lowered.joints["root"].offset.ry() += 1;
    // Measures how much height one unit of the root's offset takes away, as the joint's units
    // needn't be those of the picture.
    const double height = heightOf(stances.front()), step = height - heightOf(lowered);
    // The first stance decides. If it is 50 high, the excess over 14 is 36: a stance at 60 sinks
    // to 24, while one at 20 sinks only by 20, to the ground. A stance already below the ground
    // isn't moved.
    if (height > flyingHeight)
        for (Stance& stance : stances)
            stance.joints["root"].offset.ry() += std::clamp(heightOf(stance), 0.0, height - flyingHeight) / step;
}

// Strings the sections of the record into one timeline. Sections with an effect are staged as
// moves, which may add to the scene, and the others simply act their pose. The figure's tracks are
// made at the end from all stances, so corrections to the stances have to come before `act`.
movie::SpritePtr clipOf(Workbench& bench, const Kind& kind, const Figure& figure, const Value& record)
{
    movie::Sprite clip;
    Scene scene;
    Stances stances;
    for (const Value& section : record["art"]["sections"]) {
        const QString label = section["label"].toString();
        const int first = frameOfIndex(section["first"].toInt()), last = frameOfIndex(section["last"].toInt());
        // Stances are counted by frame, so sections must join without gap or overlap, or labels
        // and rules would miss their frames.
        if (first != std::ssize(stances) + 1 || last < first)
            throw Error("world", 0, label + " doesn't follow the section before it");
        const Staging staging = stagingOf(kind, record, label);
        Stances acted = section.has("effect") ? stageMove(bench, scene, figure, section, staging)
                                              : plainSection(figure, section["pose"].toString(), last - first + 1);
        // A fallen fighter may reach no further than halfway to the other side.
        if (label == "dead")
            keepToItsSide(acted, figure, staging.distance / 2);
        std::ranges::move(acted, std::back_inserter(stances));
        clip.labels.push_back({label, first});
        // The fallen stay down; after any other section the clip plays on from elsewhere.
        clip.rules[last] = {label == "dead" ? movie::EndRule::Stop : movie::EndRule::GoToAndPlay};
    }
    clip.frames = int(stances.size());
    // Compares addresses, so `kind` has to be the constant itself. A copy of it wouldn't count as
    // a pet.
    if (&kind == &pet)
        keepLow(stances, figure);
    scene.figures = figure.act(stances, fighterSpace(kind.shownAt));
    // The sign ends just before the last section, which must therefore be the fall: if that starts
    // at 181, the sign lasts to 180.
    if (record["art"]["element"] == "changing") // until it falls
        scene.figures.push_back(elementSign(bench, kind, clip.labels.back().frame - 1));
    clip.tracks = scene.tracks();
    return std::make_shared<movie::Sprite>(std::move(clip));
}

// Makes what the three kinds have in common: the acting clip named by the record's id, the head,
// the icon, and the still pictures under the names in `stills`. The stills share one drawing of
// the first standby stance, facing left.
Members membersOf(Workbench& bench, const Kind& kind, const Value& record, const QString& head,
                  const QStringList& stills)
{
    const Figure figure = figureOf(bench, record["art"]);
    const Stance rest = figure.motion("standby").at(1);
    const movie::SpritePtr body = figure.picture(rest, facingLeft);
    Members members{{record["id"].toString(), clipOf(bench, kind, figure, record)},
                    {head, fitted(figure.picture({}, {}, {"head", "beard", "muzzle"}), headBox)},
                    {"icon", iconOf(figure.picture(rest))}};
    for (const QString& name : stills)
        members.emplace_back(name, fitted(body, bodyBox, Qt::AlignBottom));
    return members;
}

} // namespace

Members enemyMembers(Workbench& bench, const Value& record)
{
    return membersOf(bench, enemy, record, "enemy_head", {"StaticFullBody", "StatichuntingHouse"});
}

Members npcMembers(Workbench& bench, const Value& record)
{
    return membersOf(bench, npc, record, "npc_head", {"StaticFullBody"});
}

Members petMembers(Workbench& bench, const Value& record)
{
    Members members = membersOf(bench, pet, record, "pet_head", {"PetStaticFullBody", "StaticFullBody"});
    // The names count from 0 in the order of the attacks, so the first attack's icon is "Skill_0".
    for (int attack = 0; attack < record["attacks"].size(); ++attack)
        members.emplace_back(QString("Skill_%1").arg(attack), skillIcon(bench, record["attacks"][attack]["art"]));
    return members;
}

} // namespace moviec
