#include "app/host/Game.h"

#include "app/Log.h"
#include "app/kit/GF.h"
#include "app/popups/Notices.h"
#include "net/Clan.h"
#include "net/Crew.h"
#include "platform/display/Stage.h"
#include "platform/io/Desktop.h"
#include "platform/io/LoadQueue.h"
#include "platform/movie/Swf.h"
#include "platform/time/Clock.h"

namespace {

// Enter in a text does what the button beside it does.
void pressButtonOf(const Clip& text)
{
    static const std::map<QString, QString> buttons{
        {"txt_search", "btn_search"}, {"search", "btn_search"}, {"txt_goToPage", "btn_to_page"}};
    const auto entry = buttons.find(text.name());
    const Clip button = entry == buttons.end() ? Clip() : text.parent().find(entry->second);
    if (button && button.isShown())
        Stage::dispatch({.type = Event::Click, .target = button});
}

} // namespace

Game::Game(Runtime& runtime, const Registry& registry)
    : Main(runtime), registry(registry), assets(runtime.settings),
      amf_manager(serverUrl("/amf"),
                  {[this](const QString& text) { return holdMessage(text); },
                   [this](Action reconnect) { showScreen<ReconnectNotice>(reconnectSlot, *this, reconnect); }})
{
    loader = Clip::container("loader");
    for (const Clip& layer : {loader, dialogueSlot, toastSlot, overlaySlot, reconnectSlot})
        document.add(layer);
    Stage::current().root.addAt(document, 0);
    // Whoever taps on the loading overlay doesn't mean what lies there once it has gone.
    scope.on(overlaySlot, Event::Press, [](Event&) {});
    scope.on(loader, Event::Enter, [](const Event& enter) { pressButtonOf(enter.target); });
    LoadQueue::setResolver([this](const QString& path) { return url(path); },
                           [this](const QString& file) { return assets.renew(file); });
    resetWebServices();
    catchingUp.emplace(*this);
#ifdef Q_OS_ANDROID
    keepFullScreen();
#endif
}

Game::~Game()
{
    scope.clear();
    holds.clear();
    resetWebServices();
    for (const Clip& layer : document.children())
        GF::removeAllChild(layer);
    removeAllChildsFromLoader(); // a screen that closes tells of its prize there
    document.removeFromParent();
    backdrop.removeFromParent();
    Clock::instance().finishEvent();
    LoadQueue::reset();
}

// A movie that lacks a layer is not made for this game, and would put the others in the wrong order.
void Game::layOut(const Clip& gameMovie)
{
    std::map<int, Clip> layers;
    for (const Clip& layer : document.children())
        layers[gameMovie.indexOf(gameMovie.find(layer.name()))] = layer;
    if (layers.contains(-1))
        return Log::warning("Main", "The game movie lacks some of the layers.");
    for (const auto& [index, layer] : layers)
        document.add(layer).setMatrix(gameMovie.childAt(index).matrix());
}

// A phone leaves full screen when it shows its keyboard or another application.
void Game::keepFullScreen()
{
    for (const Event::Type type : {Event::Activate, Event::KeyboardClosed})
        scope.on(Stage::current().root, type,
                 [this](Event&) { scope.after(300, [this] { runtime.setFullScreen(true); }); });
}

void Game::resetWebServices()
{
    Clan.reset(runtime.settings.server, amf_manager.trouble);
    Crew.reset(runtime.settings.server, amf_manager.trouble);
}

// Whether the session has ended is for the game server to say, also where a clan or a crew no longer knows it.
void Game::service(const Request& request, OnReply onReply, bool untilAnswered, OnReply onError)
{
    constexpr int sessionUnknown = 401;
    const bool isGroups = Clan.serves(request) || Crew.serves(request);
    const auto hear = [=, this, hasCome = Stage::current().expectReply()](const Value& reply) {
        hasCome([&] {
            if (onReply)
                onReply(reply);
        });
        if (isGroups && reply["code"].toInt() == sessionUnknown)
            catchingUp->ask();
    };
    if (!isGroups)
        amf_manager.service(request, hear, untilAnswered, std::move(onError));
    else
        (Clan.serves(request) ? static_cast<GroupService&>(Clan) : Crew).send(request, hear, untilAnswered);
}

void Game::openWebPage(const QString& page)
{
    desktop::openInBrowser(serverUrl("/go/" + page));
}

// Each class has a small movie of its own, which is read when it is first needed.
Clip Game::create(const QString& className)
{
    movie::MoviePtr& movie = art[className];
    for (const QString& file : movie ? QStringList() : assets.installed("game/" + className + ".swf")) {
        const Result<movie::MoviePtr> read = swf::readFile(file);
        if (read) {
            movie = *read;
            break;
        }
        Log::warning("Main", read.error());
    }
    if (const Clip made = movie ? Clip::of(*movie, className) : Clip())
        return made;
    Log::error("Main", "The art has no class " + className);
    return Clip::container(className);
}

// The village's music goes on where it was; the battle's begins anew.
void Game::startBgm(const QString& id)
{
    if (!bgm_enabled)
        return;
    Sound& sound = runtime.sound;
    if (!sound.has(id))
        sound.load(id, "sounds/" + id + ".mp3", Sound::Kind::Music);
    if (id != "battle" && sound.isPaused(id))
        sound.resume(id);
    else
        sound.play(id, 0.5, true);
}

// One hold for all who ask while another still has theirs.
Main::Hold Game::share(std::weak_ptr<void>& current, Action whenLetGo)
{
    Hold hold = current.lock();
    if (!hold)
        current = hold = Hold(this, [letGo = holds.guard(std::move(whenLetGo))](void*) { letGo(); });
    return hold;
}
