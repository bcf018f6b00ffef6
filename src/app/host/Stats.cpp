/*
 * Shows a small panel with frame rate, frame time and memory, and lets the player change the rate
 * or reset the preferences from it. Each frame of the clock restarts a timer, the timer counts one
 * picture, and the counts become new readings about once a second. The panel's clip on the stage
 * is the only record of whether it is switched on.
 */
#include "app/host/Stats.h"

#include "app/host/Options.h"
#include "platform/display/Stage.h"
#include "platform/time/Clock.h"

#include <QFile>
#include <unistd.h>

namespace {

double residentMemory()
{
    QFile pages("/proc/self/statm");
    if (!pages.open(QIODevice::ReadOnly))
        return 0;
    // The second field of statm is the resident size in pages: 25600 pages of 4096 bytes make 100
    // MiB.
    const double resident = pages.readLine().split(' ').value(1).toDouble();
    return resident * double(sysconf(_SC_PAGESIZE)) / (1024 * 1024);
}

} // namespace

double (*Stats::memoryInUse)() = residentMemory;

// The clock runs every frame, however late the drawing is. Those that it runs in one go make one picture, and since the
// timer fires only when control is back in the event loop, they are counted as one.
Stats::Stats(Main& main) : Screen(main, "Stats"), ms(Clock::instance().now()), ms_prev(ms)
{
    afterDrawing.setSingleShot(true);
    afterDrawing.callOnTimeout([this] { countFrame(); });
    scope.eachFrame([this] { afterDrawing.start(0); });
    onClick(clip["readings"], &Stats::changeFrameRate);
    onClick(clip["btn_reset"], &Stats::reset);
    showLines();
}

void Stats::toggle(Main& main)
{
    // The name "profiler" is how the next call finds the panel again, so it must be the same in
    // both branches.
    const Clip stage = Stage::current().root;
    if (const Clip shown = stage.find("profiler"))
        shown.owner()->destroy();
    else
        showScreen<Stats>(stage, main)->clip.setName("profiler");
}

void Stats::countFrame()
{
    const qint64 now = Clock::instance().now();
    ++fps;
    // The exchange stores the new time and yields the old one, so the difference is the time since
    // the last counted picture.
    msLine = "MS: " + QString::number(now - std::exchange(ms, now));
    // The second closes with the first picture at or after 1000 ms. Memory is read only then, so a
    // peak between two readings doesn't reach the maximum.
    if (now - ms_prev >= 1000) {
        const double mem = memoryInUse();
        mem_max = std::max(mem_max, mem);
        memLine = "MEM: " + QString::number(mem, 'f', 3);
        maxLine = "MAX: " + QString::number(mem_max, 'f', 3);
        lastFps = std::exchange(fps, 0);
        ms_prev = now;
    }
    showLines();
}

void Stats::changeFrameRate()
{
    const Clip readings = clip["readings"];
    const bool lowerHalf = readings.fromStage(Stage::current().pointer()).y() > readings.height() / 2;
    // The new rate holds for the running clock; the saved option_framerate isn't touched.
    Clock::instance().setFrameRate(Clock::instance().frameRate() + (lowerHalf ? -1 : 1));
    showLines();
}

void Stats::showLines()
{
    const QString fpsLine = QString("FPS: %1 / %2").arg(lastFps).arg(Clock::instance().frameRate());
    clip["readings.txt"].setText(QStringList{fpsLine, msLine, memLine, maxLine}.join('\n'));
}

void Stats::reset()
{
    main.showMessage(resetPreferences(main) ? "Preferences reset. The next start uses the defaults."
                                            : "The preferences couldn't be reset.");
}
