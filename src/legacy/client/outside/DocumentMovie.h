#pragma once

#include "legacy/client/outside/PanelMovie.h"

#include <functional>
#include <variant>

namespace legacy {

// What stands on the document clip with code of its own. `Outside` holds what comes with the document movie, `Umbravel`
// what is loaded.

// What a dialog is handed: words, numbers and flags, a clip, or what a button of it does.
using DialogArgument = std::variant<Value, Clip, std::function<void()>>;

// "confirmationMc": it owns all dialogs, their looks and their closing. Of two actions, the first belongs to the button
// that agrees.
struct ConfirmationMovie : MovieObject {
    using MovieObject::MovieObject;
    virtual void call(const QString& /*operation*/, const std::vector<DialogArgument>& /*arguments*/) {}
};

// "amfLoader": it covers the screen while a request is under way.
struct RequestIndicator : MovieObject {
    using MovieObject::MovieObject;
    virtual void show() {}
    virtual void hide() {}
};

// "dialogueMc"
struct DialogueMovie : MovieObject {
    using MovieObject::MovieObject;
    virtual void show(const Value& /*dialogue*/, unsigned /*step*/) {}
    virtual void setDialogueCB(const std::function<void()>& /*done*/) {}
};

// "rankMc", on the document clip's parent: the friends' ranking
struct RankMovie : MovieObject {
    using MovieObject::MovieObject;
    virtual void init() {}
};

// "dailyTaskMc"
struct DailyTaskMovie : MovieObject {
    using MovieObject::MovieObject;
    virtual void gotoGet() {}
    virtual void gotoShow() {}
};

// "errorMc", on the document clip's parent
struct ErrorMovie : MovieObject {
    using MovieObject::MovieObject;
    virtual void show(const QString& /*title*/, const QString& /*text*/) {}
};

// What is put over the village: a popup panel, the achievements, a lock's notice.
struct PopupMovie : MovieObject {
    using MovieObject::MovieObject;
    virtual void show() {}
};

// The village, `Umbravel::mapMc`
struct VillageMovie : LoadedMovie {
    using LoadedMovie::LoadedMovie;
    virtual void initBuildings() {}
    virtual void showMapCoin(bool /*visible*/) {}
};

// What fighters meet before, `Umbravel::engageMc`
struct EngageMovie : LoadedMovie {
    using LoadedMovie::LoadedMovie;
    virtual void show() {}
    virtual void pause() {}
    virtual void hide() {}
    virtual void addMainChar(const Clip& /*figure*/) {}
};

} // namespace legacy
