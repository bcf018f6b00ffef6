#include "app/kit/RewardSlot.h"

#include "app/kit/ItemTexts.h"

void showReward(Kestrova& icons, const Clip& slot, const QString& reward, bool countsOne)
{
    icons.loadItemIcon(slot, reward);
    const bool isCounted = countsOne || reward.section(':', 1, 1).toDouble() > 1;
    for (const char* amount : {"amtTxt", "amountTxt"})
        setTagText(slot.find(amount), isCounted ? countLabel(reward) : QString());
    setTagText(slot.find("ownedTxt"), ownedLabel(reward));
}

void showLevel(const Clip& text, const Value& level, bool isUsable)
{
    text.setText(level.toString());
    text.setTextColor(isUsable ? QColor(Qt::white) : QColor(0xff8f7a));
}

// The ink has a frame for each number of letters, from none.
void setTagText(const Clip& text, const QString& words)
{
    text.setText(words);
    text.parent().find(text.name() + "Tag").gotoAndStop(frameOfIndex(int(words.size())));
}
