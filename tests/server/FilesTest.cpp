/*
 * Runs a local server on a temporary content folder and fetches from it over HTTP. The folder
 * links to the real rules and game data but has assets of its own, which the tests rewrite while
 * the server runs. So they can check byte ranges, version tags and the asset lists against
 * contents they know, and that paths outside the served folders give 404.
 */
#include "platform/io/Files.h"
#include "platform/data/Bytes.h"
#include "server/ServerTest.h"

#include <QTemporaryDir>

namespace {

// The game's world, with assets of the test's own.
class ServerFiles : public testing::Test {
protected:
    QString makeContent()
    {
        for (const QString folder : {"rules", "game_data"})
            QFile::link(inContent("server/" + folder), content.filePath(folder));
        // Each digit is its own offset, so the body shows which bytes were sent: 2-4 gives "234".
        files::write(content.filePath("assets/items/a.swf"), "0123456789");
        return content.path();
    }

    // The default isn't a valid range, and the server then answers with the whole file and 200.
    HttpResponse get(const QString& path, const QByteArray& range = "whole")
    {
        return fetch({.url = server.url() + path, .headers = {{"Range", range}}});
    }

    QTemporaryDir content;
    // Must be declared after content, because makeContent() fills that folder while the server is
    // being constructed. The server is also destroyed first, before its folder is removed.
    LocalServer server{{.contentFolder = makeContent(), .passwordRounds = 1}};
};

} // namespace

TEST_F(ServerFiles, ComeWholeOrInRanges)
{
    // The file has ten bytes. "-2" means the last two, an end beyond the file is cut to it, and a
    // start at 10 has nothing left to send, hence 416.
    const std::tuple<QByteArray, int, std::string> cases[] = {{"whole", 200, "0123456789"}, {"bytes=2-4", 206, "234"},
                                                              {"bytes=7-", 206, "789"},     {"bytes=-2", 206, "89"},
                                                              {"bytes=8-99", 206, "89"},    {"bytes=10-", 416, ""}};
    for (const auto& [range, status, body] : cases) {
        const HttpResponse response = get("/assets/items/a.swf?v=1", range);
        EXPECT_EQ(response.status, status) << range.toStdString();
        EXPECT_EQ(response.body.toStdString(), body);
    }
    EXPECT_TRUE(bytes::inflate(get("/game_data/library.bin").body));
    EXPECT_TRUE(get("/go/terms").body.contains("<title>Terms</title>"));
}

TEST_F(ServerFiles, DontTravelAgainToWhoHasThisVersion)
{
    const auto ask = [this](const QByteArray& tags) {
        return fetch({.url = server.url() + "/assets/items/a.swf", .headers = {{"If-None-Match", tags}}});
    };
    const QByteArray tag = ask("none").version;
    // One matching tag among several is enough for 304.
    EXPECT_EQ(ask("\"other\", " + tag).status, 304);
    files::write(content.filePath("assets/items/a.swf"), "another length");
    EXPECT_EQ(ask(tag).body, "another length");
}

TEST_F(ServerFiles, NothingElseCanBeFetched)
{
    // The parent folder is tried plainly, with encoded dots and with an encoded slash; a folder, a
    // missing asset and an unknown page must fail likewise.
    for (const char* path : {"/rules/start.json", "/assets/../rules/start.json", "/assets/%2e%2e/rules/start.json",
                             "/assets/..%2frules%2fstart.json", "/assets/items", "/assets/b.swf", "/go/nowhere"})
        EXPECT_EQ(get(path).status, 404) << path;
    EXPECT_EQ(fetch({.url = server.url() + "/amf", .method = "POST", .body = "nonsense"}).status, 400);
}

TEST_F(ServerFiles, TheListsFollowTheAssets)
{
    // The second pass rewrites the file under the same name, so a size or digest remembered from
    // the first would show.
    for (const QByteArray data : {"first", "and second"}) {
        files::write(content.filePath("assets/mission/b.swf"), data);
        const Value toStart = (*json::read(get("/api/client/android?hot=1").body))["hot"]["files"];
        const Value all = (*json::read(get("/assets/list.json").body))["files"];
        // Only the mission's file is needed at the start; items/a.swf appears in the full list
        // alone.
        EXPECT_EQ(toStart, Value::list({all[1]}));
        EXPECT_EQ(all[0]["path"], "items/a.swf");
        EXPECT_EQ(all[1]["path"], "mission/b.swf");
        EXPECT_EQ(all[1]["size"], data.size());
        EXPECT_EQ(all[1]["sha256"], bytes::sha256(data));
        EXPECT_EQ(fetch({.url = all[1]["url"].toString()}).body, data);
    }
}
