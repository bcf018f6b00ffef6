#pragma once

#include "legacy/client/Context.h"
#include "platform/data/Value.h"

namespace legacy {

// The event that gives something at the first visit of each day. Every new one reads the texts again, for all of them;
// the gifts are those of the list that the shell held when the first was made.
class DailyLoginEventData : Member {
public:
    explicit DailyLoginEventData(Context& context);

    Value dailyLoginLang() const { return the<Shared>().texts; }
    Value dailyLoginGift() const { return the<Shared>().gifts; }

    static constexpr const char *dailyLoginServerFunction = "Gashapon.claimDailyLogin", *dailyLoginLocation = "village",
                                *dailyLoginLocation_Village = "village", *dailyLoginLocation_Panel = "",
                                *dailyLoginPanelLabel = "Event_DailyLogin_Gift", *dailyLoginLoadPanelPath = "";
    static constexpr bool dailyLoginHideBtn = true;

private:
    struct Shared {
        explicit Shared(Context& context);
        Value texts, gifts;
    };
};

} // namespace legacy
