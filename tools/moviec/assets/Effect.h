// An effect of art/effects/, in colours and a size of one's choice.
#pragma once

#include "moviec/assets/Pictures.h"

namespace moviec {

// A clip while it is put together.
struct Scene {
    std::vector<movie::Track> behind, figures, front;

    std::vector<movie::Track> tracks() const;
};

// It plays once, and stays on its last frame.
movie::SpritePtr playedOnce(int frames, std::vector<movie::Track> tracks);

class Effect {
public:
    // Where and when it plays: the caster stands at 0,0 of `space`, the target at x = `distance`.
    struct Showing {
        int first, last;
        QTransform space;
        double distance = 0;
        double speed = 1;
        bool withoutFlight = false; // only what has arrived
    };

    Effect(Workbench& bench, const QString& name, const Colors& colors = {}, double size = 1);

    void show(Scene& scene, const Showing& showing);

    // A drawing of the effects' sheet, in this effect's colours.
    movie::ShapePtr shape(const QString& part, bool swapped = false);

    bool fillsStage() const { return table["at"] == "stage"; }

    const Value table;
    const int frames;

private:
    void showLayer(std::vector<movie::Track>& tracks, const Value& layer, const Showing& showing);
    double shareOfWay(const Value& layer, double time) const;

    Workbench& bench;
    QColor main, second;
    double size;
    std::map<std::pair<QString, bool>, movie::ShapePtr> shapes;
};

} // namespace moviec
