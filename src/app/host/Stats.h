#pragma once

#include "app/Screen.h"

#include <QTimer>

// The profiler: frames a second, the last frame's time and the memory in use, above everything else. A click on its
// upper or lower half raises or lowers the frame rate, and its button resets the player's preferences.
class Stats : public Screen {
public:
    explicit Stats(Main& main);

    // Switches it on or off. While it is off there is nothing of it.
    static void toggle(Main& main);

    static double (*memoryInUse)(); // in mebibytes; 0 on a system that doesn't tell

private:
    void onDestroy() override { afterDrawing.stop(); }
    void countFrame();
    void changeFrameRate();
    void showLines();
    void reset();

    QTimer afterDrawing;
    QString msLine = "MS:", memLine = "MEM:", maxLine = "MAX:";
    int fps = 0, lastFps = 0;   // of this second so far, and of the one before
    qint64 ms = 0, ms_prev = 0; // when the last frame was counted, and when this second began
    double mem_max = 0;
};
