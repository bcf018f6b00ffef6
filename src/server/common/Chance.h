// The server's own draws.
#pragma once

#include "platform/data/Value.h"

#include <QRandomGenerator>

namespace server {

// The index of one of these records, each as likely as its `weight` says.
inline int drawByWeight(const Value& records)
{
    std::vector<double> weights;
    for (const Value& record : records)
        weights.push_back(record["weight"].toNumber());
    return std::discrete_distribution<int>(weights.begin(), weights.end())(*QRandomGenerator::global());
}

} // namespace server
