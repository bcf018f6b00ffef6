#pragma once

#include "legacy/client/Context.h"
#include "legacy/client/base/ActionBase.h"
#include "legacy/client/shell/MainProcess.h"
#include "legacy/utils/CreateFilter.h"

namespace legacy {

class Character;

// The hub: it holds the document clip and the libraries, signs what goes to the server, and loads what a character
// needs before the first screen.
class Shell : Member {
public:
    explicit Shell(Context& context) : Member(context) {}
    ~Shell();

    // ---- The document clip. Its frame is the screen on which the game stands.
    void setMainMc(const Clip& document);
    Clip getMainMc() const { return mainMc; } // empty before the start, and again after a fatal error
    void releaseMainMc();                     // from here on nothing changes the screen

    bool gameLockout = false; // the game has given up

    // ---- The libraries
    LoadedMoviePtr lib;                     // "swf/library/library.swf"
    LoadedMoviePtr actionBase;              // has the class "ActionBase"
    ActionBasePtr createActionBase() const; // a fresh one, for a character to move by
    Value text(int entry) const;            // of the language library: a text, or a list of texts

    const Filter dimFilter = CreateFilter::getSaturationFilter(0); // grey: for what can't be used

    // ---- Signatures, under the account's session key
    QString getHash(const QString& text) const;
    QString getArrayHash(const Value& list) const;
    QString updateSequence();                                                // of the next number
    QString generateHash(const QString& first, const QString& second) const; // without the key
    QString getLoginHash() const;                                            // there is no key yet

    // ---- The way to the first screen
    void loadPolicyFiles();
    void checkFeatureControl(const QString& applicationType = {});
    void initRank(); // again and again until the friends are known
    void preloadData();

private:
    void fillCentral();
    void preloadFinish(const LoadedMovies& loaded);
    void dress(Character& player, const LoadedMovies& loaded);
    void placeMovies(const LoadedMovies& loaded);
    void bringHiredNpcs();
    QString villageMapPath() const;

    Clip mainMc;
    int amfSeq = 0;
    const MainProcess::State rankStrip{[this] { initRank(); }};
};

} // namespace legacy
