#include "tour/TakeTour.h"

#include "platform/ErrorLog.h"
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

void takePicture(Playthrough& play, const QString& name, const QString& file)
{
    play.client().registry.views().at(name)(play);
    if (play.screens().empty())
        qCritical("Nothing is on show.");
    for (const QString& missing : play.client().game.missingScreens())
        qCritical("There is no screen %s", qUtf8Printable(missing));
    if (!play.picture().save(file, "PNG", 80))
        qCritical("Can't write %s", qUtf8Printable(file));
}

Visit visit(const TourPlan& plan, const QString& name)
{
    ErrorLog log;
    QString remark;
    {
        Playthrough play(plan.contentFolder);
        if (name == everyButton)
            remark = listMissingScreens(play);
        else
            takePicture(play, name, plan.pictureFolder + "/" + name + ".png");
    }
    return {log.take(), remark};
}

QStringList namesOnTour(const QString& word)
{
    QStringList names{everyButton}; // first, since it takes longest
    for (const auto& [name, steps] : Registry::whole().views())
        names << name;
    return names.filter(word, Qt::CaseInsensitive);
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
        const QStringList command{QCoreApplication::applicationFilePath(), "--tour", plan.pictureFolder, "--walker"};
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
