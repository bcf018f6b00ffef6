// How the document starts, and its screens. UmbravelLogin.cpp goes on.
#include "legacy/client/shell/Umbravel.h"

#include "legacy/client/data/Data.h"
#include "legacy/client/data/ErrorData.h"
#include "legacy/client/shell/Movies.h"
#include "legacy/client/shell/PageBridge.h"
#include "legacy/client/shell/Requests.h"
#include "legacy/client/shell/Screens.h"
#include "legacy/client/shell/Sequences.h"
#include "legacy/client/shell/Shell.h"
#include "legacy/client/shell/State.h"
#include "legacy/client/shell/VillageMap.h"
#include "legacy/client/social/SNS.h"
#include "legacy/client/utils/Mixer.h"
#include "legacy/data/AppData.h"
#include "legacy/data/MissionData.h"
#include "legacy/utils/Out.h"

namespace legacy {

namespace {

// Starts the document and moves it between its screens. The start reads the page's parameters for
// language, host and site, loads the libraries these call for, puts them in their places and ends
// in gotoLogin. Language and site must be settled before the list of movies is built, since the
// loaded movies are looked up afterwards by the same paths. From then on a screen is shown by
// moving the main clip to a label; the hook on that frame calls the handler, which fills in what
// the screen needs.
constexpr const char *codePath = "swf/library/code_library.swf", *clientPath = "swf/library/client_library.swf",
                     *networkPath = "swf/library/network_library.swf", *popupPath = "swf/library/popup.swf",
                     *facebookPath = "swf/sns/facebook_connector.swf", *orkutPath = "swf/sns/orkut_connector.swf",
                     *myspacePath = "swf/sns/myspace_connector.swf";

// A movie that does what a library does takes its place.
template <class Library>
void install(std::shared_ptr<Library>& place, const LoadedMoviePtr& movie)
{
    // A movie that is null or of another class fails the cast and leaves in place what stood there
    // before.
    if (const auto library = std::dynamic_pointer_cast<Library>(movie))
        place = library;
}

} // namespace

// What a frame of the document does when it is shown.
struct Umbravel::Screen {
    const char* label;
    void (Umbravel::*shown)();
};

// Pairs a label with the handler that start() hooks to its first frame. A label without an entry,
// such as LOGIN or MAP_MISSION, can still be shown, but no handler of this table runs for it.
const Umbravel::Screen Umbravel::screens[] = {
    {Timeline::SELCHAR, &Umbravel::onSelchar}, {Timeline::INIT, &Umbravel::onInit},
    {Timeline::MAP, &Umbravel::onMap},         {Timeline::BATTLE, &Umbravel::onBattle},
    {Timeline::PANEL, &Umbravel::onPanel},     {Timeline::MC_PLAYER, &Umbravel::onMCPlayer},
    {Timeline::ENGAGE, &Umbravel::onEngage},
};

// ---- The start

void Umbravel::start(const LoadedMoviePtr& movie)
{
    document = movie;
    for (const Screen& screen : screens)
        scope.atFrame(document->clip, document->clip.labelFrames(screen.label).start,
                      [this, shown = screen.shown] { (this->*shown)(); });
    // Holds the playhead, which could otherwise run on into the screens while the libraries are
    // still loading.
    document->clip.stop();
    if (const Clip message = document->clip.find("popupAdminMessage"))
        scope.atFrame(message, message.labelFrames(Timeline::SHOW).start, [this] { onShowAdminMessage(); });
    for (const char* name : {"buttonMC1", "buttonMC2", "buttonMC3"})
        scope.on(document->clip.find(name), Event::Click, [this](Event& event) { onClickChooseType(event.current); });

    the<Shell>().loadPolicyFiles();
    the<Outside>().page->allowDomain(myspaceHost);
    // An absent parameter is a null string and keeps the build number that is already set. This
    // comes before setupContextMenu, which prints the number.
    if (const QString version = parameter("client_version"); !version.isNull())
        the<Data>().BUILD_NO = version;
    setupContextMenu();
    chooseLanguage();
    chooseHost();
    selfPreloadFinish();
}

Value Umbravel::page(const char* name) const
{
    return the<Outside>().page->parameters()[name];
}

// Turns an absent value into a null string, the sign by which callers such as selfPreloadFinish
// tell whether the page speaks of a site.
QString Umbravel::parameter(const char* name) const
{
    const Value value = page(name);
    return value.isNone() ? QString() : value.toString();
}

void Umbravel::setupContextMenu()
{
    const Data& data = the<Data>();
    QStringList items{"Build " + data.BUILD_NO + "." + Data::BUILD_REVIEW};
    if (data.TEST_VERSION)
        items = QStringList{"*** Test Version ***"} + items + QStringList{"*** AMF *** " + data.AMF_GATEWAY()};
    the<Outside>().page->setContextMenu(items);
}

// Whoever names none of ours is testing, and gets the Chinese texts beside some others.
void Umbravel::chooseLanguage()
{
    AppData::lang = parameter("lang");
    // Judged before the language is replaced below; afterwards the page's own choice is gone.
    isTestMode = !AppData::SUPPORTED_LANGUAGE().contains(AppData::lang);
    if (isTestMode) {
        AppData::lang = AppData::ZH;
        the<Outside>().page->setLowQuality();
    }
}

void Umbravel::chooseHost()
{
    Data& data = the<Data>();
    const QString address = the<Outside>().page->address();
    // Takes the first server whose text occurs anywhere in the address, so the order of the list
    // counts. Without a match the present STATIC_SERVER stays.
    const auto host =
        std::ranges::find_if(data.STATIC_SERVERS, [&](const QString& one) { return address.contains(one); });
    if (host != data.STATIC_SERVERS.end())
        data.STATIC_SERVER = *host;
    StaticVariables::loadType = address.contains("file://") ? Data::LOAD_TYPE_LOCAL : Data::LOAD_TYPE_WEB;
}

void Umbravel::showLoading(double loaded, double total)
{
    // Gives a share from 0 to 1: 30 of 120 is 0.25, and 130 of 120 is held at 1. A total of 0
    // gives 0 instead of a division by zero.
    the<Outside>().preloader->showLoadingProgress(total > 0 ? std::clamp(loaded / total, 0., 1.) : 0);
}

void Umbravel::selfPreloadFinish()
{
    QStringList movies{codePath, clientPath};
    for (const QString& language :
         isTestMode ? QStringList{AppData::EN, AppData::ES, AppData::ZH} : QStringList{AppData::lang})
        movies << languagePath(language);
    movies << networkPath << popupPath;

    // The last site of which the page speaks is the one.
    const auto has = [this](const char* name) { return !parameter(name).isNull(); };
    // Facebook counts just when all three parameters are there. If the page also has orkut_id,
    // both connectors are loaded, but the type moves on to OK, and preloadFinish goes by the type
    // alone.
    if (has("fb_uid") && has("fb_at") && has("fb_sig")) {
        AppData::type = AppData::FB;
        movies << facebookPath;
    }
    if (has("orkut_id")) {
        AppData::type = AppData::OK;
        movies << orkutPath;
    }
    if (has("myspace_id")) {
        AppData::type = AppData::MP;
        movies << myspacePath;
    }
    if (has("source"))
        AppData::type = parameter("source") == AppData::SN ? AppData::SN : AppData::TS;
    // Asked once the type is settled. preloadFinish asks again and must get the same path to find
    // the movie.
    if (!AppData::connectorPath().isNull())
        movies << AppData::connectorPath();

    const bool isChinese = AppData::lang == AppData::CN || AppData::lang == AppData::ZH;
    the<Outside>().preloader->loadSwf(
        movies, [this](const LoadedMovies& loaded) { preloadFinish(loaded); },
        isChinese ? "正在初始化......" : "Initializing Game Engine...");
}

void Umbravel::preloadFinish(const LoadedMovies& loaded)
{
    codeLibrary = loaded.value(codePath);
    the<Shell>().setMainMc(document->clip);
    the<Requests>().initAmf();

    Outside& outside = the<Outside>();
    networkLibrary = loaded.value(networkPath);
    install(outside.partyServer, networkLibrary);
    outside.partyServer->init();
    install(outside.popup, loaded.value(popupPath));
    document->clip["popupHolder"].add(outside.popup->clip);
    install(outside.client, loaded.value(clientPath));
    install(outside.language, loaded.value(languagePath(AppData::lang)));
    if (isTestMode) {
        for (const char* language : {AppData::EN, AppData::ES, AppData::ZH})
            swfObj[languagePath(language)] = loaded.value(languagePath(language));
    }

    SNS& social = the<SNS>();
    if (AppData::type == AppData::FB) {
        social.fbConnector = codeOf<FacebookConnector>(loaded.value(facebookPath));
        social.fbConnector->setAccessToken(parameter("fb_at"));
    } else if (AppData::type == AppData::OK) {
        social.okConnector = codeOf<OrkutConnector>(loaded.value(orkutPath));
    } else if (AppData::type == AppData::MP) {
        social.mpConnector = codeOf<MySpaceConnector>(loaded.value(myspacePath));
    }
    if (const QString path = AppData::connectorPath(); !path.isNull())
        social.setConnector(codeOf<PortalConnector>(loaded.value(path)));

    the<PageBridge>().addJSCallBack();
    the<Shell>().checkFeatureControl();
    gotoLogin();
}

MovieObjectPtr Umbravel::getAsset(const QString& className) const
{
    return codeLibrary ? codeLibrary->create(className) : nullptr;
}

void Umbravel::_checkMouseEventTrail(const Event& event)
{
    for (Clip clip = event.target; clip; clip = clip.parent())
        Out::trace(clip.name());
}

// ---- The screens

// Without a shell, or after a fatal error, nothing moves.
void Umbravel::showScreen(const char* label)
{
    the<Shell>().getMainMc().gotoAndStop(label);
}

// Whoever is there already enters it anew, in the next instant: the entry may be what asks for it.
void Umbravel::gotoMap()
{
    // Asked twice when the map is already shown: now, and again when the timer fires, as another
    // screen may have come up in between. While such an entry is waiting, further calls are
    // dropped, so several requests at once make one entry.
    const auto isThere = [this] { return the<Shell>().getMainMc().currentLabel() == Timeline::MAP; };
    // Plays on instead of stopping at the frame; onMap stops the clip on arrival.
    if (!isThere())
        the<Shell>().getMainMc().gotoAndPlay(Timeline::MAP);
    else if (!entry.isActive())
        entry = scope.after(0, [this, isThere] {
            if (isThere())
                onMap();
        });
}

void Umbravel::gotoPanel()
{
    the<Sequences>().stopMusic();
    showScreen(Timeline::PANEL);
}

// There is a selection for the one site, and another for all the rest.
void Umbravel::onSelchar()
{
    // The clip hidden is the one not wanted: SN keeps rr_selectCharMC, the rest keep selectCharMC.
    document->clip[AppData::isSN() ? "selectCharMC" : "rr_selectCharMC"].hide();
}

void Umbravel::onInit()
{
    the<Shell>().preloadData();
}

void Umbravel::place(const char* holder, const LoadedMoviePtr& movie) const
{
    if (movie)
        document->clip[holder].add(movie->clip);
}

void Umbravel::onMap()
{
    document->clip.stop();
    // The map of the last visit goes in first. If there is a main character, onEnterMap empties
    // mapHolder again and puts in the map now chosen.
    place("mapHolder", mapMc);
    place("menuHolder", mapMenuMc);
    the<VillageMap>().onEnterMap();
}

void Umbravel::onBattle()
{
    place("menuHolder", mapMenuMc);
    document->clip["tutorialHintMc"].hide();
}

void Umbravel::onPanel()
{
    the<Screens>().showPanel();
}

void Umbravel::onMCPlayer()
{
    document->clip["mcHolder"].add(the<Screens>().cinematicsMc);
}

// Shows the background at once if it is loaded. Otherwise it loads the movie, keeps it in engageMc
// and calls itself again, which then takes the short way.
void Umbravel::onEngage()
{
    MissionFlags& flags = the<MissionFlags>();
    const Clip holder = document->clip["engageHolder"];
    // Reading the flag also clears it. If it stayed set, the second call after loading would throw
    // the movie away and load it again without end.
    if (std::exchange(flags.MISSION_ENGAGE_RESET, false)) {
        engageMc = nullptr;
        holder.removeChildren();
    }
    if (flags.MISSION_ENGAGE_BG.isEmpty())
        flags.MISSION_ENGAGE_BG = MissionData::ENGAGE_BG;
    if (engageMc) {
        holder.add(engageMc->clip);
        codeOf<EngageMovie>(engageMc)->show();
        return;
    }
    const QString path = "swf/library/" + flags.MISSION_ENGAGE_BG + ".swf";
    the<Movies>().loadSwf({path}, [this, path](const LoadedMovies& loaded) {
        engageMc = loaded.value(path);
        // A load that brought nothing ends here; calling again would just start the same load
        // anew.
        if (engageMc)
            onEngage();
    });
}

void Umbravel::onShowAdminMessage()
{
    document->clip["popupAdminMessage.text"].setText(the<LoginState>().adminMessage);
}

void Umbravel::showError()
{
    const QString code = the<Requests>().errorCode();
    // A number above 0 makes a title: 1100 gives "(Error 1100)". For 0 or a word there is none, as
    // toInt() yields 0 for text that is no number.
    const QString title = code.toInt() > 0 ? "(Error " + code + ")" : "";
    const bool isBan = code == "1100"; // the server gives the reason
    the<Outside>().error->show(title, isBan ? the<Requests>().errorMessage() : the<ErrorData>().getErrorString(code));
    document->clip.stop();
    the<Mixer>().muteAll();
}

} // namespace legacy
