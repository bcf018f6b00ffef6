/*
 * Shows one `OfferPage` at a time and passes the player's answer to `choose`. `show` sets title,
 * body and buttons, and `showProgress` then changes only the body and the bar.
 */
#include "boot/OfferLayer.h"

OfferLayer::OfferLayer(Main& main, Choose choose) : Screen(main, "OfferLayer"), choose(std::move(choose))
{
    scope.eachFrame([this] { stayOnTop(); });
}

void OfferLayer::stayOnTop()
{
    // Checked in each frame, but added again only when something lies above it.
    const Clip stage = clip.parent();
    if (stage.indexOf(clip) < stage.childCount() - 1)
        stage.add(clip);
}

// The row has a frame for each number of buttons.
void OfferLayer::show(const OfferPage& page)
{
    clip["titleTxt"].setText(page.title);
    clip["progress"].setVisible(page.name == "download");
    showProgress(page.body, 0);

    // Before the new buttons are wired, or one could still answer with the last page's choice.
    eventHandler.removeAllEventListeners();
    clip["buttons"].gotoAndStop(int(page.buttons.size()));
    for (int index = 0; const auto& [caption, choice] : page.buttons) {
        const Clip button = clip["buttons"].numbered("btn_", index++);
        button["txt"].setText(caption);
        onClick(button, choose, choice);
    }
}

void OfferLayer::showProgress(const QString& text, double fraction)
{
    clip["bodyTxt"].setText(text);
    clip["progress.bar"].setScaleX(std::clamp(fraction, 0.0, 1.0));
}
