#pragma once

#include "assembly/Client.h"
#include "server/LocalServer.h"

#include <QTemporaryDir>

// The game against a local server of its own, without a window, played by a program: by the tour and by the tests.
// The clock is turned by hand and stands still while a call or a load is under way, so that a run is always the same.
// On the server it is 10 March 2026 until somebody sets another time.
// What can't be done, such as a click on something hidden, is logged as an error.
class Playthrough : public Tour {
    QTemporaryDir folder;
    const QString contentFolder;

public:
    explicit Playthrough(const QString& contentFolder);
    ~Playthrough() override;

    LocalServer server;
    QList<QUrl> browsed;                // what was opened in the browser
    QString dataFolder = folder.path(); // the player's own, from the next start on

    Client& client() { return *running; }
    Main& main() override { return running->game; }
    // Ends the game and makes a new one on the same device and server.
    void restart();
    // The same on another server, with an account of that one. `server` then hears nothing more of the game.
    void playOn(const QString& address, const LocalServer::Credentials& account);

    void startUp() override;
    void logIn() override;
    void enterVillage() override;
    void enterVillageAs(const QString& name) override;
    void open(const QString& name) override;
    void click(const QString& path) override;
    void hover(const QString& path) override;
    void type(const QString& path, const QString& text) override;
    void press(int key) override;
    void wait(int milliseconds) override;
    int characterId(const QString& name) override { return server.characterId(name); }
    void setServerTime(const QDateTime& time) override { server.setTime(time); }
    void answer(const QString& method, const Value& reply) override { server.answer(method, reply); }

    // Waits for calls, loads and sockets without turning the clock. A call that the server keeps silent doesn't count.
    void settle();
    void click(const Clip& element);
    void click(QPointF point, int pause = Stage::unhurried); // milliseconds since the press before
    // Once more before a hand can have seen what the first tap has done. A near server has answered by then.
    void clickTwice(const QString& path);
    void clickTwice(QPointF point, const std::function<void()>& between = {});
    std::optional<QPointF> pointOn(const Clip& element); // where a finger would reach it: near its middle
    bool canClick(const QString& path) { return pointOn(find(path)).has_value(); }
    // Presses the middle of an element, moves by `way` and lets go.
    void drag(const QString& path, QPointF way);

    // All that isn't hidden within a clip, back to front. A figure is one thing.
    static std::vector<Clip> allWithin(const Clip& holder, const std::function<bool(const Clip&)>& isWanted);
    std::vector<Clip> buttons(); // whatever listens for a tap, and may yet be covered

    // The screens that stand, the uppermost first.
    std::vector<Clip> screens();
    Clip screen(const QString& name); // by its name in the registry or the class of its art; empty if it doesn't stand
    Clip find(const QString& path);
    Clip at(const QString& path); // must exist
    bool shown(const QString& path) { return find(path).isShown(); }
    QString text(const QString& path) { return at(path).text(); }
    // What toasts, timed messages and notices are telling the player, the oldest first.
    QStringList told();

    // What the game was only to ask, and has paid for: its verb is wrong, for a lost reply would make it pay again.
    QStringList paidByAsking();

    QImage picture();

private:
    void finishErrands();
    Value ask(const QString& method, const Value& arguments);

    QString serverAddress;
    LocalServer::Credentials credentials;
    QSet<QString> asked;         // the names, as the server says them
    int longestErrand = 300'000; // milliseconds
    std::optional<Client> running;
};
