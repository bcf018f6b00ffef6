// Curl, which moves the bytes of all requests, on a thread of its own: it reads certificates and shakes hands for
// longer than a frame may last.
#pragma once

#include "platform/io/HttpClient.h"

#include <QElapsedTimer>
#include <QObject>
#include <QSemaphore>

#include <deque>
#include <map>
#include <mutex>
#include <optional>
#include <thread>

#include <curl/curl.h>

// A connection that was idle for longer may be forgotten on the way, and then swallows what is sent over it.
constexpr int longestIdleness = 15'000; // milliseconds

class Wire : private QObject {
public:
    struct News {
        int request = 0;
        int status = 0;
        QByteArray piece;                    // of the body, if it comes in pieces
        qint64 received = 0, total = -1;     // bytes
        std::optional<HttpResponse> outcome; // the last that is heard of the request
    };

    // `onNews` runs on the game's thread. That is also where the other functions are to be called.
    explicit Wire(std::function<void(const News&)> onNews);
    ~Wire() override;

    // Curl leaves what was idle for long, but the time that a machine sleeps doesn't count for it.
    void send(int number, HttpRequest request, bool hasSlept);
    void drop(int number); // before whatever is sent later

private:
    class Exchange;

    // From one thread to the other.
    template <class Letter>
    class Mailbox {
    public:
        void put(Letter letter)
        {
            const std::lock_guard lock(mutex);
            letters.push_back(std::move(letter));
        }
        std::optional<Letter> take()
        {
            const std::lock_guard lock(mutex);
            if (letters.empty())
                return {};
            std::optional<Letter> first(std::move(letters.front()));
            letters.pop_front();
            return first;
        }

    private:
        std::mutex mutex;
        std::deque<Letter> letters;
    };

    void order(std::function<void()> task);
    void customEvent(QEvent* event) override;

    // The rest is for curl's thread.
    void work();
    void wait();
    void tellOutcomes();
    void tell(const News& latest);
    void advise(const QByteArray& address) { advice = curl_slist_append(advice, address.constData()); }
    qint64 now() const { return clock.elapsed() - waited; }

    const std::function<void(const News&)> onNews;
    Mailbox<std::function<void()>> orders;
    Mailbox<News> news;
    QSemaphore room{64}; // for news that the game hasn't heard yet

    CURLM* const multi = curl_multi_init();
    CURLSH* const memory = curl_share_init(); // of cookies, by which servers may tell who has asked before, and TLS
    std::map<int, std::unique_ptr<Exchange>> exchanges; // by the request's number
    std::map<int, curl_socket_t> kept;                  // for the next request, by this machine's port
    curl_slist* advice = nullptr;                       // for curl, about servers' addresses
    QElapsedTimer clock;
    qint64 waited = 0; // milliseconds in which the game was too busy to listen: they are nobody's silence
    bool isOver = false;
    std::thread thread;
};
