/*
 * Plays the certificate's film from frame 2, writes on it at frame 80 and halts it at frame 103,
 * where a tap runs the caller's action.
 */
#include "features/exam/Certificate.h"

#include "app/kit/PlayerArt.h"

namespace {

constexpr int frameOfWriting = 80, lastFrame = 103;

} // namespace

Certificate::Certificate(Main& main, Clip panelMC, const QString& name, const QString& rank, Main::Action taken)
    : Screen(main, std::move(panelMC))
{
    // Both frames are hooked before playing starts, so neither can be missed.
    atFrame(clip, frameOfWriting, &Certificate::fillIn, name, rank);
    atFrame(clip, lastFrame, &Certificate::waitForTap, taken);
    clip.gotoAndPlay(2);
}

void Certificate::fillIn(const QString& name, const QString& rank)
{
    clip["nameTxt"].setText(name);
    clip["rankTxt"].setText(rank);
    getPlayerHead(main, clip["headHolder"]).setScale(2.6);
}

void Certificate::waitForTap(const Main::Action& taken)
{
    clip.stop();
    onClick(clip, [this, taken] {
        // Taken off first, so that a second tap can't run the action again.
        offClick(clip);
        taken();
    });
}
