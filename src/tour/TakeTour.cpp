#include "tour/TakeTour.h"

#include "platform/ErrorLog.h"
#include "tour/Playthrough.h"

#include <QDir>
#include <QTextStream>

namespace {

QTextStream out(stdout);

void collectButtons(const Clip& within, std::vector<Clip>& buttons)
{
    for (const Clip& child : within.children()) {
        if (hasListener(child, Event::Click))
            buttons.push_back(child);
        collectButtons(child, buttons);
    }
}

// Presses every button of the village and the HUD, hidden ones too, and names what they ask for in vain.
void listMissingScreens(Playthrough& play)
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
    out << "Without a screen so far: " << play.client().game.missingScreens().join(", ") << Qt::endl;
}

} // namespace

bool takeTour(const QString& contentFolder, const QString& pictureFolder, const QString& word)
{
    QDir().mkpath(pictureFolder);
    ErrorLog log;
    int passed = 0, failed = 0;
    const auto visit = [&](const QString& name, const std::function<void(Playthrough&)>& steps) {
        if (!name.contains(word, Qt::CaseInsensitive))
            return;
        out << name << Qt::endl; // first, so that a crash has a name
        {
            Playthrough play(contentFolder);
            steps(play);
        }
        const QStringList errors = log.take();
        for (const QString& error : errors)
            out << "    FAILED: " << error << Qt::endl;
        ++(errors.isEmpty() ? passed : failed);
    };

    const Registry registry = Registry::whole();
    for (const auto& [name, steps] : registry.views()) {
        visit(name, [&, file = pictureFolder + "/" + name + ".png", steps = steps](Playthrough& play) {
            steps(play);
            if (play.screens().empty())
                qCritical("Nothing is on show.");
            for (const QString& missing : play.client().game.missingScreens())
                qCritical("There is no screen %s", qUtf8Printable(missing));
            if (!play.picture().save(file, "PNG", 80))
                qCritical("Can't write %s", qUtf8Printable(file));
        });
    }
    visit("Every button of the village", listMissingScreens);

    out << "tour: " << passed << " passed, " << failed << " failed" << Qt::endl;
    return passed > 0 && failed == 0;
}
