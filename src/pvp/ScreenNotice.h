#pragma once

#include "app/kit/ScreenPart.h"

namespace pvp {

// The PvP screen's own notice, which can offer a way back into the ring and one home.
class ScreenNotice : public ScreenPart {
public:
    struct Ways {
        Main::Action reconnect, village; // one that is empty isn't offered
    };

    explicit ScreenNotice(Screen& screen);

    void showNotice(const QString& text, const Ways& ways = {});
    void closeNotice();

private:
    void offer(const char* button, const Main::Action& way);

    const Clip noticeMC = screen.clip["noticeMC"];
};

} // namespace pvp
