// The one door upwards: what any room may ask of the running game. It includes nothing of the game's rooms.
#pragma once

#include "app/Runtime.h"
#include "net/Request.h"
#include "platform/display/Clip.h"

#include <functional>

class CatchUp;
class Screen;
class ToolTip;

// What the HUD shows of the player's state.
class HudDisplay {
public:
    virtual ~HudDisplay() = default;

    virtual void setBasicData() {}      // money, recruits, the way to the next rank
    virtual void loadFrame() {}         // name, level, life, experience
    virtual void checkNotification() {} // unread mail
};

class Main {
public:
    using Action = std::function<void()>;
    using OnReply = std::function<void(const Value&)>;
    using Hold = std::shared_ptr<void>; // something lasts for as long as anybody keeps one

    enum class Gift { Plain, Got, Learned };

    explicit Main(Runtime& runtime) : runtime(runtime) {}
    virtual ~Main() = default;

    Runtime& runtime;
    Clip loader;                    // the screens and popups, in the order in which they were opened
    std::shared_ptr<Screen> combat; // the live battle
    int battleCount = 0;
    QString returnPanel; // the external panel that opens again after a battle
    bool bgm_enabled = false;

    // ---- Screens. A name that the registry doesn't know is answered with a notice.
    virtual std::shared_ptr<Screen> loadPanel(const QString& name, bool keep = false) = 0;
    virtual std::shared_ptr<Screen> openPopup(const QString& name, const Value& arguments = {}) = 0;
    virtual void loadExternalSwfPanel(const QString& panel, const QString& movie = {}, const Value& arguments = {}) = 0;
    virtual void removeExternalSwfPanel() = 0;
    virtual void removeLoadedPanel(const QString& name) = 0;
    virtual void removeAllLoadedPanels() = 0;
    virtual void handleVillageHUDVisibility(bool visible = true) = 0;
    virtual Hold coverHub() = 0; // hides the village and the HUD
    virtual void logout() = 0;
    void removeAllChildsFromLoader() { loader.removeChildren(); }
    virtual bool openStage(const QString& className, const QString& movie) = 0; // false if there is no such class
    QString rpTake() { return std::exchange(returnPanel, {}); }

    // While no HUD stands, one that shows nothing.
    virtual HudDisplay& HUD() = 0;
    void refreshHud();
    // For what else shows the player's state: `refresh` runs whenever the HUD is refreshed.
    Hold followHud(Action refresh);
    // For what shows something of today: `refresh` runs when the player's next day has begun.
    Hold followDay(Action refresh);
    void beginDay();

    // ---- Telling the player.
    virtual void showMessage(const QString& text) = 0; // a toast
    virtual void giveMessage(const QString& text) = 0; // a message that stays for a while
    virtual void getNotice(const QString& text) = 0;   // a notice that waits to be closed
    virtual void loading(bool show) = 0;               // also takes the error screen down
    virtual Hold holdLoading() = 0;                    // the overlay of a call
    virtual void getError(const QString& code) = 0;
    virtual void showBanInfo(const QString& type, const QString& reason, const QString& message,
                             const QString& punishment) = 0;
    virtual void showDialogue(const QStringList& lines, Action done = {}, const QString& portrait = "shin") = 0;
    virtual void showDialogueNew(const QStringList& lines, Action done = {}, const Clip& picture = {}) = 0;
    // Shows rewards, a list or a text with commas; applying them is the caller's business.
    virtual void giveReward(Gift kind, const Value& rewards, const QString& background = "default") = 0;
    virtual void getPromotion(const Value& banner) = 0;
    virtual void levelUp() = 0;
    virtual void getUpdate() = 0;
    virtual ToolTip& tooltip() = 0;

    // ---- The server. Screens use `ask` and `change`.
    QString serverUrl(const QString& path) const { return runtime.settings.server + path; }
    // The reply of a connection that has broken, or of a server that has failed, is a refusal, too (`AmfManager`),
    // unless it is to be asked until it answers. `onError` hears of every such failure meanwhile.
    virtual void service(const Request& request, OnReply onReply = {}, bool untilAnswered = false,
                         OnReply onError = {}) = 0;
    void service(const QString& method, const Value& arguments, OnReply onReply = {}, bool untilAnswered = false)
    {
        service(Request{method, arguments}, std::move(onReply), untilAnswered);
    }
    virtual CatchUp& catchUp() = 0;
    std::function<void(const Request&)> onAsked = [](const Request&) {}; // hears of each `ask`, which may cost nothing
    virtual void openWebPage(const QString& page) = 0;                   // "terms", "download" …

    // ---- Art and music.
    virtual Clip create(const QString& className) = 0; // from the game's own art
    virtual QString url(const QString& assetPath) = 0;
    virtual void startBgm(const QString& id = "xmas") = 0;
    void stopAllBgm() { runtime.sound.pauseAll(); }

private:
    using Followers = std::vector<std::weak_ptr<Action>>;
    static Hold follow(Followers& followers, Action refresh);
    static void tell(Followers followers); // a copy: who hears of it may begin or end to follow

    Followers hudFollowers, dayFollowers;
};
