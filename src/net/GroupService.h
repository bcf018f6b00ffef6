// What the web services of clans and crews have in common: the log-in with its token, and the requests that both know.
// A request is made here, and sent like any other.
#pragma once

#include "net/Request.h"
#include "net/Trouble.h"

class GroupService {
public:
    using OnReply = std::function<void(const Value&)>;
    using Step = const Value&; // an id, an amount or a typed text that becomes one step of the path

    // Begins anew against that server: without a token, and deaf to the answers that are still on their way.
    void reset(const QString& server, const Trouble& newTrouble);

    // The token goes with every request until `destroy` or `reset`.
    void authToken(const QString& newToken) { token = newToken; }
    // Opening a battle closes the screens, which would end the log-in that the battle's finish needs.
    void delayDestroy(bool delay) { destroyIsDelayed = delay; }
    // Ends the log-in, unless that is delayed.
    void destroy();

    bool serves(const Request& request) const { return request.method.startsWith(root + '/'); }
    // Answers in the convention of the remote calls: `status` 1 beside the answer's own fields, or a refusal with its
    // `result` and `code`. The bare "ok", which is also a `status`, is the field `ok`, and an answer without a value
    // has the field `nothing`.
    void send(const Request& request, const OnReply& onReply, bool untilAnswered);

    Request getSeason() const { return post("/season", {"season", "timestamp", "phase"}); }
    Request seasonHistories() const { return post("/season-histories"); }
    Request login(const Value& charId, const QString& sessionKey) const;
    Request getHistory() const { return post("/history"); }
    Request publishAnnouncement() const { return post("/announcement/publish", {"ok"}); }

    Request getStamina() const { return post("/player/stamina"); }
    Request boostPrestige() const { return post("/player/boost-prestige"); }
    Request donateGolds(Step amount) const { return post("/player/donate/" + step(amount) + "/golds"); }
    Request donateTokens(Step amount) const { return post("/player/donate/" + step(amount) + "/tokens"); }
    Request upgradeMaxStamina() const { return post("/player/stamina/upgrade-max", {"ok"}); }

    Request getMemberRequests() const { return post("/request/all", {"requests"}); }
    Request acceptMember(Step charId) const { return post("/request/" + step(charId) + "/accept", {"result"}); }
    Request rejectMember(Step charId) const { return post("/request/" + step(charId) + "/reject", {"result"}); }
    Request rejectMembers() const { return post("/request/all/reject", {"result"}); }

    Request buyOnigiriPackage(Step package) const { return post("/player/buy-onigiri/" + step(package), {"qty"}); }
    Request getOnigiriInfo(Step charId) const { return post("/member/" + step(charId) + "/onigiri/limit", {"info"}); }
    Request giveOnigiri(Step charId, Step amount) const
    {
        return post("/member/" + step(charId) + "/onigiri/gift/" + step(amount), {"info"});
    }

protected:
    explicit GroupService(QString root) : root(std::move(root)) {}
    ~GroupService() = default;

    virtual void onDestroy() {}

    Request post(const QString& path, const QStringList& brings = {}) const
    {
        return post(path, Value::record(), brings);
    }
    Request post(const QString& path, const Value& body, const QStringList& brings) const
    {
        return {root + path, body, brings};
    }
    static QString step(Step value);
    static Value field(const QString& key, const Value& value) { return Value::record({{key, value}}); }

private:
    void post(const Request& request, const OnReply& onReply, const std::shared_ptr<Trouble::Attempt>& attempt);

    const QString root;
    QString baseUrl;
    QString token;
    Trouble trouble;
    bool destroyIsDelayed = false;
    Scope answers;
};
