#pragma once

#include "platform/io/LoadQueue.h"
#include "platform/time/Scope.h"

#include <QHash>
#include <QSet>

// The movies of one battle's fighters and skills. Each is loaded once, however many use it.
class BattleMovies {
public:
    void request(const QString& folder, const QString& id);
    // When all that is under way on the queue has arrived or failed, or once nothing has stirred for a long while.
    // Never within this call.
    void whenLoaded(Scope::Action loaded);

    bool has(const QString& folder, const QString& id) const { return arrived.contains(pathOf(folder, id)); }
    // A fresh element of that movie; empty if there is none.
    Clip make(const QString& folder, const QString& id, const QString& member) const;

    static Clip memberOf(const movie::MoviePtr& movie, const QString& name); // fresh; empty if there is none

    LoadQueue queue; // for what the fighters wear, too

private:
    static QString pathOf(const QString& folder, const QString& id) { return folder + '/' + id + ".swf"; }
    void renewPatience();
    void tellWaiting();

    QSet<QString> requested;
    QHash<QString, movie::MoviePtr> arrived;
    std::vector<Scope::Action> waiting;
    Running patience;
    Scope scope;
};
