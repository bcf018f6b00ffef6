// What has been read, by the bytes of its file. A program that starts one game after another, as the tour and the tests
// do, then reads each file once.
#pragma once

#include <QByteArray>
#include <QCache>

#include <atomic>
#include <mutex>

// So many bytes of files each shelf takes. Nothing is kept until somebody makes room.
inline std::atomic<qsizetype> roomOnFileShelves = 0;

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
        contents.setMaxCost(roomOnFileShelves);
        contents.insert(file, new Content(content), file.size());
    }

private:
    std::mutex mutex;
    QCache<QByteArray, Content> contents{0};
};
