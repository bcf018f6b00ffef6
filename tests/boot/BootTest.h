#pragma once

#include "boot/Manifest.h"
#include "platform/data/Bytes.h"
#include "platform/data/Json.h"
#include "platform/io/Files.h"
#include "support/GameTest.h"

// A game whose server hands out files and a manifest of the test's own.
class BootTest : public GameTest {
protected:
    // The manifest's entry for a file, which the server has from now on.
    Value serve(const QString& path, const QByteArray& content)
    {
        const QString address = "/files/" + bytes::md5(path.toUtf8() + content);
        server.answer(address, Value::bytes(content));
        return Value::record({{"path", path},
                              {"sha256", bytes::sha256(content)},
                              {"size", content.size()},
                              {"url", server.url() + address}});
    }
    static QString addressOf(const Value& entry) { return QUrl(entry["url"].toString()).path(); }
    int downloads() const { return int(server.calls("/files/*").size()); }

    void publish(const Value& files, const QString& version = "1.1.10")
    {
        server.answer(manifestPath, Value::record({{"hot", Value::record({{"version", version}, {"files", files}})}}));
    }

    QString inStorage(const QString& path) { return main().runtime.settings.storageFolder() + '/' + path; }
    std::string stored(const QString& path)
    {
        const Result<QByteArray> content = files::read(inStorage(path));
        return content ? content->toStdString() : "missing";
    }
};
