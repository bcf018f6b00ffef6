/*
 * Asks the server for a record of name colours, stores it for the game and completes whatever
 * comes back.
 */
#include "app/tasks/ColorCheckTask.h"

#include "Storage/Character.h"
#include "platform/data/Json.h"

void ColorCheckTask::start(Splash& splash)
{
    splash.status("Checking version...");
    queue.add({main.serverUrl("/api/id-custom-color"), LoadRequest::Text},
              [this](const Loaded& loaded) { onLoaded(loaded); });
}

void ColorCheckTask::onLoaded(const Loaded& loaded)
{
    const Result<Value> reply = json::read(loaded.text.toUtf8());
    // An unreadable reply leaves the old colours; a record without usable `data` empties them.
    if (reply && reply->isRecord())
        Character.rgb_data = (*reply)["data"].isRecord() ? (*reply)["data"] : Value::record();
    complete();
}
