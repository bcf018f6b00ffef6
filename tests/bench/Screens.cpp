// Every registered screen, in the state in which the tour shows it.
#include "Combat/Rehearsal.h"
#include "bench/Figure.h"
#include "bench/GameInPlay.h"
#include "platform/ErrorLog.h"
#include "platform/draw/Renderer.h"

#include <QElapsedTimer>

namespace {

// Plays a view up to its screen, and times the step that brings it.
class TimedView : public GameInPlay {
public:
    // From the tap to the drawn screen; 0 if it comes with the village. The clock is turned by hand, so unfolding takes
    // no time.
    double milliseconds = 0;

    void play(const QString& name)
    {
        awaited = name;
        client().registry.views().at(name)(*this);
    }

    void open(const QString& name) override
    {
        time([&] { Playthrough::open(name); });
    }
    void click(const QString& path) override
    {
        time([&] { Playthrough::click(path); });
    }
    void wait(int duration) override
    {
        if (inStep)
            return Playthrough::wait(duration);
        time([&] { Playthrough::wait(duration); });
    }

private:
    void time(const std::function<void()>& step)
    {
        if (milliseconds > 0)
            return step();
        draw();
        QElapsedTimer timer;
        timer.start();
        inStep = true;
        step();
        inStep = false;
        draw();
        if (screen(awaited))
            milliseconds = double(timer.nsecsElapsed()) / 1e6;
    }

    void draw() { renderer.render(client().stage.root, {Stage::width, Stage::height}, client().stage.quality); }

    QString awaited;
    bool inStep = false;
    Renderer renderer;
};

// One game that goes on from screen to screen, as a long evening does. What a view finds used up by an earlier one,
// such as a gift, it does without.
class LongEvening : public GameInPlay {
public:
    void visit(const QString& name)
    {
        client().registry.views().at(name)(*this);
        draw();
        server.restoreAll();
        server.setTime(today);
    }

    void fight()
    {
        const combat::Fight& fight =
            rehearsal::beginFight(*this, {{"Myrtle", "Adder", "Umber"}, {"Rubric", "Tussock"}}).fight();
        for (int seconds = 0; fight.vars.MATCH_RUNNING && seconds < 1800; ++seconds) {
            rehearsal::chooseAtRandom();
            wait(1000);
            draw();
        }
        wait(2000);
    }

    void enterVillage() override { enterVillageAs({}); }
    void enterVillageAs(const QString& name) override
    {
        main().removeAllChildsFromLoader();
        wait(0);
        Playthrough::enterVillageAs(name);
    }

private:
    void draw() { renderer.render(client().stage.root, {Stage::width, Stage::height}, client().stage.quality); }

    const QDateTime today = server.time();
    Renderer renderer;
};

} // namespace

// The local server is in it, too.
LONE_FIGURE("memory-everything")
{
    const ErrorLog unheeded;
    LongEvening game;
    for (auto _ : state) {
        for (int time = 1; time <= 2; ++time)
            for (const auto& [name, steps] : game.client().registry.views())
                if (game.client().registry.find(name))
                    game.visit(name);
        for (int battles = 1; battles <= 10; ++battles)
            game.fight();
        report(state, residentMegabytes(), "MB");
    }
}

// Of all registered screens. Each is opened in a game of its own, so nothing of it has been loaded or drawn before. One
// that seems the slowest is tried again, since the machine may have been busy with something else.
FIGURE_ONCE("open-slowest", kMillisecond)
{
    constexpr int tries = 3;
    double slowest = 0;
    QString itsName;
    for (auto _ : state) {
        const Registry registry = Registry::whole();
        for (const auto& [name, steps] : registry.views()) {
            if (!registry.find(name))
                continue;
            double best = std::numeric_limits<double>::infinity();
            for (int attempt = 0; attempt < tries && best > slowest; ++attempt) {
                TimedView view;
                view.play(name);
                best = std::min(best, view.milliseconds);
            }
            if (best > slowest) {
                slowest = best;
                itsName = name;
            }
        }
        report(state, slowest, "ms");
    }
    qInfo("The slowest to open is %s.", qUtf8Printable(itsName));
}
