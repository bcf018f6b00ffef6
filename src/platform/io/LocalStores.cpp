#include "platform/data/Json.h"
#include "platform/io/Files.h"
#include "platform/io/Stores.h"

LocalStores::LocalStores(QString folder) : folder(std::move(folder)) {}

// A name may come from outside, so nothing in it can lead to another folder.
QString LocalStores::fileOf(const QString& name) const
{
    return folder + '/' + QString::fromLatin1(name.toUtf8().toPercentEncoding()) + ".json";
}

Value LocalStores::open(const QString& name)
{
    if (!records.contains(name)) {
        const Result<Value> saved = json::readFile(fileOf(name));
        records.insert(name, saved && saved->isRecord() ? *saved : Value::record());
    }
    return records.value(name);
}

bool LocalStores::flush(const QString& name)
{
    return files::write(fileOf(name), json::write(open(name), json::Layout::Indented));
}

bool LocalStores::clear(const QString& name)
{
    Value record = open(name);
    for (const QString& key : record.keys())
        record.remove(key);
    return files::removeTree(fileOf(name));
}
