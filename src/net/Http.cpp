#include "net/Http.h"

#include "platform/data/Gaps.h"
#include "platform/data/Json.h"
#include "platform/io/HttpClient.h"

namespace {

bool beginsLikeJson(const QByteArray& body)
{
    const QByteArray first = body.trimmed().left(1);
    return first == "{" || first == "[" || first == "\"";
}

// A service says no in its own words, under any status and even with null. What lies in between has none of them.
bool isRefusal(const Value& answer)
{
    return !answer["errorMessage"].isMissing() || !answer["statusCode"].isMissing() || !answer["code"].isMissing();
}

// Under a status of 500, too, who says why hasn't failed, unless a code of their own says so.
Value withCode(Value refusal, int status)
{
    const bool isNoFailure = status >= 500 && refusal.has("errorMessage");
    return refusal.has("statusCode") || refusal.has("code") || isNoFailure ? refusal : refusal.set("code", status);
}

void send(HttpRequest request, Http::OnAnswer done)
{
    sendHttp(std::move(request), [done = std::move(done)](const HttpResponse& response) {
        if (response.status == 0 || (response.status >= 400 && response.body.isEmpty()))
            return done({}, response.error);
        const Result<Value> value = json::read(response.body);
        const bool saysNo = value && isRefusal(*value);
        if (value && response.status < 400)
            done(withoutGaps(*value), {});
        else if (saysNo || (value && response.status < 500))
            done(withCode(saysNo ? *value : Value::record(), response.status), {});
        else if (!value && beginsLikeJson(response.body))
            done({}, value.error());
        else
            done(QString::fromUtf8(response.body), {});
    });
}

} // namespace

void Http::get(const QString& url, OnAnswer done, const Headers& headers)
{
    send({.url = url, .headers = headers}, std::move(done));
}

void Http::post(const QString& url, const Value& body, OnAnswer done, const Headers& headers, bool mayArriveTwice)
{
    const QByteArray text = body.isNone() ? QByteArray() : json::write(body);
    send({.url = url, .method = "POST", .headers = headers, .body = text, .mayArriveTwice = mayArriveTwice},
         std::move(done));
}
