#pragma once

#include <QString>

// Takes a picture of every view of the registry whose name has `word` in it, each in a game of its own.
// Answers whether all of them went without an error.
bool takeTour(const QString& contentFolder, const QString& pictureFolder, const QString& word = {});
