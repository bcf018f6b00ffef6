#include "app/Call.h"

#include "Storage/Character.h"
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
    const bool isTold = call.onFailure && call.onFailure(reply);
    if (!isTold && !call.isUnseen)
        reportFailure(main, reply, call.style);
    if (call.afterFailure)
        call.afterFailure();
}

void onReplyCame(Main& main, const Call& call, const Value& reply)
{
    if (endsSession(reply))
        return reportFailure(main, reply);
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
    const bool isChange = effect != CatchUp::Nothing;
    Main::Hold turn;
    if (isChange && cover == CatchUp::InDoubt) {
        turn = main.catchUp().takeTurn(method + arguments.toStringList().join(' '));
        if (!turn)
            return onCallFailed(
                main, *this,
                AmfManager::connectionLost().set("result", "One moment: the last one is still under way."));
    }
    const auto errand = main.catchUp().begin(effect, cover);
    errand->turn = turn;
    const auto onReply = [&main, isChange, call = *this, errand](const Value& reply) {
        const bool isInDoubt = isChange && AmfManager::isConnectionLost(reply);
        if (isInDoubt && !call.isUnseen) {
            const auto tell = [&main, call, reply](const QString& words) {
                onCallFailed(main, call, reply.copy().set("result", words));
                if (call.reload)
                    call.reload();
            };
            const auto clearUp = [&main, errand, tell](const Value&) { main.catchUp().clearUp(errand, tell); };
            return call.callOff.isEmpty() ? clearUp({}) : main.service(call.callOff, asPlayer(), clearUp, true);
        }
        errand->end();
        if (isInDoubt)
            main.catchUp().ask();
        onReplyCame(main, call, reply);
    };
    main.service(method, arguments, onReply, reconnect || errand->mustHear);
}
