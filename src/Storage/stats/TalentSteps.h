// The steps by which the character's talents and sage skills raise a figure. Each takes the running value and answers
// the raised one.
#pragma once

#include <vector>

namespace talents {

using Step = double (*)(double value);
double afterSteps(double value, const std::vector<Step>& steps);

double getMaximumHPByMaxCPFromTalent(double value);
double getMaximumHPFixedFromTalent(double value);
double getMaximumHPFromTalent(double value);
double getMaximumHPFromSenjutsu(double value);
double getMaximumCPFromTalent(double value); // with the sage skills' share
double getAgilityRateFromTalent(double value);
double getAgilityFromPassiveTalent(double value);
double getCriticalRateFromTalent(double value);
double getDodgeFromTalent(double value);
double getPurifyRateFromTalent(double value);
double getPurifyRateFromTalentByCP(double value);
double getPurifyRateFromTalentByHP(double value);
double getAccuracyFromTalent(double value);

} // namespace talents
