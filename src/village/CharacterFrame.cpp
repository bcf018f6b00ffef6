/*
 * Copies the player's state from the global Character and StatManager into the frame's texts and
 * bars. Each refresh writes these anew, but dresses the head again only when its looks have
 * changed.
 */
#include "village/CharacterFrame.h"

#include "Storage/Character.h"
#include "Storage/StatManager.h"
#include "village/Doors.h"

namespace {

constexpr double inkHeightWithoutSp = 38.45;

QString maximum(const QString& pool)
{
    return StatManager.calculate_stats_with_data(pool).toString();
}

} // namespace

// The member frame is declared before head and so is ready when head is made from it.
CharacterFrame::CharacterFrame(Clip art, const Clip& bareHead)
    : frame(std::move(art)), head(frame["portrait.head"].add(bareHead))
{
    outfit.useLoader(pieces);
}

// In the village life and chakra are always full, and sage power is empty.
void CharacterFrame::refresh()
{
    dressHead();
    frame["txt_name"].setHtml(Character.colorifyText(Character.char_id, Character.character_name));
    frame["txt_lvl"].setText(Character.character_lvl);
    frame["txt_hp"].setText(QString("%1 / %1").arg(maximum("hp")));
    frame["txt_cp"].setText(QString("%1 / %1").arg(maximum("cp")));

    const int needed = StatManager.calculate_xp(Character.level());
    frame["txt_xp"].setText(Character.character_xp + " / " + QString::number(needed));
    // More experience than needed leaves the bar full: 150 of 100 gives 1.5, cut to 1.
    frame["xpBar"].setScaleX(std::clamp(double(Character.xp()) / needed, 0.0, 1.0));

    frame["txt_sp"].setText("0 / " + maximum("sp"));
    frame["spBar"].setScaleX(0);
    // An empty answer means that the gate is open, and the sage row stays.
    if (sageGate().isEmpty())
        return;
    for (const char* name : {"txt_sp", "spBar", "spBarBg", "spIcon"})
        frame[name].hide();
    frame["black_bg"].setHeight(inkHeightWithoutSp);
}

void CharacterFrame::dressHead()
{
    const Outfit worn = Outfit::ofCharacter();
    const QStringList looks{worn.hair, worn.face, worn.hair_colors, worn.skin_colors};
    // The exchange keeps the new looks and hands back the old. At first these are an empty list,
    // which differs from any four looks, so the first refresh dresses the head.
    if (std::exchange(shownLooks, looks) != looks)
        outfit.fillHead(head, worn.hair, worn.face, worn.hair_colors, worn.skin_colors);
}
