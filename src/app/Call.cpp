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

void Call::send(Main& main) &&
{
    const auto wait = std::make_shared<Main::Hold>(overlay ? main.holdLoading() : nullptr);
    const Value asker = Character.char_id;
    const auto onReply = [&main, call = *this, wait, asker](const Value& reply) {
        wait->reset();
        if (!isSuccess(reply)) {
            if (!call.onFailure || !call.onFailure(reply))
                reportFailure(main, reply, call.style);
            return;
        }
        // What one character was granted must not reach the next one that the player has picked meanwhile.
        if (call.apply && asker == Character.char_id) {
            call.apply(reply);
            if (call.suspense.expired())
                main.refreshHud();
        }
        if (call.onSuccess)
            call.onSuccess(reply);
    };
    main.service(method, arguments, onReply, reconnect);
}
