#pragma once

#include "app/kit/ClosingSave.h"
#include "app/kit/TryOnFigure.h"
#include "features/gear/Achievement.h"

// The character's passbook. Element points are moved in `Character`, and go to the server when the book is closed.
class UI_Profile : public Screen {
public:
    explicit UI_Profile(Main& main);

    void setAchievementTitle(const QString& title);

private:
    void onTitle(const Value& reply);
    void getBasicData();
    void showElementsAndTalents();
    void showClassBadge();
    void addClanLogo();
    void addPointListeners();
    void getAttributePoints();
    void movePoints(int* spent, int count);
    void resetPoints();
    void savePoints();
    void openAcademy();
    void onCopyText(const QString& text, const QString& message);
    void openFriendProfile();
    void onDestroy() override;

    bool hasMovedPoints = false; // the X and "Save" send them in any case
    ClosingSave save{*this, "your points", [this] { hasMovedPoints ? savePoints() : save.finish(); },
                     [this] { destroy(); }};
    TryOnFigure figure;
    LoadQueue clanQueue;
    // A new title may be chosen on the coat, above this screen.
    Main::Hold following = main.followHud(scope.guard([this] { setAchievementTitle(Title.worn); }));
};
