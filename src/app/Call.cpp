#include "app/Call.h"

#include "Storage/Character.h"

bool isSuccess(const Value& reply)
{
    return reply["status"].toInt() == 1;
}

bool isRefusal(const Value& reply)
{
    return reply["status"].toInt() > 1;
}

void reportFailure(Main& main, const Value& reply, const FailureStyle& style)
{
    if (!isRefusal(reply) && style.errorScreen)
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
    const auto wait = std::make_shared<Main::Hold>(overlay ? main.holdLoading() : nullptr);
    const auto onReply = [&main, call = *this, wait](const Value& reply) {
        wait->reset();
        if (!isSuccess(reply)) {
            if (!call.onFailure || !call.onFailure(reply))
                reportFailure(main, reply, call.style);
            if (call.afterFailure)
                call.afterFailure();
            return;
        }
        if (call.apply) {
            call.apply(reply);
            if (call.suspense.expired())
                main.refreshHud();
        }
        if (call.onSuccess)
            call.onSuccess(reply);
    };
    main.service(method, arguments, onReply, reconnect);
}
