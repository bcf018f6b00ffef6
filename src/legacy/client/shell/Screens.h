#pragma once

#include "legacy/client/Context.h"
#include "legacy/client/outside/DocumentMovie.h"

namespace legacy {

// What is put on the document clip: panels, popup panels, overlays and cinematics; and what the village's buildings do.
class Screens : Member {
public:
    using Action = std::function<void()>;

    explicit Screens(Context& context) : Member(context) {}

    // ---- The village's buildings and hints.
    void initMapButtons();
    void onClickShop();
    void onClickMission();
    void gotoSendGift();
    void showJouninExam();
    void showDiduvAssociation(const QString& frame);
    void highlightMap(int frame);
    void onClickRandomBattle(); // a practice battle against one to three
    void visitFriend(unsigned characterId, const QString& socialId);

    // ---- The special jounin exam, whose period has to be started.
    void confirmActivateHM();
    void confirmStartSJExam();
    void responseStartSJExam(const Value& reply);

    // ---- The panel, which the panel manager brings.
    void gotoPanel();
    void showPanel(); // its frame has come
    void addPanel(const Clip& panel);
    Clip getPanel() const; // empty on any other frame
    void removePanel(const Clip& panel);

    // ---- Over all else.
    void showAchievement();
    void showTessaroPromotion();
    void removeOverlayPanel();
    void onAdminMessage(const QString& text);

    // Loads the movie once, and then shows an element of that class; with a callback, that decides what is shown.
    void loadPopupPanel(const QString& movie, const QString& className, const Action& loaded = {});
    void removeEventPopupPanel();

    void playCinematics(const Clip& cinematic);
    void removeMC();

    Clip cinematicsMc;               // waits for its frame
    LoadedMoviePtr achievementPanel; // loaded before the first screen

private:
    struct PopupPanel {
        QString swfName, clsName;
        Action cbFn;
    };
    void showPopupPanel(const LoadedMovies& movies, const PopupPanel& request);
    void showOver(const char* holder, const LoadedMoviePtr& movie, const QString& className);
    Clip holder(const char* name) const; // on the document clip; empty if it has none
};

} // namespace legacy
