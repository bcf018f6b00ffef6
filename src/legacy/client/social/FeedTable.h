#pragma once

#include "legacy/client/data/ButtonData.h"
#include "legacy/client/outside/Libraries.h"

#include <functional>

namespace legacy {

// A wall feed as it was asked for.
struct Post {
    QString kind;
    QString name; // the character's
    QString p1, p2, p3;
};

// How a player on Facebook is asked about a feed of that kind.
struct WallFeed {
    using Words = std::function<QString(const LanguageLibrary& language, const Post& post)>;
    static constexpr int keep = -1;

    const char* kind;
    int id = 0;      // under which the server counts the offers; 0: it doesn't
    Words text = {}; // none: it is posted without asking
    int gold = keep, icon = keep;
    Words title = {}, picture = {}; // of the box that has a picture
    const char* button = ButtonData::SHARE;
    int refusal = 0; // the text that answers a refusal, after which the completion doesn't run

    // Null for a kind that they are never asked about.
    static const WallFeed* published(const Post& post); // `SNS::publishFeed`
    static const WallFeed* shared(const Post& post);    // `SNS::publishShareFeed`
};

} // namespace legacy
