// An element with a timeline, which makes, moves and drops the children that its art describes.
#pragma once

#include "platform/display/Listeners.h"

#include <limits>

namespace display {

class Sprite : public Element {
public:
    // What a frame does in place of the art's rule: a task of some Scope, another rule, or nothing.
    struct Action {
        std::weak_ptr<timing::Task> task;
        std::optional<movie::EndRule> rule;
    };
    // The art's children have even depths, by their tracks. A child added by code takes the odd one above the child
    // that lies under it, or one of these two.
    static constexpr int bottomDepth = -1, topDepth = std::numeric_limits<int>::max();

    explicit Sprite(movie::SpritePtr art);
    ~Sprite() override;
    static std::shared_ptr<Sprite> make(movie::SpritePtr art); // on its first frame
    static Sprite* of(Element* element)
    {
        return element && element->kind == Kind::Sprite ? static_cast<Sprite*>(element) : nullptr;
    }

    const movie::SpritePtr art;

    int currentFrame() const { return frame; }
    bool isPlaying() const { return playing && art->frames > 1; }
    void setPlaying(bool play);
    void jump(int target, bool play);
    void stepByHand();
    void setAction(int actionFrame, Action action);

    // Also a child of the art that code has taken away, while its range lasts.
    std::shared_ptr<Element> childNamed(QStringView childName) const;

private:
    friend class Timelines;

    struct Slot {
        std::shared_ptr<Element> element; // while the frame is in the track's range
        const movie::Key* key = nullptr;  // the one that was applied last
    };

    bool needsSteps() const { return !begun || isPlaying(); }
    int frameAfter() const { return frame < art->frames ? frame + 1 : 1; }
    void step();
    void enter(int target);
    Elements build();
    void create(size_t track);
    void applyKey(Slot& slot, const movie::Track& track);
    void linkMasks();
    void runAction();
    void follow(movie::EndRule rule);

    std::vector<Slot> cast; // one for each track
    std::map<int, Action> actions;
    int frame = 1;
    bool playing = true;
    bool begun = false; // it has entered its first frame, or code has taken over
    unsigned entries = 0;
    quint64 enrolledIn = 0, movedInRound = 0; // for Timelines
};

} // namespace display
