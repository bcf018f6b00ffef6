// The start-up task that downloads the game data and builds the tables.
#pragma once

#include "app/tasks/ITask.h"
#include "platform/data/Value.h"

#include <QHash>

class LoadQueue;
class Main;

class StorageLoader : public ITask {
public:
    // All that the task needs of the game.
    struct Server {
        std::function<QString(const QString& path)> url;
        std::function<void(const QString& method, const Value& arguments)> call;
    };

    // The data is loaded once in a run: a task that is made after that throws "Cannot reinit".
    explicit StorageLoader(Main& main);
    explicit StorageLoader(Server server);
    ~StorageLoader() override;

    void start(Splash& splash) override;

    // Loads outside the start-up: they tell neither the splash nor the server, and go on while the answer is kept.
    [[nodiscard]] static std::unique_ptr<StorageLoader> init(Server server); // none if a load was begun before
    [[nodiscard]] static std::unique_ptr<StorageLoader> reload(Server server);

    // Whether a load was begun, even one that failed. Whether there is data, `battleTablesAreBuilt` says.
    static bool completed() { return wasQueued; }
    static void forgetLoad() { wasQueued = false; }

private:
    void load();
    void onArrived(const QString& name, const QByteArray& bytes);
    void build();
    void fail(const QString& reason);
    void showStatus(const QString& text);
    void cleanUp();

    static inline bool wasQueued = false;

    Server server;
    Splash* splash = nullptr;
    std::unique_ptr<LoadQueue> queue;
    QHash<QString, QByteArray> files;
};
