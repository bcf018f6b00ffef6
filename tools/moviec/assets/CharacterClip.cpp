/*
 * Builds the player's clips from tables of sections. For each section a pose is turned into one
 * stance per frame, and the stances of all sections are strung together into one timeline, while
 * labels, end rules and effects are noted by frame. Only then does the figure act the whole row of
 * stances, and its tracks go between the effects behind and in front. The pose icon uses the same
 * stances, but draws just one of them.
 */
#include "moviec/assets/CharacterClip.h"

#include "moviec/assets/Effect.h"
#include "moviec/assets/Figure.h"
#include "moviec/assets/Timing.h"

namespace moviec {
namespace {

const QString fighterFile = "figures/character.json", runnerFile = "figures/runner.json";

// A row of the table with its frames, which count from 1 and include both ends: [5, 12] has a
// length of 8.
struct Section {
    explicit Section(const Value& table)
        : table(table), first(table["frames"][0].toInt()), last(table["frames"][1].toInt()), length(last - first + 1)
    {
    }

    Value table;
    int first, last, length;
};

// The pose runs through the frames that `times` names, in even steps.
Stances retimed(const Motion& motion, const Value& times, int length)
{
    // The times are spread evenly from the first frame to the last: three of them over 11 frames
    // are pinned to 1, 6 and 11. A single time adds no pins, so the division by `size() - 1` isn't
    // reached.
    Timing timing(1, times[0].toNumber());
    for (int i = 1; i < times.size(); ++i)
        timing.pin(1 + (length - 1) * i / (times.size() - 1), times[i].toNumber());
    Stances stances;
    for (int frame = 1; frame <= length; ++frame)
        stances.push_back(motion.at(timing.at(frame)));
    return stances;
}

Stances stancesOf(const Figure& figure, const Section& section)
{
    const Value& table = section.table;
    const Motion motion = figure.motion(table["pose"].toString());
    // The table gives hits in frames of the clip, while a motion counts from its own start. In a
    // section that begins at 10, frame 15 becomes 6.
    Stances stances = table.has("times") ? retimed(motion, table["times"], section.length)
                                         : motion.perform(section.length, numbersOf(table["hit"], 1 - section.first));
    swell(stances, Stance::read(table["swell"]));
    const Stance held = Stance::read(table["hold"]);
    for (int i = 0; i < section.length; ++i) {
        const double share = double(i) / section.length;
        stances[i].add(held, 1);
        // The value given to the ease is 0 after a fifth of the section and 1 after seven tenths.
        // In 20 frames that is at i = 4 and i = 14, so the spin lies in the middle part.
        stances[i].joints["lower_body"].angle += table["spin"].toNumber() * easedAs("inout", share * 2 - 0.4);
        // `gone` is a frame of the clip, not of the section. From there on the root is hidden.
        if (table.has("gone") && section.first + i >= table["gone"].toInt())
            stances[i].hidden << "root";
    }
    return stances;
}

void showEffect(Workbench& bench, Scene& scene, const Section& section)
{
    const Value wish = section.table["effect"];
    Effect effect(bench, wish["name"].toString(), colorsOf(wish), wish["size"].orElse(1).toNumber());
    // The effect is stretched or squeezed to the section: 30 of its frames over a section of 15
    // give a speed of 2. `until` uses only its beginning.
    const double speed = wish["until"].orElse(effect.frames).toNumber() / section.length;
    // The section's last frame stays free of the effect.
    effect.show(scene, {section.first, section.last - 1, fighterSpace(characterScale), 0, speed});
}

// Without "stop" or "loop", play goes on at frame 1 of the clip.
movie::EndRule endRuleOf(const Section& section)
{
    if (section.table["end"] == "stop")
        return {movie::EndRule::Stop};
    return {movie::EndRule::GoToAndPlay, section.table["end"] == "loop" ? section.first : 1};
}

// Fully transparent, so it has an area but can't be seen. It stands on 0,0 and is centred across.
movie::SpritePtr hitArea()
{
    QPainterPath outline;
    outline.addRect(-70, -330, 140, 330);
    return stack({still(std::make_shared<movie::Shape>(std::vector<movie::Path>{{outline, QColor(0, 0, 0, 0), {}}}))});
}

// One timeline of all the sections in a file.
movie::SpritePtr performer(Workbench& bench, const Figure& figure, const QString& file, const QTransform& space,
                           std::vector<movie::Track> holders = {})
{
    movie::Sprite clip;
    Scene scene;
    Stances stances;
    for (const Value& table : bench.json(file)["sections"]) {
        const Section section(table);
        // There is one stance per frame, so a section must start right after those collected so
        // far, and the first one at 1. A gap would shift later labels and rules against the
        // stances.
        if (section.first != int(stances.size()) + 1 || section.length < 1)
            throw Error(file, 0, table["label"].toString() + " doesn't follow the section before it");
        std::ranges::move(stancesOf(figure, section), std::back_inserter(stances));
        // One section may have several labels, separated by blanks.
        for (const QString& label : table["label"].toString().split(' '))
            clip.labels.push_back({label, section.first});
        clip.rules[section.last] = endRuleOf(section);
        if (table.has("effect"))
            showEffect(bench, scene, section);
    }
    clip.frames = int(stances.size());
    scene.figures = figure.act(stances, space);
    // The holders last through the whole clip and come after the figure's own tracks, but before
    // the effects in front.
    for (movie::Track& holder : holders) {
        holder.last = clip.frames;
        scene.figures.push_back(std::move(holder));
    }
    clip.tracks = scene.tracks();
    return std::make_shared<movie::Sprite>(std::move(clip));
}

movie::SpritePtr fighter(Workbench& bench, const Figure& figure)
{
    const QTransform space = fighterSpace(characterScale);
    // The hit area shares the figure's space, so that it covers the figure at the scale at which
    // it is shown.
    return performer(
        bench, figure, fighterFile, space,
        {still(hitArea(), space, "hitAreaMc"), still(stack(), {}, "holderMc"), still(stack(), {}, "throw02Mc")});
}

movie::SpritePtr breathing(const Figure& figure)
{
    const Motion standby = figure.motion("standby");
    Stances stances = standby.perform(standby.frames * 2);
    // Kept, it would show one stance for two frames whenever the clip starts over.
    stances.pop_back(); // the same as the first
    return std::make_shared<movie::Sprite>(
        movie::Sprite{int(stances.size()), figure.act(stances, {}), {{"standby", 1}}});
}

} // namespace

void writeCharacterClasses(Workbench& bench)
{
    const Figure figure = Figure::holders(bench);
    writeClass(bench, "CharacterModel", fighter(bench, figure));
    writeClass(bench, "CharRunner", performer(bench, figure, runnerFile, {}));
    writeClass(bench, "CharFigure", breathing(figure));
    writeClass(bench, "CharHead", headAlone());
}

void writePoseIcon(Workbench& bench, const Value& record)
{
    const Value& sections = bench.json(fighterFile)["sections"];
    const QString label = record["label"].toString();
    // The record may name any one of a section's labels.
    const auto table = std::ranges::find_if(
        sections, [&](const Value& section) { return section["label"].toString().split(' ').contains(label); });
    if (table == sections.end())
        throw Error(fighterFile, 0, QString("there is no section \"%1\"").arg(label));

    const Figure figure = Figure::person(bench, {"set_02_0", "hair_01_0", "face_01_0", "wpn_01"});
    const Stances stances = stancesOf(figure, Section(*table));
    // A section that stops is best told by its final stance. Others show one from two fifths of
    // the way: of 20 stances, the one at index 8.
    const Stance& telling = (*table)["end"] == "stop" ? stances.back() : stances[stances.size() * 2 / 5];
    writeClass(bench, record["id"].toString(), iconOf(figure.picture(telling)));
}

} // namespace moviec
