#pragma once

#include "app/Screen.h"
#include "app/tasks/ITask.h"

// What the player watches while the game starts.
class SplashScreen : public Screen, public Splash {
public:
    explicit SplashScreen(Main& main);

    void status(const QString& text) override;
    void increase(double fraction = 1) override;
    void startSubProgress() override;
    void reset() override;

private:
    Clip bar;
    double fullScale;
    double shown = 0, saved = 0;
};

// The start-up: runs its tasks one after another behind the splash, then opens the log-in screen.
// A task that fails is passed over; one that never ends leaves the splash standing with its last words.
class AppManager {
public:
    using Tasks = std::vector<std::unique_ptr<ITask>>;

    AppManager(Main& main, Tasks tasks);

    bool isDone() const { return splash->isClosed(); }

private:
    void runNextTask();
    void finish();

    Main& main;
    const std::shared_ptr<SplashScreen> splash;
    const Tasks tasks;
    size_t started = 0, completed = 0;
    QString failure; // of the game data, the one task that can fail and go on: the file, ":" and the cause
    Scope scope;
};
