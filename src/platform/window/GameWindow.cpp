#include "platform/window/GameWindow.h"

#include "platform/text/TextField.h"
#include "platform/time/Clock.h"

#include <QGuiApplication>
#include <QInputMethodEvent>
#include <QPainter>
#include <QScreen>

#include <chrono>
#include <ctime>

namespace {

// After a longer stall, such as a suspended machine, the game goes on from where it stood.
constexpr qint64 longestCatchUp = 500;
constexpr qint64 watchAfterInput = 2000, watchAfterChange = 110, dozeLength = 100;
constexpr double partOfScreen = 0.8;

// In milliseconds. A suspended machine's time counts, where the system tells it.
qint64 machineTime()
{
#ifdef CLOCK_BOOTTIME
    timespec now{};
    if (clock_gettime(CLOCK_BOOTTIME, &now) == 0)
        return qint64(now.tv_sec) * 1000 + now.tv_nsec / 1'000'000;
#endif
    return std::chrono::steady_clock::now().time_since_epoch() / std::chrono::milliseconds(1);
}

bool isOnStage(QPointF point)
{
    return QRectF(0, 0, Stage::width, Stage::height).contains(point);
}

// The game's keys are Latin letters. A key that writes none is the letter in its place, also if it writes a sign, as
// Q's does on a Greek keyboard. X11 and Wayland number the places alike.
int latinKey(const QKeyEvent& event)
{
    constexpr std::pair<quint32, std::string_view> rows[]{{24, "QWERTYUIOP"}, {38, "ASDFGHJKL"}, {52, "ZXCVBNM"}};
    if (QChar::script(char32_t(event.key())) != QChar::Script_Latin)
        for (const auto& [first, letters] : rows)
            if (const quint32 place = event.nativeScanCode() - first; place < letters.size())
                return letters[place];
    return event.key();
}

} // namespace

GameWindow::GameWindow(Stage& stage) : stage(stage), inputMethod(stage)
{
    const QSize full(Stage::width, Stage::height);
    setMinimumSize(full / 4);
    resize(full.scaled(screen()->availableSize() * partOfScreen, Qt::KeepAspectRatio));

    scope.eachFrame([this] { frameHasRun = true; });
    alarm.setSingleShot(true);
    alarm.setTimerType(Qt::PreciseTimer);
    alarm.callOnTimeout(this, &GameWindow::turnClock);
    alarm.start(0);
}

bool GameWindow::isFullScreen() const
{
    return windowStates() & Qt::WindowFullScreen;
}

void GameWindow::setFullScreen(bool fullScreen)
{
    setWindowStates(windowStates().setFlag(Qt::WindowFullScreen, fullScreen));
}

// Drawing keeps to the frames: the renderer tells motion from rest by what changed between two of its calls.
void GameWindow::turnClock()
{
    if (startedAt == 0)
        startedAt = machineTime();
    Clock& clock = Clock::instance();
    const qint64 now = machineTime() - startedAt;
    const qint64 missed = now - std::exchange(turnedUpTo, now), passed = std::min(missed, longestCatchUp);
    clock.sleepThrough(missed - passed);
    const bool delayRuns = clock.untilNextDelay(passed + 1) <= passed;
    clock.advance(passed);
    if (std::exchange(frameHasRun, false)) {
        if (draw(false) && !delayRuns)
            watchFor(watchAfterChange);
        inputMethod.follow();
    }
    if (delayRuns)
        watchFor(0); // the next frame tells whether it was one step, or has set something in motion
    if (clock.errandsUnderWay() > 0)
        watchFor(watchAfterInput);
    const qint64 wakeAt = turnedUpTo + (isDozing() ? clock.untilNextDelay(dozeLength) : clock.untilNextDue());
    alarm.start(int(std::max<qint64>(0, startedAt + wakeAt - machineTime())));
}

// Waking up only to find that nothing has changed is most of what a still screen costs. So a screen that stands still,
// and awaits neither the result of an input nor a reply, runs several frames at a time, up to the next delay.
bool GameWindow::isDozing() const
{
    return turnedUpTo > watchfulUntil;
}

// What an input starts must start at the present time.
void GameWindow::wakeForInput()
{
    if (isDozing()) {
        watchFor(dozeLength + watchAfterInput);
        turnClock();
    }
    watchFor(watchAfterInput);
}

void GameWindow::watchFor(qint64 milliseconds)
{
    watchfulUntil = std::max(watchfulUntil, turnedUpTo + milliseconds);
}

bool GameWindow::draw(bool everything)
{
    if (!isExposed())
        return false;
    const Letterbox box = letterbox();
    everything |= store.size() != size() || renderer.picture().size() != box.pixels().size();
    QRegion changed;
    for (const QRect& pixels : renderer.render(stage.root, box.pixels().size(), stage.quality))
        changed += box.windowRectAround(pixels);
    if (everything)
        changed = QRect({}, size());
    if (changed.isEmpty())
        return false;
    present(changed);
    updateCursor();
    return true;
}

void GameWindow::present(const QRegion& changed)
{
    // Known to be opaque, and copied rectangle by rectangle, it goes at the speed of the memory.
    const QImage& picture = renderer.picture();
    const QImage opaque(picture.constBits(), picture.width(), picture.height(), picture.bytesPerLine(),
                        QImage::Format_RGB32);
    const QRect onStage = letterbox().pixels();
    const QTransform toPixels = QTransform::fromScale(devicePixelRatio(), devicePixelRatio());

    if (store.size() != size())
        store.resize(size());
    store.beginPaint(changed);
    QPainter painter(store.paintDevice());
    painter.setTransform(toPixels.inverted());
    for (const QRect& rect : changed) {
        const QRect pixels = toPixels.mapRect(QRectF(rect)).toAlignedRect(), shown = pixels & onStage;
        if (shown != pixels)
            painter.fillRect(pixels, Qt::black);
        if (!shown.isEmpty())
            painter.drawImage(shown.topLeft(), opaque, shown.translated(-onStage.topLeft()));
    }
    painter.end();
    store.endPaint();
    store.flush(changed);
}

void GameWindow::updateCursor()
{
    const TextField* field = TextField::of(stage.elementAt(stage.pointer()));
    const Qt::CursorShape shape = stage.isPointerHidden()        ? Qt::BlankCursor
                                  : stage.showsHand()            ? Qt::PointingHandCursor
                                  : field && field->takesFocus() ? Qt::IBeamCursor
                                                                 : Qt::ArrowCursor;
    if (cursor().shape() != shape)
        setCursor(shape);
}

void GameWindow::announce(Event::Type type)
{
    Clock::instance().runEvent([&] { Stage::dispatch({.type = type, .target = stage.root}); });
}

bool GameWindow::event(QEvent* event)
{
    if (event->isInputEvent() || event->type() == QEvent::InputMethod)
        wakeForInput();
    switch (event->type()) {
    case QEvent::FocusIn: announce(Event::Activate); break;
    case QEvent::FocusOut: announce(Event::Deactivate); break;
    case QEvent::Leave: stage.pointerLeft(); break;
    case QEvent::TouchCancel: stage.cancelClick(); break; // the release that follows is the system's
    case QEvent::Close: {
        bool stays = false;
        Clock::instance().runEvent([&] { stays = staysOpen(); });
        event->setAccepted(!stays);
        if (stays)
            return true;
        break;
    }
    case QEvent::InputMethod: inputMethod.deliver(*static_cast<QInputMethodEvent*>(event)); return true;
    case QEvent::InputMethodQuery:
        inputMethod.answer(*static_cast<QInputMethodQueryEvent*>(event), letterbox());
        return true;
    default: break;
    }
    return QWindow::event(event);
}

void GameWindow::exposeEvent(QExposeEvent*)
{
    draw(true);
    watchFor(watchAfterChange);
}

// What art keeps beside the stage is under the bars, and out of the pointer's reach.
void GameWindow::mouseMoveEvent(QMouseEvent* event)
{
    const QPointF point = letterbox().toStage(event->position());
    if (isOnStage(point) || stage.isPointerDown())
        stage.pointerMoved(point);
    else
        stage.pointerLeft();
    updateCursor();
}

// Qt turns the first finger into these mouse events.
void GameWindow::mousePressEvent(QMouseEvent* event)
{
    const QPointF point = letterbox().toStage(event->position());
    if (event->button() != Qt::LeftButton || !isOnStage(point))
        return;
    QGuiApplication::inputMethod()->commit();
    // Another device's clock may differ by anything.
    const quint64 pause = event->timestamp() - std::exchange(lastPressAt, event->timestamp());
    stage.pointerPressed(point, qint64(std::min<quint64>(pause, Stage::unhurried)));
    inputMethod.follow();
    if (stage.isPointerDown())
        inputMethod.showKeyboardFor(stage.elementAt(point));
}

void GameWindow::mouseReleaseEvent(QMouseEvent* event)
{
    if (event->button() != Qt::LeftButton)
        return;
    if (stage.isPointerDown())
        stage.pointerReleased(letterbox().toStage(event->position()));
    if (event->deviceType() == QInputDevice::DeviceType::TouchScreen)
        stage.pointerLeft();
}

void GameWindow::wheelEvent(QWheelEvent* event)
{
    const QPointF point = letterbox().toStage(event->position());
    if (event->angleDelta().y() != 0 && isOnStage(point))
        stage.wheelTurned(point, event->angleDelta().y() / double(QWheelEvent::DefaultDeltasPerStep));
}

void GameWindow::keyPressEvent(QKeyEvent* event)
{
    stage.keyPressed(latinKey(*event), event->text(), event->modifiers());
    inputMethod.follow();
}

void GameWindow::keyReleaseEvent(QKeyEvent* event)
{
    if (!event->isAutoRepeat())
        stage.keyReleased(latinKey(*event));
}
