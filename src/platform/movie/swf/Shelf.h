// Definitions that have been read, by the bytes of their file. Any thread may ask.
#pragma once

#include <QByteArray>
#include <QCache>

#include <mutex>

namespace swf {

// Keeps what `read` gives in a cache under the file's bytes, up to the total cost that setRoom
// allows; with no room, as at the start, each call reads anew.
template <class Definition>
class Shelf {
public:
    void setRoom(qsizetype memory)
    {
        const std::lock_guard guard(mutex);
        definitions.setMaxCost(memory);
    }

    template <class Read, class Measure>
    Definition get(const QByteArray& file, Read read, Measure measure)
    {
        if (const Definition known = find(file))
            return known;
        // The lock is not held while reading, so two threads that miss the same file may both read
        // it, and the later insert replaces the earlier.
        const Definition definition = read();
        const std::lock_guard guard(mutex);
        if (definitions.maxCost() > 0)
            definitions.insert(file, new Definition(definition), measure(*definition));
        return definition;
    }

private:
    Definition find(const QByteArray& file)
    {
        const std::lock_guard guard(mutex);
        const Definition* known = definitions.maxCost() > 0 ? definitions.object(file) : nullptr;
        return known ? *known : Definition();
    }

    std::mutex mutex;
    QCache<QByteArray, Definition> definitions{0};
};

} // namespace swf
