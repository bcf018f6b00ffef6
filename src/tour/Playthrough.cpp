#include "tour/Playthrough.h"

#include "Storage/Character.h"
#include "Storage/NumberUtil.h"
#include "app/Log.h"
#include "legacy/utils/NumberUtil.h"
#include "net/Account.h"
#include "net/CharacterSlots.h"
#include "net/socket/SocketWire.h"
#include "platform/display/Element.h"
#include "platform/draw/Renderer.h"
#include "platform/io/Desktop.h"
#include "platform/io/Fetch.h"
#include "platform/time/Clock.h"

#include <QCoreApplication>
#include <QDeadlineTimer>
#include <QTimer>

#include <span>

namespace {

constexpr int timeToRest = 500; // by then a window has unfolded
constexpr int hurry = 150;      // between the taps of a hand that doesn't wait to see
constexpr quint32 seedOfChance = 20'260'101;

void collectScreens(const Clip& within, std::vector<Clip>& found)
{
    const std::vector<Clip> children = within.children();
    for (auto child = children.rbegin(); child != children.rend(); ++child) {
        collectScreens(*child, found);
        if (child->owner())
            found.push_back(*child);
    }
}

// Without what lies off the stage or outside a mask, as in a list that scrolls.
QRectF seenPartOf(const Clip& element, const Clip& root)
{
    QRectF area = element.boundsIn(root) & QRectF(0, 0, Stage::width, Stage::height);
    for (Clip holder = element; holder; holder = holder.parent())
        if (const Clip mask(holder.element()->mask.lock()); mask)
            area &= mask.boundsIn(root);
    return area;
}

} // namespace

Playthrough::Playthrough(const QString& content)
    : contentFolder(content), server({.contentFolder = content + "/server", .passwordRounds = 1, .seed = seedOfChance})
{
    if (!server.error().isEmpty())
        Log::error("Playthrough", server.error());
    server.setTime(QDate(2026, 3, 10).startOfDay(utc));
    Fetch::takeTurns(true);
    desktop::replaceBrowser([this](const QUrl& address) { browsed << address; });
    const auto chance = [dice = PM_PRNG(seedOfChance)]() mutable { return dice.nextDouble(); };
    NumberUtil::replaceSource(chance);
    legacy::NumberUtil::source = chance;
    playOn(server.url(), server.readyAccount());
    server.takePayments();
}

Playthrough::~Playthrough()
{
    running.reset();
    QCoreApplication::processEvents(); // its calls end before the server does
    Fetch::takeTurns(false);
    desktop::replaceBrowser({});
    NumberUtil::replaceSource({});
    legacy::NumberUtil::source = {};
}

void Playthrough::playOn(const QString& address, const LocalServer::Credentials& account)
{
    serverAddress = address;
    credentials = account;
    restart();
}

void Playthrough::restart()
{
    auto secrets = running ? std::move(running->runtime.secrets) : SecretStore::inMemory();
    running.reset();
    const auto [user, password] = credentials;
    running.emplace(Settings{serverAddress, contentFolder + "/app", dataFolder, user, password}, std::move(secrets));
    main().onAsked = [this](const Request& request) {
        const QString service = request.method.section(".executeService", 0, 0);
        asked << (service == request.method ? service : service + '.' + request.arguments[0].toString());
    };
}

void Playthrough::startUp()
{
    if (!Character.__.isEmpty())
        return;
    running->startGame();
    wait(timeToRest);
}

void Playthrough::logIn()
{
    startUp();
    if (!Character.sessionkey.isEmpty())
        return;
    const auto [user, password] = credentials;
    Character.account_username = user;
    const Value reply = ask("SystemLogin.loginUser", loginArguments(user, password, "tour"));
    applyLogin(reply);
    Character.takeCalendar(reply);
    main().removeAllChildsFromLoader();
}

void Playthrough::enterVillage()
{
    if (!screen("Panels.Village"))
        enterVillageAs({});
}

void Playthrough::enterVillageAs(const QString& name)
{
    logIn();
    if (screen("Panels.Village"))
        return Log::error("Playthrough", "Somebody is in the village already.");
    applyCharacterList(ask("SystemLogin.getAllCharacters", {Character.account_id, Character.sessionkey}));
    const int slot = name.isEmpty() ? 0 : int(CharacterSlots.char_ids.indexOf(Value(server.characterId(name))));
    if (slot < 0)
        return Log::error("Playthrough", "The account has no character " + name);
    pickCharacter(slot);
    applyCharacterData(ask("SystemLogin.getCharacterData", asPlayer()));
    main().loadPanel("Panels.Village");
    main().loadPanel("Panels.HUD");
    settle();
}

Value Playthrough::ask(const QString& method, const Value& arguments)
{
    const auto reply = std::make_shared<Value>();
    main().service(method, arguments, [reply](const Value& arrived) { *reply = arrived; });
    settle();
    if (!isSuccess(*reply))
        Log::error("Playthrough", method + " failed: " + (*reply)["result"].toString());
    return *reply;
}

void Playthrough::open(const QString& name)
{
    if (!running->registry.find(name))
        Log::error("Playthrough", "There is no screen " + name);
    main().loadPanel(name);
    wait(timeToRest);
}

void Playthrough::settle()
{
    finishErrands();
    if (!SocketWire::anyIsJoined())
        return;
    // First what the game has sent, then what the server makes of it a moment later.
    SocketWire::catchUpAll();
    finishErrands();
    server.tendSockets();
    SocketWire::catchUpAll();
    finishErrands();
}

// On a crowded machine, an update with its hundreds of files takes minutes. Who has waited in vain doesn't wait so long
// again.
void Playthrough::finishErrands()
{
    Clock& clock = Clock::instance();
    const QDeadlineTimer deadline(longestErrand);
    QTimer waker; // the server takes a silent call without a word to this thread
    waker.start(2);
    QCoreApplication::processEvents();
    while (clock.errandsUnderWay() > 0 && clock.errandsUnderWay() > server.heldCalls()) {
        if (deadline.hasExpired()) {
            longestErrand = 20'000;
            return Log::error("Playthrough", "A call or load doesn't end.");
        }
        QCoreApplication::processEvents(QEventLoop::WaitForMoreEvents);
    }
    clock.finishEvent();
}

void Playthrough::wait(int milliseconds)
{
    Clock& clock = Clock::instance();
    const qint64 end = clock.now() + milliseconds;
    settle();
    while (clock.now() < end) {
        clock.advance(std::min(clock.untilNextDue(), end - clock.now()));
        settle();
    }
}

std::optional<QPointF> Playthrough::pointOn(const Clip& element)
{
    const Stage& stage = running->stage;
    const QRectF area = seenPartOf(element, stage.root);
    if (!element.isShown() || area.isEmpty())
        return {};
    // Nobody aims at an edge, except of a backdrop: that one is seen beside the window which it darkens.
    static constexpr double shares[]{0.5, 0.4, 0.6, 0.3, 0.7, 0.1, 0.9, 0.02, 0.98};
    const std::span within(shares, area.width() < Stage::width || area.height() < Stage::height ? 5 : 9);
    for (const double down : within) {
        for (const double across : within) {
            const QPointF point = area.topLeft() + QPointF(area.width() * across, area.height() * down);
            const Clip target = stage.elementAt(point);
            if (target == element || element.contains(target))
                return point;
        }
    }
    return {};
}

void Playthrough::click(const QString& path)
{
    if (const Clip element = at(path))
        click(element);
}

void Playthrough::click(const Clip& element)
{
    if (const std::optional<QPointF> point = pointOn(element))
        click(*point);
    else
        Log::error("Playthrough", element.path() + " can't be clicked: it is hidden or covered.");
}

void Playthrough::clickTwice(const QString& path)
{
    if (const std::optional<QPointF> point = pointOn(at(path)))
        clickTwice(*point);
    else
        Log::error("Playthrough", path + " can't be clicked: it is hidden or covered.");
}

void Playthrough::clickTwice(QPointF point, const std::function<void()>& between)
{
    click(point);
    wait(hurry);
    if (between)
        between();
    click(point, hurry);
}

void Playthrough::click(QPointF point, int pause)
{
    Stage& stage = running->stage;
    stage.pointerMoved(point);
    stage.pointerPressed(point, pause);
    stage.pointerReleased(point);
    stage.pointerLeft();
    settle();
}

void Playthrough::hover(const QString& path)
{
    if (const std::optional<QPointF> point = pointOn(at(path)))
        running->stage.pointerMoved(*point);
    else
        Log::error("Playthrough", path + " can't be pointed at: it is hidden or covered.");
}

void Playthrough::drag(const QString& path, QPointF way)
{
    hover(path);
    Stage& stage = running->stage;
    const QPointF from = stage.pointer();
    stage.pointerPressed(from);
    stage.pointerMoved(from + way / 2);
    stage.pointerMoved(from + way);
    stage.pointerReleased(from + way);
    settle();
}

void Playthrough::type(const QString& path, const QString& text)
{
    click(path);
    Stage& stage = running->stage;
    stage.keyPressed(Qt::Key_A, {}, Qt::ControlModifier);
    stage.keyPressed(Qt::Key_Backspace);
    for (const char32_t letter : text.toUcs4())
        stage.keyPressed(Qt::Key_unknown, QString::fromUcs4(&letter, 1));
    settle();
}

void Playthrough::press(int key)
{
    running->stage.keyPressed(key);
    running->stage.keyReleased(key);
    settle();
}

std::vector<Clip> Playthrough::allWithin(const Clip& holder, const std::function<bool(const Clip&)>& isWanted)
{
    std::vector<Clip> found;
    for (const Clip& child : holder.children()) {
        if (!child.isVisible())
            continue;
        if (isWanted(child))
            found.push_back(child);
        if (child.className() != "CharacterModel")
            std::ranges::copy(allWithin(child, isWanted), std::back_inserter(found));
    }
    return found;
}

std::vector<Clip> Playthrough::buttons()
{
    return allWithin(running->stage.root, [](const Clip& clip) {
        return hasListener(clip, Event::Click) || hasListener(clip, Event::Press);
    });
}

std::vector<Clip> Playthrough::screens()
{
    std::vector<Clip> found;
    collectScreens(running->stage.root, found);
    return found;
}

Clip Playthrough::screen(const QString& name)
{
    for (const Clip& standing : screens())
        if (standing.name() == name || standing.className() == name)
            return standing;
    return {};
}

Clip Playthrough::find(const QString& path)
{
    for (const Clip& standing : screens())
        if (const Clip found = standing.find(path))
            return found;
    return {};
}

Clip Playthrough::at(const QString& path)
{
    const Clip found = find(path);
    if (!found)
        Log::error("Playthrough", "No screen has " + path);
    return found;
}

QStringList Playthrough::told()
{
    QStringList lines;
    for (const Clip& standing : screens())
        if (const Value line = standing.property("text"); line.isText())
            lines.prepend(line.toString());
    return lines;
}

QStringList Playthrough::paidByAsking()
{
    QStringList names = server.takePayments();
    names.removeIf([this](const QString& name) { return !asked.contains(name); });
    return names;
}

QImage Playthrough::picture()
{
    Renderer renderer;
    renderer.render(running->stage.root);
    return renderer.picture();
}
