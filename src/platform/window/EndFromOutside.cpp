#include "platform/window/EndFromOutside.h"

#include <QEventLoop>
#include <QGuiApplication>
#include <QTimer>

#include <cerrno>
#include <csignal>

#include <fcntl.h>
#include <unistd.h>

namespace {

constexpr int patience = 5'000;
constexpr int endSignals[]{SIGHUP, SIGINT, SIGTERM};

int inlet = -1;

// Of all that the game could do about a signal, only this is allowed while it is being handled.
void passOn(int)
{
    const int error = errno;
    [[maybe_unused]] const ssize_t written = ::write(inlet, "!", 1);
    errno = error;
}

} // namespace

EndFromOutside::EndFromOutside(GameWindow& window) : window(window)
{
    int ends[2];
    if (::pipe2(ends, O_CLOEXEC | O_NONBLOCK) != 0)
        return;
    inlet = ends[1];
    signal = std::make_unique<QSocketNotifier>(ends[0], QSocketNotifier::Read);
    QObject::connect(signal.get(), &QSocketNotifier::activated, &window, [this](int outlet) {
        char one;
        if (::read(outlet, &one, 1) == 1)
            begin();
    });
    for (const int number : endSignals)
        if (std::signal(number, passOn) == SIG_IGN) // as `nohup` asks for
            std::signal(number, SIG_IGN);
    QObject::connect(qGuiApp, &QGuiApplication::commitDataRequest, signal.get(), [this] { save(); });
    scope.on(Stage::current().root, Event::Press, [this](Event&) { ending.stop(); });
}

EndFromOutside::~EndFromOutside()
{
    for (const int number : endSignals)
        if (std::signal(number, SIG_DFL) == SIG_IGN)
            std::signal(number, SIG_IGN);
}

// A terminal that closes says so twice, and whoever closes a window twice won't wait for what it has to save.
void EndFromOutside::begin()
{
    if (ending.isActive())
        return;
    ending = scope.after(patience, [] { QCoreApplication::exit(); });
    window.close();
}

// What isn't saved when this returns may never be. But the session may as well go on, so the window stays: it is only
// asked to close, until nothing holds it open.
void EndFromOutside::save()
{
    QEventLoop untilSaved;
    const auto staysOpen = window.staysOpen;
    window.staysOpen = [&] {
        if (!staysOpen())
            untilSaved.quit();
        return true;
    };
    QMetaObject::invokeMethod(&window, &QWindow::close, Qt::QueuedConnection);
    QTimer::singleShot(patience, &untilSaved, &QEventLoop::quit);
    untilSaved.exec();
    window.staysOpen = staysOpen;
}
