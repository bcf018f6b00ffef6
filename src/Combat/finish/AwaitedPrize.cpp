/*
 * Keeps its notice hidden at first, so that a quick answer removes the screen unseen, and asks for
 * confirmation before it lets the player log out.
 */
#include "Combat/finish/AwaitedPrize.h"

AwaitedPrize::AwaitedPrize(Main& main) : Screen(main, "AwaitedPrize")
{
    constexpr int unnoticed = 600;
    const Clip notice = clip["notice"];
    notice.hide();
    after(unnoticed, [notice] { notice.show(); });
    onClick(notice["btn_logout"], &AwaitedPrize::askToLeave, [&main] { main.logout(); });
}

void AwaitedPrize::askToLeave(const Main::Action& leave)
{
    confirm("The server hasn't confirmed this battle yet. If you leave now, its prize may be lost.", leave);
}
