/*
 * Swaps the hosting page under a single environment and checks what it then says of browser,
 * desktop and domain.
 */
#include "legacy/client/utils/Environment.h"
#include "legacy/client/outside/Libraries.h"
#include "support/Printers.h"

#include <gtest/gtest.h>

namespace {

TEST(LegacyEnvironment, TellsABrowserFromADesktop)
{
    struct Page : legacy::HostingPage {
        explicit Page(const QString& host) : host(host) {}
        QString hostType() const override { return host; }
        QString address() const override { return "https://play.moor.example:8443/swf/client.swf"; }
        const QString host;
    };
    // An empty host type is neither of the two, so one answer can't be had by negating the other.
    const struct {
        QString host;
        bool isBrowser, isDesktop;
    } cases[] = {{"ActiveX", true, false}, {"PlugIn", true, false}, {"Desktop", false, true}, {"", false, false}};
    legacy::Context context;
    // Fetched before there is a page: its answers must follow the page of the moment, not one
    // remembered from the start.
    const legacy::Environment& environment = context.the<legacy::Environment>();
    for (const auto& [host, isBrowser, isDesktop] : cases) {
        SCOPED_TRACE(host.toStdString());
        context.the<legacy::Outside>().page = std::make_shared<Page>(host);
        EXPECT_EQ(environment.IS_IN_BROWSER(), isBrowser);
        EXPECT_EQ(environment.IS_IN_AIR(), isDesktop);
        EXPECT_EQ(environment.DOMAIN(), "play.moor.example");
    }
}

} // namespace
