#pragma once

#include <QLoggingCategory>

// While it lives, warnings aren't printed: for a view of the very thing that the game warns of.
class Hush {
public:
    Hush() { QLoggingCategory::setFilterRules("*.warning=false"); }
    ~Hush() { QLoggingCategory::setFilterRules({}); }
    Hush(const Hush&) = delete;
};
