/*
 * Sends the requests of a group's web service and puts the answers into the convention of the
 * remote calls. `post` adds the headers and the token, then sorts what comes back: a usable answer
 * goes through `inTheGamesWords`, while a page or a lost connection becomes one of `AmfManager`'s
 * refusals. With an `attempt`, failures are sent again instead of being reported. `reset` comes
 * before the first request, since it sets the address, and `login` before those that need the
 * token.
 */
#include "net/GroupService.h"

#include "Storage/Character.h"
#include "net/AmfManager.h"
#include "net/Http.h"

#include <QUrl>

namespace {

int codeOf(const Value& answer)
{
    // `statusCode` wins over `code`; the callers take 0 to mean that there is neither.
    return answer["statusCode"].orElse(answer["code"]).toInt();
}

// What a full disk has stopped hasn't happened, and waiting doesn't cure it.
bool hasFailed(const Value& answer)
{
    constexpr int diskIsFull = 507;
    return codeOf(answer) >= 500 && codeOf(answer) != diskIsFull;
}

Value inTheGamesWords(const Value& answer)
{
    const int code = codeOf(answer);
    const Value words = answer["errorMessage"];
    // An answer that is a text, a list or null has no fields to keep, so its reply starts from an
    // empty record.
    Value reply = answer.isRecord() ? answer : Value::record();
    if (!words.isMissing() || code >= 400) {
        // A refusal starts afresh: of the answer's own fields, only the words and the code go on.
        reply = Value::record({{"status", 2}});
        if (!words.isMissing())
            reply.set("result", words.orElse("Unknown error"));
        if (code)
            reply.set("code", code);
        return hasFailed(answer) ? AmfManager::serverFault(reply) : reply;
    }
    if (answer.isNone() || answer == "")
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
    // Has to come before `destroy`, which would otherwise return early and keep the old token.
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

// A bare text other than "ok" is the page of something in between, but an empty one may be all that there is to say.
void GroupService::post(const Request& request, const OnReply& onReply,
                        const std::shared_ptr<Trouble::Attempt>& attempt)
{
    const auto onAnswer = [=, this](Value answer, const QString& error) {
        // Whoever asks for theirs may hear no more than that. Whoever leaves may, too, but then it is a yes.
        const QString group = root.mid(1);
        // For a crew, a request that brings "crew.id" and the answer {"crew": null} give true, and
        // the code becomes 404.
        const bool isOfNone = request.brings.contains(group + ".id") && answer[group].kind() == Value::Kind::Null;
        if (isOfNone && codeOf(answer) == 0)
            answer.set("code", 404);
        const bool isPage = answer.isText() && answer != "ok" && answer != "";
        const bool isAnswer = error.isEmpty() && !isPage;
        if (attempt && (!isAnswer || hasFailed(answer)))
            trouble.tryAgain(answers, *attempt, [=, this] { post(request, onReply, attempt); });
        else if (isAnswer)
            onReply(inTheGamesWords(answer));
        else
            onReply(isPage ? AmfManager::serverFault() : AmfManager::connectionLost());
    };
    Http::Headers headers{{"Accept", "application/json"},
                          {"Content-Type", "application/json"},
                          {"Agent", "Kestrova " + Character.build_num.toUtf8()}};
    // Read anew for each try, so a repeated request carries the token of that moment.
    if (!token.isEmpty())
        headers.append({"Authorization", "Bearer " + token.toUtf8()});
    Http::post(baseUrl + request.method, request.arguments, answers.guard(onAnswer), headers,
               request.mayArriveTwice || attempt);
}

QString GroupService::step(Step value)
{
    // Encodes slashes too: "a/b" becomes "a%2Fb" and can't add a step to the path.
    return QUrl::toPercentEncoding(value.toString());
}
