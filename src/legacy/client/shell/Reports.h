#pragma once

#include "legacy/client/Context.h"
#include "platform/data/Value.h"

namespace legacy {

// What the client tells the server without the player asking for it.
class Reports : Member {
public:
    explicit Reports(Context& context) : Member(context) {}

    void saveChallengeRecord(unsigned number, unsigned result); // 0 won, 1 lost, 2 and 3 fled
    void saveRecruitRecord(const QString& id, unsigned first, unsigned second);
    void rankup();

    // Something went wrong that the client can't handle: it sends its log, locks the game and shows the error screen.
    void submitLogDump();
    void submitData(); // the same with the data log
    void saveLog(unsigned code, const QString& text);

private:
    void sendLog(const char* service, const QString& log);
    void checkRecord(const Value& reply);
};

} // namespace legacy
