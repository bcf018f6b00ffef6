/*
 * Gives one host name two addresses, a dead one first and a living one second, and checks that
 * HTTP requests and web sockets get through to the living one. For this the program's own
 * getaddrinfo() stands in front of the system's and answers for the invented name. A DeadMachine
 * occupies the first address and a QTcpServer the second, both on the same port, since a URL has
 * room for just one.
 */
#include "net/socket/SocketClient.h"
#include "platform/io/HttpClient.h"
#include "support/Waiting.h"
#include "support/Wire.h"

#include <QTcpServer>
#include <QTcpSocket>
#include <gtest/gtest.h>

#include <arpa/inet.h>
#include <dlfcn.h>
#include <netdb.h>
#include <unistd.h>

namespace {

constexpr char twins[] = "twins.example";

// Takes nobody in, like a machine that is gone: there is no room for who knocks.
class DeadMachine {
public:
    DeadMachine(const char* host, quint16 port)
    {
        address.sin_family = AF_INET;
        address.sin_port = htons(port);
        inet_pton(AF_INET, host, &address.sin_addr);
        bind(door, reinterpret_cast<sockaddr*>(&address), sizeof address);
        // With the shortest possible queue and nobody accepting, the guests below use up the room.
        // Later callers then get no answer at all, where a closed port would refuse them at once.
        listen(door, 0);
        for (const int guest : guests)
            connect(guest, reinterpret_cast<sockaddr*>(&address), sizeof address);
    }
    ~DeadMachine()
    {
        for (const int guest : guests)
            close(guest);
        close(door);
    }

private:
    // Non-blocking, since connecting a guest that finds no room would otherwise hold up the
    // constructor.
    static int newSocket() { return socket(AF_INET, SOCK_STREAM | SOCK_NONBLOCK | SOCK_CLOEXEC, 0); }

    sockaddr_in address{};
    const int door = newSocket();
    const int guests[3]{newSocket(), newSocket(), newSocket()};
};

} // namespace

// This stands before the system's own, and knows one more name.
extern "C" int getaddrinfo(const char* name, const char* service, const addrinfo* hints, addrinfo** found)
{
    // RTLD_NEXT finds the definition after this one. An ordinary call by name would come back here
    // and never end.
    static const auto systems = reinterpret_cast<decltype(&getaddrinfo)>(dlsym(RTLD_NEXT, "getaddrinfo"));
    if (!name || qstrcmp(name, twins) != 0)
        return systems(name, service, hints, found);
    // The order matters: the dead address has to come first, or nothing would have to be passed
    // over.
    for (const char* address : {"127.0.0.2", "127.0.0.1"}) {
        if (const int error = systems(address, service, hints, found))
            return error;
        // Moves on to the empty link at the end of the list, so that the next lookup appends its
        // result instead of replacing the first.
        while (*found)
            found = &(*found)->ai_next;
    }
    return 0;
}

TEST(DeadAddress, IsPassedOverForTheNext)
{
    QTcpServer living;
    living.listen(QHostAddress::LocalHost);
    QObject::connect(&living, &QTcpServer::newConnection,
                     [&] { living.nextPendingConnection()->write("HTTP/1.1 200 OK\r\nContent-Length: 2\r\n\r\nok"); });
    const DeadMachine dead("127.0.0.2", living.serverPort());

    const QUrl address = QString("http://%1:%2").arg(twins).arg(living.serverPort());
    EXPECT_EQ(fetch({.url = address}).body, "ok");
    Clock::instance().sleepThrough(60'000); // which ends all connections
    // With the old connection gone, an address must be chosen anew. The short timeout makes the
    // request fail if that begins with a long wait for the dead one.
    EXPECT_EQ(fetch({.url = address, .idleTimeout = 9'000}).body, "ok") << "the dead address was waited for again";
}

TEST(DeadAddress, HoldsUpNoSocket)
{
    for (const char* scheme : {"ws", "wss"}) {
        QTcpServer living;
        living.listen(QHostAddress::LocalHost);
        const DeadMachine dead("127.0.0.2", living.serverPort());
        SocketClient socket(QString("%1://%2:%3").arg(scheme, twins).arg(living.serverPort()),
                            {.carriesSecrets = false, .attempts = SocketClient::unlimited, .connectTimeout = 3'000});
        socket.connect();
        // It is enough that a connection arrives, so the server needs neither a web socket
        // handshake nor TLS, even for wss.
        EXPECT_TRUE(handleEventsUntil([&] { return living.hasPendingConnections(); })) << scheme;
    }
}
