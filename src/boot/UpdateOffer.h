#pragma once

#include "boot/OfferLayer.h"
#include "platform/io/HttpClient.h"

// On Android: asks whether there is a newer application package, offers it, downloads it and hands it to the system's
// installer. The player may put it off for six hours, unless this version can no longer play.
class UpdateOffer {
public:
    UpdateOffer(Main& main, DeviceANE& device) : main(main), device(device) {}
    ~UpdateOffer();

    void auCheck(); // once in a run
    void auServerOutdated();

private:
    // UpdateOffer.cpp: whether there is something to offer, and the player's choices.
    void auFetch();
    QString auAbis() const;
    void onFetched(const HttpResponse& response);
    void auOnManifest(const Value& manifest);
    void auCleanup();
    void auShowOffer();
    void auShow(const OfferPage& page);
    void auClose();
    void choose(OfferPage::Choice choice);
    void auOnLater();
    void auOnBrowser();
    void log(const QString& text) const;

    // UpdateInstall.cpp: from "Update" to the installer.
    QString packageFile() const; // empty if the device has no place for it
    void auOnUpdate();
    void auStartDownload();
    void auPoll();
    void onSilence(const DownloadStatus& status);
    void stopDownload();
    void discardPackage();
    void auInstall();
    void auAskPermission();
    void onActivated();

    Main& main;
    DeviceANE& device;
    int tries = 0;
    bool auOutdated = false;
    std::optional<Release> release;
    std::shared_ptr<OfferLayer> layer;
    QString auAction; // the name of the page on show

    QString lastState;
    int restarts = 0, silences = 0;
    bool awaitsPermission = false;

    HttpCall manifestCall;
    Running overdue, polling;
    Scope scope;
};
