#pragma once

#include "legacy/client/Context.h"
#include "platform/data/Value.h"

#include <functional>

namespace legacy {

class Character;

// The skill that a character trains, and the one that it learns at a friend's. Each has to end before another begins.
class SkillTraining : Member {
public:
    using Done = std::function<void()>;

    SkillTraining(Context& context, Character& trainee) : Member(context), trainee(trainee) {}

    // {id, time}: the seconds that are left. None for none.
    const Value& trainingSkill() const { return _trainingSkill; }
    void setTrainingSkill(const Value& training) { begin(_trainingSkill, training); }
    void verifyTrainingSkill(const Done& done); // asks the server; a finished one is learned

    // {target, skill, skillType, progress, lastVisitTime, serverTime, trainingTime, remainingTime}: the training time
    // in hours, the others in seconds.
    const Value& trainingFdSkill() const { return _trainingFdSkill; }
    void setTrainingFdSkill(const Value& training) { begin(_trainingFdSkill, training); }
    void setLearningStatus(const Value& status); // as the server has it: the first six, without `skillType`
    void verifyTrainingFdSkill(const Done& done);

private:
    static void begin(Value& current, const Value& training);
    void ask(const char* service, const Value& arguments, const std::function<void(const Value&)>& take);
    void takeProgress(const QString& id, const Value& reply, const Done& done);
    void takeLearningStatus(const Value& reply, const Done& done);

    Character& trainee;
    Value _trainingSkill, _trainingFdSkill;
};

} // namespace legacy
