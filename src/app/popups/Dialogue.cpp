/*
 * Shows a talk line by line in one box. The constructor picks the portrait and sets the first
 * line; each click then drops the line on show and sets the next, until the last one is left and a
 * click closes the box and runs `done`.
 */
#include "app/popups/Dialogue.h"

#include "Storage/Character.h"
#include "app/kit/GF.h"
#include "platform/display/QuickTaps.h"

namespace {

// A portrait's clip is shown or hidden only if its name is listed here. A name that isn't in the
// list hides them all.
constexpr const char* portraits[]{
    "shin",      "notshin1",    "yudai",     "kojima",   "ken",     "kara",    "kara2",     "genzu", "aniki",
    "raiga",     "tsuchikage",  "mizukage",  "kazekage", "raikage", "chiyo",   "kyotaro",   "mudo",  "npc_class",
    "darkninja", "genan",       "blackops",  "perceive", "attack",  "akazosu", "butterfly", "kuken", "bull",
    "health",    "vadarnomask", "vadarrage", "panda",    "maeda",   "loli",    "pain1",     "monMc", "empty"};

} // namespace

QString withPlayerName(QString line)
{
    const QString mark = "[playername]";
    const qsizetype at = line.indexOf(mark);
    return at < 0 ? line : line.replace(at, mark.size(), Character.character_name);
}

Dialogue::Dialogue(Main& main, const QStringList& spoken, Main::Action done, const QString& portrait)
    : Screen(main, "Dialogue"), lines(spoken), done(std::move(done))
{
    for (const char* name : portraits)
        clip[name].setVisible(portrait == name);
    // value(0) gives an empty text when there are no lines, where first() would need at least one.
    // The first tap then closes the box.
    clip["dialogueTxt"].setText(withPlayerName(lines.value(0)));
    onClick(clip["clickMc"], &Dialogue::nextDialog);
    takeQuickTaps(clip["clickMc"]); // whoever taps through a talk means the next box as well
}

void Dialogue::addNpcImage(const Clip& picture)
{
    GF::removeAllChild(clip["npcHolder"]);
    if (picture)
        clip["npcHolder"].add(picture);
}

void Dialogue::nextDialog()
{
    // The first line is the one on show, so it goes only if another follows: with two lines, the
    // first tap shows the second and the second tap closes.
    if (lines.size() > 1) {
        lines.removeFirst();
        return clip["dialogueTxt"].setText(withPlayerName(lines.first()));
    }
    destroy();
    if (done)
        done();
}
