/*
 * Searches the program's sources for screen names written as literals and looks each one up in the
 * whole registry, so that a misspelt name fails here.
 */
#include "app/Registry.h"
#include "support/Checkout.h"

#include <QRegularExpression>
#include <gtest/gtest.h>

// A button that no other test presses may ask for a screen that nobody has entered.
TEST(Screens, AreThereUnderEveryNameThatTheCodeOpens)
{
    const QRegularExpression name(
        R"re((?:loadPanel|loadExternalSwfPanel|openPopup)\("([\w.]+)"[,)]|"((?:Panels|Popups|Managers)\.\w+)"(?! \+))re");
    const QString onlyOnALiveServer = "ChristmasDialogue";
    const Registry registry = Registry::whole();
    int found = 0;
    for (const auto& [path, text] : readCode().toStdMap()) {
        if (path.startsWith("server/") || path.startsWith("legacy/") || path.endsWith("Screens.cpp"))
            continue;
        for (const QRegularExpressionMatch& match : name.globalMatch(text)) {
            // A match fills one of the two groups and leaves the other empty, so joining them
            // gives the name.
            const QString screen = match.captured(1) + match.captured(2);
            EXPECT_TRUE(registry.find(screen) || screen == onlyOnALiveServer) << qPrintable(path + " opens " + screen);
            ++found;
        }
    }
    // Without this, a pattern that no longer matches would pass unnoticed.
    EXPECT_GT(found, 100);
}
