// The old client's document movie and the menu bar of its village, as far as its code looks for them.
#pragma once

#include "legacy/client/shell/VillageMap.h"
#include "legacy/data/Timeline.h"
#include "platform/display/StageTest.h"

namespace documents {

// Puts a piece of art on a timeline from frame 1 to the last of the given frames, so that it stays
// there whichever frame the clip goes to.
inline movie::Track track(const QString& name, const movie::Definition& art, int frames)
{
    return sketch::track(name, art, 1, frames);
}

// An empty sprite, for clips that only need to be found by name or to have something put into
// them.
inline movie::SpritePtr holder()
{
    return sketch::sprite({});
}

inline movie::Definition text()
{
    return std::make_shared<const movie::Text>(movie::Text{.box = {0, 0, 100, 30}});
}

// Of two frames, with the marks that some buttons have.
inline movie::SpritePtr button(double x = 0)
{
    // The number is one level down, at numMC.numTxt, while the button's own txt lies directly on
    // it.
    const auto badge = sketch::sprite({.tracks = {sketch::track("numTxt", text())}});
    movie::Sprite art{.frames = 2};
    // Each part spans both frames, so code that switches the button's frame still finds all of
    // them. Only clickMask is moved by x; it is the 60 by 60 area of the button.
    for (const auto& [name, definition] :
         std::initializer_list<std::pair<QString, movie::Definition>>{{"clickMask", sketch::plate({x, 0, 60, 60})},
                                                                      {"newMc", holder()},
                                                                      {"starMC", holder()},
                                                                      {"numMC", badge},
                                                                      {"txt", text()}})
        art.tracks.push_back(track(name, definition, 2));
    return sketch::sprite(std::move(art));
}

// A frame for each screen, and all that stands on them.
inline movie::MoviePtr document()
{
    using legacy::Timeline;
    // Each screen adds a frame and puts its label there. The tracks below span art.frames, so they
    // have to come after this loop: a track added earlier would be missing on the later screens.
    movie::Sprite art;
    for (const char* screen : {Timeline::LOGIN, Timeline::SELCHAR, Timeline::INIT, Timeline::MAP, Timeline::BATTLE,
                               Timeline::PANEL, Timeline::MC_PLAYER, Timeline::ENGAGE, Timeline::MAP_MISSION})
        art.labels.push_back({screen, ++art.frames});
    for (const char* name : {"popupHolder", "mapHolder", "menuHolder", "panelHolder", "overlayHolder",
                             "eventPopupHolder", "mcHolder", "engageHolder", "attentionHolder", "rouletteHolder",
                             "hintsMc", "tutorialHintMc", "selectCharMC", "rr_selectCharMC"})
        art.tracks.push_back(track(name, holder(), art.frames));
    // These all keep x at 0 and so lie over one another.
    for (const QString& name : legacy::VillageMap::ALL_LEFT_BTN_ARR)
        art.tracks.push_back(track(name, button(), art.frames));
    // Raised before each use, so that these five stand apart, at 200, 300, 400, 500 and 600.
    double x = 100;
    for (const char* name : {"attentionBtn", "leftIconUp", "leftIconDown", "rightIconUp", "rightIconDown"})
        art.tracks.push_back(track(name, button(x += 100), art.frames));
    // Its text is on both frames, so it can be filled before the message goes to "show".
    const auto message = sketch::sprite(
        {.frames = 2, .tracks = {track("text", text(), 2)}, .labels = {{"show", 2}}, .rules = {{1, {}}, {2, {}}}});
    art.tracks.push_back(track("popupAdminMessage", message, art.frames));

    // The two frames belong to the inner clip: they are reached as hintIcon.icon, not on hintIcon
    // itself.
    const auto icon = sketch::sprite({.tracks = {sketch::track("icon", sketch::sprite({.frames = 2}))}});
    auto movie = std::make_shared<movie::Movie>();
    movie->root = sketch::sprite(std::move(art));
    // A class and not a track: hints are not on the document from the start, but can be made from
    // it by name.
    movie->classes["Hint"] =
        sketch::sprite({.tracks = {sketch::track("", sketch::rect({0, 0, 200, 25})), sketch::track("hintIcon", icon),
                                   sketch::track("txt", text())}});
    return movie;
}

// Wraps a sprite as the root of a movie that defines no classes.
inline movie::MoviePtr of(movie::Sprite root)
{
    auto movie = std::make_shared<movie::Movie>();
    movie->root = sketch::sprite(std::move(root));
    return movie;
}

// A loaded movie with one class, an empty clip.
inline legacy::LoadedMoviePtr defining(const QString& className)
{
    auto movie = std::make_shared<movie::Movie>();
    // The class is all there is: the movie gets no root here.
    movie->classes[className] = holder();
    return std::make_shared<legacy::LoadedMovie>(movie);
}

// The least that a panel needs here: an idle label on its first frame.
inline movie::MoviePtr panel()
{
    return of({.labels = {{legacy::Timeline::IDLE, 1}}});
}

// The mission buttons lie inside the house, at btnMission.missionBtn1 and btnMission.missionBtn2.
inline movie::MoviePtr village()
{
    const auto house =
        sketch::sprite({.tracks = {sketch::track("missionBtn1", holder()), sketch::track("missionBtn2", holder())}});
    return of({.tracks = {sketch::track("btnMission", house)}});
}

// The status has one labelled frame for each of its two states. The buttons share one place, 800
// to the right and so clear of those in document(), which reach no further than 660.
inline movie::MoviePtr menuBar()
{
    const auto status = sketch::sprite({.frames = 2, .labels = {{"status1", 1}, {"status2", 2}}, .rules = {{1, {}}}});
    movie::Sprite art{.tracks = {sketch::track("characterStatus", status)}};
    // dailyRouletteBtn is joined to the list for this loop alone; the list of the map is not
    // changed.
    for (const QString& name : legacy::VillageMap::ALL_RIGHT_BTN_ARR + QStringList{"dailyRouletteBtn"})
        art.tracks.push_back(sketch::track(name, button(800)));
    return of(std::move(art));
}

} // namespace documents
