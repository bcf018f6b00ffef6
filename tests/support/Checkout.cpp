/*
 * Builds paths from the checkout folder that is fixed at compile time, and reads the sources with
 * their line comments cut out.
 */
#include "support/Checkout.h"

#include "platform/io/Files.h"

#include <QDirIterator>
#include <QRegularExpression>

QString inCheckout(const QString& path)
{
    return CHECKOUT "/" + path;
}

QString inContent(const QString& path)
{
    if (!QFile::exists(inCheckout("build/content/.compiled"))) // a game would wait for its pictures for ever
        qFatal("There is nothing to play with yet: build the target \"content\" first.");
    return inCheckout("build/content/" + path);
}

QMap<QString, QString> readCode()
{
    static const QRegularExpression comment("(^|\\s)//.*$", QRegularExpression::MultilineOption);
    const QDir folder(inCheckout("src"));
    QMap<QString, QString> texts;
    for (QDirIterator file(folder.path(), {"*.h", "*.cpp"}, QDir::Files, QDirIterator::Subdirectories);
         file.hasNext();) {
        const QString path = file.next();
        texts[folder.relativeFilePath(path)] = QString::fromUtf8(*files::read(path)).remove(comment);
    }
    return texts;
}
