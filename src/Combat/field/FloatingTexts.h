#pragma once

#include "platform/time/Scope.h"

#include <QSet>

#include <deque>

class Battle;

// The numbers and words that rise from the fighters. They wait in one queue and appear one by one, the faster the more
// fighters there are. A new one pushes those that it would cover out of its way.
class FloatingTexts {
public:
    explicit FloatingTexts(Battle& battle);
    ~FloatingTexts();

    void addFighter();

    void showMcAndPlay(const Clip& holder, const QString& text);
    void displayEffect(const Clip& holder, const QString& name, bool isBuff);

private:
    struct Waiting {
        Clip holder;
        QString text;
        bool isHealing;
        QColor color; // unless its words have one of their own
    };
    struct Rising {
        Clip clip;
        QRectF room; // of its words, in the clip
        double startY;
        qint64 since;
    };

    void buffOverlay();
    void changeBuffTextColor(const Clip& words) const;
    void makeRoomForNewest();
    void rise();
    static double risen(const Rising& text);

    Battle& battle;
    int fighters = 0;
    std::deque<Waiting> buff_overlay;
    std::deque<Rising> rising; // the oldest first
    QSet<QString> allBuffsEffectNames, allDebuffEffectNames;
    Running draining;
    Scope scope;
};
