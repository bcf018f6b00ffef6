#include "net/GroupService.h"

#include "Storage/Character.h"
#include "net/AmfManager.h"
#include "net/Http.h"

#include <QUrl>

namespace {

Value refusal(const Value& words, int code)
{
    return Value::record({{"status", 2},
                          {"result", words.isMissing() ? "Error Code: " + QString::number(code) : words},
                          {"code", code}});
}

Value inTheGamesWords(const Value& answer)
{
    const int code = answer["statusCode"].orElse(answer["code"]).toInt();
    if (const Value words = answer["errorMessage"]; !words.isMissing() || code >= 400)
        return refusal(words.isMissing() ? words : words.orElse("Unknown error"), code);
    Value reply = answer.isRecord() ? answer : Value::record();
    if (answer.isNone())
        reply.set("nothing", true);
    if (answer == "ok" || answer["status"] == "ok")
        reply.set("ok", true);
    return reply.set("status", 1);
}

} // namespace

void GroupService::reset(const QString& server, const Trouble& newTrouble)
{
    trouble = newTrouble;
    baseUrl = server;
    answers.clear();
    delayDestroy(false);
    destroy();
}

void GroupService::destroy()
{
    if (destroyIsDelayed)
        return;
    onDestroy();
    token.clear();
}

Request GroupService::login(const Value& charId, const QString& sessionKey) const
{
    return post("/auth/login", Value::record({{"char_id", charId}, {"session_key", sessionKey}}), {"access_token"});
}

void GroupService::send(const Request& request, const OnReply& onReply, bool untilAnswered)
{
    post(request, onReply, untilAnswered ? std::make_shared<Trouble::Attempt>() : nullptr);
}

// A bare text other than "ok" is the page of something in between.
void GroupService::post(const Request& request, const OnReply& onReply,
                        const std::shared_ptr<Trouble::Attempt>& attempt)
{
    const auto onAnswer = [=, this](const Value& answer, const QString& error) {
        const bool isPage = answer.isText() && answer != "ok";
        if (error.isEmpty() && !isPage)
            onReply(inTheGamesWords(answer));
        else if (attempt)
            trouble.tryAgain(answers, *attempt, [=, this] { post(request, onReply, attempt); });
        else
            onReply(isPage ? AmfManager::serverFault() : AmfManager::connectionLost());
    };
    Http::Headers headers{{"Accept", "application/json"},
                          {"Content-Type", "application/json"},
                          {"Agent", "Kestrova " + Character.build_num.toUtf8()}};
    if (!token.isEmpty())
        headers.append({"Authorization", "Bearer " + token.toUtf8()});
    Http::post(baseUrl + request.method, request.arguments, answers.guard(onAnswer), headers);
}

QString GroupService::step(Step value)
{
    return QUrl::toPercentEncoding(value.toString());
}
