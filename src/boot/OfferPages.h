// All that the update offer says to the player, and what the player may answer.
#pragma once

#include "boot/DeviceANE.h"
#include "boot/Release.h"

struct OfferPage {
    enum Choice { Update, Later, Website, Cancel, Browser, DiscardAndBrowser, Settings, Install };
    struct Button {
        QString caption;
        Choice choice;
    };

    QString name, title, body;
    std::vector<Button> buttons; // one to three, the main one first
};

// A forced release has no button that puts it off.
namespace offerPages {

OfferPage offer(const Release& release, bool isDownloaded);
OfferPage download(const Release& release);
OfferPage error(const Release& release, const QString& reason);
OfferPage permission(const Release& release);
OfferPage browser(const Release& release);
OfferPage installer(const Release& release);

QString progress(const DownloadStatus& status);     // empty unless the download is under way
QString savedOfTotal(const DownloadStatus& status); // "1.5 MB / 300 MB"

} // namespace offerPages
