// The choice among an enemy's ready skills, once it has a target.
#pragma once

#include "Combat/rules/ai/Evaluation.h"

#include <QLoggingCategory>

namespace combat::ai {

// "quillmoor.ai". Its info level tells what each decision took. Its debug level gives every score and reason, and for
// that has every candidate evaluated, so that of two lethal skills the thriftier is played instead of the first.
Q_DECLARE_LOGGING_CATEGORY(aiLog)

// A kill comes first, then staying alive, then preparing a kill, then a draw among the best scores. None if there is no
// candidate.
std::optional<Evaluation> selectUtilityPlannedAction(const std::vector<const SkillMetadata*>& candidates,
                                                     const Situation& situation, Lookahead& lookahead,
                                                     int& evaluatedSkillCount);

// Of at least one. The nearer to the best score, the likelier.
const Evaluation& pickJitteredBest(const std::vector<Evaluation>& evaluated, Dice& dice);

} // namespace combat::ai
