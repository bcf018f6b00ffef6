#include "Combat/finish/AwaitedPrize.h"

AwaitedPrize::AwaitedPrize(Main& main) : Screen(main, "AwaitedPrize")
{
    constexpr int unnoticed = 600;
    const Clip notice = clip["notice"];
    notice.hide();
    after(unnoticed, [notice] { notice.show(); });
    onClick(notice["btn_logout"], [this] {
        confirm("The server hasn't confirmed this battle yet. If you log out now, its prize may be lost.",
                [&main = this->main] { main.logout(); });
    });
}
