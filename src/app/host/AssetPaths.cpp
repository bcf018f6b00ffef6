#include "app/host/AssetPaths.h"

#include "Storage/Character.h"
#include "app/Log.h"
#include "platform/io/Background.h"
#include "platform/io/Files.h"
#include "platform/movie/Swf.h"

#include <QFileInfo>

namespace {

// A hotel's log-in page comes with status 200, too, and would be taken for the asset ever after.
bool isWhatItsNameSays(const QByteArray& bytes, const QString& file)
{
    if (file.endsWith(".swf"))
        return bool(swf::read(bytes, file));
    if (file.endsWith(".mp3")) // it begins with its tags or with a frame
        return bytes.startsWith("ID3") || (bytes.size() > 4 && uchar(bytes[0]) == 0xFF && uchar(bytes[1]) >= 0xE0);
    return bool(swf::readPicture(bytes, file));
}

// Answers what went wrong, if anything.
QString save(const QByteArray& bytes, const QString& address, const QString& file)
{
    if (!isWhatItsNameSays(bytes, file))
        return "Unable to save: " + address;
    return files::write(file, bytes) ? QString() : "Unable to open/save to a file: " + address + " " + file;
}

} // namespace

QString AssetPaths::url(QString path)
{
    if (isWebAddress(path))
        return path;
    if (path.startsWith("app-storage:/"))
        path = path.section(":/", 1);
    // Ids come from other players, too: one with "..", "%" or "?" in it names nothing.
    if (!files::isContentPath(path))
        return {};
    if (const QStringList copies = installed(path); !copies.isEmpty())
        return copies.first();

    const QString downloaded = settings.storageFolder() + "/" + path;
    if (QFileInfo(downloaded).isFile() && !underWay.contains(downloaded))
        return downloaded;
    if (Character.cdn.isEmpty())
        return {};
    // The folder "hot" is the launcher's: it holds nothing that wasn't verified.
    if (!path.startsWith("hot/", Qt::CaseInsensitive))
        store(Character.cdn + path, downloaded);
    return Character.cdn + path;
}

// What is there stays until it is written over: perhaps only the moment was to blame, and the server may be far.
bool AssetPaths::renew(const QString& file)
{
    const QString storage = settings.storageFolder() + "/";
    if (!file.startsWith(storage) || file.startsWith(storage + "hot/") || Character.cdn.isEmpty())
        return false;
    Log::warning("StoreAsset", "Unable to read: " + file);
    store(Character.cdn + file.mid(storage.size()), file);
    return true;
}

QStringList AssetPaths::installed(const QString& path) const
{
    if (!files::staysInside(path))
        return {};
    QStringList copies{settings.storageFolder() + "/hot/" + path, settings.applicationFolder + "/" + path};
    copies.removeIf([](const QString& file) { return !QFileInfo(file).isFile(); });
    if (copies.size() == 2 && path.endsWith(".swf") && !swf::bearsMark(copies.first()))
        copies.removeFirst();
    return copies;
}

// Whoever shows the asset meanwhile shares the download.
void AssetPaths::store(const QString& address, const QString& file)
{
    if (underWay.contains(file))
        return;
    const auto end = [this, file](const QString& complaint) {
        if (!complaint.isEmpty())
            Log::warning("StoreAsset", complaint);
        underWay.remove(file);
    };
    underWay[file] = deliver({address}, [=, this](const HttpResponse& response) {
        if (!response.ok())
            return end("Download error: " + address + " " + response.error);
        underWay[file] = background::run([=] { return save(response.body, address, file); }, end);
    });
}
