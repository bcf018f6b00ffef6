// What has been read, by the bytes of its file. A program that starts one game after another, as the tour and the tests
// do, opens the shelves and then reads each file once. In play they would only take memory.
#pragma once

#include <QByteArray>
#include <QCache>

#include <atomic>
#include <mutex>

inline std::atomic<bool> fileShelvesAreOpen = false;

// Any thread may ask.
template <class Content>
class FileShelf {
public:
    // An empty one for a file that isn't here.
    Content find(const QByteArray& file)
    {
        const std::lock_guard guard(mutex);
        const Content* known = contents.object(file);
        return known ? *known : Content();
    }

    void keep(const QByteArray& file, const Content& content)
    {
        const std::lock_guard guard(mutex);
        if (fileShelvesAreOpen)
            contents.insert(file, new Content(content), file.size());
    }

private:
    std::mutex mutex;
    QCache<QByteArray, Content> contents{16 << 20}; // bytes of files
};
