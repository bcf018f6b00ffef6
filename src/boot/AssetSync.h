#pragma once

#include "app/Runtime.h"
#include "app/tasks/ITask.h"
#include "boot/ContentFolder.h"
#include "boot/Download.h"

#include <deque>

// Brings the pictures of the asset server home ahead of time. It knows them by a list that lies beside them; where
// there is none, they come as they are needed, as ever. Each file is the old one or the new one, whenever a run ends,
// and a later run fetches only what is still wanting.
class AssetSync {
public:
    enum class Outcome { Done, NoList, Unreachable, DiskFull, SomeFailed };
    using OnEnd = std::function<void(Outcome)>;

    AssetSync(const Settings& settings, QString assetUrl);

    // Learns what there is, and throws away what the server has no longer, or in another form. Files that the record
    // knows aren't read again, except for a wipe: that leaves nothing but what the server would send anew.
    void look(OnEnd onEnd, bool wipes = false);
    void fetch(OnEnd onEnd); // whatever is wanting
    void abort();            // calls nobody; what has come stays

    struct Amount {
        int files = 0;
        qint64 bytes = 0;
    };
    Amount all() const { return listed; } // nothing before the first look
    Amount missing() const;               // without the beginnings that have come already
    bool isWhole() const { return listed.files > 0 && wanting.empty(); }

    // The start-up's part. What is out of date goes; where everything was here once, what is wanting comes. `done`
    // hears whether all that went well. `reset`: the server asks for a wipe.
    void run(Splash& splash, bool reset, std::function<void(bool)> done);

private:
    void onList(const HttpResponse& response, bool wipes);
    void fetchNext();
    void onFetched(const QString& path);
    void end(Outcome outcome);

    const QString assetUrl, storage, package;
    ContentFolder folder;
    Amount listed;
    std::map<QString, ContentFile> wanting; // by path
    std::deque<QString> queue;
    std::map<QString, std::unique_ptr<Download>> running;
    bool hasFailed = false;
    OnEnd onEnd;
    background::Job comparison;
    Scope scope;
};
