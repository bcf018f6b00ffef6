#include "app/Call.h"

#include "Storage/Character.h"
#include "app/CatchUp.h"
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

// A screen is reloaded only after a failure of its own: after a success it may be in the middle of showing a prize.
void resolveDoubt(Main& main, const Call& call, const Value& reply)
{
    const bool isLost = AmfManager::isConnectionLost(reply);
    const std::shared_ptr<Call::Reload> reload = call.apply ? call.reload : nullptr;
    if (reload && isLost)
        reload->isDue = true;

    if (reload && reload->isDue && isRefusal(reply))
        main.catchUp().ask([reload] {
            if (std::exchange(reload->isDue, false))
                reload->run();
        });
    else if (!isLost)
        main.catchUp().askIfInDoubt();
    else if (call.apply)
        main.catchUp().ask();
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
    const auto holds = std::make_shared<std::array<Main::Hold, 2>>();
    *holds = {overlay ? main.holdLoading() : nullptr, apply ? main.catchUp().beginChange() : nullptr};
    const auto onReply = [&main, call = *this, holds](const Value& reply) {
        *holds = {};
        if (endsSession(reply))
            return reportFailure(main, reply);
        resolveDoubt(main, call, reply);
        isSuccess(reply) ? onCallSucceeded(main, call, reply) : onCallFailed(main, call, reply);
    };
    main.service(method, arguments, onReply, reconnect);
}
