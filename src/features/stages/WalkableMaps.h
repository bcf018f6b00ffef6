#pragma once

#include "app/kit/ScreenPart.h"

// The maps of a stage, on which the player's figure walks to wherever is tapped. What stands on them is the stage's
// business: it says what can be touched, and what happens then.
//
// The art (art/screens/features/stages/maps.xml) has a clip "Map_" and its number for each. In it `char_mc` holds the
// figure and remembers where it stood, and `ground` is where its feet may go.
class WalkableMaps : public ScreenPart {
public:
    // A person, an enemy, a way out. An empty holder can't be touched.
    struct Spot {
        QString element;              // a path in the map; it shows "open" or "shut" if it has those labels
        Main::Action touched;         // the walk has stopped by then
        std::function<bool()> isOpen; // while it says no, the figure walks through
    };
    struct Map {
        std::vector<Spot> spots; // of those that a step touches, the first acts
        Main::Action entered;
        double step = 10; // pixels a frame
    };

    WalkableMaps(Screen& screen, const Clip& panelMC);

    void add(int number, Map map);
    Spot exitTo(int number, const QString& element, std::function<bool()> isOpen = {});

    void initMap(int number);
    void hideMaps(); // as for a battle
    void showMap();  // the current one, with its spots as they are by now
    Clip map_mc() const { return panelMC.numbered("Map_", current); }

private:
    void onDestroy() override { player_mc->destroy(); }

    void onGotoPos(QPointF stagePoint);
    void onCharMove();
    bool isTouching(const Spot& spot) const;
    void face(double towardsX) const;
    void stand();

    const Clip panelMC;
    const std::shared_ptr<Screen> player_mc;
    std::map<int, Map> maps;
    std::map<int, QString> leftBy; // the exit on which the figure stands when it comes back to a map
    int current = 0;
    QPointF clickPoint;
    Running walk;
};
