#pragma once

#include "server/Call.h"

namespace server {

// The index of one of these records, each as likely as its `weight` says.
inline int drawByWeight(Call& call, const Value& records)
{
    std::vector<double> weights;
    for (const Value& record : records)
        weights.push_back(record["weight"].toNumber());
    return std::discrete_distribution<int>(weights.begin(), weights.end())(call.dice);
}

} // namespace server
