#include "features/skills/SkillBar.h"

#include "app/kit/GF.h"
#include "app/kit/ItemTexts.h"
#include "app/kit/ToolTip.h"
#include "app/kit/lists/Looks.h"
#include "platform/display/QuickTaps.h"

void showChosenGlow(const Clip& clip, bool isChosen)
{
    Looks().show(clip, isChosen);
    clip.setFilters(isChosen ? Filters{CreateFilter::getGlowFilter(Qt::yellow, 8)} : Filters{});
}

SkillBar::SkillBar(Screen& screen, const Clip& art, std::function<void(int)> removing) : ScreenPart(screen), art(art)
{
    for (int place = 0; place < capacity; ++place) {
        onClick(art.numbered("btn_close_slot", place), [=] { removing(place); });
        onClick(slot(place), [=, this] { selectSwitchingSkill(place); });
        Looks().followPointer(slot(place), scope);
        scope.on(slot(place), Event::RollOver, [=, this](Event&) { explain(place); });
    }
}

void SkillBar::show(const QStringList& skills)
{
    set = skills;
    filled = 0;
    marked = -1;
    for (int place = 0; place < capacity; ++place) {
        GF::removeAllChild(slot(place)["iconHolder"]);
        showChosenGlow(slot(place), false);
    }
    fillRest();
}

bool SkillBar::add(const QString& skill)
{
    if (set.size() >= capacity)
        return false;
    set << skill;
    fillRest();
    return true;
}

// A skill whose movie fails has no icon, but can be moved and removed like any other.
void SkillBar::fillRest()
{
    QStringList paths;
    for (int place = 0; place < capacity; ++place) {
        const Clip remover = art.numbered("btn_close_slot", place);
        remover.setVisible(place < set.size());
        slot(place).setPointerEnabled(place < set.size());
        for (const Clip& part : {remover, slot(place)})
            standFor(part, set.value(place));
        if (place >= filled && place < set.size())
            paths << moviePathOf(set[place]);
    }
    filler.fill(paths, [this](int, const Loaded& movie) { placeIcon(movie, slot(filled++)["iconHolder"]); });
    changed();
}

void SkillBar::explain(int place)
{
    if (place < set.size())
        main.tooltip().show(itemTooltip(set[place]), {.fixedWidth = 350, .isTitled = true}, slot(place));
}

void SkillBar::selectSwitchingSkill(int place)
{
    if (place >= set.size())
        return;
    if (marked < 0 || marked == place) {
        marked = marked < 0 ? place : -1;
        return showChosenGlow(slot(place), marked == place);
    }
    main.tooltip().hide();
    set.swapItemsAt(marked, place);
    show(set);
}
