#pragma once

#include <QUrl>

#include <functional>

namespace desktop {

// Opens http and https addresses in the system's browser, and refuses all others.
bool openInBrowser(const QString& address);
// Takes the browser's place, for tests; empty: the system's again.
void replaceBrowser(std::function<void(const QUrl&)> browser);

void copyToClipboard(const QString& text);

} // namespace desktop
