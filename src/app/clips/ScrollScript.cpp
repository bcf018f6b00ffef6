/*
 * Shows a count on five numbered clips: with 2, clips 4 and 5 go to frame 1 and the others to
 * frame 2.
 */
#include "app/clips/ScrollScript.h"

void ScrollScript::updateDisplay(int count) const
{
    constexpr int marks = 5, filled = 1, empty = 2;
    for (int mark = 1; mark <= marks; ++mark)
        clip.numbered("scroll_", mark).gotoAndStop(count <= marks && count > marks - mark ? filled : empty);
}
