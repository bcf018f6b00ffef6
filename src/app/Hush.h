#pragma once

#include <QLoggingCategory>

// While it lives, warnings aren't printed: for a view of the very thing that the game warns of.
class Hush {
public:
    Hush() { count(+1); }
    ~Hush() { count(-1); }
    Hush(const Hush&) = delete;

private:
    static void count(int more) // one may live within another
    {
        static int alive = 0;
        alive += more;
        QLoggingCategory::setFilterRules(alive > 0 ? "*.warning=false" : QString());
    }
};
