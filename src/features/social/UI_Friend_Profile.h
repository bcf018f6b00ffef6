#pragma once

#include "app/Screen.h"
#include "platform/io/LoadQueue.h"

// The picture postcard of any character, over whatever screen names it. See `openFriendProfile`.
class UI_Friend_Profile : public Screen {
public:
    UI_Friend_Profile(Main& main, const Value& arguments); // {id, is_sw}

    Main::Action friendsChanged = [] {}; // the player has asked for a friendship here, or ended one

private:
    void onDestroy() override;
    void addAchievementTitle();
    void friendProfileCallback(const Value& reply);
    void showFriendButtons();
    void showWho();
    void showNumbers();
    void showSkills();
    void explain(const Clip& slot, const QString& tooltip);
    void copy(const QString& text, const QString& toast);

    void openDetail();
    void showGear(const Clip& slot, const QString& id, const QString& caption);
    void showPet();
    void closeDetail();

    void sendFriendRequest();
    void unfriendCharacter();

    QString name() const { return profile["character_data"]["character_name"].toString(); }

    const Value char_id;
    const bool is_sw; // hides the skills
    const Clip detailMC = clip["detailMC"];
    Value profile; // missing until the reply has come
    LoadQueue bannerQueue;
};
