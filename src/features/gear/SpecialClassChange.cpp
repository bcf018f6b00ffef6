/*
 * Lets the player change the character's special class for tokens. A click on a card puts its
 * class in `curClass`, the confirm button asks about the change, the next popup names the price,
 * and confirmedPayToken sends the request. `Character.character_class` changes only with a
 * successful reply. applyCards redraws after each change of state, and `listShown` holds back some
 * marks until the banners are down.
 */
#include "features/gear/SpecialClassChange.h"

#include "Storage/Character.h"
#include "Storage/SkillLibrary.h"
#include "app/kit/Badges.h"
#include "app/kit/Price.h"
#include "features/gear/ClassPlate.h"

namespace {

const QStringList CLASS_BTN_NAME_ARR{"select_info", "select_surprise", "select_perceive", "select_attack",
                                     "select_heal"};
// Matched by index to the first entries of allClasses, so the order must stay that of
// SpecialClass::CLASS_SKILL_ARR.
const QStringList baseClassNames{"Intelligence Class", "Assault Class", "Sensation Class", "Offense Class",
                                 "Medical Class"};
const QStringList DUPLICATE_CLASS_ARR{"skill_110073", "skill_110074", "skill_110075", "skill_110076"};

QStringList getAllClasses()
{
    // The base classes stay in front, since cardName finds their names by position. Others are
    // appended if they are neither present already nor listed as duplicates.
    QStringList classes = SpecialClass::CLASS_SKILL_ARR;
    for (const QString& id : SkillLibrary.getSkillIds(10))
        if (!classes.contains(id) && !DUPLICATE_CLASS_ARR.contains(id))
            classes << id;
    return classes;
}

} // namespace

SpecialClassChange::SpecialClassChange(Main& main, Clip content)
    : Screen(main, std::move(content)), panelMC(clip["panelMC"]), tooltip(clip["skillToolTip"]),
      confirmPopup(clip["showPopupConfirmMc"]), pricePopup(clip["showPopupMc"]), allClasses(getAllClasses()),
      changeClassPrice(Character.isPremium() ? 2000 : 3000),
      cards(*this, {.slots = namedClips(panelMC, CLASS_BTN_NAME_ARR),
                    .controls = {.art = panelMC["pager"], .previous = "prevBtn", .next = "nextBtn", .page = "pageTxt"},
                    .show = std::bind_front(&SpecialClassChange::showCard, this),
                    .afterPage = [this] { fadeIdleArrows(); },
                    .separator = " / ",
                    .looks = {.selected = 0}})
{
    onClick(panelMC["btnClose"], &SpecialClassChange::destroy);
    onClick(panelMC["btnComfirm"], &SpecialClassChange::onShowConfirmPopup);
    onClick(confirmPopup["panel.btnOk"], &SpecialClassChange::onShowPopup);
    onClick(pricePopup["panel.btnOk"], &SpecialClassChange::confirmedPayToken);
    for (const Clip& popup : {confirmPopup, pricePopup}) {
        // Captures a copy of the clip, as the loop's reference is gone by the time of the click.
        onClick(popup["panel.btnClose"], [popup] { popup.hide(); });
        popup.hide();
    }
    cards.onRowClick({}, std::bind_front(&SpecialClassChange::changeClass, this));
    for (int place = 0; place < CLASS_BTN_NAME_ARR.size(); ++place) {
        const Clip card = panelMC[CLASS_BTN_NAME_ARR[place]];
        scope.on(card, Event::RollOver, [this, place](Event&) { mouseOverClassBtn(place); });
        scope.on(card, Event::RollOut, [this](Event&) { tooltip.hide(); });
    }
    reloadWith(&SpecialClassChange::applyCards);

    tooltip.hide();
    // The tooltip may lie over a card, and would otherwise take the pointer from it and end the
    // hover that shows it.
    tooltip.setPointerEnabled(false);
    panelMC["pager"].setVisible(allClasses.size() > CLASS_BTN_NAME_ARR.size());
    // Pages can't be turned while the banners fall; onBannersDown gives the pager back.
    panelMC["pager"].setPointerEnabled(false);
    atFrame(panelMC, 37, &SpecialClassChange::onBannersDown);
    panelMC.gotoAndPlay("show");
    // Fills the cards before the animation ends, so that the banners come down with their badges
    // and titles.
    applyCards();
}

void SpecialClassChange::onBannersDown()
{
    panelMC.stop();
    panelMC["pager"].setPointerEnabled(true);
    listShown = true;
    applyCards();
}

void SpecialClassChange::applyCards()
{
    // A class that has just been bought is no longer a choice. Clearing it here also turns the
    // confirm button off after a purchase.
    if (curClass == Character.character_class)
        curClass.clear();
    enableButton(panelMC["btnComfirm"], !curClass.isEmpty());
    cards.show(allClasses, cards.page());
}

void SpecialClassChange::showCard(const PagedList::Row& row)
{
    const QString id = row.entry.toString();
    // Until the banners are down, the character's own class looks like the others, without its
    // mark or disabled cloth.
    const bool isOwn = listShown && id == Character.character_class;
    showClass(row.slot["cloth.badge"], id);
    row.slot["cloth.classTitle"].setText(cardName(id));
    enableButton(row.slot["cloth"], !isOwn);
    row.slot["highlightMC"].setVisible(id == curClass);
    row.slot["learnt"].setVisible(isOwn);
    row.slot["arrow"].setVisible(listShown && !isOwn);
}

void SpecialClassChange::fadeIdleArrows()
{
    constexpr double faded = 0.35;
    panelMC["pager.prevBtn"].setAlpha(cards.page() > 1 ? 1 : faded);
    // With seven classes and five cards, page 1 has more to come as 5 < 7, while on page 2 the
    // arrow fades as 10 is not below 7.
    panelMC["pager.nextBtn"].setAlpha(cards.page() * CLASS_BTN_NAME_ARR.size() < allClasses.size() ? 1 : faded);
}

QString SpecialClassChange::cardName(const QString& classId) const
{
    const qsizetype index = allClasses.indexOf(classId);
    // Indices 0 to 4 have a name in baseClassNames, and later ones use the skill's name. An id
    // outside the list, as when the character has no class, gives "-".
    return index < 0 ? "-" : baseClassNames.value(index, SpecialClass::skillName(classId));
}

void SpecialClassChange::changeClass(const PagedList::Row& row)
{
    // A click on the character's own class leaves an earlier choice standing.
    if (row.entry == Character.character_class)
        return;
    curClass = row.entry.toString();
    applyCards();
}

// The plate stands under the banner, as far as the stage allows.
void SpecialClassChange::mouseOverClassBtn(int place)
{
    describeClass(tooltip, cards.rowAt(place)->entry.toString(), icons, "skill_icons");
    tooltip.gotoAndStop(frameOfIndex(place));
    tooltip.show();
}

void SpecialClassChange::onShowConfirmPopup()
{
    if (curClass.isEmpty())
        return;
    const Clip panel = confirmPopup["panel"];
    panel["detailTxt"].setText(QString("Do you want to change from \"%1\" to \"%2\"? ")
                                   .arg(cardName(Character.character_class), cardName(curClass)));
    setPopupClass(panel["oldClass"], Character.character_class);
    setPopupClass(panel["newClass"], curClass);
    confirmPopup.show();
}

void SpecialClassChange::setPopupClass(const Clip& badge, const QString& classId)
{
    // A class that isn't in the list is passed on as an empty id, to go with the "-" of its title.
    showClass(badge["icon"], allClasses.contains(classId) ? classId : "");
    badge["classTitle"].setText(cardName(classId));
}

void SpecialClassChange::onShowPopup()
{
    confirmPopup.hide();
    pricePopup["panel.tokenAmount"].setText(changeClassPrice);
    pricePopup.show();
}

void SpecialClassChange::confirmedPayToken()
{
    pricePopup.hide();
    if (curClass.isEmpty())
        return;
    // Uses the price fixed when the screen was opened, which is also the one that the popup
    // showed.
    const Price price{"token", changeClassPrice};
    if (!price.isAffordable())
        return main.showMessage("Token is not enough!");
    change("CharacterService.changeSpecialClass", asPlayer(curClass),
           paying(price, [id = curClass](const Value&) { Character.character_class = id; }),
           &SpecialClassChange::getBuyResponse);
}

void SpecialClassChange::getBuyResponse(const Value& reply)
{
    // Runs with the new class in place, so the mark moves to its card and the choice is cleared.
    applyCards();
    main.showMessage(reply["result"].toString());
}
