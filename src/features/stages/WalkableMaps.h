#pragma once

#include "app/kit/ScreenPart.h"

// The maps of a stage, on which the player's figure walks to wherever is tapped. What stands on them is the stage's
// business: it says what can be touched, and what happens then.
//
// The art (art/screens/features/stages/maps.xml) has a clip "Map_" and its number for each. In it `char_mc` holds the
// figure and remembers where it stood, and `ground` is where its feet may go: one rectangle, or several as children.
class WalkableMaps : public ScreenPart {
public:
    // A person, an enemy, a way out. An empty or hidden one can't be touched.
    struct Spot {
        QString element;              // a path in the map; it shows "open" or "shut" if it has those labels
        Main::Action touched;         // the walk has stopped by then
        std::function<bool()> isOpen; // while it says no, the figure walks through
        Main::Action barred;          // unless this is there to stop it
        QRectF region;                // touched by whoever's feet are in here, in place of the element
    };
    // In pixels. The walk ends within `reach` of the tapped point, with a last whole step or exactly on it.
    struct Gait {
        double step = 10, reach = 10;
        bool snaps = false;
    };
    struct Map {
        std::vector<Spot> spots; // of those that a step touches, the first acts
        Main::Action entered;
        Gait gait;
    };

    WalkableMaps(Screen& screen, const Clip& panelMC);

    void add(int number, Map map);
    Spot exitTo(int number, const QString& element, std::function<bool()> isOpen = {});

    // An enemy's figure in one of the current map's holders, or with the player's own id their double. A figure that
    // can't be loaded leaves a marker to walk into, since a stage may have no other way out than its battles.
    void getEnemy(const QString& id, const QString& holder);
    void removeEnemy(const QString& holder);
    // Leaves it hidden and empty, too, but whoever stood there stays to be seen: the clip that this answers.
    Clip callOut(const QString& holder);

    void initMap(int number);
    void hideMaps(); // as for a battle
    void showMap();  // the current one, with its spots as they are by now
    Clip map_mc() const { return panelMC.numbered("Map_", current); }

private:
    void onDestroy() override { player_mc->destroy(); }

    void onGotoPos(QPointF stagePoint);
    void onCharMove();
    bool isTouching(const Spot& spot, QPointF feet) const;
    void face(double towardsX) const;
    void stand();

    const Clip panelMC;
    const std::shared_ptr<Screen> player_mc;
    std::map<int, Map> maps;
    std::map<int, const Spot*> touchedLast; // on each map
    int current = 0;
    QPointF clickPoint;
    Running walk;
};
