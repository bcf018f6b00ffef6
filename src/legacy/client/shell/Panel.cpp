/*
 * Puts full-screen panels on the stage and keeps two caches of friends' characters. `show` records
 * the name and frame, then reaches `onShowPanel` directly, or by way of the panel screen when
 * another screen is up. From there the movie is loaded asynchronously, and `onInitFinish` adds its
 * clip and starts it at the recorded frame, or goes back to the map if there is no movie.
 */
#include "legacy/client/shell/Panel.h"

#include "legacy/client/missions/Mission.h"
#include "legacy/client/shell/MapMenu.h"
#include "legacy/client/shell/Movies.h"
#include "legacy/client/shell/Popups.h"
#include "legacy/client/shell/Requests.h"
#include "legacy/client/shell/Screens.h"
#include "legacy/client/shell/Shell.h"
#include "legacy/data/Timeline.h"
#include "legacy/utils/Out.h"

namespace legacy {

void Panel::show(const QString& name, const QString& frame)
{
    constexpr int inBattleText = 607, onMissionText = 608;
    const QString screen = the<Movies>().checkGameStatus();
    if (screen == Timeline::BATTLE || !the<Mission>().onMission().isNull()) {
        const int text = screen == Timeline::BATTLE ? inBattleText : onMissionText;
        return the<Popups>().showInfo(the<Shell>().text(text).toString());
    }

    // Name and frame are stored before any change of screen, because `onShowPanel` and
    // `onInitFinish` read them from these fields. The old name tells which panel is being left.
    const QString previous = std::exchange(curPanelName, name);
    panelFrame = frame;
    if (screen != Timeline::PANEL)
        return the<Screens>().gotoPanel(); // whose frame calls `onShowPanel`
    // The timer is stopped while the academy's clip is still on the screen; once that is removed,
    // `curPanel` no longer finds it.
    if (previous == "academy")
        codeOf<PanelMovie>(curPanel())->stopTrainingTimer();
    the<Screens>().removePanel(the<Screens>().getPanel());
    onShowPanel();
}

void Panel::onShowPanel()
{
    if (hasPanel(curPanelName))
        return;
    const QString path = "swf/panels/" + curPanelName + ".swf";
    // Each load takes a new number. If A starts load 1 and B starts load 2 before A arrives, A
    // finds that 1 isn't 2 and is dropped, so it can't cover B.
    the<Movies>().loadSwf({path}, [this, path, load = ++lastLoad](const LoadedMovies& loaded) {
        if (load == lastLoad)
            onInitFinish(loaded.value(path));
    });
}

void Panel::onInitFinish(const LoadedMoviePtr& movie)
{
    if (!movie) {
        Out::error("Panel", "The panel " + curPanelName + " can't be loaded");
        return the<MapMenu>().gotoMap();
    }
    the<Screens>().addPanel(movie->clip);
    shown = std::dynamic_pointer_cast<PanelMovie>(movie);
    if (shown)
        shown->show(panelFrame);
    else
        the<Requests>().onError("302");
}

void Panel::hide(const Clip& panel)
{
    panel.gotoAndStop(Timeline::IDLE);
    the<Screens>().removePanel(panel);
    the<MapMenu>().gotoMap();
}

PanelMoviePtr Panel::curPanel() const
{
    // `shown` isn't cleared when a panel is removed, so its clip is compared with the one on the
    // screen.
    return shown && shown->clip == the<Screens>().getPanel() ? shown : nullptr;
}

// ---- Friends

void Panel::insert(Value cache, const QString& key, const Value& characters)
{
    // The first entry under a key wins, even for the update methods; a recruit can be cached anew
    // only after `emptyRecruitCharCache`.
    if (!cache.has(key))
        cache.set(key, characters);
}

void Panel::insertAll(const char* operation, const Value& cache, const Value& characters)
{
    for (int position = 0; const auto& [key, character] : characters.fields()) {
        Out::debug("Panel", QString("%1 :: caching keys[%2] %3").arg(operation).arg(position++).arg(key));
        insert(cache, key, character);
    }
}

void Panel::addRecruitCharCache(const Value& characters)
{
    insertAll("addRecruitCharCache", recruitCache, characters);
}

void Panel::addChallengeCharCache(const Value& characters)
{
    insertAll("addChallengeCharCache", challengeCache, characters);
}

void Panel::updateRecruitCharCache(const QString& key, const Value& list)
{
    insert(recruitCache, key, list);
}

void Panel::updateChallengeCharCache(const QString& key, const Value& list)
{
    insert(challengeCache, key, list);
}

void Panel::emptyRecruitCharCache()
{
    Out::debug("Panel", "emptyRecruitCharCache");
    recruitCache = Value::record();
}

} // namespace legacy
