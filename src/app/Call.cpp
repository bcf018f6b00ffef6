#include "app/Call.h"

#include "Storage/Character.h"
#include "app/CatchUp.h"
#include "app/kit/Price.h"
#include "net/AmfManager.h"

namespace {

void onCallSucceeded(Main& main, const Call& call, const Value& reply)
{
    if (call.apply) {
        call.apply(reply);
        if (call.suspense.expired())
            main.refreshHud();
    }
    if (call.onSuccess)
        call.onSuccess(reply);
}

void onCallFailed(Main& main, const Call& call, const Value& reply)
{
    if (!call.onFailure || !call.onFailure(reply))
        reportFailure(main, reply, call.style);
    if (call.afterFailure)
        call.afterFailure();
}

// The server answers again, so an earlier change can be cleared up. A screen is reloaded only after a failure of its
// own: after a success it may be in the middle of showing a prize.
void resolveDoubt(Main& main, const Call& call, const Value& reply)
{
    if (call.apply && call.reload && call.reload->isDue && isRefusal(reply))
        main.catchUp().ask([reload = call.reload] {
            if (std::exchange(reload->isDue, false))
                reload->run();
        });
    else if (!AmfManager::isConnectionLost(reply))
        main.catchUp().askIfInDoubt();
}

// What a call keeps while it is under way.
struct Holds {
    Main::Hold overlay, turn, change;
};

// The overlay, or the call's turn, is kept until it is known whether the server has acted on it.
void onReplyLost(Main& main, const Call& call, const Value& reply, const std::shared_ptr<Holds>& holds)
{
    holds->change.reset();
    main.catchUp().clearUp(paidBy(call.apply), [&main, call, reply, holds](const QString& words, CatchUp::Fate fate) {
        *holds = {};
        onCallFailed(main, call, AmfManager::retold(reply, words));
        if (!call.reload)
            return;
        call.reload->isDue = fate == CatchUp::Fate::Unknown;
        if (!call.reload->isDue)
            call.reload->run();
    });
}

void onReplyCame(Main& main, const Call& call, const Value& reply)
{
    if (endsSession(reply))
        return reportFailure(main, reply);
    resolveDoubt(main, call, reply);
    isSuccess(reply) ? onCallSucceeded(main, call, reply) : onCallFailed(main, call, reply);
}

} // namespace

bool isSuccess(const Value& reply)
{
    return reply["status"].toInt() == 1;
}

bool isRefusal(const Value& reply)
{
    return reply["status"].toInt() > 1;
}

bool endsSession(const Value& reply)
{
    return reply["status"].toInt() < 1 && reply["error"].toString() == "666";
}

void reportFailure(Main& main, const Value& reply, const FailureStyle& style)
{
    if (endsSession(reply) || (!isRefusal(reply) && style.errorScreen))
        return main.getError(reply["error"].toString());

    const QString said = reply["result"].toString();
    const QString text = said.isEmpty() ? style.unknown : said;
    if (style.refusal == FailureStyle::Notice)
        main.getNotice(text);
    else
        main.showMessage(text);
}

Value withCredentials(bool keyFirst, std::initializer_list<Value> more)
{
    std::vector<Value> arguments{Character.char_id, Character.sessionkey};
    if (keyFirst)
        std::swap(arguments[0], arguments[1]);
    arguments.insert(arguments.end(), more);
    return Value::list(std::move(arguments));
}

void Call::send(Main& main) &&
{
    const auto holds = std::make_shared<Holds>();
    if (apply && !overlay) {
        const auto refuse = [&main, call = *this] {
            onCallFailed(
                main, call,
                AmfManager::retold(AmfManager::connectionLost(), "One moment: the last one is still under way."));
        };
        // Of purchases there is one at a time, of gifts one each.
        const bool isGift = paidBy(apply).amount == 0;
        holds->turn = main.catchUp().takeTurn(isGift ? method + arguments.toStringList().join(' ') : method, refuse);
        if (!holds->turn)
            return;
    }
    if (overlay)
        holds->overlay = main.holdLoading();
    if (apply)
        holds->change = main.catchUp().beginChange();

    const auto onReply = [&main, call = *this, holds](const Value& reply) {
        if (call.apply && AmfManager::isConnectionLost(reply))
            return onReplyLost(main, call, reply, holds);
        *holds = {};
        onReplyCame(main, call, reply);
    };
    main.service(method, arguments, onReply, reconnect);
}
