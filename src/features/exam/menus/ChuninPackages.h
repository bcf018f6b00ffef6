#pragma once

#include "app/Screen.h"

// One parcel for tokens, for whoever is off to the first exam.
class ChuninPackages : public Screen {
public:
    ChuninPackages(Main& main, Clip content);

private:
    void showRewards();
    void showConfirmation();
    void buyPackage();

    const Clip chuninPackage;
};
