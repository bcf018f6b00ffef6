/*
 * Asks for the running events, loads the pictures of the seasonal ones and hands the whole over to
 * the event hub's state. The reply fills `events`, each picture's end is counted in `handled`, and
 * the last one, or the one that exceeds `room`, leads to `finish`. A reply without events, or an
 * error, completes the task with that state untouched.
 */
#include "app/tasks/ImageDownloadTask.h"

#include "app/tasks/EventHubState.h"
#include "platform/data/Bytes.h"

#include <QDir>

namespace {

constexpr qint64 largestPicture = 8 << 20;

QString nameOfCopy(const Value& event)
{
    // The address itself, with its slashes, couldn't be a file name. A changed address gives a new
    // name, so the old copy is dropped.
    return bytes::sha256(event["img"].toString().toUtf8());
}

void dropCopiesWithoutEvent(const QDir& copies, const Value& seasonal)
{
    QStringList wanted;
    for (const Value& event : seasonal)
        wanted << nameOfCopy(event);
    for (const QString& name : copies.entryList(QDir::Files))
        if (!wanted.contains(name))
            QFile::remove(copies.filePath(name));
}

} // namespace

void ImageDownloadTask::start(Splash& shown)
{
    splash = &shown;
    splash->status("Loading events images...");
    main.service({"EventsService.get"}, scope.guard([this](const Value& reply) { onReply(reply); }), false,
                 scope.guard([this](const Value&) { onError(); }));
}

void ImageDownloadTask::onReply(const Value& reply)
{
    if (reply["status"].toInt() != 1 || !reply["events"].isRecord())
        return complete();
    events = reply["events"];
    const Value seasonal = events["seasonal"];
    if (!seasonal.isList() || seasonal.isEmpty())
        return finish();

    splash->startSubProgress();
    const QDir copies(main.runtime.settings.storageFolder() + "/_assets/events");
    dropCopiesWithoutEvent(copies, seasonal);
    for (const Value& event : seasonal)
        queue.add({event["img"].toString(), LoadRequest::Bytes, 0, largestPicture, copies.filePath(nameOfCopy(event))},
                  [this, event](const Loaded& loaded) { onPicture(event, loaded); });
}

// The game begins without them.
void ImageDownloadTask::onError()
{
    scope.clear();
    splash->status("Unable to get event images.");
    complete();
}

// A picture is unpacked only when the hub shows it.
void ImageDownloadTask::onPicture(Value event, const Loaded& loaded)
{
    // `room` starts at 67,108,864 bytes: eight pictures of the largest size, 8,388,608, use it up
    // exactly, and one byte more ends the loading.
    room -= loaded.bytes.size();
    if (room < 0)
        queue.clear(); // the rest does without
    else if (loaded.ok())
        event.set("image", Value::bytes(loaded.bytes));
    const int count = events["seasonal"].size();
    // Failed pictures count too, or the task would never end. The third of four shows 75%.
    splash->status(QString("Loading events images... (%1%)").arg(++handled * 100 / count));
    splash->increase(double(handled) / count);
    if (handled < count && room >= 0)
        return;
    splash->reset();
    finish();
}

void ImageDownloadTask::finish()
{
    EventHubState.event_data = std::exchange(events, {});
    complete();
}
