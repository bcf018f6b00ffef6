// Whatever the game may ask, its own server knows: also behind the buttons that no other test presses.
#include "platform/io/Files.h"
#include "server/Service.h"
#include "support/Checkout.h"

#include <QRegularExpression>
#include <gtest/gtest.h>

namespace server::clientCallsTest {
namespace {

// Other names with a dot in them: messages of live battles, movies, elements with a capital.
const QStringList noServices{"Battle", "Client", "System",           "Room", "Notification", "Quillmoor", "TokenCost",
                             "IconMc", "List_0", "AttackerToDefBtn", "Map_1"};
// What begins these battles comes from a live server: a panel with code of its own, or an event that no screen here
// has.
const QStringList foughtElsewhere{
    "AnniversaryEvent2025", "ChineseNewYear2025", "DeliveryEvent2024",   "EasterEvent2025", "PoseidonEvent2024",
    "RamadhanEvent2025",    "SakuraEvent2023",    "SalusEvent2023",      "SummerEvent2024", "ThanksGivingEvent2023",
    "ValentineEvent2024",   "ValentineEvent2025", "WorldMasterGames2025"};
// The crews' service has these in common with the clans', but no crew screen asks for them.
const QRegularExpression clansAlone("^/crew/(season-histories|player/boost-prestige|.*onigiri.*|battle/opponents.*)$");

// What an expression captures in the game's code.
std::vector<QRegularExpressionMatch> findInClient(const QString& expression)
{
    static const std::map<QString, QString> code = readCode().toStdMap();
    std::vector<QRegularExpressionMatch> found;
    for (const auto& [path, text] : code)
        if (!path.startsWith("server/") && !path.startsWith("legacy/"))
            for (const QRegularExpressionMatch& match : QRegularExpression(expression).globalMatch(text))
                found.push_back(match);
    EXPECT_FALSE(found.empty()) << expression.toStdString();
    return found;
}

void expectMethod(const QString& name)
{
    EXPECT_TRUE(Service::find(name)) << "The server has no " << name.toStdString();
}

TEST(ClientCalls, AreKnownByName)
{
    for (const QRegularExpressionMatch& call : findInClient(R"re((?<!\[)"([A-Z]\w+)\.([a-z]\w+)")re"))
        if (const QString service = call.captured(1), method = call.captured(2);
            !noServices.contains(service) && method != "executeService" &&
            !(method.startsWith("finish") && foughtElsewhere.contains(service)))
            expectMethod(service + u'.' + method);
}

TEST(ClientCalls, AreKnownByTheirAction)
{
    for (const auto& [helper, service] :
         {std::pair{"pet", "PetService."}, {"mail", "MailService."}, {"arena", "ShadowWar."}})
        for (const QRegularExpressionMatch& call : findInClient(helper + QString(R"re(Action\("(\w+)")re")))
            expectMethod(service + call.captured(1));
}

// `post("/request/" + step(charId) + "/accept", …)` asks for "/clan/request/1/accept".
TEST(ClientCalls, OfClansAndCrewsAreKnownByTheirPath)
{
    const QRegularExpression request(R"re(post\w*\(((?:"[^"]*"|step\([\w.]+\)|[ +])+)[,)])re");
    for (const auto& [file, roots] : {std::pair<QString, QStringList>{"Clan", {"/clan"}},
                                      {"Crew", {"/crew"}},
                                      {"GroupService", {"/clan", "/crew"}}}) {
        const QString text = *files::read(inCheckout("src/net/" + file + ".h"));
        EXPECT_GT(text.count(request), 10);
        for (const QRegularExpressionMatch& match : request.globalMatch(text)) {
            static const QRegularExpression step(R"(step\([\w.]+\))"), notation("[\" +]");
            const QString path = match.captured(1).replace(step, "1").remove(notation);
            Value pieces;
            for (const QString& root : roots)
                EXPECT_TRUE(WebService::find(root + path, pieces) || clansAlone.match(root + path).hasMatch())
                    << (root + path).toStdString();
        }
    }
}

} // namespace
} // namespace server::clientCallsTest
