#include "tour/TapTwice.h"

#include "Storage/Character.h"
#include "net/Account.h"
#include "platform/ErrorLog.h"
#include "platform/data/Json.h"
#include "tour/Playthrough.h"

#include <QCoreApplication>
#include <QLoggingCategory>
#include <QTextStream>

namespace {

constexpr int timeToAct = 2000; // by then what a tap has set off has reached the server

// A line for each thing.
void list(const QString& name, const Value& value, QStringList& lines)
{
    if (!value.isRecord())
        lines << name + " " + json::write(value);
    for (const auto& [key, field] : value.fields())
        list(name + "." + key, field, lines);
}

class Attempt : public Playthrough {
public:
    Attempt(const QString& contentFolder, const Registry::Steps& steps) : Playthrough(contentFolder)
    {
        steps(*this);
        server.restoreAll();
    }

    // Whatever the server keeps of the player: purse, belongings, and how far they have come.
    QStringList belongings() const
    {
        QStringList lines;
        if (const int id = Character.char_id.toInt(); id != 0) {
            list("character", server.character(id), lines);
            list("account", server.account(Character.account_id.toInt()), lines);
        }
        lines.sort();
        return lines;
    }
};

QString onlyIn(const QStringList& some, const QStringList& others)
{
    QStringList lines;
    std::ranges::set_difference(some, others, std::back_inserter(lines));
    return lines.join(", ");
}

} // namespace

Visit tapEveryButton(const QString& contentFolder, const Registry::Steps& steps)
{
    ErrorLog errors;
    std::vector<std::pair<QString, QPointF>> buttons;
    {
        Attempt game(contentFolder, steps);
        for (const Clip& button : game.buttons())
            if (const auto point = game.pointOn(button))
                buttons.emplace_back(button.path(), *point);
    }
    QStringList faults;
    for (const auto& [button, point] : buttons) {
        QStringList between, twice, once;
        {
            Attempt game(contentFolder, steps);
            game.clickTwice(point, [&] { between = game.belongings(); });
            game.wait(timeToAct);
            twice = game.belongings();
        }
        if (twice == between) // so only the first has acted
            continue;
        {
            Attempt game(contentFolder, steps);
            game.click(point);
            game.wait(timeToAct);
            once = game.belongings();
        }
        if (twice != once)
            faults << button + ": after one tap " + onlyIn(once, twice) + "; after two " + onlyIn(twice, once);
    }
    faults << errors.take();
    faults.removeDuplicates();
    return {faults, QString::number(buttons.size())};
}

bool tapEverywhere(const QString& word, int walkers)
{
    QStringList names;
    for (const auto& [name, steps] : Registry::whole().views())
        names << name;
    names = names.filter(word, Qt::CaseInsensitive);

    QTextStream out(stdout);
    int buttons = 0;
    qsizetype faults = 0;
    const QStringList command{QCoreApplication::applicationFilePath(), "--taps", "--walker"};
    shareAmongWalkers(names, walkers, command, [&](const QString& name, const Visit& visit) {
        buttons += visit.remark.toInt();
        faults += visit.errors.size();
        if (!visit.errors.isEmpty())
            out << name << Qt::endl;
        for (const QString& fault : visit.errors)
            out << "    FAILED: " << fault << Qt::endl;
    });
    out << "taps: " << names.size() << " views, " << buttons << " buttons, " << faults << " faults" << Qt::endl;
    return buttons > 0 && faults == 0;
}

void walkToTap(const QString& contentFolder)
{
    QLoggingCategory::setFilterRules("quillmoor.warning=false");
    const auto views = Registry::whole().views();
    answerAsWalker([&](const QString& name) { return tapEveryButton(contentFolder, views.at(name)); });
}
