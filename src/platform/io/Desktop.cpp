#include "platform/io/Desktop.h"

#include <QClipboard>
#include <QDesktopServices>
#include <QGuiApplication>

namespace desktop {
namespace {

std::function<void(const QUrl&)> otherBrowser;

} // namespace

bool openInBrowser(const QString& address)
{
    const QUrl url(address.trimmed());
    if (!url.isValid() || url.host().isEmpty() || (url.scheme() != "http" && url.scheme() != "https"))
        return false;
    if (!otherBrowser)
        return QDesktopServices::openUrl(url);
    otherBrowser(url);
    return true;
}

void replaceBrowser(std::function<void(const QUrl&)> browser)
{
    otherBrowser = std::move(browser);
}

void copyToClipboard(const QString& text)
{
    QGuiApplication::clipboard()->setText(text);
}

} // namespace desktop
