#pragma once

namespace legacy {

// Six of the old client's movies brought a copy of it each. It stands here once, and this is where those copies differ.
struct Copy {
    bool raisesToTop = true;        // GF::moveToFront; if not, to a fixed place
    bool tellsOfFailures = true;    // GF, in the debug output
    bool translatesOff = true;      // Main::disableButton looks its label up
    bool isLater = true;            // AppData speaks Thai
    bool tellsWhyLoadsFail = false; // DynamicLoader, in the log
    bool playsNoTracks = false;     // Mixer::playMusic may get none
    bool hasLaterData = true;       // Data is of the last build
    bool hasCapitals = false;       // on some buttons, in ButtonData
};

namespace copies {
inline constexpr Copy photoHunt{.isLater = false}, healing{.raisesToTop = false}, frontLineRun{.hasLaterData = false},
    skillQuiz, targetShooting{.raisesToTop = false},
    tutorChapter{.raisesToTop = false,
                 .tellsOfFailures = false,
                 .translatesOff = false,
                 .tellsWhyLoadsFail = true,
                 .playsNoTracks = true,
                 .hasCapitals = true};
}

} // namespace legacy
