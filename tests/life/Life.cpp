/*
 * Plays a whole life by trying a fixed list of aims over and over until a goal is reached. The
 * first aim that finds something to do does it, and then the goal is checked and the list starts
 * again from the top. Fights feed the records of wins and losses, from which the next mission is
 * chosen, and a night clears those of the day. What has been done is followed by a comparison of
 * the character with the HUD and the server, and a failed comparison ends the loop.
 */
#include "life/Life.h"

#include "Storage/MissionLibrary.h"
#include "Storage/NumberUtil.h"
#include "legacy/utils/NumberUtil.h"
#include "support/Newcomer.h"
#include "tour/Books.h"

namespace life {
namespace {

constexpr int battlesADay = 30;
constexpr int patience = 1500; // battles for one goal

} // namespace

// The order is the policy. Spending comes before exams, so that the character goes in as strong as
// can be, and the day's limit is checked before another mission is begun.
const Life::Aim Life::aims[]{&Life::spendFreePoints, &Life::renewWeapon, &Life::learnSkill,  &Life::renewGear,
                             &Life::findPet,         &Life::findTalent,  &Life::growTalents, &Life::sitExam,
                             &Life::callItADay,      &Life::goOnMission};

void Life::beBorn(int seed)
{
    // Seeded before the launch, so that no number is drawn from another source first. Both
    // utilities need it, or the same seed would not lead the same life.
    const auto chance = [dice = PM_PRNG(quint32(seed))]() mutable { return dice.nextDouble(); };
    NumberUtil::replaceSource(chance);
    legacy::NumberUtil::source = chance;
    client().launch();
    wait(1000);
    Newcomer newcomer(*this);
    newcomer.registerAccount();
    // Elements are numbered from 1 to 5, so seed 7 gives 7 % 5 + 1 = 3.
    newcomer.createCharacter("Io", seed % 5 + 1);
    newcomer.logInAgain();
    done("Arrived.");
    collectGifts();
    done("Collected the day's gifts.");
}

bool Life::liveUntil(const QString& goal, const std::function<bool()>& isReached)
{
    // The totals run through the whole life. Subtracting those from the start leaves the battles
    // for this goal alone, which is what patience is measured against.
    const Record before = all;
    const auto battles = [&] { return all.won + all.lost - before.won - before.lost; };
    while (!isReached() && battles() < patience && !HasFailure())
        std::ranges::any_of(aims, [this](Aim aim) { return (this->*aim)(); }); // the first that has anything to do
    // Written whether or not the goal was reached, so the diary also tells where a life got stuck.
    milestones << QString("%1%2 on day %3, after %4 battles, %5 of them lost.")
                      .arg(isReached() ? "" : "Still no ", goal)
                      .arg(day)
                      .arg(battles())
                      .arg(all.lost - before.lost);
    write(milestones.last());
    return isReached();
}

bool Life::reachRank(int rank)
{
    // The rank must be one that an exam awards (3, 5, 7 or 9), since the result of the search is
    // used unchecked.
    const QString goal = std::ranges::find(exams, rank, &Exams::newRank)->title;
    return liveUntil(goal, [=] { return Character.rank() >= rank; });
}

bool Life::becomeSage()
{
    constexpr int price = 2'000'000;
    if (!liveUntil("The price of a sage mode", [] { return Character.gold() >= price; }))
        return false;
    learnSageMode();
    done("Became a sage.");
    for (int days = 0; days < 3 && !HasFailure(); ++days) {
        sleep();
        for (const QString& id : MissionLibrary.getMissionIds("ss"))
            while (runsLeft(MissionLibrary.getMissionInfo(id)) > 0)
                fight(id);
        trainSageSkills();
        done("Trained as a sage.");
    }
    useSageSkills();
    done("Took the new skills along.");
    write("Looking back:\n    " + milestones.join("\n    "));
    return !Character.character_equipped_senjutsu_skills.isEmpty();
}

// ---- The diary.

QString Life::title() const
{
    // The title is that of the exam before the first one still ahead. At rank 5 the next awards 7,
    // so it is Jounin. At rank 9 none is ahead, and the last title holds.
    const auto next = std::ranges::find_if(exams, [](const Exams& each) { return each.newRank > Character.rank(); });
    return next == exams.begin() ? "Genin" : std::prev(next)->title;
}

void Life::write(const QString& line)
{
    // The heading comes once a day, before its first line. dayInDiary starts at 0, so day 1 gets
    // one too.
    if (std::exchange(dayInDiary, day) != day)
        std::cout << QString("\nDay %1. %2, level %3, with %4 gold, after %5 battles.\n")
                         .arg(day)
                         .arg(title(), Character.character_lvl, Character.character_gold)
                         .arg(all.won + all.lost)
                         .toStdString();
    std::cout << "  " << line.toStdString() << std::endl;
}

void Life::done(const QString& line)
{
    write(line);
    compareNotes(line);
}

// The two sides must have the same of everything, and the HUD must show it.
void Life::compareNotes(const QString& afterWhat)
{
    // Names the step in the message of any check below that fails.
    SCOPED_TRACE(afterWhat.toStdString());
    EXPECT_THAT(takeErrors(), testing::IsEmpty());
    EXPECT_EQ(text("frame.txt_lvl"), Character.character_lvl);
    EXPECT_EQ(text("txt_gold"), Character.character_gold);
    EXPECT_EQ(text("txt_token").toInt(), Character.account_tokens);
    EXPECT_THAT(books::differences(*this), testing::IsEmpty());
}

// ---- Exams, missions and nights.

bool Life::sitExam()
{
    // The exams are listed by rising rank, so this finds the next one, and only once its level is
    // reached.
    const auto open = std::ranges::find_if(
        exams, [](const Exams& each) { return Character.rank() < each.newRank && Character.level() >= each.level; });
    if (open == exams.end() || lessonsBeforeExam > 0)
        return false;
    Exam exam = open->exam;
    exam.candidate = Character.character_name;
    // Stages are sat in order, so the next is one more than those passed. When that goes beyond
    // the last, the promotion is all that is left to fetch.
    const int stage = passed(exam) + 1;
    if (stage > open->stages) {
        claimPromotion(exam);
        done(QString("Promoted to %1!").arg(open->title));
        return true;
    }
    // Set by a failed stage. Helpers are hired just before the next try, when more gold may have
    // been earned.
    if (needsHelp)
        findHelp();
    const bool hasPassed = sitStage(exam, stage);
    needsHelp = !hasPassed;
    // Five battles must be fought before a failed stage is tried again. Without them the exam
    // would come up again at once, ahead of any mission.
    lessonsBeforeExam = hasPassed ? 0 : 5;
    done(QString("%1 stage %2 of the %3 exam.").arg(hasPassed ? "Passed" : "Failed").arg(stage).arg(open->title));
    return true;
}

bool Life::callItADay()
{
    const bool isTired = today.won + today.lost >= battlesADay;
    if (isTired)
        sleep();
    return isTired;
}

void Life::sleep()
{
    ++day;
    today = {};
    runsToday.clear();
    // The server's clock has to move before the gifts are collected, or it would still be the day
    // whose gifts are already taken.
    server.setTime(server.time().addDays(1));
    collectGifts();
    done("Collected the day's gifts.");
}

int Life::runsLeft(const Value& mission) const
{
    const QString grade = mission["msn_grade"].toString();
    const bool isOpen = mission["msn_level"].toInt() <= Character.level() && !mission["msn_enemy"].isEmpty();
    // Grades of one letter have no limit but the day's thirty battles. A special mission runs once
    // a day, the rest twice. One that is above the character's level or has no enemies gets 0.
    const int perDay = grade.size() == 1 ? battlesADay : grade == u"special" ? 1 : 2;
    const auto ran = runsToday.find(mission["msn_id"].toString());
    return isOpen ? perDay - (ran == runsToday.end() ? 0 : ran->second) : 0;
}

// Its experience, if it goes as it has gone lately. A defeat counts for more than the time that it takes.
double Life::promiseOf(const Value& mission) const
{
    constexpr double confidence = 3; // so many wins are taken for granted
    const auto known = lately.find(mission["msn_id"].toString());
    const Record record = known == lately.end() ? Record() : known->second;
    // With no record the chance is 3 / 3 = 1, so an untried mission looks certain. One win and two
    // defeats give 4 / 6, and squared that leaves about 444 of 1000 experience.
    const double chance = (record.won + confidence) / (record.won + record.lost + confidence);
    return chance * chance * mission["msn_rewards"]["xp"].toNumber();
}

bool Life::goOnMission()
{
    const bool hasTalent = !Character.character_talent_1.isEmpty();
    // The second list is looked at only if nothing in the first can be run, so talent missions go
    // first once there is a talent. Within a list the best promise wins, and a tie keeps the one
    // found earlier.
    for (const QStringList& grades : {QStringList{hasTalent ? "tp" : ""}, {"special", "daily", "c", "b", "a"}}) {
        Value best;
        for (const QString& grade : grades)
            for (const QString& id : MissionLibrary.getMissionIds(grade))
                if (const Value mission = MissionLibrary.getMissionInfo(id);
                    runsLeft(mission) > 0 && (best.isNone() || promiseOf(mission) > promiseOf(best)))
                    best = mission;
        if (!best.isNone()) {
            fight(best["msn_id"].toString());
            return true;
        }
    }
    return false;
}

// On the stage for the first time, and then by the rules alone.
void Life::fight(const QString& id)
{
    // Kept from before the fight, which may raise it.
    const int level = Character.level();
    const bool isNew = !seenOnStage.contains(id);
    seenOnStage.insert(id);
    const bool won = isNew ? fightMission(id) : settleMission(id);
    for (Record* record : {&all, &today, &lately[id]})
        ++(won ? record->won : record->lost);
    ++runsToday[id];
    lessonsBeforeExam = std::max(0, lessonsBeforeExam - 1);
    // Old defeats say little about a stronger character, so every mission gets a fresh chance.
    // This comes after the counting, so the battle just fought is forgotten as well.
    if (Character.level() > level)
        lately.clear();

    const QString name = MissionLibrary.getMissionInfo(id)["msn_name"].toString();
    // A repeated win leaves no line in the diary, though it is still compared below.
    if (!won)
        write(QString("Lost \"%1\".").arg(name));
    else if (isNew)
        write(QString("Did \"%1\".").arg(name));
    if (Character.level() > level)
        write("Level " + Character.character_lvl + ".");
    compareNotes(name);
}

} // namespace life
