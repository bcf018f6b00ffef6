/*
 * Works out a clip's frames, its labels and what happens at the end of each stretch, and answers
 * which frames a list of words means. The constructor fills everything in a fixed order: states,
 * then label elements, then stops, because each step may name what the earlier ones have declared.
 * Beside the labels, which mark one frame, it keeps a range of flags for each name, and select
 * reads those. Frames count from 1, flags from 0.
 */
#include "moviec/screens/Timeline.h"

#include <QRegularExpression>

namespace moviec::screens {
namespace {

constexpr int mostFrames = 16000;

// A component draws all of these; a clip shows those that its `states` ask for.
const QStringList buttonStates{"normal", "over", "down", "selected", "off", "locked"};

} // namespace

Timeline::Timeline(Attributes& clip)
{
    const QStringList states = wordsOf(clip.text("states"));
    if (clip.has("frames") && !states.isEmpty())
        clip.node.fail("a clip has either 'frames' or 'states'");
    const double count = states.isEmpty() ? clip.number("frames", 1) : double(states.size());
    // Checked while it is still a double, so that a huge number can't overflow in the cast to int.
    if (count < 1 || count > mostFrames)
        clip.node.fail(QString("a clip has 1 to %1 frames").arg(mostFrames));
    frames = int(count);

    if (!states.isEmpty())
        addStates(states);
    addLabels(clip);
    std::ranges::stable_sort(labels, {}, &movie::Label::frame);
    if (clip.has("stops")) {
        // Stops come last and replace the rule that a label has put on the same frame.
        const Frames stops = select(clip.text("stops"), clip.node);
        for (int frame = 1; frame <= frames; ++frame)
            if (stops[frame - 1])
                rules[frame] = {};
    }
}

// "selected:on" looks selected and answers to both labels; "-" is a frame without a label.
void Timeline::addStates(const QStringList& states)
{
    for (int frame = 1; frame <= frames; ++frame) {
        rules[frame] = {};
        const QStringList names = states[frame - 1].split(':');
        for (const QString& name : names) {
            if (name == "-")
                continue;
            // A state given for several frames has its label at the first of them, while its range
            // gathers them all.
            if (!frameOf(name))
                labels.push_back({name, frame});
            // In "normal:over" the frame gets the label "over", but not a range for it: it looks
            // normal, so what is drawn for "over" stays out. A name that isn't a button's state,
            // like "on", gets its range in either place.
            if (name == names.first() || !buttonStates.contains(name))
                mark(name, frame, frame);
        }
    }
}

void Timeline::addLabels(const Attributes& clip)
{
    // Two passes are needed: a range ends where the next label begins, and 'end' may name a label
    // further down, so all labels have to be known before the first is marked.
    std::vector<const Node*> written;
    for (const Node& child : clip.node.children) {
        if (child.tag != "label")
            continue;
        Attributes label(child, clip.vocabulary);
        const QString name = label.required("name");
        if (frameOf(name))
            child.fail(QString("the label '%1' is given twice").arg(name));
        labels.push_back({name, firstOf(label.required("frame"), child)});
        // Read only so that refuseUnread accepts it; the second pass takes the value from the
        // node.
        label.text("end");
        label.refuseUnread();
        written.push_back(&child);
    }
    for (const Node* label : written) {
        const QString name = label->get("name"), end = label->get("end");
        const int first = frameOf(name);
        int last = frames;
        // Labels at 1 and 10 of 20 frames cover 1 to 9 and 10 to 20. Labels on the same frame
        // share one range.
        for (const movie::Label& other : labels)
            if (other.frame > first)
                last = std::min(last, other.frame - 1);
        mark(name, first, last);

        // A rule made without values stops the clip; try_emplace leaves a rule that is already on
        // that frame. "play" adds none, so the clip runs on into the next label.
        if (end.isEmpty() || end == "stop")
            rules.try_emplace(last);
        else if (const int target = end == "loop" ? first : frameOf(end))
            rules[last] = {movie::EndRule::GoToAndPlay, target};
        else if (end != "play")
            label->fail(QString("'end' is stop, play, loop or a label, not '%1'").arg(end));
    }
}

void Timeline::mark(const QString& range, int first, int last)
{
    Frames& flags = ranges[range];
    // Resizing keeps the flags of earlier calls, so a name can cover frames that don't adjoin.
    flags.resize(frames);
    std::fill(flags.begin() + first - 1, flags.begin() + last, true);
}

int Timeline::frameOf(const QString& label) const
{
    const auto found = std::ranges::find(labels, label, &movie::Label::name);
    // 0 can stand for "no such label", as frames begin at 1.
    return found == labels.end() ? 0 : found->frame;
}

Frames Timeline::select(const QString& words, const Node& where) const
{
    static const QRegularExpression numbers(R"(^(\d+)(-(\d*))?$)");
    if (words.startsWith("not ")) {
        // The "not" holds for all the words after it together, not just for the next.
        Frames others = select(words.mid(4), where);
        others.flip();
        return others;
    }
    Frames chosen(frames, words.isEmpty());
    for (const QString& word : wordsOf(words)) {
        if (const auto match = numbers.match(word); match.hasMatch()) {
            const int first = match.captured(1).toInt();
            // "5-" runs to the last frame, "3-10" to 10, and "3" has no dash, so its last part is
            // 3 again. Digits too long for an int become 0 and are refused below.
            const int last = word.endsWith('-') ? frames : word.section('-', -1).toInt();
            if (first < 1 || last < first || last > frames)
                where.fail(QString("'%1' is not within the clip's %2 frames").arg(word).arg(frames));
            std::fill(chosen.begin() + first - 1, chosen.begin() + last, true);
        } else if (ranges.contains(word)) {
            const Frames range = ranges[word];
            std::transform(range.begin(), range.end(), chosen.begin(), chosen.begin(), std::logical_or());
        } else if (!buttonStates.contains(word)) {
            where.fail(QString("the clip has no label '%1'").arg(word));
        }
    }
    return chosen;
}

int Timeline::firstOf(const QString& words, const Node& where) const
{
    const Frames chosen = select(words, where);
    const auto found = std::find(chosen.begin(), chosen.end(), true);
    if (found == chosen.end())
        where.fail(QString("the clip has no frame '%1'").arg(words));
    return int(found - chosen.begin()) + 1;
}

int Timeline::lastOf(const QString& words, const Node& where) const
{
    const Frames chosen = select(words, where);
    // firstOf is asked as well because it fails when nothing is chosen. Counting back from rend
    // gives the frame number: with frames 2 and 4 of 5 set, the answer is 4.
    return std::max(firstOf(words, where), int(chosen.rend() - std::find(chosen.rbegin(), chosen.rend(), true)));
}

} // namespace moviec::screens
