#pragma once

#include "app/CatchUp.h"
#include "app/Registry.h"
#include "app/host/AssetPaths.h"
#include "app/kit/ToolTip.h"
#include "net/AmfManager.h"

// The running game, as Main promises it. From the bottom up the stage holds: the screens and popups, the dialogue box,
// the toasts, the loading overlay or the error screen, the tooltip.
class Game : public Main {
public:
    Game(Runtime& runtime, const Registry& registry);
    ~Game() override;

    // The names that were asked for and have no screen.
    const QStringList& missingScreens() const { return missing; }

    // Orders and places the layers as the game movie does its clips of the same names.
    void layOut(const Clip& gameMovie);

    // GameScreens.cpp
    std::shared_ptr<Screen> loadPanel(const QString& name, bool keep = false) override;
    std::shared_ptr<Screen> openPopup(const QString& name, const Value& arguments = {}) override;
    void loadExternalSwfPanel(const QString& panel, const QString& movie = {}, const Value& arguments = {}) override;
    void removeExternalSwfPanel() override;
    void removeLoadedPanel(const QString& name) override;
    void removeAllLoadedPanels() override;
    void handleVillageHUDVisibility(bool visible = true) override;
    Hold coverHub() override;
    void logout() override;
    bool openStage(const QString& className, const QString& movie) override;
    HudDisplay& HUD() override;

    // GameFeedback.cpp
    void showMessage(const QString& text) override;
    void giveMessage(const QString& text) override;
    void getNotice(const QString& text) override;
    void loading(bool show) override;
    Hold holdLoading() override;
    void getError(const QString& code) override;
    void showBanInfo(const QString& type, const QString& reason, const QString& message,
                     const QString& punishment) override;
    void showDialogue(const QStringList& lines, Action done = {}, const QString& portrait = "shin") override;
    void showDialogueNew(const QStringList& lines, Action done = {}, const Clip& picture = {}) override;
    void giveReward(Gift kind, const Value& rewards, const QString& background = "default") override;
    void getPromotion(const Value& banner) override;
    void levelUp() override;
    void getUpdate() override;
    ToolTip& tooltip() override;

    // Game.cpp
    using Main::service;
    void service(const Request& request, OnReply onReply, bool untilAnswered, OnReply onError) override;
    CatchUp& catchUp() override { return *catchingUp; }
    void openWebPage(const QString& page) override;
    Clip create(const QString& className) override;
    QString url(const QString& assetPath) override { return assets.url(assetPath); }
    void startBgm(const QString& id = "xmas") override;

private:
    struct ExternalPanel {
        QString name;
        std::weak_ptr<Screen> screen;
    };

    const Registry::Entry* lookUp(const QString& name);
    std::shared_ptr<Screen> show(const QString& name, std::shared_ptr<Screen> screen);
    std::shared_ptr<Screen> showReused(const QString& name, const Registry::Entry& entry);
    bool prepareBattle();
    void dropClosedPanels();
    void leaveCharacter();
    void keepFullScreen();
    void resetWebServices();
    Hold share(std::weak_ptr<void>& current, Action whenLetGo);
    Hold holdMessage(const QString& text); // a toast that stays until it is let go

    const Registry& registry;
    AssetPaths assets;
    AmfManager amf_manager;
    std::optional<CatchUp> catchingUp; // a new one for each character
    QHash<QString, movie::MoviePtr> art;
    QStringList missing;

    const Clip document = Clip::container("main");
    const Clip dialogueSlot = Clip::container("dialogue");
    const Clip toastSlot = Clip::container("toasts");
    const Clip overlaySlot = Clip::container("loaderMC");
    const Clip reconnectSlot = Clip::container("reconnect"); // above the overlay of the call that waits for it
    Clip backdrop;                                           // behind all these, while the hub is hidden
    std::optional<ToolTip> sharedTooltip;

    std::map<QString, std::shared_ptr<Screen>> loadedPanels; // those that are built once and shown again
    std::shared_ptr<Screen> kept;
    std::vector<ExternalPanel> externalPanels; // the uppermost last
    std::weak_ptr<void> hubCover, callsWaiting;
    Scope holds; // what happens when those two are let go
    Scope scope;
};
