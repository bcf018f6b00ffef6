#pragma once

#include "app/kit/lists/PagedList.h"

// Five banners a page, one for each special class. Another class costs tokens, and is asked about twice.
class SpecialClassChange : public Screen {
public:
    SpecialClassChange(Main& main, Clip content);

    void onShowConfirmPopup();
    void onShowPopup();

private:
    void onBannersDown();
    void applyCards();
    void showCard(const PagedList::Row& row);
    void fadeIdleArrows();
    void changeClass(const PagedList::Row& row);
    void mouseOverClassBtn(int place);
    void setPopupClass(const Clip& badge, const QString& classId);
    QString cardName(const QString& classId) const;
    void confirmedPayToken();
    void getBuyResponse(const Value& reply);

    const Clip panelMC, tooltip, confirmPopup, pricePopup;
    const QStringList allClasses;
    const int changeClassPrice;
    QString curClass; // the selected one
    bool listShown = false;
    PagedList cards;
};
