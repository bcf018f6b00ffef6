#pragma once

#include "app/kit/WindowHold.h"

// What a group's leaders write and its members read. Words that aren't saved yet stay, however often the page is turned
// or filled anew, and nobody leaves them behind without being asked.
class AnnouncementField : public ScreenPart {
public:
    AnnouncementField(Screen& screen, Clip field);

    void show(const QString& saved, bool mayWrite);
    bool isUnsaved() const { return field.text() != shown; }
    void leave(const Main::Action& leaving);

private:
    const Clip field;
    QString shown = field.text();
    WindowHold window{screen, [this] {
                          const bool holds = isUnsaved();
                          if (holds)
                              leave([this] { window.letGo(); });
                          return holds;
                      }};
};
