#include "app/kit/RewardScrollPane.h"

#include "app/kit/RewardSlot.h"

namespace {

QPoint placeOfCell(int index, const RewardScrollPane::Layout& layout)
{
    const int line = layout.item_per_line > 0 ? index / layout.item_per_line : 0;
    const int along = index - line * layout.item_per_line;
    return layout.scroll_direction == Qt::Vertical ? QPoint(along * layout.x, line * layout.y)
                                                   : QPoint(line * layout.x, along * layout.y);
}

} // namespace

RewardScrollPane::RewardScrollPane(Screen& screen, const Clip& holder)
    : ScreenPart(screen), pane({}, main.create("RewardScrollBar"))
{
    holder.add(pane.clip);
}

void RewardScrollPane::updateRewardPane(const QStringList& rewards, const Layout& layout)
{
    constexpr int margin = 20;
    clearContent();
    for (int index = 0; index < rewards.size(); ++index) {
        const Clip cell = pane.content.add(main.create("IconReward"));
        const QPoint place = placeOfCell(index, layout);
        cell.moveTo(place.x(), place.y());
        showReward(icons, cell, rewards[index]);
    }
    pane.showBars(layout.scroll_visible);
    pane.setSize(QSize(layout.width.value_or(int(pane.content.width()) + margin),
                       layout.height.value_or(int(pane.content.height()) + margin)));
    pane.scrollTo({});
}

void RewardScrollPane::clearContent()
{
    for (const Clip& cell : pane.content.children())
        icons.clearDynamicTooltip(cell);
    pane.content.removeChildren();
}
