#pragma once

#include "legacy/client/outside/Libraries.h"

namespace legacy {

// What rises over a fighter on account of an effect. Some effects say more than one thing: each has a row of its own.
//
// In `words`, braces hold a text of the language library: "{330}", or of a list there, "{2001.4}". "{880:duration}" is
// a text with a place for that field of the effect. "{duration}" is the field alone, "{whole damage}" the field without
// its fraction, "{HP}" and "{CP}" are titles. Three fields are worked out: `turnsAfter` this one, `percent`, the amount
// of a hundred, and `rounded`, the whole amount. A "%" after a field's name is written, too.
struct EffectWords {
    const char* effect;
    const char* words;

    static QString write(const LanguageLibrary& language, const QString& words, const Value& effect);
};

} // namespace legacy
