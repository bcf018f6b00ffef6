#include "worldpack/Timing.h"

#include "platform/io/Files.h"

namespace worldpack {
namespace {

// A skill's clip rests on its first frame; the next two start the cooldown and move the clip into place.
constexpr int firstFreeFrame = 3;
constexpr int splashFrames = 30, clonesAppearing = 10;

// One blow lands with the effect's first. Several take its last ones, or follow each other closely if it has too few.
Value hitFrames(const Value& drawn, int hits, int effectStart)
{
    constexpr int closely = 3;
    Value frames = Value::list();
    for (int hit = 0; hit < hits; ++hit) {
        const bool enough = hits > 1 && hits <= drawn.size();
        const int frame = enough ? drawn[drawn.size() - hits + hit].toInt() : drawn[0].toInt() + closely * hit;
        frames.push(effectStart + frame - 1);
    }
    return frames;
}

} // namespace

Timing::Timing(const QString& artFolder)
    : effects(Source(artFolder).file("effects/effects.json")["effects"]),
      poses(Source(artFolder).file("figures/poses.json").fields)
{
    const auto creatures = files::read(artFolder + "/figures/creatures.svg");
    if (!creatures)
        throw Mistake(creatures.error());
    static const QRegularExpression creature(R"re(id="(\w+)" data-build="(\w+)")re");
    const QString drawing = QString::fromUtf8(*creatures);
    for (const auto& match : creature.globalMatch(drawing))
        builds[match.captured(1)] = match.captured(2);
}

Value Timing::poseOf(const QString& name, const QString& creature) const
{
    return poses["own"][creature][name].orElse(poses["builds"][builds.value(creature, "human")]["poses"][name]);
}

int Timing::frames(const QString& pose, const QString& creature) const
{
    return poseOf(pose, creature).orElse(poseOf(pose, {}))["frames"].toInt();
}

Move Timing::move(const Entry& entry, int first, const QString& creature) const
{
    const Value effect = effects[entry.text("effect")];
    if (effect.isNone())
        entry.fail(QString("no effect \"%1\" is drawn").arg(entry.text("effect")));
    const QString wanted = effect["pose"][0].toString();
    const QString name = poseOf(wanted, creature).isNone() ? "attack" : wanted;
    const Value pose = poseOf(name, creature);

    // Whichever takes longer to wind up starts first, so that the pose strikes when the effect expects it to.
    const int expected = effect["pose"][1].toInt();
    const int poseLead = pose["hit"][0].orElse(expected).toInt() - expected;
    const int poseStart = first + std::max(0, -poseLead);
    // What is thrown leaves the hand as the pose strikes, and flies while the effect winds up.
    const int effectStart = first + std::max(0, poseLead) + (entry.fields.has("throws") ? expected : 0);
    const int effectEnd = effectStart + effect["frames"].toInt();
    const int last = std::max(poseStart + pose["frames"].toInt(), effectEnd + 1);

    Value anims = Value::record({{"hit", hitFrames(effect["hit"], entry["hits"].orElse(1).toInt(), effectStart)}});
    if (anims["hit"][anims["hit"].size() - 1].toInt() >= effectEnd)
        entry.fail("has more hits than its effect has time for");
    if (effect["at"] == Value("stage"))
        anims.set("fullscreen", Value::record({{"add", effectStart}, {"remove", effectEnd}, {"scale", 1}}));
    Value art = Value::record({{"pose", name},
                               {"effect", entry["effect"]},
                               {"first", first},
                               {"last", last},
                               {"poseStart", poseStart},
                               {"effectStart", effectStart}});
    return {joined(art, entry.pick("aim")), anims, wanted == "slash" || wanted == "thrust"};
}

Move Timing::skillMove(const Entry& entry) const
{
    Value before = Value::record();
    int first = firstFreeFrame;
    if (entry["splash"].toBool()) {
        before.set("splash", Value::record({{"add", first}}));
        first += splashFrames;
    }
    if (const int clones = entry["clones"].toInt(); clones > 0) {
        Value frames = Value::list();
        while (frames.size() < clones)
            frames.push(first++);
        before.set("bunshin", frames);
        first += clonesAppearing;
    }

    Move skill = move(entry, first);
    joined(skill.anims, before);
    if (entry.fields.has("throws")) {
        if (effects[entry.text("effect")]["at"] != Value("target"))
            entry.fail("can throw only where the effect is at the target");
        const int effectStart = skill.art["effectStart"].toInt();
        skill.art.set("throws", entry["throws"]);
        skill.anims.set("effects",
                        Value::list()
                            .push(Value::record({{"add", effectStart - 1}, {"name", "thrownMc"}, {"type", "flight"}}))
                            .push(Value::record({{"add", effectStart}, {"name", "landedMc"}, {"type", "target"}})));
    }
    return skill;
}

QString Timing::weaponLabel(const Entry& entry) const
{
    const QString name = entry["pose"].orElse("slash").toString();
    const QString label = poseOf(name, {})["label"].toString();
    if (!label.startsWith("attack"))
        entry.fail(QString("\"%1\" is no pose for a weapon").arg(name));
    return label;
}

} // namespace worldpack
