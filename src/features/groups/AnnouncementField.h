#pragma once

#include "platform/display/Clip.h"

// What a group's leaders write and its members read. Words that aren't saved yet stay, however often the page is turned
// or filled anew.
class AnnouncementField {
public:
    explicit AnnouncementField(Clip field) : field(std::move(field)) {}

    void show(const QString& saved, bool mayWrite)
    {
        if (mayWrite && isUnsaved() && field.text() != saved)
            return;
        field.setText(saved);
        shown = field.text();
    }

    bool isUnsaved() const { return field.text() != shown; }

private:
    const Clip field;
    QString shown = field.text();
};
