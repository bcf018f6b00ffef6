#pragma once

#include <QString>

namespace combat {

// Why life or chakra is gained or lost. The rules go by the kind; the words are only what the player reads.
struct Cause {
    enum Kind {
        Other,
        Hit,         // a plain one, to which effects react
        InstantKill, // a world boss survives it
        Absorption,  // only half arrives
        Revival,     // reaches the fallen
        Skill,       // is paid for: gear may save some of it, and a talent all of it
        Talent,      // the same, without that talent
        Unavenged,   // Meridian Kekkai lets it pass
    };

    QString words;
    Kind kind = Other;

    Cause(const char* words, Kind kind = Other) : words(words), kind(kind) {}
    Cause(const QString& words) : words(words) {}

    static Cause hit() { return {"-", Hit}; }
    static Cause instantKill() { return {"Instant Kill -", InstantKill}; }
    static Cause absorption() { return {"Absorb HP +", Absorption}; }
    static Cause revival() { return {"Revived HP +", Revival}; }
    static Cause skill() { return {"- ", Skill}; }
    static Cause talent() { return {"- ", Talent}; }
    static Cause unavenged() { return {"CP -", Unavenged}; }

    bool isPayment() const { return kind == Skill || kind == Talent; }
};

} // namespace combat
