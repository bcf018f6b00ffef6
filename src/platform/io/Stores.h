// What stays on the device from one run to the next.
#pragma once

#include "platform/data/Value.h"

#include <QHash>

#include <functional>
#include <optional>

// Named records, a JSON file each.
class LocalStores {
public:
    explicit LocalStores(QString folder);

    Value open(const QString& name); // the same record at every call; empty if its file is missing or damaged
    bool flush(const QString& name);
    bool clear(const QString& name);

private:
    QString fileOf(const QString& name) const;

    QString folder;
    QHash<QString, Value> records;
};

// A place for a password. Answers come later, never inside the call, and not once the store is gone.
class SecretStore {
public:
    virtual ~SecretStore() = default;

    virtual void save(const QString& key, const QString& secret, std::function<void(bool saved)> done) = 0;
    virtual void load(const QString& key, std::function<void(std::optional<QString>)> done) = 0;
    virtual void forget(const QString& key) = 0;

    // The system's keychain. Without a keychain service nothing is saved.
    static std::unique_ptr<SecretStore> keychain(const QString& service);
    // Lasts as long as the object: for tests and the tour.
    static std::unique_ptr<SecretStore> inMemory();
};
