#pragma once

#include "legacy/client/Context.h"
#include "legacy/client/outside/DocumentMovie.h"
#include "platform/time/Scope.h"

namespace legacy {

// The document class: it loads the libraries, logs the player in, and has a frame for each screen.
class Umbravel : Member {
public:
    explicit Umbravel(Context& context) : Member(context) {}

    // Reads the page's parameters and begins to load. The clip has the frames of `Timeline`.
    void start(const Clip& document);

    // ---- The screens.
    void gotoSelchar();
    void gotoInit();
    void gotoMap();
    void gotoBattle();
    void gotoPanel(); // silences the music
    void gotoMCPlayer();
    void gotoEngage();
    void gotoMapMission();
    void showError(); // the last one: nothing on the document answers any more

    // ---- The login.
    void gotoLogin();
    void initSocialPlatform();
    void onClickChooseType(const Clip& button); // its property `AppType`
    void onFBConnect(const QString& text);
    void onFbLogin(const Value& user); // {uid, name, pic_square}, or none
    void login(const QString& sessionKey);

    MovieObjectPtr getAsset(const QString& className) const; // of the code library

    Clip clip; // the document
    LoadedMoviePtr codeLibrary;
    LoadedMoviePtr mapMc, mapMenuMc, engageMc; // the village, its menu bar, what lies behind an encounter
    LoadedMovies swfObj;                       // the languages of a test run
    bool isTestMode = false;                   // the page names no language that we speak

private:
    Scope scope;
};

} // namespace legacy
