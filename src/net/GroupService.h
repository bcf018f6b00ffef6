// What the web services of clans and crews have in common: the log-in with its token, and the requests that both know.
// Every request is a POST. A refusal is an answer with `errorMessage`; telling the player is the caller's business, and
// so is guarding its function with its Scope.
#pragma once

#include "net/Http.h"
#include "net/Trouble.h"

#include <QSet>

#include <concepts>

class GroupService {
public:
    // What hears the answer. If it must have one, the request is sent again until it comes. A change isn't sent while
    // the same is under way, as at a second tap, and then nothing is heard of it.
    struct Listener {
        template <std::invocable<const Value&, const QString&> Function>
        Listener(Function take, bool mustHear = false, bool isChange = false)
            : take(std::move(take)), mustHear(mustHear), isChange(isChange)
        {
        }

        Http::OnAnswer take;
        bool mustHear, isChange;
    };
    using Done = const Listener&;
    using Step = const Value&; // an id, an amount or a typed text that becomes one step of the path

    // Begins anew against that server: without a token, and deaf to the answers that are still on their way.
    void reset(const QString& server, const Trouble& newTrouble);

    // The token goes with every request until `destroy` or `reset`.
    void authToken(const QString& newToken) { token = newToken; }
    // Opening a battle closes the screens, which would end the log-in that the battle's finish needs.
    void delayDestroy(bool delay) { destroyIsDelayed = delay; }
    // Ends the log-in, unless that is delayed.
    void destroy();

    void getSeason(Done done) { post("/season", done); }
    void seasonHistories(Done done) { post("/season-histories", done); }
    void login(const Value& charId, const QString& sessionKey, Done done);
    void getHistory(Done done) { post("/history", done); }
    void publishAnnouncement(Done done) { post("/announcement/publish", done); }

    void getStamina(Done done) { post("/player/stamina", done); }
    void upgradeMaxStamina(Done done) { post("/player/stamina/upgrade-max", done); }
    void restoreStamina(Done done) { post("/player/stamina/refill", done); }
    void boostPrestige(Done done) { post("/player/boost-prestige", done); }
    void donateGolds(Step amount, Done done) { post("/player/donate/" + step(amount) + "/golds", done); }
    void donateTokens(Step amount, Done done) { post("/player/donate/" + step(amount) + "/tokens", done); }

    void getMemberRequests(Done done) { post("/request/all", done); }
    void acceptMember(Step charId, Done done) { post("/request/" + step(charId) + "/accept", done); }
    void rejectMember(Step charId, Done done) { post("/request/" + step(charId) + "/reject", done); }
    void rejectMembers(Done done) { post("/request/all/reject", done); }

    void buyOnigiriPackage(Step package, Done done) { post("/player/buy-onigiri/" + step(package), done); }
    void getOnigiriInfo(Step charId, Done done) { post("/member/" + step(charId) + "/onigiri/limit", done); }
    void giveOnigiri(Step charId, Step amount, Done done)
    {
        post("/member/" + step(charId) + "/onigiri/gift/" + step(amount), done);
    }

protected:
    explicit GroupService(QString root) : root(std::move(root)) {}
    ~GroupService() = default;

    virtual void onDestroy() {}

    void post(const QString& path, Done done) { post(path, Value::record(), done); }
    void post(const QString& path, const Value& body, Done done, int failures = 0);
    // For a battle's finish, which the service pays only once however often it comes.
    void postUntilAnswered(const QString& path, const Value& body, Done done) { post(path, body, {done.take, true}); }
    static QString step(Step value);
    static Value field(const QString& key, const Value& value) { return Value::record({{key, value}}); }

private:
    const QString root;
    QString baseUrl;
    QString token;
    Trouble trouble;
    bool destroyIsDelayed = false;
    Scope answers;
    QSet<QByteArray> underWay; // changes
};
