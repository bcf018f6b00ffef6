#include "platform/io/Files.h"

#include <QBuffer>
#include <QDir>
#include <QFile>
#include <QImage>
#include <QRegularExpression>
#include <QSaveFile>

namespace files {

Result<QByteArray> read(const QString& path)
{
    QFile file(path);
    if (file.open(QIODevice::ReadOnly)) {
        QByteArray content = file.readAll();
        if (file.error() == QFile::NoError)
            return content;
    }
    return Failure{QString("%1: %2").arg(path, file.errorString())};
}

// Qt holds back up to 16 KB, and `commit` doesn't notice if those find no room.
bool write(const QString& path, const QByteArray& content)
{
    QSaveFile file(path);
    return QDir().mkpath(QFileInfo(path).absolutePath()) && file.open(QIODevice::WriteOnly) &&
           file.write(content) == content.size() && file.flush() && file.commit();
}

bool writePicture(const QString& path, const QImage& picture, int quality)
{
    QBuffer content;
    return picture.save(&content, QFileInfo(path).suffix().toLatin1(), quality) && write(path, content.data());
}

// Backslashes and colons lead elsewhere on other systems, and a colon also into Qt's resources.
bool staysInside(const QString& relativePath)
{
    if (relativePath.isEmpty() || relativePath.startsWith('/'))
        return false;
    if (relativePath.contains('\\') || relativePath.contains(':') || relativePath.contains(QChar::Null))
        return false;
    return !relativePath.split('/').contains("..");
}

bool removeTree(const QString& path)
{
    if (path.isEmpty()) // to QDir, that is the working folder
        return false;
    const QFileInfo info(QDir::cleanPath(path)); // a slash at the end would lead through a link
    if (info.isDir() && !info.isSymbolicLink())
        return QDir(info.filePath()).removeRecursively();
    return QFile::remove(info.filePath()) || !(info.exists() || info.isSymbolicLink());
}

} // namespace files

bool files::isContentPath(const QString& relativePath)
{
    static const QRegularExpression form(R"(\A[A-Za-z0-9_\-]+(/[A-Za-z0-9_\-.]+)*\.[A-Za-z0-9]+\z)");
    return form.match(relativePath).hasMatch() && !relativePath.contains("..") && !relativePath.contains("/./");
}
