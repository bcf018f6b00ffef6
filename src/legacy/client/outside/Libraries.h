#pragma once

#include "legacy/client/outside/BattleClient.h"
#include "legacy/client/outside/DocumentMovie.h"
#include "legacy/client/outside/MissionMovies.h"

namespace legacy {

// What the old client relies on and never had in itself. Each answers as if it were absent, until something takes its
// place in `Outside`.

struct LanguageLibrary {
    virtual ~LanguageLibrary() = default;
    virtual Value txt(int /*entry*/) const { return {}; }                    // a text, or a list of texts
    virtual QString btnTxt(const QString& /*key*/) const { return {}; }      // null if it has none
    virtual QString titleTxt(const QString& /*key*/) const { return {}; }    // likewise
    virtual Value FeedDataText(const QString& /*kind*/) const { return {}; } // {confirmmsg, xpconfirmmsg}
    // How to describe an effect of weapons; null if it has no words for it.
    virtual QString effectDataTxt(const QString& /*effect*/) const { return {}; }
};

// It signs. The old game server computes the same.
struct ClientLibrary {
    virtual ~ClientLibrary() = default;
    virtual QString getHash(const QString& /*sessionKey*/, const QString& /*text*/) const { return {}; }
    virtual QString getArrayHash(const QString& /*sessionKey*/, const Value& /*list*/) const { return {}; }
    virtual QString generateHash(const QString& /*first*/, const QString& /*second*/) const { return {}; }
    virtual QString loginSignature() const { return {}; }
};

// The game's tables, in the player's language. It comes after the login.
struct DataLibrary {
    virtual ~DataLibrary() = default;
    virtual Value getMissionDetail() const { return Value::record(); } // by mission id
    virtual Value getEnemy() const { return {}; }                      // its `arr` lists the enemies
    // The other tables, records by id, under the names of the operations that answer them, such as "getSkill". Only
    // "getBodySet" heeds the gender. Missing if there is no such table.
    virtual Value records(const QString& /*operation*/, int /*gender*/ = 0) const { return {}; }
};

// The popups' movie. It stands in the document clip's `popupHolder`.
struct PopupLibrary : LoadedMovie {
    using LoadedMovie::LoadedMovie;
    using Done = std::function<void()>;
    virtual void showInfo(const QString& /*text*/) {}
    virtual void showMissionComplete(const Value& /*mission*/, bool /*levelUp*/) {}
    // "missionComplete02", after a boss: the gains {gold, tp, xp, name, type}, their factors, and items' ids.
    virtual void showBossReward(const Value& /*gains*/, const Value& /*factors*/, const Value& /*items*/,
                                const Done& /*done*/)
    {
    }
    virtual void addReward(const Value& /*ids*/) {} // then `showReward`
    virtual void showReward() {}
    virtual void showLevelUp(const Done& /*done*/) {}
    virtual void showBugReportForm() {}
    virtual void showRewardAlert(const Value& /*rewards*/, const QString& /*text*/, const Done& /*done*/) {}
    virtual void showBonusReward(const Value& /*items*/) {}
    virtual void showAds(const Value& /*advertisements*/) {}
    virtual void showInviteFrdDailyLogin(int /*count*/) {}
    virtual void showVeteranReturnDailyLogin(int /*count*/) {}
    // Those without arguments, by their names: "showTutorial", "showCPMStarAd", "showMailbox", "showInviteFriendPopup",
    // "showNewsfeedRewardPopup", "hideNewsfeedRewardPopup", "showInviteFriendReminderPopup",
    // "hideInviteFriendReminderPopup", "showAchievement", "showTokenEmblemSelection".
    virtual void call(const QString& /*operation*/) {}
    // Makes a movie the popup of that name.
    virtual void mcToPopup(const LoadedMoviePtr& /*movie*/, const QString& /*popup*/, const QString& /*holder*/) {}
};

// The loader on the document clip, which shows how far it is. A movie that can't be had is missing from what `done`
// gets.
struct Preloader : MovieObject {
    using Done = std::function<void(const LoadedMovies&)>;
    struct Versioned {
        QString path, version;
    };
    virtual void loadSwf(const QStringList& /*paths*/, const Done& done, const QString& /*message*/) { done({}); }
    virtual void loadSwfByVersion(const std::vector<Versioned>& /*movies*/, const Done& done,
                                  const QString& /*message*/)
    {
        done({});
    }
    virtual void dynamicLoad(const QString& /*path*/, const std::function<void(const LoadedMoviePtr&)>& done)
    {
        done(nullptr);
    }
    virtual void showLoadingProgress(double /*fraction*/) {}
    virtual void hide() {}
    virtual bool isLoading() const { return false; }
};

// The page that shows the client, and what the platform does for it.
struct HostingPage {
    virtual ~HostingPage() = default;
    virtual bool isAvailable() const { return false; } // whether it can be called
    virtual void call(const QString& /*function*/, const Value& /*arguments*/) {}
    virtual void addCallback(const QString& /*name*/, const std::function<void(const Value& arguments)>& /*answer*/) {}
    virtual void openAddress(const QString& /*address*/, const QString& /*window*/) {}
    virtual void loadPolicyFile(const QString& /*address*/) {}
    virtual void allowDomain(const QString& /*host*/) {} // to script the document
    virtual void setContextMenu(const QStringList& /*items*/) {}
    virtual void setLowQuality() {}
    virtual Value parameters() const { return Value::record(); }
    virtual QString address() const { return {}; }  // of the document movie
    virtual QString hostType() const { return {}; } // "ActiveX", "PlugIn", "Desktop"
    virtual QString runtimeVersion() const { return {}; }
    virtual QString operatingSystem() const { return {}; }
};

// The party server's client, which the network library's movie brings.
struct PartyServer {
    virtual ~PartyServer() = default;
    virtual void init() {}
    // Any other of its operations, by name.
    virtual Value call(const QString& /*operation*/, const Value& /*arguments*/ = {}) { return {}; }
};

struct Outside {
    std::shared_ptr<LanguageLibrary> language = std::make_shared<LanguageLibrary>();
    std::shared_ptr<ClientLibrary> client = std::make_shared<ClientLibrary>();
    std::shared_ptr<DataLibrary> data = std::make_shared<DataLibrary>();
    std::shared_ptr<PopupLibrary> popup = std::make_shared<PopupLibrary>();
    std::shared_ptr<Preloader> preloader = std::make_shared<Preloader>();
    std::shared_ptr<HostingPage> page = std::make_shared<HostingPage>();
    std::shared_ptr<BattleClient> battleClient = std::make_shared<BattleClient>();
    std::shared_ptr<PartyServer> partyServer = std::make_shared<PartyServer>();

    // On the document clip, beside the preloader.
    std::shared_ptr<ConfirmationMovie> confirmation = std::make_shared<ConfirmationMovie>();
    std::shared_ptr<RequestIndicator> amfLoader = std::make_shared<RequestIndicator>();
    std::shared_ptr<DialogueMovie> dialogue = std::make_shared<DialogueMovie>();
    std::shared_ptr<MapMissionScreen> mapMission = std::make_shared<MapMissionScreen>();
    std::shared_ptr<RankMovie> rank = std::make_shared<RankMovie>();
    std::shared_ptr<DailyTaskMovie> dailyTask = std::make_shared<DailyTaskMovie>();
    std::shared_ptr<PopupMovie> specialReward = std::make_shared<PopupMovie>();
    std::shared_ptr<ErrorMovie> error = std::make_shared<ErrorMovie>();
};

} // namespace legacy
