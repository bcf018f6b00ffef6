// What a feature remembers while none of its screens stands. It is declared in the feature's own header, so that a new
// field rebuilds that feature alone:
//
//     struct ShrineVisit {
//         int page = 1;
//     };
//     inline FeatureState<ShrineVisit> Shrine; // Shrine.page
#pragma once

enum class Lasts {
    ForTheCharacter, // until the log-out or a change of character
    ForTheRun,       // each test is a run of its own
};

// Makes every state that lasts no longer than this as it was at the start.
void endFeatureStates(Lasts ending);

class AnyFeatureState {
public:
    AnyFeatureState(const AnyFeatureState&) = delete;
    virtual void reset() = 0;

protected:
    explicit AnyFeatureState(Lasts lasts);
    ~AnyFeatureState();
};

template <class Fields, Lasts lasts = Lasts::ForTheCharacter>
class FeatureState final : public Fields, private AnyFeatureState {
public:
    FeatureState() : Fields(), AnyFeatureState(lasts) {}

    void reset() override { static_cast<Fields&>(*this) = Fields(); }
};
