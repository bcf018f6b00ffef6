#include "tour/TakeTour.h"

#include "platform/ErrorLog.h"
#include "platform/io/Files.h"
#include "tour/Playthrough.h"
#include "tour/Walkers.h"

#include <QCoreApplication>
#include <QDir>
#include <QTextStream>

namespace {

const QString everyButton = "Every button of the village";

void collectButtons(const Clip& within, std::vector<Clip>& buttons)
{
    for (const Clip& child : within.children()) {
        if (hasListener(child, Event::Click))
            buttons.push_back(child);
        collectButtons(child, buttons);
    }
}

// Presses every button of the village and the HUD, hidden ones too, and names what they ask for in vain.
QString listMissingScreens(Playthrough& play)
{
    play.server.setCharacter(Value::record({{"level", 85}, {"rank", 9}})); // whom no gate turns away
    play.enterVillage();
    std::vector<Clip> buttons;
    collectButtons(play.main().loader, buttons);
    for (const Clip& button : buttons) {
        const bool wasVisible = button.isVisible();
        button.show();
        play.click(button);
        button.setVisible(wasVisible);
        play.main().removeAllChildsFromLoader();
        play.main().loadPanel("Panels.Village");
        play.main().loadPanel("Panels.HUD");
        play.wait(0);
        play.main().handleVillageHUDVisibility(true);
    }
    return "Without a screen so far: " + play.client().game.missingScreens().join(", ");
}

QImage pictureOf(Playthrough& play, const QString& name)
{
    play.client().registry.views().at(name)(play);
    if (play.screens().empty())
        qCritical("Nothing is on show.");
    for (const QString& missing : play.client().game.missingScreens())
        qCritical("There is no screen %s", qUtf8Printable(missing));
    return play.picture();
}

void save(const QImage& picture, const QString& file)
{
    if (!files::writePicture(file, picture, 80))
        qCritical("Can't write %s", qUtf8Printable(file));
}

// Between two runs a pixel may come out a shade lighter.
bool looksTheSame(const QImage& left, const QImage& right)
{
    constexpr int shade = 2;
    const auto isClose = [](uchar one, uchar other) { return std::abs(one - other) <= shade; };
    return left.size() == right.size() && left.format() == right.format() &&
           std::equal(left.constBits(), left.constBits() + left.sizeInBytes(), right.constBits(), isClose);
}

// The same view in the usual words and in others, between which the game must show no difference. On a busy machine
// movies arrive in any order, which may show, too: only what differs each time is the accent's doing.
void comparePictures(const TourPlan& plan, const QString& name, const QString& file)
{
    static Accent accent; // knows what was said on the way here
    const auto pictureWith = [&](Habit habit) {
        AccentedPlaythrough play(plan.contentFolder, accent, habit);
        return pictureOf(play, name);
    };
    QImage usual, accented;
    for (int attempts = 3; attempts > 0; --attempts) {
        usual = pictureWith(Habit::None);
        accented = pictureWith(plan.accent);
        if (looksTheSame(usual, accented))
            return save(accented, file + ".png");
    }
    save(accented, file + ".png");
    save(usual, file + "-usual.png");
    qCritical("It looks different with this accent.");
}

Visit visit(const TourPlan& plan, const QString& name)
{
    ErrorLog log;
    QString remark;
    const QString file = plan.pictureFolder + '/' + name;
    if (name != everyButton && plan.accent != Habit::None) {
        comparePictures(plan, name, file);
    } else {
        Playthrough play(plan.contentFolder);
        if (name == everyButton)
            remark = listMissingScreens(play);
        else
            save(pictureOf(play, name), file + ".png");
        for (const QString& request : play.paidByAsking())
            qCritical("%s was asked, and not changed.", qUtf8Printable(request));
    }
    return {log.take(), remark};
}

QStringList namesOnTour(const QString& word)
{
    QStringList names{everyButton}; // first, since it takes longest
    for (const auto& [name, steps] : Registry::whole().views())
        names << name;
    return viewsWith(word, names);
}

} // namespace

bool takeTour(const TourPlan& plan)
{
    QDir().mkpath(plan.pictureFolder);
    QTextStream out(stdout);
    int passed = 0, failed = 0;
    const auto tell = [&](const Visit& result) {
        if (!result.remark.isEmpty())
            out << "    " << result.remark << Qt::endl;
        for (const QString& error : result.errors)
            out << "    FAILED: " << error << Qt::endl;
        ++(result.errors.isEmpty() ? passed : failed);
    };

    const QStringList names = namesOnTour(plan.word);
    if (plan.walkers > 1 && names.size() > 1) {
        QStringList command = QCoreApplication::arguments() << "--walker";
        command.front() = QCoreApplication::applicationFilePath();
        shareAmongWalkers(names, plan.walkers, command, [&](const QString& name, const Visit& result) {
            out << name << Qt::endl;
            tell(result);
        });
    } else {
        for (const QString& name : names) {
            out << name << Qt::endl; // first, so that a crash has a name
            tell(visit(plan, name));
        }
    }
    out << "tour: " << passed << " passed, " << failed << " failed" << Qt::endl;
    return passed > 0 && failed == 0;
}

void walkForTour(const TourPlan& plan)
{
    answerAsWalker([&](const QString& name) { return visit(plan, name); });
}
