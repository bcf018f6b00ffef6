#pragma once

#include "platform/draw/Renderer.h"
#include "platform/time/Scope.h"
#include "platform/window/InputMethod.h"
#include "platform/window/Letterbox.h"

#include <QBackingStore>
#include <QTimer>
#include <QWindow>

// Shows a Stage, hands it the player's input, and turns the Clock with the real time for as long as it lives.
class GameWindow : public QWindow {
public:
    explicit GameWindow(Stage& stage);

    bool isFullScreen() const;
    void setFullScreen(bool fullScreen);
    void show() { setVisible(true); } // QWindow's own would leave full screen

    std::function<bool()> staysOpen = [] { return false; }; // asked when the player closes it

private:
    bool event(QEvent* event) override;
    void exposeEvent(QExposeEvent*) override;
    void mouseMoveEvent(QMouseEvent* event) override;
    void mousePressEvent(QMouseEvent* event) override;
    void mouseReleaseEvent(QMouseEvent* event) override;
    void wheelEvent(QWheelEvent* event) override;
    void keyPressEvent(QKeyEvent* event) override;
    void keyReleaseEvent(QKeyEvent* event) override;

    void turnClock();
    bool isDozing() const;
    void wakeForInput();
    void watchFor(qint64 milliseconds);
    bool draw(bool everything); // whether anything has changed
    void present(const QRegion& changed);
    void updateCursor();
    void announce(Event::Type type);
    Letterbox letterbox() const { return {size(), devicePixelRatio()}; }

    Stage& stage;
    Renderer renderer;
    QBackingStore store{this};
    InputMethod inputMethod;
    qint64 startedAt = 0;  // by the machine's clock
    qint64 turnedUpTo = 0; // in real time
    QTimer alarm;
    bool frameHasRun = false;
    quint64 lastPressAt = 0;  // by the clock of the mouse
    qint64 watchfulUntil = 0; // in real time
    Scope scope;
};
