#include "platform/io/Stores.h"
#include "platform/time/Clock.h"

#include <qt6keychain/keychain.h>

namespace {

// Answers as events of their own, and falls silent with the store.
class AnsweringStore : public SecretStore {
protected:
    template <class Done, class Answer>
    void answerLater(Done done, Answer answer)
    {
        const auto deliver = [done, answer, errand = Clock::instance().beginErrand()] {
            if (done)
                Clock::instance().runEvent([&] { done(answer); });
        };
        QMetaObject::invokeMethod(&listener, deliver, Qt::QueuedConnection);
    }

    QObject listener;
};

class Keychain : public AnsweringStore {
public:
    explicit Keychain(QString service) : service(std::move(service)) {}

    void save(const QString& key, const QString& secret, std::function<void(bool)> done) override
    {
        auto* job = new QKeychain::WritePasswordJob(service);
        job->setTextData(secret);
        start(job, key, [this, job, done] { answerLater(done, job->error() == QKeychain::NoError); });
    }

    void load(const QString& key, std::function<void(std::optional<QString>)> done) override
    {
        auto* job = new QKeychain::ReadPasswordJob(service);
        start(job, key, [this, job, done] {
            answerLater(done, job->error() == QKeychain::NoError ? std::optional(job->textData()) : std::nullopt);
        });
    }

    void forget(const QString& key) override
    {
        start(new QKeychain::DeletePasswordJob(service), key, [] {});
    }

private:
    // Jobs run one after the other, and delete themselves.
    void start(QKeychain::Job* job, const QString& key, const std::function<void()>& finished)
    {
        job->setKey(key);
        job->setInsecureFallback(false);
        QObject::connect(job, &QKeychain::Job::finished, &listener,
                         [finished, errand = Clock::instance().beginErrand()] { finished(); });
        job->start();
    }

    const QString service;
};

class Memory : public AnsweringStore {
public:
    void save(const QString& key, const QString& secret, std::function<void(bool)> done) override
    {
        secrets.insert(key, secret);
        answerLater(done, true);
    }

    void load(const QString& key, std::function<void(std::optional<QString>)> done) override
    {
        answerLater(done, secrets.value(key));
    }

    void forget(const QString& key) override { secrets.remove(key); }

private:
    QHash<QString, std::optional<QString>> secrets;
};

} // namespace

std::unique_ptr<SecretStore> SecretStore::keychain(const QString& service)
{
    return std::make_unique<Keychain>(service);
}

std::unique_ptr<SecretStore> SecretStore::inMemory()
{
    return std::make_unique<Memory>();
}
