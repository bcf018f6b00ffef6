// Where tests and benchmarks find the project's own files.
#pragma once

#include <QMap>
#include <QString>

// A path below the top of the checkout, such as "art/kit".
QString inCheckout(const QString& path);

// A path below the compiled content, such as "server/game_data".
QString inContent(const QString& path);

// All the code without its comments: a file's path below src/, and its text.
QMap<QString, QString> readCode();
