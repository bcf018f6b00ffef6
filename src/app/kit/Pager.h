#pragma once

#include "platform/display/Clip.h"

// Which part of a list is on show. Pages count from 1, and an empty list has one, too.
class Pager {
public:
    explicit Pager(int perPage) : perPage(perPage) {}

    const int perPage;

    void reset(int entries)
    {
        page = 1;
        total = std::max(1, (entries + perPage - 1) / perPage);
    }
    void turn(int pages) { page = std::clamp(page + pages, 1, total); }

    int indexAt(int place) const { return (page - 1) * perPage + place; } // in the list; it may lie beyond its end
    QString text() const { return QString("%1/%2").arg(page).arg(total); }

    // Hides a button that leads nowhere.
    void showButtons(const Clip& previous, const Clip& next) const
    {
        previous.setVisible(page > 1);
        next.setVisible(page < total);
    }

private:
    int page = 1;
    int total = 1;
};
