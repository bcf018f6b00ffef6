// A step of the start-up, and the splash screen as the steps see it.
#pragma once

#include <QString>

#include <functional>
#include <utility>

class Splash {
public:
    virtual ~Splash() = default;

    virtual void status(const QString& text) = 0;
    virtual void increase(double fraction = 1) = 0; // sets the bar
    virtual void startSubProgress() = 0;            // empties the bar for a task's own progress
    virtual void reset() = 0;                       // puts back what it showed before
};

struct TaskEvent {
    enum Type { Complete, Error };

    Type type;
    QString message;
};

// A task ends once, possibly within `start`. One that never ends stops the start-up where it stands.
class ITask {
public:
    virtual ~ITask() = default;

    virtual void start(Splash& splash) = 0;

    std::function<void(const TaskEvent&)> onEnd;

protected:
    void complete() { end({TaskEvent::Complete, {}}); }
    void error(const QString& message) { end({TaskEvent::Error, message}); }

private:
    void end(const TaskEvent& event)
    {
        if (const auto listener = std::exchange(onEnd, {}))
            listener(event);
    }
};
