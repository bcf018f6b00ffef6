#pragma once

#include "tour/Ledger.h"
#include "tour/Playthrough.h"

#include <QSet>

// A game to try a tap in. It has come so far by the steps of a view, and then by tapping these buttons.
class Attempt : public Playthrough {
public:
    Attempt(const QString& contentFolder, const Registry::Steps& steps, const QStringList& taps = {});

    // Taps the button of that path, if there is one in reach, and gives what this sets off time to reach the server.
    bool tap(const QString& button);
    // Answers whether the second tap has met something else than the first, and done something to it.
    bool tapTwice(const QString& path, const std::function<void()>& between);
    // Does the last of these taps again, with those before it that it takes to get there.
    bool repeat(const QStringList& taps);
    // Waits, and notes what the player is told meanwhile.
    void listen(int milliseconds);

    Ledger ledger() const;
    QMap<QString, Ledger> heard;  // the player's messages, and what the server kept when they came
    QStringList requests() const; // the names of those since it has come so far, files apart
    // The buttons in reach that didn't show before the last tap: their paths, and of what kind each is. Of a kind are
    // those that are named alike, in screens that say the same.
    std::map<QString, QString> whatCameUp();
    bool isCovered(); // by the overlay of a call, or by what stands there after an error

private:
    std::optional<QPointF> aimAt(const QString& button);
    void closeWhatCameUp(); // the screens that taps have opened

    Value player;
    std::vector<Clip> screensAtFirst;
    QSet<QString> known;
};
