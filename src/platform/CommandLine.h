#pragma once

#include <QCommandLineParser>

// What makes no sense on a program's command line, in a sentence; empty if all does. Nothing is passed over: whoever
// forgets an option's name would get something else than they asked for. An option whose value is called "N" takes a
// whole number from 1.
QString faultIn(const QCommandLineParser& line, const QList<QCommandLineOption>& options);
