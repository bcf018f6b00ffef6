/*
 * Plays a banner that ignores the pointer, stops it at frame 18 and then either hands over to
 * startBattle or closes the screen.
 */
#include "app/clips/Animation.h"

Animation::Animation(Main& main, Main::Action startBattle) : Screen(main, "Animation")
{
    clip.setPointerEnabled(false);
    atFrame(18, [this, startBattle] {
        clip.stop();
        if (startBattle)
            startBattle();
        else
            destroy();
    });
}
