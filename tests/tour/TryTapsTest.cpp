/*
 * Puts up a screen with one honest button and three faulty ones, and checks that tryTaps() names
 * just the faulty ones, each for its own reason. A first run without taps finds the buttons, and
 * then each is tapped in a run of its own.
 */
#include "tour/TryTaps.h"

#include "Storage/Character.h"
#include "support/Checkout.h"
#include "support/Printers.h"
#include "tour/Playthrough.h"

#include <gmock/gmock.h>

namespace {

// Three of its buttons change something on the server. One does so again at the second of two quick taps, and one calls
// it a mere question. The fourth stands in a list that moves up.
class Kiosk : public Screen {
public:
    Kiosk(Main& main, LocalServer& server) : Screen(main, Clip::container("Kiosk"))
    {
        onClick(addButton("greedy"), [&server] { server.grant({"gold_1"}); });
        onClick(addButton("honest"), [this] { change("FriendService.recruitable", asPlayer(), nothing); });
        // A purchase sent with ask() instead of change(). The test expects two faults from it when
        // the reply is lost.
        onClick(addButton("mistaken"), [this] { ask("CharacterService.buyItem", asPlayer("item_02", 1), nothing); });
        const Clip ware = clip.add(Clip::container("ware"));
        ware.drawRect({1690, 60, 20, 20}, Qt::red);
        onClick(addButton("row_0"), [ware] { ware.setX(ware.x() + 5); });
    }

private:
    static void nothing(const Value&) {}

    Clip addButton(const char* name)
    {
        const Clip button = clip.add(Clip::container(name));
        // The new button is already counted. In a container that starts empty, "greedy" begins at
        // 100 + 300 * 1 = 400, and "row_0", the fifth child after the ware, at 1600. Its middle,
        // 1700, is also the ware's.
        button.drawRect({100. + 300 * clip.childCount(), 100, 200, 100}, Qt::green);
        return button;
    }
};

TEST(TryTaps, NamesTheButtonsThatPayAgainOrSayWhatIsNotSo)
{
    const auto steps = [](Tour& tour) {
        tour.logIn();
        Character.char_id = LocalServer::readyId;
        showScreen<Kiosk>(tour.main().loader, tour.main(), dynamic_cast<Playthrough&>(tour).server);
    };
    QStringList faults;
    for (const auto& [button, kind] : tryTaps(inContent(""), steps, {}).further)
        for (const QString& fault : tryTaps(inContent(""), steps, {button}).errors)
            faults << button.section('.', -1) + ": " + fault.section(':', 0, 0);
    EXPECT_THAT(faults,
                testing::ElementsAre("greedy: The second of two quick taps does more",
                                     "mistaken: Without the reply to CharacterService.buyItem it says \"Koneksi ke "
                                     "server terputus, silakan coba lagi.\" after character.gold",
                                     "mistaken: Without the reply to CharacterService.buyItem it costs more",
                                     "row_0: The second of two quick taps meets something else"));
}

} // namespace
