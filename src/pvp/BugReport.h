#pragma once

#include "app/Screen.h"

namespace pvp {

class ScreenNotice;

// A letter to those who sweep the ring. It lives as long as the PvP screen, mostly hidden.
class BugReport : public Screen {
public:
    BugReport(Main& main, Clip art, ScreenNotice& notice);

    void open();

private:
    void close();
    void submit();
    void tellAnswer(const QString& otherwise, const Value& reply);

    ScreenNotice& notice;
};

} // namespace pvp
