/*
 * Downloads every game data file and builds the tables once the last has arrived. `load` queues
 * the requests, `onArrived` collects the bytes, and `build` runs when the count is full. A failed
 * download or table goes to `fail`. Both ends clean up first and then tell the outcome. The static
 * `wasQueued` is shared by all loaders and keeps a second one from being made until `forgetLoad`
 * clears it.
 */
#include "Storage/StorageLoader.h"

#include "Storage/GameDataFiles.h"
#include "app/Main.h"
#include "platform/data/Bytes.h"
#include "platform/data/Json.h"
#include "platform/io/LoadQueue.h"

#include <stdexcept>

StorageLoader::StorageLoader(Main& main)
    : StorageLoader(Server{[&main](const QString& path) { return main.serverUrl(path); },
                           [&main](const QString& method, const Value& arguments) { main.service(method, arguments); }})
{
}

StorageLoader::StorageLoader(Server server) : server(std::move(server))
{
    if (wasQueued)
        throw std::logic_error("Cannot reinit");
}

StorageLoader::~StorageLoader() = default;

std::unique_ptr<StorageLoader> StorageLoader::init(Server server)
{
    return wasQueued ? nullptr : reload(std::move(server));
}

std::unique_ptr<StorageLoader> StorageLoader::reload(Server server)
{
    // Must come before the constructor, which throws while an earlier load is remembered.
    forgetLoad();
    auto loader = std::make_unique<StorageLoader>(std::move(server));
    loader->load();
    return loader;
}

void StorageLoader::start(Splash& shown)
{
    // Only this way of starting sets the splash, and its absence is what keeps `init` and `reload`
    // silent. The splash is not owned and must live until `cleanUp`.
    splash = &shown;
    load();
}

void StorageLoader::load()
{
    queue = std::make_unique<LoadQueue>(int(gameDataFiles().size()));
    queue->onProgress = [this](double part) {
        showStatus(QString("Initializing game assets... (%1%)").arg(int(part * 100)));
    };
    for (const GameDataFile& file : gameDataFiles()) {
        const LoadRequest request{server.url("/game_data/" + file.name + ".bin"), LoadRequest::Bytes};
        // The name is copied into the callback, which runs after this loop is over.
        queue->add(request, [this, name = file.name](const Loaded& loaded) {
            if (loaded.ok())
                onArrived(name, loaded.bytes);
            else
                fail(QString("%1.bin: %2").arg(name, loaded.error));
        });
    }
    wasQueued = true;
}

void StorageLoader::onArrived(const QString& name, const QByteArray& bytes)
{
    files[name] = bytes;
    // The files are counted by name, so the order in which they arrive does not matter.
    if (files.size() == std::ssize(gameDataFiles()))
        build();
}

void StorageLoader::build()
{
    showStatus("Initializing game assets...");
    Value sizes = Value::record();
    for (const GameDataFile& file : gameDataFiles()) {
        showStatus("Loading asset: " + file.name);
        sizes.set(file.name, files[file.name].size());
    }
    // Tables are built only from the complete set; a failure here ends the task just as a failed
    // download does.
    if (const auto failure = buildTables(files))
        return fail(failure->message);

    showStatus("Game asset successfully loaded");
    // The sizes in bytes, by file name, are sent as deflated JSON. This has to come before
    // `cleanUp`, which clears the splash that is tested here.
    if (splash)
        server.call("Analytics.libraries", Value::list({Value::bytes(bytes::deflate(json::write(sizes)))}));
    cleanUp();
    complete();
}

void StorageLoader::fail(const QString& reason)
{
    qWarning().noquote() << "Error occurred:" << reason;
    cleanUp();
    // Stays the last step, as the listener may destroy this object; no member may be touched after
    // it.
    error(reason);
}

void StorageLoader::showStatus(const QString& text)
{
    if (splash)
        splash->status(text);
}

// Comes before the task's end is told, since whoever hears of that may destroy the task.
void StorageLoader::cleanUp()
{
    queue.reset();
    files.clear();
    splash = nullptr;
}
