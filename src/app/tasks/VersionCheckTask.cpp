/*
 * Sends the build number to the server and acts on the status it gets. Status 1 stores the reply's
 * values and completes the task. With any other, and on errors, the task stays unended, so the
 * start-up waits behind a message.
 */
#include "app/tasks/VersionCheckTask.h"

#include "Storage/Character.h"

namespace {

void applyVersion(const Value& reply)
{
    Character._ = reply["_"].toNumber();
    Character.__ = reply["__"].toString();
    Character.cdn = reply["cdn"].toString();
    // The sockets keep their present values if the reply names none; the other fields are
    // overwritten in any case.
    Character.pvp_socket = reply["pvp_socket"].orElse(Character.pvp_socket).toString();
    Character.chat_socket = reply["chat_socket"].orElse(Character.chat_socket).toString();
    Character.storage_delete = reply["_rm"].toBool();
}

} // namespace

void VersionCheckTask::start(Splash& shown)
{
    splash = &shown;
    splash->status("Checking version...");
    offer.check();
    main.service({"SystemLogin.checkVersion", {Character.build_num}},
                 scope.guard([this](const Value& reply) { onReply(reply); }), true,
                 scope.guard([this](const Value& error) { onError(error); }));
}

void VersionCheckTask::onReply(const Value& reply)
{
    const Value status = reply["status"];
    if (status.toInt() == 1) {
        splash->status("Already latest version");
        // Comes before `complete`, which starts the next task at once: the storage step relies on
        // `cdn` and `storage_delete`.
        applyVersion(reply);
        return complete();
    }

    splash->increase(1);
    if (status.toInt() == 2) {
        splash->status("Please update your game.");
        main.getUpdate();
        offer.serverOutdated();
    } else if (status.toInt() == 3) {
        splash->status("Game is under maintenance.");
        main.getNotice("The game is under active maintenance, please check back later!");
    } else {
        splash->status("Failed to start the game." + (reply.has("status") ? " Error Code: " + status.toString() : ""));
    }
}

void VersionCheckTask::onError(const Value& error)
{
    // The first nine errors speak of a new attempt; from the tenth on the words are final. Neither
    // ends the task.
    if (++errorCount < 10)
        splash->status(QString("Disconnected from the server. Re-trying to connect (%1)").arg(errorCount));
    else
        splash->status("Unable to connect to the server. " + error["description"].orElse("500").toString());
}
