#include "platform/io/LoadQueue.h"

#include "platform/data/Bytes.h"
#include "platform/io/Fetch.h"
#include "platform/io/Files.h"
#include "platform/io/HttpServer.h"
#include "platform/movie/Swf.h"
#include "platform/time/Clock.h"
#include "support/Printers.h"
#include "support/Waiting.h"

#include <QBuffer>
#include <QTemporaryDir>
#include <QThread>
#include <gmock/gmock.h>

using testing::ElementsAre;

namespace {

QByteArray movieWith(const QString& childName)
{
    const movie::Track child{std::make_shared<movie::Sprite>(), childName, 1, 1, {{1}}};
    return swf::write({.root = std::make_shared<movie::Sprite>(movie::Sprite{.tracks = {child}})});
}

QByteArray pictureOf(const QColor& color)
{
    QImage image(7, 3, QImage::Format_RGB32);
    image.fill(color);
    QBuffer png;
    image.save(&png, "PNG");
    return png.data();
}

// The same files can be had from a folder, and under "web/" from a server that can be told to fail first.
class Loading : public testing::Test {
protected:
    Loading()
    {
        put("hero.swf", movieWith("head"));
        put("note.txt", "\xef\xbb\xbfK\xc5\x8dga");
        const QString web = QString("http://127.0.0.1:%1/").arg(*server.open());
        LoadQueue::setResolver([this, web](const QString& path) {
            begun << path;
            return path.startsWith("web/") ? web + path.mid(4) : folder.filePath(path);
        });
    }
    ~Loading() override { LoadQueue::reset(); }

    void put(const QString& name, const QByteArray& content) { files::write(folder.filePath(name), content); }

    HttpAnswer answerTo(const HttpQuestion& question)
    {
        ++requests;
        if (failuresLeft-- > 0)
            return {.status = 503};
        const Result<QByteArray> file = files::read(folder.path() + question.address);
        if (!file)
            return {.status = 404};
        // As some servers name the versions of a file, and others don't.
        const QByteArray digest = bytes::sha256(*file).toLatin1();
        const QByteArray version = naming == "ETag" ? '"' + digest + '"' : "Tue, 10 Mar 2026 " + digest;
        if (!naming.isEmpty() && question[naming == "ETag" ? "If-None-Match" : "If-Modified-Since"] == version)
            return {.status = 304};
        ++filesSent;
        return {.body = *file, .moreHeaders = naming.isEmpty() ? "" : naming + ": " + version + "\r\n"};
    }

    // Through the pauses before a download's next tries.
    static void awaitLoads()
    {
        constexpr qint64 longest = 60'000;
        Clock& clock = Clock::instance();
        EXPECT_TRUE(awaitErrands());
        for (qint64 pause; (pause = clock.untilNextDelay(longest)) < longest;) {
            clock.advance(pause);
            EXPECT_TRUE(awaitErrands());
        }
    }

    // Long enough for a load that was called off to have arrived.
    void awaitStragglers()
    {
        load({"web/note.txt", LoadRequest::Text});
        load({"hero.swf"});
    }

    Loaded load(const LoadRequest& request)
    {
        std::vector<Loaded> answers;
        LoadQueue queue;
        queue.add(request, [&](const Loaded& loaded) {
            EXPECT_TRUE(QThread::currentThread() == qApp->thread());
            EXPECT_GT(Clock::instance().errandsUnderWay(), 0);
            answers.push_back(loaded);
        });
        EXPECT_TRUE(answers.empty()) << "a load never completes inside the call that starts it";
        awaitLoads();
        EXPECT_EQ(answers.size(), 1);
        return answers.at(0);
    }

    QTemporaryDir folder;
    HttpServer server{[this](const HttpQuestion& question, const auto& asker) { asker.answer(answerTo(question)); }};
    int requests = 0, failuresLeft = 0;
    int filesSent = 0;
    QByteArray naming;
    QStringList begun;
};

TEST_F(Loading, EveryKindArrivesFromFilesAndFromTheWeb)
{
    QImage image(7, 3, QImage::Format_ARGB32);
    image.fill(Qt::red);
    image.save(folder.filePath("flag.png"));
    for (const QString from : {"", "web/"}) {
        EXPECT_TRUE(load({from + "hero.swf"}).content.find("head"));
        EXPECT_EQ(load({from + "flag.png", LoadRequest::Picture}).content.width(), 7);
        EXPECT_EQ(load({from + "note.txt", LoadRequest::Text}).text, "Kōga");
        EXPECT_EQ(load({from + "hero.swf", LoadRequest::Bytes}).bytes, movieWith("head"));
    }
}

TEST_F(Loading, OneDefinitionGivesEachRequestATreeOfItsOwnThatOutlivesIt)
{
    for (const QString path : {"hero.swf", "web/hero.swf"}) {
        Loaded first = load({path}), second = load({path});
        EXPECT_EQ(first.movie, second.movie);
        EXPECT_NE(first.content["head"], second.content["head"]);
    }
    EXPECT_EQ(requests, 1);

    Loaded loaded = load({"hero.swf"});
    const std::weak_ptr<const movie::Movie> definition = std::exchange(loaded.movie, {});
    LoadQueue::reset();
    EXPECT_TRUE(handleEventsUntil([&] { return definition.expired(); }));
    EXPECT_TRUE(loaded.content.another().find("head"));
}

TEST_F(Loading, AFileThatChangedIsNotServedStale)
{
    load({"hero.swf"});
    put("hero.swf", movieWith("hand"));
    EXPECT_TRUE(load({"hero.swf"}).content.find("hand"));
    files::removeTree(folder.filePath("hero.swf"));
    EXPECT_FALSE(load({"hero.swf"}).ok());
}

TEST_F(Loading, OnlyFailuresThatMayPassAreTriedAgain)
{
    const struct {
        QString path;
        int failures, requests;
        bool arrives;
        qint64 largest = 0, pauses = 0;
    } cases[] = {
        {"missing.swf", 0, 0, false},
        {"note.txt", 0, 0, false},
        {"web/missing.swf", 0, 1, false},
        {"web/note.txt", 0, 1, false},
        {"web/hero.swf", 0, 1, false, 10},
        {"web/hero.swf", 3, 3, false, 0, 10'000},
        {"web/hero.swf", 2, 3, true, 0, 10'000},
    };
    for (const auto& one : cases) {
        SCOPED_TRACE(one.path.toStdString());
        requests = 0;
        failuresLeft = one.failures;
        const qint64 begun = Clock::instance().now();
        const Loaded loaded = load({.path = one.path, .largest = one.largest});
        EXPECT_EQ(Clock::instance().now() - begun, one.pauses);
        EXPECT_EQ(requests, one.requests);
        EXPECT_EQ(bool(loaded.content), one.arrives);
        EXPECT_EQ(loaded.error.contains(one.path.section('/', -1)), !one.arrives);
    }
}

TEST_F(Loading, ADownloadTravelsOnceForAllWhoWantItEvenIfTheFirstHasLeft)
{
    failuresLeft = 1;
    QStringList arrived;
    std::array<LoadQueue, 3> queues;
    for (int place = 0; LoadQueue & queue : queues)
        queue.add({"web/note.txt", LoadRequest::Text},
                  [&, place = place++](const Loaded& loaded) { arrived << QString::number(place) + loaded.text; });
    queues[0].clear();
    awaitLoads();
    EXPECT_THAT(arrived, testing::UnorderedElementsAre("1Kōga", "2Kōga"));
    EXPECT_EQ(requests, 2) << "one of them failed";
}

TEST_F(Loading, AKeptPictureTravelsAgainOnlyIfTheServerHasAnotherOrCannotTell)
{
    const QByteArray red = pictureOf(Qt::red), blue = pictureOf(Qt::blue),
                     logInPage = "<html>Log in to our network</html>";
    const std::pair<QByteArray, std::array<int, 6>> servers[]{
        {"ETag", {1, 1, 2, 2, 3, 4}}, {"Last-Modified", {1, 1, 2, 2, 3, 4}}, {"", {1, 2, 3, 4, 5, 6}}};
    for (const auto& [header, sent] : servers) {
        naming = header;
        filesSent = 0;
        const LoadRequest request{
            .path = "web/flag.png", .kind = LoadRequest::Bytes, .copy = folder.filePath("kept/" + header)};
        for (int round = 0; const QByteArray& content : {red, red, blue, blue, logInPage, logInPage}) {
            put("flag.png", content);
            EXPECT_EQ(load(request).bytes, content);
            EXPECT_EQ(filesSent, sent[round++]) << header.toStdString();
        }
    }
}

TEST_F(Loading, AKeptPictureThatIsDamagedTravelsAgain)
{
    naming = "ETag";
    const QString copy = folder.filePath("kept");
    const QByteArray picture = pictureOf(Qt::red);
    put("flag.png", picture);
    const auto shown = [&] { return load({.path = "web/flag.png", .kind = LoadRequest::Bytes, .copy = copy}).bytes; };
    EXPECT_EQ(shown(), picture);
    const QByteArray kept = *files::read(copy);
    for (const QByteArray& damaged : {QByteArray(), kept.chopped(1), QByteArray(kept.size(), 0), kept + '!'}) {
        files::write(copy, damaged);
        EXPECT_EQ(shown(), picture);
        EXPECT_EQ(*files::read(copy), kept);
    }
    EXPECT_EQ(filesSent, 5);
}

TEST_F(Loading, AQueueKeepsItsWidthAndTellsOfProgressErrorsAndTheEnd)
{
    LoadQueue queue(2);
    std::vector<double> parts;
    QStringList errors;
    std::vector<QStringList> completions;
    queue.onProgress = [&](double part) { parts.push_back(part); };
    queue.onError = [&](const Loaded& loaded) { errors << loaded.path; };
    queue.onComplete = [&](const std::vector<Loaded>& all) {
        completions.emplace_back();
        for (const Loaded& loaded : all)
            completions.back() << loaded.path;
    };
    queue.add({"web/hero.swf"}, [&](const Loaded&) { queue.add({"note.txt", LoadRequest::Text}); });
    queue.add({"missing.swf"});
    queue.add({"hero.swf"});
    EXPECT_THAT(begun, ElementsAre("web/hero.swf", "missing.swf"));
    EXPECT_FALSE(queue.isIdle());
    EXPECT_TRUE(awaitErrands());
    EXPECT_THAT(errors, ElementsAre("missing.swf"));
    ASSERT_GE(parts.size(), 4);
    EXPECT_LT(parts[parts.size() - 2], 1);
    EXPECT_EQ(parts.back(), 1);

    queue.add({"hero.swf"});
    EXPECT_TRUE(awaitErrands());
    EXPECT_THAT(completions, ElementsAre(ElementsAre("web/hero.swf", "missing.swf", "hero.swf", "note.txt"),
                                         ElementsAre("hero.swf")));
    EXPECT_EQ(queue.size(), 5);
    EXPECT_TRUE(queue.isIdle());
}

TEST_F(Loading, AnEmptiedOrDestroyedQueueCallsNobodyEvenIfItsOwnCallbackDidIt)
{
    for (const bool destroys : {false, true})
        for (const int lastCall : {0, 1, 2, 3, 4, 5, 6, 7}) {
            auto queue = std::make_unique<LoadQueue>(2);
            int calls = 0;
            const auto end = [&] { destroys ? queue.reset() : queue->clear(); };
            const auto count = [&](const auto&) {
                if (++calls == lastCall)
                    end();
            };
            queue->onProgress = count;
            queue->onError = count;
            queue->onComplete = count;
            queue->add({"missing.swf"}, count, count);
            queue->add({"web/note.txt", LoadRequest::Text}, count, count);
            if (lastCall == 0) {
                end();
                EXPECT_EQ(Clock::instance().errandsUnderWay(), 0);
            }
            EXPECT_TRUE(awaitErrands());
            awaitStragglers();
            EXPECT_EQ(calls, lastCall);
        }
}

TEST_F(Loading, LoadsThatTakeTurnsArriveAsTheyWereAskedForEvenIfOneOfThemIsCalledOff)
{
    put("long.txt", QByteArray(8 << 20, 'x'));
    QStringList arrived;
    const auto ask = [&](LoadQueue& queue, const QString& path) {
        queue.add({path, LoadRequest::Text}, [&](const Loaded& loaded) { arrived << loaded.path; });
    };
    Fetch::takeTurns(true);
    std::array<LoadQueue, 5> queues;
    ask(queues[0], "web/note.txt");
    ask(queues[1], "web/long.txt");
    ask(queues[2], "web/none.txt");
    ask(queues[3], "hero.swf");
    ask(queues[4], "note.txt");
    queues[0].clear(); // under way
    queues[3].clear(); // waiting
    EXPECT_TRUE(awaitErrands());
    Fetch::takeTurns(false);
    EXPECT_THAT(arrived, ElementsAre("web/long.txt", "web/none.txt", "note.txt"));
}

TEST_F(Loading, WhatACallbackLetsGoOfIsFreedWithItsEvent)
{
    std::optional<std::weak_ptr<int>> thing;
    LoadQueue::named("panels").add({"hero.swf"}, [&](const Loaded&) {
        const auto made = std::make_shared<int>();
        Clock::instance().releaseLater(made);
        thing = made;
    });
    EXPECT_EQ(LoadQueue::named("panels").size(), 1);
    EXPECT_TRUE(awaitErrands());
    EXPECT_TRUE(thing.value().expired());
}

} // namespace
