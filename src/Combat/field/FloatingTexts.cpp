/*
 * Queues texts for the fighters' heads and hands them one per timer tick to the rising words. Both
 * ways in only append to the queue; the timer, started by the first fighter to be added, empties
 * it from the front.
 */
#include "Combat/field/FloatingTexts.h"

#include "Combat/Battle.h"
#include "Combat/field/Faces.h"

namespace {

constexpr int timeOfDrainStep = 200;

} // namespace

FloatingTexts::FloatingTexts(Battle& battle) : battle(battle), risingWords(battle.clip) {}

void FloatingTexts::addFighter()
{
    draining.stop();
    // The step is divided anew for each fighter: one gives 200, three give 66 by whole division.
    draining = scope.every(timeOfDrainStep / ++fighters, [this] { buffOverlay(); });
}

void FloatingTexts::keepFaceFree(const Clip& holder)
{
    faces[holder.element()] = faceOf(holder);
}

void FloatingTexts::showMcAndPlay(const Clip& holder, const QString& text)
{
    buff_overlay.push_back({holder, combat::wordsOf(text)});
}

void FloatingTexts::displayEffect(const Clip& holder, const QString& name, bool isBuff)
{
    combat::Words words = combat::wordsOf(name);
    words.text = name;
    words.color = words.color.value_or(isBuff ? combat::buffGreen : combat::debuffRed);
    buff_overlay.push_back({holder, words});
}

void FloatingTexts::buffOverlay()
{
    if (buff_overlay.empty())
        return;
    const auto [holder, words] = buff_overlay.front();
    // Taken out even while the GUI is hidden, so old texts don't pile up.
    buff_overlay.pop_front();
    if (battle.showGUI && !words.text.isEmpty())
        risingWords.add(makeWords(battle.main, words), holder.position() + QPointF(120, -100), faces[holder.element()]);
}
