/*
 * Follows two kinds of learning, a character's own training and that at a friend's, by asking the
 * server how each stands. Both go through `ask`, which covers the screen until the reply is there
 * and then hands it to the matching `take` method. What is left is stored, or the record is
 * cleared; a finished training of one's own goes on to `addNewSkill`.
 */
#include "legacy/client/objects/SkillTraining.h"

#include "legacy/client/link/AMFConnector.h"
#include "legacy/client/link/Account.h"
#include "legacy/client/objects/Character.h"
#include "legacy/client/shell/Requests.h"
#include "legacy/client/shell/State.h"
#include "legacy/utils/Out.h"
#include "platform/data/Numbers.h"

namespace legacy {

// A running training isn't replaced by another; it must first be cleared with none.
void SkillTraining::begin(Value& current, const Value& training)
{
    if (current.isNone() || training.isNone())
        current = training;
}

// The overlay is lifted whatever the reply is. On the way, a fatal error may drop the character.
void SkillTraining::ask(const char* service, const Value& arguments, const std::function<void(const Value&)>& take)
{
    the<Requests>().showAmfLoading();
    the<AMFConnector>().service(service, arguments, [=, this, alive = trainee.shared_from_this()](const Value& reply) {
        the<Requests>().hideAmfLoading();
        take(reply);
    });
}

// ---- The character's own

void SkillTraining::verifyTrainingSkill(const Done& done)
{
    if (!_trainingSkill.isNone()) {
        const QString id = _trainingSkill["id"].toString();
        ask("CharacterDAO.verifyTrainingSkill", {the<Account>().getAccountSessionKey(), id},
            [=, this](const Value& reply) { takeProgress(id, reply, done); });
    } else if (done) {
        done();
    }
}

// On an error, a recall or a missing result the stored training stays as it was. With no time left
// it is cleared first, and `done` is passed on to `addNewSkill` instead of being called here.
void SkillTraining::takeProgress(const QString& id, const Value& reply, const Done& done)
{
    if (reply["status"].toString() == AMFData::STATUS_ERROR)
        return the<Requests>().onError(reply["error"].toString());
    if (reply["recall"].toInt() == 1 || reply["result"].isNone())
        return;
    const int left = reply["result"].toInt(); // 0: it has ended
    _trainingSkill = left == 0 ? Value(nullptr) : Value::record({{"id", id}, {"time", left}});
    if (left == 0)
        trainee.addNewSkill(id, done);
    else if (done)
        done();
}

// ---- At a friend's

void SkillTraining::verifyTrainingFdSkill(const Done& done)
{
    if (!_trainingFdSkill.isNone())
        ask("VisitFriendService.getLearningStatus", Value::list({the<Account>().getAccountSessionKey()}),
            [=, this](const Value& reply) { takeLearningStatus(reply, done); });
    else if (done)
        done();
}

// An error is just logged here, while `takeProgress` brings it before the player.
void SkillTraining::takeLearningStatus(const Value& reply, const Done& done)
{
    if (reply["status"].toString() == AMFData::STATUS_ERROR)
        return Out::error("Character", "onAmfGetLearningStatusResult :: error code " + reply["error"].toString());
    setLearningStatus(reply["result"]);
    if (done)
        done();
}

// The status goes by place: target, skill id, progress, last visit, server time. An empty one
// means that nothing is being learned.
void SkillTraining::setLearningStatus(const Value& status)
{
    if (status.isEmpty()) {
        _trainingFdSkill = nullptr;
        return;
    }
    const Value skill = the<GameTables>().SKILL_DATA[status[1].toString()];
    // Learning at a friend's takes twice the skill's training time, or one hour if that is 0. With
    // a `train_time` of 3 it is 6 hours, or 21600 seconds; after a last visit at 1000 and with the
    // server at 4600, 18000 remain. The sum is made in 64 bits so that adding to a large timestamp
    // can't overflow.
    const double twice = 2 * skill["train_time"].toNumber(), hours = twice == 0 ? 1 : twice;
    const int lastVisit = status[3].toInt(), now = status[4].toInt();
    _trainingFdSkill = Value::record({{"target", status[0]},
                                      {"skill", status[1]},
                                      {"skillType", skill["type"]},
                                      {"progress", status[2]},
                                      {"lastVisitTime", status[3]},
                                      {"serverTime", status[4]},
                                      {"trainingTime", hours},
                                      {"remainingTime", qint64(lastVisit) + wrapToInt32(hours * 3600) - now}});
}

} // namespace legacy
