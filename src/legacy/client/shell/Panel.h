#pragma once

#include "legacy/client/Context.h"
#include "legacy/client/outside/PanelMovie.h"

namespace legacy {

// Opens full-screen panels, each a movie of its own, and keeps what they tell each other of friends.
class Panel : Member {
public:
    explicit Panel(Context& context) : Member(context) {}

    void show(const QString& name, const QString& frame = {}); // not in a battle, nor on a mission
    void onShowPanel();                                        // loads the current panel and shows it
    void reshow() { onShowPanel(); }
    void hide(const Clip& panel);   // and back to the map
    PanelMoviePtr curPanel() const; // the one on the screen; null if there is none
    const QString& getCurPanelName() const { return curPanelName; }
    bool hasPanel(const QString& name) const { return panelObj.contains(name); }

    // The friend who is visited.
    unsigned visitCharacterId = 0;
    QString visitFacebookId = "";

    // Friends' characters: one by its id, and all of one person by that person's id in the social network. What a cache
    // holds already, it keeps.
    const Value& recruitCharCache() const { return recruitCache; }
    const Value& challengeCharCache() const { return challengeCache; }
    void addRecruitCharCache(const Value& characters);
    void addChallengeCharCache(const Value& characters);
    void updateRecruitCharCache(const QString& key, const Value& list);
    void updateChallengeCharCache(const QString& key, const Value& list);
    void emptyRecruitCharCache();

    // In this run; an id may be there more than once.
    const std::vector<unsigned>& recruitedCharacters() const { return recruited; }
    const std::vector<unsigned>& challengedCharacters() const { return challenged; }
    void setRecruited(unsigned characterId) { recruited.push_back(characterId); }
    void setChallenged(unsigned characterId) { challenged.push_back(characterId); }

private:
    void onInitFinish(const LoadedMoviePtr& movie); // null if it can't be had
    static void insert(Value cache, const QString& key, const Value& characters);
    static void insertAll(const char* operation, const Value& cache, const Value& characters);

    LoadedMovies panelObj;
    PanelMoviePtr shown; // the code of the panel on the screen
    int lastLoad = 0;    // earlier ones no longer count
    QString curPanelName = "", panelFrame;
    Value recruitCache = Value::record(), challengeCache = Value::record();
    std::vector<unsigned> recruited, challenged;
};

} // namespace legacy
