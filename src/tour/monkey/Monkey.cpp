#include "tour/monkey/Monkey.h"

#include "Storage/Character.h"
#include "app/Call.h"
#include "platform/ErrorLog.h"
#include "platform/display/Element.h"
#include "tour/Books.h"
#include "tour/Playthrough.h"
#include "tour/monkey/Mischief.h"

#include <QFile>

namespace {

constexpr int shortestWay = 200, longestWay = 2000; // of an answer, in milliseconds

const QStringList fleeting{"Messages", "Popup_msg", "profiler"}; // which let every tap through

QString nameOf(const Clip& screen)
{
    return screen.name().isEmpty() ? screen.className() : screen.name();
}

// Before the log-in the way on may be to start the game again.
const QStringList startUpScreens{"SplashScreen", "Panels.Update"};

// Screens that make no sense without what their callers have prepared.
const QRegularExpression begunElsewhere("^(Combat|Popups|Managers)\\.|^Panels\\.Battle|^SenjutsuTree$");

class Monkey : public Playthrough {
public:
    Monkey(const Outing& outing, ErrorLog& errors);

    void play();

    OutingResult result;

private:
    void answer(const QString& method, const Value& reply) override;
    void wait(int milliseconds) override;

    void setOut(bool isCalm);
    void stirUp();
    bool isStartingUp();
    void calmDown();
    void letThrough();
    void step();
    void tap(bool twice);
    std::pair<qint64, qint64> purse() const;
    void tapTwice(QPointF point);
    void tapAnywhere();
    void dragSomething();
    void useKeys();
    void typeSomewhere();
    void turnWheel();

    bool isHome();
    bool goHome();
    bool logInAgain();
    void pressTowardsHome();
    std::optional<QPointF> somewhereOn(const Clip& wide);
    QStringList differences();

    void pressAt(QPointF point);
    QString lookAround(); // answers the uppermost screen
    void tell(const QString& line);
    void blame(const QString& fault);
    void collectErrors();

    const Outing outing;
    ErrorLog& errors;
    QFile diary;
    Dice dice;
    Mischief mischief;
    int troubleLeft = 0;   // steps
    int untilAnswer = 0;   // milliseconds, on a slow line
    bool isMisled = false; // an answer may have told the game something that isn't so
    bool isMisledFromTheStart = false;
    QHash<QString, int> pressed; // on the way home, by path
    int heard = 0;
};

Monkey::Monkey(const Outing& outing, ErrorLog& errors)
    : Playthrough(outing.contentFolder), outing(outing), errors(errors), diary(outing.diary), dice(outing.seed),
      mischief(server, dice)
{
    if (!outing.diary.isEmpty() && !diary.open(QIODevice::WriteOnly))
        qCritical("Can't write %s", qUtf8Printable(outing.diary));
    server.recordCalls();
}

void Monkey::play()
{
    const bool isCalm = dice.chance(25);
    setOut(isCalm);
    for (int count = 1; count <= outing.steps; ++count) {
        tell(QString("%1 [%2]").arg(count).arg(lookAround()));
        if (troubleLeft == 0 && !isCalm && dice.chance(20))
            stirUp();
        step();
        if (troubleLeft > 0 && --troubleLeft == 0)
            calmDown();
        collectErrors();
    }
    calmDown();
    wait(1000);
    if (!goHome()) {
        blame("There is no way home from " + lookAround());
    } else if (isMisled) {
        main().logout();
        if (!goHome())
            blame("There is no way home from the log-in");
    }
    if (result.faults.isEmpty())
        for (const QString& difference : differences())
            blame(difference);
    collectErrors();
}

// The trouble may begin before the game does, or as the screen opens.
void Monkey::setOut(bool isCalm)
{
    const QString screen = outing.view.section('-', 0, 0);
    if (!isCalm && dice.chance(5)) {
        stirUp();
        startUp();
    } else if (!isCalm && client().registry.find(screen) && !screen.contains(begunElsewhere) && dice.chance(60)) {
        enterVillage();
        stirUp();
        tell("  opens " + screen);
        main().loadPanel(screen);
        wait(600);
    } else {
        client().registry.views().at(outing.view)(*this);
        server.restoreAll();
        for (const QString& difference : differences()) { // a view may make things up
            tell("  " + difference);
            isMisled = true;
        }
    }
    collectErrors();
}

void Monkey::stirUp()
{
    const auto [what, isLie, isSlow] = mischief.begin();
    tell("  the server " + what);
    isMisled |= isLie;
    isMisledFromTheStart |= isLie && isStartingUp();
    troubleLeft = 1 + dice.below(isSlow ? 20 : 4);
    untilAnswer = isSlow ? shortestWay : 0;
}

// Trouble may hold it up for as long as the monkey plays.
bool Monkey::isStartingUp()
{
    const auto stands = [this](const QString& name) { return bool(screen(name)); };
    return screens().empty() || std::ranges::any_of(startUpScreens, stands);
}

// On a slow line the answers come meanwhile.
void Monkey::wait(int milliseconds)
{
    while (untilAnswer > 0 && untilAnswer <= milliseconds) {
        milliseconds -= untilAnswer;
        Playthrough::wait(untilAnswer);
        letThrough();
    }
    Playthrough::wait(milliseconds);
    if (untilAnswer > 0)
        untilAnswer -= milliseconds;
}

void Monkey::letThrough()
{
    const auto [gold, tokens] = purse();
    const bool isRepeated = mischief.letThrough();
    settle();
    if (isRepeated && (purse().first < gold || purse().second < tokens))
        blame("A call has paid while the same waited behind it.");
    untilAnswer = shortestWay + dice.below(longestWay - shortestWay);
}

void Monkey::calmDown()
{
    untilAnswer = 0;
    mischief.end();
    tell("  the server is well");
    settle();
}

void Monkey::step()
{
    const int kind = dice.below(100);
    if (kind < 55)
        tap(false);
    else if (kind < 65)
        tap(true);
    else if (kind < 70)
        tapAnywhere();
    else if (kind < 77)
        dragSomething();
    else if (kind < 82)
        useKeys();
    else if (kind < 87)
        typeSomewhere();
    else if (kind < 90)
        turnWheel();
    const int pause = dice.oneOf(std::vector<int>{0, 50, 200, 600, 600, 1500, 4000});
    wait(pause);
}

void Monkey::pressAt(QPointF point)
{
    Stage& stage = client().stage;
    stage.pointerMoved(point);
    stage.pointerPressed(point);
    stage.pointerReleased(point);
}

void Monkey::tap(bool twice)
{
    const std::vector<Clip> choices = buttons();
    for (int tries = 0; tries < 8 && !choices.empty(); ++tries) {
        const Clip& button = dice.oneOf(choices);
        const auto point = pointOn(button);
        if (!point)
            continue;
        tell((twice ? "  taps twice " : "  taps ") + button.path());
        twice ? tapTwice(*point) : pressAt(*point);
        client().stage.pointerLeft();
        return settle();
    }
    tapAnywhere();
}

// Gold and tokens, as the server has them.
std::pair<qint64, qint64> Monkey::purse() const
{
    const int id = Character.char_id.toInt();
    if (id == 0)
        return {};
    const int account = Character.account_id.toInt();
    return {server.character(id)["gold"].toInt64(), server.account(account)["tokens"].toInt64()};
}

// The first tap may pay, and so may a slow hand's second. A hurried one hasn't seen yet what lies there now.
void Monkey::tapTwice(QPointF point)
{
    std::pair<qint64, qint64> left;
    clickTwice(point, [&] { left = purse(); });
    const auto [gold, tokens] = purse();
    if (gold < left.first || tokens < left.second)
        blame("The second tap of a hurried hand has paid.");
}

void Monkey::tapAnywhere()
{
    const QPointF point = dice.pointWithin(Stage::width, Stage::height);
    tell(QString("  taps at %1, %2").arg(point.x()).arg(point.y()));
    pressAt(point);
    settle();
}

void Monkey::dragSomething()
{
    const std::vector<Clip> choices = buttons();
    QPointF from = dice.pointWithin(Stage::width, Stage::height);
    if (!choices.empty() && dice.chance(60))
        from = pointOn(dice.oneOf(choices)).value_or(from);
    const QPointF to = dice.pointWithin(Stage::width, Stage::height);
    tell(QString("  drags from %1, %2 to %3, %4").arg(from.x()).arg(from.y()).arg(to.x()).arg(to.y()));
    Stage& stage = client().stage;
    stage.pointerMoved(from);
    stage.pointerPressed(from);
    for (const double share : {0.1, 0.5, 1.0}) {
        stage.pointerMoved(from + (to - from) * share);
        if (dice.chance(30))
            wait(100);
    }
    stage.pointerReleased(to);
    stage.pointerLeft();
    settle();
}

void Monkey::useKeys()
{
    static const std::vector<int> keys{Qt::Key_Escape, Qt::Key_Return, Qt::Key_Enter, Qt::Key_Space, Qt::Key_Backspace,
                                       Qt::Key_Delete, Qt::Key_Tab,    Qt::Key_Left,  Qt::Key_Right, Qt::Key_Up,
                                       Qt::Key_Down,   Qt::Key_Back,   Qt::Key_Home,  Qt::Key_End,   Qt::Key_A,
                                       Qt::Key_D,      Qt::Key_S,      Qt::Key_W,     Qt::Key_X,     Qt::Key_Z,
                                       Qt::Key_1,      Qt::Key_5,      Qt::Key_F1,    Qt::Key_F3,    Qt::Key_F11};
    Stage& stage = client().stage;
    for (int count = 1 + dice.below(6); count > 0; --count) {
        const int key = dice.oneOf(keys);
        tell(QString("  presses the key %1").arg(key, 0, 16));
        stage.keyPressed(key, key >= Qt::Key_Space && key <= Qt::Key_Z ? QString(QChar(key)) : QString());
        if (dice.chance(40))
            wait(60);
        stage.keyReleased(key);
    }
    settle();
}

void Monkey::typeSomewhere()
{
    static const std::vector<QString> texts{"1",
                                            "0",
                                            "-5",
                                            "99999999999999999999",
                                            "Reed",
                                            "<b>&amp;</b><img src='x'>",
                                            "%s%n",
                                            "../../x",
                                            "' OR 1=1 --",
                                            " ",
                                            "1e9",
                                            "\U0001F98A\u202e!",
                                            QString(300, 'm')};
    const std::vector<Clip> fields =
        allWithin(client().stage.root, [](const Clip& clip) { return clip.element()->takesFocus(); });
    if (fields.empty())
        return useKeys();
    const Clip& field = dice.oneOf(fields);
    const auto point = pointOn(field);
    if (!point)
        return useKeys();
    const QString text = dice.oneOf(texts);
    tell("  types \"" + text.left(40) + "\" into " + field.path());
    Stage& stage = client().stage;
    pressAt(*point);
    if (dice.chance(70))
        stage.keyPressed(Qt::Key_A, {}, Qt::ControlModifier);
    for (const char32_t letter : text.toUcs4())
        stage.keyPressed(Qt::Key_unknown, QString::fromUcs4(&letter, 1));
    if (dice.chance(30))
        stage.keyPressed(Qt::Key_Return, "\r");
    settle();
}

void Monkey::turnWheel()
{
    const QPointF point = dice.pointWithin(Stage::width, Stage::height);
    const double notches = dice.below(41) - 20;
    tell(QString("  turns the wheel by %1 at %2, %3").arg(notches).arg(point.x()).arg(point.y()));
    client().stage.wheelTurned(point, notches);
    settle();
}

bool Monkey::isHome()
{
    bool isThere = false;
    for (const Clip& standing : screens()) {
        const QString name = nameOf(standing);
        if (!standing.isShown())
            continue;
        isThere |= name == "Panels.Village";
        if (name != "Panels.Village" && name != "Panels.HUD" && !fleeting.contains(name))
            return false;
    }
    return isThere;
}

// By what a player can tap: what sounds like a way out comes first, and what hasn't helped comes last.
bool Monkey::goHome()
{
    constexpr int patience = 400;
    pressed.clear();
    for (int count = 0; count < patience; ++count) {
        if (isHome())
            return true;
        const QString uppermost = lookAround();
        tell(QString("home %1 [%2]").arg(count).arg(uppermost));
        if (count % 20 == 19 && (startUpScreens.contains(uppermost) || std::exchange(isMisledFromTheStart, false))) {
            tell("  starts the game again");
            server.setTime(server.time().addSecs(60)); // a misled game's passwords are wrong, and cost a wait
            restart();
            startUp();
        } else if (!logInAgain()) {
            pressTowardsHome();
        }
        collectErrors();
    }
    return isHome();
}

bool Monkey::logInAgain()
{
    const Clip form = find("ui_continue");
    if (!form || !canClick("ui_continue.btn_login"))
        return false;
    const auto [user, password] = server.readyAccount();
    tell("  logs in");
    type("ui_continue.txt_user", user);
    type("ui_continue.txt_pass", password);
    Playthrough::click("ui_continue.btn_login");
    return true;
}

void Monkey::pressTowardsHome()
{
    static const QRegularExpression out(
        "close|exit|back|leave|return|cancel|quit|later|skip|(?<!o)ok|refresh|continue|login|"
        "play|run|confirm|finish|retry|reconnect|slot_0",
        QRegularExpression::CaseInsensitiveOption);
    static const QRegularExpression astray("logout|delete|buy|register|create|site|playlist|replay|clear",
                                           QRegularExpression::CaseInsensitiveOption);
    std::vector<std::pair<int, Clip>> choices;
    for (const Clip& button : buttons()) {
        const QString name = button.name();
        if (button.parent().name() == "profiler")
            continue;
        const int promise = (name.contains(out) ? 8 : 0) - (name.contains(astray) ? 9 : 0);
        choices.emplace_back(promise - 3 * pressed[button.path()] + dice.below(3), button);
    }
    // Of equals the uppermost.
    std::stable_sort(choices.rbegin(), choices.rend(), [](const auto& a, const auto& b) { return a.first < b.first; });
    for (const auto& [promise, button] : choices)
        if (const auto point = pointOn(button)) {
            const int former = pressed[button.path()]++;
            const std::optional<QPointF> walk = former > 0 ? somewhereOn(button) : std::nullopt;
            const QPointF target = walk.value_or(*point);
            tell(QString("  taps %1 at %2, %3").arg(button.path()).arg(target.x()).arg(target.y()));
            pressAt(target);
            client().stage.pointerLeft();
            return wait(walk ? 4000 : former > 5 ? 5000 : 700); // it may take its time
        }
    wait(2000);
}

// On a map one walks to whatever stands there, and first to where one hasn't been.
std::optional<QPointF> Monkey::somewhereOn(const Clip& wide)
{
    const Clip& root = client().stage.root;
    if (wide.boundsIn(root).width() < Stage::width / 2.0)
        return {};
    std::vector<Clip> things = allWithin(wide, [&](const Clip& thing) {
        const QRectF area = thing.boundsIn(root);
        return !thing.name().isEmpty() && !area.isEmpty() && area.width() < Stage::width / 2.0;
    });
    std::ranges::shuffle(things, std::mt19937(quint32(dice.below(1 << 30))));
    const auto next = std::ranges::min_element(things, {}, [&](const Clip& thing) { return pressed[thing.path()]; });
    if (next == things.end())
        return {};
    ++pressed[next->path()];
    return next->boundsIn(root).center();
}

// Between what the game has and what the server says that it has. After a lost reply the game catches up with the next
// answer, so there is one first.
QStringList Monkey::differences()
{
    if (Character.character_weapon.isNull()) // nobody is in play yet
        return {};
    Call{.request = {"SystemLogin.getCharacterData", asPlayer()}}.send(main());
    settle();
    return books::differences(*this);
}

void Monkey::answer(const QString& method, const Value& reply)
{
    isMisled = true;
    Playthrough::answer(method, reply);
}

QString Monkey::lookAround()
{
    QString uppermost;
    for (const Clip& standing : screens()) {
        const QString name = nameOf(standing);
        if (uppermost.isEmpty() && !fleeting.contains(name))
            uppermost = name;
        if (!result.screens.contains(name))
            result.screens << name;
    }
    return uppermost;
}

void Monkey::tell(const QString& line)
{
    if (!diary.isOpen())
        return;
    diary.write(line.toUtf8() + '\n');
    diary.flush();
}

void Monkey::blame(const QString& fault)
{
    tell("!! " + fault);
    result.faults << fault;
}

void Monkey::collectErrors()
{
    for (const QString& request : server.heardSince(heard)) {
        ++heard;
        tell("  > " + request.left(200));
    }
    for (const QString& error : errors.take())
        if (!isMisled || !error.startsWith("The server has no path")) // who was told nonsense asks for nonsense
            blame(error);
}

} // namespace

OutingResult goOut(const Outing& outing)
{
    ErrorLog errors;
    OutingResult result;
    {
        Monkey monkey(outing, errors);
        monkey.play();
        result = monkey.result;
    }
    result.faults << errors.take();
    return result;
}
