#pragma once

#include "platform/Result.h"

class QImage;

namespace files {

Result<QByteArray> read(const QString& path);

// Written aside and moved over, so that a reader finds the old content or the new, never half. Makes the folders.
// False if the disk is full, too.
bool write(const QString& path, const QByteArray& content);
bool writePicture(const QString& path, const QImage& picture, int quality = -1); // by the ending of its name

// Whether a path from outside stays within the folder that it is joined to.
bool staysInside(const QString& relativePath);

// The same, and stricter: plain letters and digits, and an extension. For what a server wants to have stored.
bool isContentPath(const QString& relativePath);

// Removes a file, or a folder with all in it. Links are removed, never followed.
bool removeTree(const QString& path);

} // namespace files
