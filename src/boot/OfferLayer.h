#pragma once

#include "app/Screen.h"
#include "boot/OfferPages.h"

// The update offer's box. It lies on the stage itself and stays above all else, while the game goes on beneath it.
class OfferLayer : public Screen {
public:
    using Choose = std::function<void(OfferPage::Choice)>;

    OfferLayer(Main& main, Choose choose);

    void show(const OfferPage& page);
    void showProgress(const QString& text, double fraction); // on the page "download"

private:
    void stayOnTop();

    const Choose choose;
};
