/*
 * Gathers steps that several hunts share: checking a battle's hash before it starts, and filling
 * in drops, levels and the count of recruits. Callers of hashFits() must stop when it answers
 * false, as it has by then told the player and asked to call the battle off.
 */
#include "features/hunts/Hunt.h"

#include "Storage/Character.h"

bool hashFits(Main& main, const Value& reply, const Value& signedParts, const QString& otherwise)
{
    if (reply["hash"].toString() == digestOf(signedParts))
        return true;
    main.showMessage(otherwise);
    main.service(callingOff({}), [&main](const Value& answer) {
        if (isSuccess(answer))
            main.catchUp().ask();
    });
    return false;
}

QString resultOrUnknown(const Value& reply)
{
    return reply["result"].orElse("Unknown Error").toString();
}

void showDrops(Kestrova& icons, const std::vector<Clip>& slots, const Value& rewards)
{
    // The index moves on only with a visible slot: 3 rewards in 8 slots fill slots 0 to 2, then it
    // stays at 3 and the rest are hidden.
    for (int index = 0; const Clip& slot : slots) {
        slot.setVisible(index < rewards.size());
        if (slot.isVisible())
            icons.loadItemIcon(iconHolderOf(slot), rewards[index++].toString(), "icon");
    }
}

void darken(const Clip& row, bool isDark)
{
    row.setColorTransform(isDark ? ColorTransform{.multiplier = {0.7f, 0.7f, 0.7f, 1}} : ColorTransform());
}

void showLevels(const Clip& lvMc, int low, int high)
{
    lvMc["lvLow.txt"].setText(low);
    lvMc["lvHigh.txt"].setText(high);
}

Main::Hold followRecruits(Main& main, const Clip& text)
{
    const auto refresh = [text] { text.setText(QString::number(Character.character_recruit_ids.size()) + "/2"); };
    refresh();
    return main.followHud(refresh);
}
