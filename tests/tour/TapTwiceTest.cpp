/*
 * Shows that tapEveryButton() tells a button that pays twice from one that pays once. Kiosk offers
 * one of each, and the test expects a single fault, which names the greedy one and the gold.
 */
#include "tour/TapTwice.h"

#include "Storage/Character.h"
#include "support/Checkout.h"
#include "support/Printers.h"
#include "tour/Playthrough.h"

#include <gmock/gmock.h>

namespace {

// Both of its buttons pay at once, but one then does so again.
class Kiosk : public Screen {
public:
    Kiosk(Main& main, LocalServer& server) : Screen(main, Clip::container("Kiosk"))
    {
        const auto pay = [&server] { server.grant({"gold_1"}); };
        const Clip fair = clip.add(Clip::container("fair")), greedy = clip.add(Clip::container("greedy"));
        fair.drawRect({100, 100, 200, 100}, Qt::green);
        greedy.drawRect({400, 100, 200, 100}, Qt::red);
        onClick(greedy, pay);
        onClick(fair, [this, fair, pay] {
            // The handler goes before the payment, so a second tap finds nothing to call.
            offClick(fair);
            pay();
        });
    }
};

TEST(TapTwice, NamesTheButtonWhoseSecondTapPaysAgain)
{
    const Visit visit = tapEveryButton(inContent(""), [](Tour& tour) {
        tour.logIn();
        Character.char_id = LocalServer::readyId;
        // The cast to a reference throws if the tour is no Playthrough, which has the server that
        // Kiosk pays from.
        showScreen<Kiosk>(tour.main().loader, tour.main(), dynamic_cast<Playthrough&>(tour).server);
    });
    EXPECT_EQ(visit.remark, "2");
    EXPECT_THAT(visit.errors, testing::ElementsAre(testing::Truly([](const QString& fault) {
                    return fault.contains("greedy") && fault.contains("gold");
                })));
}

} // namespace
