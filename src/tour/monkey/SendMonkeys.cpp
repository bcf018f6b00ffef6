/*
 * Cuts a budget of steps into seeded outings, has copies of this program walk them, and sums up
 * what comes back. The two sides speak through plain strings: sendMonkeys gives out a name made of
 * seed and view, and walkForMonkeys takes it apart again and answers with the faults and, as the
 * remark, the screens seen, one to a line. Whoever changes one of these forms must change it on
 * both sides.
 */
#include "tour/monkey/SendMonkeys.h"

#include "app/Registry.h"
#include "tour/Walkers.h"
#include "tour/monkey/Monkey.h"

#include <QCoreApplication>
#include <QDir>
#include <QLoggingCategory>
#include <QTextStream>

#include <random>

namespace {

// What the tour only poses: no play leads on from there.
const QRegularExpression posed("^(Kit|Clips)\\.|^(Launcher|SplashScreen|UpdateOffer)|-scene-|-total-damage");

QStringList startingViews(const QString& word)
{
    const std::map<QString, Registry::Steps> all = Registry::whole().views();
    // An exact name is taken before the posed views are left out, so a posed view can still be
    // walked by its full name.
    if (all.contains(word))
        return {word};
    QStringList names;
    for (const auto& [name, steps] : all)
        if (!name.contains(posed))
            names << name;
    return viewsWith(word, names);
}

// "SEED VIEW": every view in a random order, and then again in another.
QStringList outings(const MonkeyPlan& plan)
{
    QStringList views = startingViews(plan.word), names;
    // Rounds up: 1000 steps at 60 each make 1 + 999 / 60 = 17 outings, and a budget of 0 still
    // makes one.
    const int count = 1 + (plan.steps - 1) / Outing().steps;
    for (int index = 0; index < count && !views.isEmpty(); ++index) {
        const quint32 seed = plan.seed + quint32(index);
        // A new round begins once each view has had its turn: with 5 views and 12 outings this
        // shuffles at 0, 5 and 10, and the last round stops after two.
        if (index % views.size() == 0)
            std::ranges::shuffle(views, std::mt19937(seed));
        names << QString("%1 %2").arg(seed).arg(views[index % views.size()]);
    }
    return names;
}

} // namespace

bool sendMonkeys(const MonkeyPlan& plan)
{
    QDir().mkpath(plan.diaryFolder);
    const Registry registry = Registry::whole();
    const QStringList names = outings(plan);
    QSet<QString> seen;
    int done = 0, failed = 0;
    QTextStream out(stdout);
    const QStringList command{
        QCoreApplication::applicationFilePath(), "--monkey", "1", "--diaries", plan.diaryFolder, "--walker"};
    shareAmongWalkers(names, plan.walkers, command, [&](const QString& name, const Visit& visit) {
        const QStringList screens = visit.remark.split('\n', Qt::SkipEmptyParts);
        seen += QSet(screens.begin(), screens.end());
        // Adds one for an outing with faults, however many it lists.
        failed += !visit.errors.isEmpty();
        if (++done % 100 == 0)
            out << done << " of " << names.size() << " outings" << Qt::endl;
        if (!visit.errors.isEmpty())
            out << name << Qt::endl;
        for (const QString& error : visit.errors)
            out << "    FAILED: " << error << Qt::endl;
    });

    QStringList missed;
    // A screen may be reported by its bare name, so "HUD" counts for "Panels.HUD" too.
    for (const auto& [name, steps] : registry.views())
        if (registry.find(name) && !seen.contains(name) && !seen.contains(name.section('.', -1)))
            missed << name;
    if (plan.word.isEmpty())
        out << "Screens never reached: " << missed.join(", ") << Qt::endl;
    out << "monkey: " << done << " outings of " << Outing().steps << " steps, " << seen.size() << " screens seen, "
        << failed << " outings with a fault" << Qt::endl;
    // A run without a single outing is no success either.
    return done > 0 && failed == 0;
}

void walkForMonkeys(const MonkeyPlan& plan)
{
    QLoggingCategory::setFilterRules("quillmoor.warning=false"); // of lost connections there are thousands
    answerAsWalker([&](const QString& name) {
        // The view is all that follows the first space.
        const QString seed = name.section(' ', 0, 0), view = name.section(' ', 1);
        // Seeds differ within a run, so walkers that share the folder don't write over each
        // other's diaries.
        const QString diary = plan.diaryFolder + "/" + view + "-" + seed + ".txt";
        const OutingResult result = goOut({plan.contentFolder, view, seed.toUInt(), Outing().steps, diary});
        if (result.faults.isEmpty())
            QFile::remove(diary);
        return Visit{result.faults, result.screens.join('\n')};
    });
}
