/*
 * Pages through a fixed table of help texts. Both arrows, and the constructor's first drawing, go
 * through turnBy(), which moves the page number and then redraws what depends on it, so that text,
 * picture, counter and arrows stay in step.
 */
#include "features/hunts/DragonHuntDetail.h"

namespace {

// A subtitle and its body for each page, in reading order. A row's place also picks the frame of
// pictureMc, so a row that is moved or added needs the art to follow.
constexpr std::pair<const char*, const char*> dragonHelpPages[]{
    {"Five Dragons Return", "Long ago five dragons, one of each element, were rolled up in scrolls and filed.\n\n"
                            "Somebody has been tidying the archive, and all five are out.\n\n"
                            "A team of ninjas is to bring them back. Rook has looked round the room, and it is you."},
    {"Use of Dragon Balls  ",
     "There are five sets of seven dragon balls, a set for each dragon.\n\n"
     "A complete set lets you challenge its dragon, and is used up by that. Six balls call nobody.\n\n"
     "Hunts bring them one to a box, and always one that you lack."},
    {"Use of Seal Reel",
     "A dragon is captured with the seal reel, which your bag calls a Sealing Scroll.\n\n"
     "Use it in the battle while the dragon's life is within the capturable range, and you take home a pet.\n\n"
     "Sushi shows how much life is left. Dragons talk with their mouths full."},
    {"How to get Seal Reel",
     "Seal reels come from the daily stamp and from the shop.\n\n"
     "They are also sold here, just before the battle, at the price that you would expect just before a battle."},
    {"Use of Pet Food", "Pet food raises the maturity of a pet dragon, or of any other pet that holds still.\n\n"
                        "A full maturity bar is one condition of pet combination. The other pet's opinion is not."},
    {"How to get Pet Food", "There are two kinds: fruit, sold as Pet Food, and Easter eggs, sold as Pet Treats.\n\n"
                            "Both come from dragon battles and lucky draws. Teasel asks you not to taste them."},
};
// Counted from the table, so the counter and the last page follow when a row is added.
constexpr int maxPage = std::size(dragonHelpPages);

} // namespace

DragonHuntDetail::DragonHuntDetail(Main& main, Clip content)
    : Screen(main, std::move(content)), panelMC(clip["panelMC"])
{
    onClick(panelMC["btnClose"], &DragonHuntDetail::destroy);
    onClick(panelMC["btn_prev"], &DragonHuntDetail::turnBy, -1);
    onClick(panelMC["btn_next"], &DragonHuntDetail::turnBy, 1);
    // A turn of no pages leaves currentPage at 1 and only draws it.
    turnBy(0);
}

void DragonHuntDetail::turnBy(int pages)
{
    // A step past either end stays where it is: from page 6, 6 + 1 = 7 is brought back to 6.
    currentPage = std::clamp(currentPage + pages, 1, maxPage);
    // Pages count from 1 and rows from 0, so page 3 reads row 2.
    const auto [subtitle, body] = dragonHelpPages[currentPage - 1];
    panelMC["subTitleTxt"].setText(subtitle);
    panelMC["bodyTxt"].setText(body);
    panelMC["pictureMc"].gotoAndStop(currentPage);
    panelMC["txt_page"].setText(QString("%1 / %2").arg(currentPage).arg(maxPage));
    panelMC["btn_prev"].setVisible(currentPage > 1);
    panelMC["btn_next"].setVisible(currentPage < maxPage);
}
