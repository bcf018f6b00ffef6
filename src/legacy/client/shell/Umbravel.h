#pragma once

#include "legacy/client/Context.h"
#include "legacy/client/outside/DocumentMovie.h"
#include "legacy/data/Timeline.h"
#include "platform/display/Event.h"
#include "platform/time/Scope.h"

namespace legacy {

// The document class: it loads the libraries, logs the player in, and has a frame for each screen.
class Umbravel : Member {
public:
    explicit Umbravel(Context& context) : Member(context) {}

    // Reads the page's parameters and begins to load. The document's root has the frames of `Timeline`.
    void start(const LoadedMoviePtr& document);
    void setupContextMenu();
    void showLoading(double loaded, double total);
    void selfPreloadFinish();
    void preloadFinish(const LoadedMovies& loaded);

    // ---- The screens.
    void gotoSelchar() { showScreen(Timeline::SELCHAR); }
    void gotoInit() { showScreen(Timeline::INIT); }
    void gotoMap();
    void gotoBattle() { showScreen(Timeline::BATTLE); }
    void gotoPanel(); // silences the music
    void gotoMCPlayer() { showScreen(Timeline::MC_PLAYER); }
    void gotoEngage() { showScreen(Timeline::ENGAGE); }
    void gotoMapMission() { showScreen(Timeline::MAP_MISSION); }
    void showError(); // the last one

    // ---- The login.
    void gotoLogin();
    void initSocialPlatform();
    void onClickChooseType(const Clip& button); // its property `AppType`
    void onFBConnect(const QString& text);
    void onFbLogin(const Value& user); // {uid, name, pic_square}, or none
    void requireLoginResponse(const Value& reply);
    void login(const QString& sessionKey);
    void onAmfLoginResult(const Value& reply);

    MovieObjectPtr getAsset(const QString& className) const; // of the code library
    static void _checkMouseEventTrail(const Event& event);   // in the debug output

    LoadedMoviePtr document = std::make_shared<LoadedMovie>();
    LoadedMoviePtr codeLibrary, networkLibrary;
    LoadedMoviePtr mapMc, mapMenuMc, engageMc; // the village, its menu bar, what lies behind an encounter
    LoadedMovies swfObj;                       // the languages of a test run
    bool isTestMode = false;                   // the page names no language that we speak

    QString myspaceHost = "https://myspace.example"; // may reach into the document; a setting

private:
    struct Screen;
    static const Screen screens[];

    Value page(const char* name) const;        // a parameter of the page, as it is
    QString parameter(const char* name) const; // null if it is absent
    void chooseLanguage();
    void chooseHost();
    QString languagePath(const QString& language) const { return "swf/language/" + language + ".swf"; }

    void showScreen(const char* label);
    void place(const char* holder, const LoadedMoviePtr& movie) const;
    void onInit();
    void onMap();
    void onBattle();
    void onSelchar();
    void onPanel();
    void onMCPlayer();
    void onEngage();
    void onShowAdminMessage();

    void notePaymentLock(const Value& lock);
    void loadDataFinish(const LoadedMoviePtr& library);

    Running entry; // to the map
    Scope scope;
};

} // namespace legacy
