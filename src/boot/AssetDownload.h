#pragma once

#include "app/Screen.h"
#include "boot/AssetSync.h"

// Brings all pictures home ahead of time. A heron draws a scroll open as they come. It stops when the screen closes,
// and what has come stays.
class AssetDownload : public Screen {
public:
    AssetDownload(Main& main, Clip content);

private:
    void look();
    void fetch();
    void stop();
    void show(AssetSync::Outcome outcome);
    void say(const QString& title, const QString& words, const QString& next = {});
    void drawScroll();

    const Clip scroll;
    AssetSync sync;
    double opened = 0; // of the scroll, as a share of it
    bool isFetching = false;
};
