/*
 * Registers the exam menus and the package screen, with views that show them in chosen states.
 * examAt makes up a reply from a string of statuses, enters the village as a candidate, opens the
 * menu and clicks through it. afterThePassedExam builds on that with every stage passed, waits for
 * the scroll and goes on clicking there.
 */
#include "app/kit/PanelFamily.h"
#include "app/kit/Ranks.h"
#include "features/exam/menus/ChuninPackages.h"
#include "features/exam/menus/DiduvTutorExam.h"
#include "features/exam/menus/RankExam.h"
#include "features/exam/menus/SpecialJouninExam.h"

namespace {

using Kind = ExamManager::Exam;

// The exam of that service with stages of these statuses, seen by whoever stands before it.
Registry::Steps examAt(const QString& candidate, const QString& service, const QString& statuses,
                       const QStringList& buttons)
{
    return [=](Tour& tour) {
        // Each character becomes one record, with 0 for locked, 1 for open and 2 for passed:
        // "22100" is two passed stages, an open one and two locked.
        Value stages = Value::list();
        for (const QChar status : statuses)
            stages.push(Value::record({{"status", QString(status)}, {"claimed", "0"}}));
        tour.enterVillageAs(candidate);
        // The answer has to be in place before the menu opens, since the menu asks for its data
        // while it is being constructed.
        tour.answer(service + ".getData", Value::record({{"status", 1}, {"data", stages}}));
        tour.open(service);
        tour.wait(1500);
        for (const QString& button : buttons)
            tour.click("panelMC.panel." + button);
    };
}

void addRankExams(Registry& registry)
{
    addPanel<RankExam>(registry, "ChuninExam",
                       RankExam::Kind{.exam = {Kind::Chunin, "ChuninExam", 5, 1},
                                      .promotion = "promoteToChunin",
                                      .promote = makeChunin});
    // The service counts the stages of both exams in one row: chunin has 1 to 5, so jounin starts
    // at 6.
    addPanel<RankExam>(registry, "JouninExam",
                       RankExam::Kind{.exam = {Kind::Jounin, "JouninExam", 5, 6},
                                      .promotion = "promoteToJounin",
                                      .promote = makeJounin,
                                      .isQuiet = true});
    for (const auto& [candidate, name] : {std::pair("Stint", "ChuninExam"), {"Avocet", "JouninExam"}}) {
        registry.view(name, pressedAs(candidate, name, {}));
        // Stage 1 is passed and stage 3 open. Both tiles stay marked, and the panel tells of the
        // one clicked last.
        registry.view(QString(name) + "-stage", examAt(candidate, name, "22100", {"stage1", "stage3"}));
        registry.view(QString(name) + "-passed", examAt(candidate, name, "22222", {"stage5"}));
    }
}

Registry::Steps afterThePassedExam(const QString& candidate, const QString& service, const QStringList& buttons)
{
    return [=](Tour& tour) {
        // Thirteen records are enough for either exam. The tutor exam has twelve and doesn't look
        // at the last.
        examAt(candidate, service, "2222222222222", {})(tour);
        tour.wait(9000); // the scroll takes its time
        for (const QString& button : buttons) {
            // These names are full paths, unlike those given to examAt, because the last dialog's
            // button isn't inside the panel. The pause lets each click take effect before the
            // next.
            tour.click(button);
            tour.wait(1200);
        }
    };
}

void addChapterExams(Registry& registry)
{
    const QString special = "SpecialJouninExam", tutor = "DiduvTutorExam";
    registry.add<SpecialJouninExam>(special);
    registry.add<DiduvTutorExam>(tutor);
    registry.view(special, pressedAs("Crake", special, {}));
    // Stage 6 has records 10, 11 and 12, here passed, open and locked, so the second tab is the
    // chapter that can be started.
    registry.view(special + "-chapter",
                  examAt("Crake", special, "2222222222210", {"stageMc.stage2", "stageMc.stage6", "rightPanel.tab2"}));
    registry.view(tutor, pressedAs("Godwit", tutor, {}));
    // Stage 3 has records 4 and 5, here passed and open.
    registry.view(tutor + "-chapter", examAt("Godwit", tutor, "222221000000", {"stageMc.stage3", "rightPanel.tab2"}));
    registry.view(tutor + "-rewards", examAt("Godwit", tutor, "100000000000", {"rewardBtn"}));

    const QString scroll = "panelMC.panel.finishAni.", choice = scroll + "classSelectionMC.";
    // The class is picked first, which enables the button after it; the third click answers the
    // question that this button brings up.
    const QStringList chosen{choice + "select_heal", choice + "btnComfirm"},
        confirmed = chosen + QStringList{"btn_confirm"};
    registry.view(tutor + "-scroll", afterThePassedExam("Godwit", tutor, {}));
    // Just the first click is kept, so the view stops with a class marked and nothing confirmed.
    registry.view(special + "-class", afterThePassedExam("Crake", special, chosen.mid(0, 1)));
    registry.view(special + "-scroll", afterThePassedExam("Crake", special, confirmed));
    registry.view(special + "-reward", afterThePassedExam("Crake", special, confirmed + QStringList{scroll + "btnGo"}));
}

void addPackage(Registry& registry)
{
    registry.add<ChuninPackages>("ChuninPackages");
}

const Screens examMenus{addRankExams, addChapterExams, addPackage};

} // namespace
