#pragma once

#include <algorithm>

// Which part of a list is on show. Pages count from 1, and an empty list stands on page 1, too.
class Pager {
public:
    explicit Pager(int perPage) : perPage(perPage) {}

    const int perPage;

    int page() const { return current; }
    int pages() const { return (entries + perPage - 1) / perPage; }          // 0 for an empty list
    int indexAt(int place) const { return (current - 1) * perPage + place; } // in the list; it may lie beyond its end
    int shown() const { return std::min(perPage, entries - indexAt(0)); }
    bool has(int page) const { return page >= 1 && page <= std::max(1, pages()); }

    // Both stop at the first and the last page.
    void goTo(int page) { current = std::clamp(page, 1, std::max(1, pages())); }
    void reset(int count, int page = 1)
    {
        entries = count;
        goTo(page);
    }

private:
    int entries = 0;
    int current = 1;
};
