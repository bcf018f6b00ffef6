// Processes that share the tour's views. A walker reads a name a line, and answers each with a line of JSON.
#pragma once

#include <QStringList>

#include <functional>
#include <map>

struct Visit {
    QStringList errors;
    QString remark;
    std::map<QString, QString> further = {}; // where one could go on from there, and of what kind each of them is
};

// The views whose name has that word. Says so if there are none.
QStringList viewsWith(const QString& word, const QStringList& views);

// Starts `count` walkers by this command, and hands each the next name when it is free. A walker that dies or hangs
// fails the view it was at, and another takes its place. `tell` is called for one view at a time, on any thread.
void shareAmongWalkers(const QStringList& names, int count, const QStringList& command,
                       const std::function<void(const QString& name, const Visit&)>& tell);

// The walker's side. It returns when its input ends.
void answerAsWalker(const std::function<Visit(const QString& name)>& visit);
