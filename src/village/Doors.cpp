/*
 * Each gate weighs level and rank, and Door asks it anew both to draw the lock and to let the
 * player in, so the two can't disagree about the same state.
 */
#include "village/Doors.h"

#include "Storage/Character.h"

QString talentGate()
{
    return Character.level() > 40 || Character.rank() >= 4 ? "" : "Must clear Jounin Exam first!";
}

QString sageGate()
{
    return Character.level() > 80 || Character.rank() >= 8 ? "" : "Must clear Senior Diduv Tutor Exam first!";
}

// Who has no pet gets through: the pets' screen says so itself.
QString petGate()
{
    if (Character.level() < 20 && Character.rank() < 2)
        return "You must be at least chunin or higher rank to open pet";
    return Character.pet_count < 0 ? "You don't have any pets yet." : "";
}

void Door::showLock(const Clip& hub) const
{
    if (!gate)
        return;
    const Clip lock = hub[button]["lockMC"];
    lock.setVisible(!gate().isEmpty());
    // For talents at rank 3, level 39 shows "level" and level 40 "exam"; from level 41 the gate is
    // open and the lock hidden.
    lock.gotoAndStop(examLevel > 0 && Character.level() >= examLevel ? "exam" : "level");
}

void Door::enter(Main& main) const
{
    if (const QString refusal = gate ? gate() : QString(); !refusal.isEmpty())
        main.getNotice(refusal);
    else if (QString(screen).contains('.'))
        main.loadPanel(screen);
    else
        main.loadExternalSwfPanel(screen);
}
