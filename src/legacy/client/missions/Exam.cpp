/*
 * Finds the exam to which a mission belongs by searching a fixed table of mission lists, in which
 * the easy variants count as part of their exam.
 */
#include "legacy/client/missions/Exam.h"

#include "legacy/client/data/Data.h"
#include "legacy/client/social/TrackingCodes.h"

#include <algorithm>

namespace legacy {

const Exam* Exam::of(const QString& missionId)
{
    // Built at the first call and then kept, so the pointer that is returned stays valid after the
    // call.
    static const Exam exams[] = {
        {Data::EXAM_CHUNIN_ARR, TrackingCodes::TRACK_EXAM_CHUNIN},
        {Data::EXAM_JOUNIN_ARR, TrackingCodes::TRACK_EXAM_JOUNIN},
        {.missions = Data::EXAM_SPECIAL_JOUNIN_ARR + Data::EXAM_SPECIAL_JOUNIN_ARR_EASY,
         .code = TrackingCodes::TRACK_EXAM_SPECIAL_JOUNIN,
         .isClassExam = true},
        {.missions = Data::EXAM_SENNIN_ARR + Data::EXAM_SENNIN_ARR_EASY,
         .code = TrackingCodes::TRACK_EXAM_SENNIN,
         .tellsFailures = false},
    };
    const auto exam = std::ranges::find_if(exams, [&](const Exam& one) { return one.missions.contains(missionId); });
    return exam == std::end(exams) ? nullptr : exam;
}

} // namespace legacy
