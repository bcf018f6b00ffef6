// Files, stores and the browser.
#include "platform/io/Desktop.h"
#include "platform/io/Files.h"
#include "platform/io/FolderLock.h"
#include "platform/io/Stores.h"
#include "support/FullDisk.h"
#include "support/Printers.h"
#include "support/Waiting.h"

#include <QTemporaryDir>
#include <gtest/gtest.h>

namespace {

TEST(Files, AreWrittenWithTheirFoldersOrFailByName)
{
    const QTemporaryDir folder;
    const QString path = folder.filePath("a/b/file");
    EXPECT_TRUE(files::read(path).error().startsWith(path));
    ASSERT_TRUE(files::write(path, "the longer one") && files::write(path, "short"));
    EXPECT_EQ(*files::read(path), "short");
    EXPECT_FALSE(files::write(path + "/below", "x"));
    EXPECT_FALSE(files::read(folder.path()));
}

TEST(Files, KeepTheirOldContentOnAFullDisk)
{
    const QTemporaryDir folder;
    const QString path = folder.filePath("options.json");
    for (const qsizetype size : {1, 20'000}) { // Qt holds back what is small
        ASSERT_TRUE(files::write(path, "old"));
        const FullDisk disk;
        EXPECT_FALSE(files::write(path, QByteArray(size, 'x'))) << size;
        EXPECT_EQ(*files::read(path), "old") << size;
        EXPECT_EQ(QDir(folder.path()).entryList(QDir::Files | QDir::Hidden), QStringList{"options.json"});
    }
}

TEST(Files, PathsThatLeaveTheirFolderAreRecognised)
{
    for (const char* path : {"a.swf", "items/a..b.swf", "./a"})
        EXPECT_TRUE(files::staysInside(path)) << path;
    for (const char* path : {"", "/etc/passwd", "..", "a/../../b", "a\\..\\b", "C:a", ":/resource"})
        EXPECT_FALSE(files::staysInside(path)) << path;
}

TEST(Files, RemovingNeverFollowsALink)
{
    const QTemporaryDir folder;
    files::write(folder.filePath("kept/file"), "x");
    files::write(folder.filePath("gone/deep/file"), "x");
    for (const char* link : {"gone/link", "link"})
        ASSERT_TRUE(QFile::link(folder.filePath("kept"), folder.filePath(link)));
    for (const char* path : {"gone", "link/", "never there"})
        EXPECT_TRUE(files::removeTree(folder.filePath(path))) << path;
    EXPECT_EQ(QDir(folder.path()).entryList(QDir::AllEntries | QDir::NoDotAndDotDot), QStringList{"kept"});
    EXPECT_TRUE(files::read(folder.filePath("kept/file")));
}

TEST(FolderLock, TellsAFullDiskFromAnotherCopy)
{
    const QTemporaryDir folder;
    const QString path = folder.filePath("in-use.lock");
    QByteArray lock;
    {
        const FolderLock first(folder.path());
        EXPECT_TRUE(first.error().isEmpty());
        EXPECT_TRUE(FolderLock(folder.path()).error().contains("another copy"));
        lock = *files::read(path);
    }
    constexpr int largestProcessId = 4 << 20;
    files::write(path, QByteArray::number(largestProcessId) + lock.mid(lock.indexOf('\n'))); // of one that has died
    {
        const FullDisk disk;
        EXPECT_TRUE(FolderLock(folder.path()).error().startsWith("Nothing can be written"));
    }
    EXPECT_EQ(FolderLock(folder.path()).error(), "");
}

// The lines of a lock: process, program, name of the machine, its id, that of its last start.
TEST(FolderLock, OfAProgramThatHasDiedIsTheNexts)
{
    const QTemporaryDir folder;
    const QString path = folder.filePath("in-use.lock");
    QByteArrayList lock;
    {
        const FolderLock first(folder.path());
        lock = files::read(path)->split('\n');
        EXPECT_TRUE(FolderLock(folder.path()).error().contains("another copy"));
        EXPECT_TRUE(FolderLock(folder.path()).error().contains("another copy")) << "the second took it away";
    }
    ASSERT_EQ(lock.size(), 6);
    // This process bears the number of the dead one, as in a container that has been started again.
    const QByteArrayList nameless{lock[0], lock[1], "elsewhere", "", "", ""};
    for (const QByteArray& left : {lock.join('\n'), nameless.join('\n'), QByteArray()}) {
        files::write(path, left);
        EXPECT_EQ(FolderLock(folder.path()).error(), "") << left.constData();
    }
    files::write(path, (lock.mid(0, 2) + QByteArrayList{"heron's laptop", "1234", "5678", ""}).join('\n'));
    const QString reason = FolderLock(folder.path()).error();
    EXPECT_TRUE(reason.contains("heron's laptop") && reason.contains("delete the file in-use.lock"))
        << reason.toStdString();
    ASSERT_TRUE(QFile::remove(path));
    EXPECT_EQ(FolderLock(folder.path()).error(), "");
}

TEST(LocalStores, KeepWhatWasFlushedWithinTheirFolder)
{
    const QTemporaryDir folder;
    const QString saved = folder.filePath("saved"), name = "../options";
    LocalStores stores(saved);
    Value options = stores.open(name);
    options.set("volume", 0.5);
    ASSERT_TRUE(stores.flush(name));
    options.set("unsaved", true);
    EXPECT_EQ(LocalStores(saved).open(name), Value::record({{"volume", 0.5}}));
    EXPECT_EQ(QDir(saved).entryList(QDir::Files | QDir::Hidden).size(), 1);

    EXPECT_TRUE(stores.clear(name));
    EXPECT_TRUE(options.isEmpty() && options.isSameAs(stores.open(name)));
    EXPECT_TRUE(LocalStores(saved).open(name).isEmpty());

    for (const char* damaged : {"{\"volume\": ", "[1]"}) {
        files::write(saved + "/options.json", damaged);
        EXPECT_EQ(LocalStores(saved).open("options"), Value::record());
    }
}

template <class Answer>
Answer answerTo(auto ask)
{
    std::optional<Answer> answer;
    ask([&](Answer given) { answer.emplace(given); });
    EXPECT_FALSE(answer) << "it answered inside the call";
    handleEventsUntil([&] { return answer.has_value(); });
    return answer.value();
}

bool save(SecretStore& store)
{
    return answerTo<bool>([&](auto done) { store.save("password", "hunter2", done); });
}

std::optional<QString> load(SecretStore& store)
{
    return answerTo<std::optional<QString>>([&](auto done) { store.load("password", done); });
}

TEST(SecretStore, InMemoryKeepsAndForgets)
{
    const auto store = SecretStore::inMemory();
    EXPECT_TRUE(save(*store));
    EXPECT_EQ(load(*store), "hunter2");
    store->forget("password");
    EXPECT_FALSE(load(*store));
}

TEST(SecretStore, WithoutAKeychainServiceNothingIsSavedAndTheCallerIsTold)
{
    qputenv("DBUS_SESSION_BUS_ADDRESS", "unix:path=/nowhere");
    const auto store = SecretStore::keychain("Quillmoor tests");
    EXPECT_FALSE(save(*store));
    EXPECT_FALSE(load(*store));
}

TEST(Desktop, OnlyWebAddressesReachTheBrowser)
{
    QStringList opened;
    desktop::replaceBrowser([&](const QUrl& url) { opened << url.toString(); });
    for (const char* address : {"file:///etc/passwd", "javascript:alert(1)", "ftp://host/a", "http:", "/bin/sh", ""})
        EXPECT_FALSE(desktop::openInBrowser(address)) << address;
    EXPECT_TRUE(desktop::openInBrowser("HTTPS://example.test/go?page=1"));
    EXPECT_EQ(opened, QStringList{"https://example.test/go?page=1"});
    desktop::replaceBrowser({});
}

} // namespace
