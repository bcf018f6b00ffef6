// Compiles a few lines of XML against the real kit.
#pragma once

#include "moviec/Desk.h"
#include "moviec/screens/Screens.h"
#include "platform/display/Clip.h"
#include "platform/io/Files.h"
#include "support/Checkout.h"
#include "support/Printers.h"

#include <QTemporaryDir>

// Google Test builds a new fixture for each test, so files put into the temporary directory never
// reach another one.
class ScreenTest : public testing::Test {
protected:
    // Linking spares copying the kit, but writing to a path below it would change the checkout.
    ScreenTest() { QFile::link(inCheckout("art/kit"), art.filePath("kit")); }

    void put(const QString& name, const QString& text) { files::write(art.filePath("screens/" + name), text.toUtf8()); }

    std::map<QString, movie::Movie> compile(const QString& xml,
                                            moviec::screens::Purpose purpose = moviec::screens::Purpose::Game)
    {
        // Overwrites the snippet of an earlier call, and the new Desk starts from the files as
        // they are now.
        put("Test.xml", xml);
        moviec::Desk desk(sources, {});
        return moviec::screens::compile(desk, "screens/Test.xml", purpose);
    }

    movie::SpritePtr sprite(const QString& content, const QString& attributes = {})
    {
        // The content begins on the root tag's own line, which matters where line numbers are
        // checked.
        return compile("<clip class='Test' " + attributes + ">" + content + "</clip>").at("game/Test").root;
    }

    Clip clip(const QString& content, const QString& attributes = {}) { return Clip::of(sprite(content, attributes)); }

    static QStringList namesIn(const Clip& parent)
    {
        QStringList names;
        for (const Clip& child : parent.children())
            if (!child.name().isEmpty())
                names << child.name();
        return names;
    }

    // Must stay declared before the sources, which take its path when they are constructed.
    const QTemporaryDir art;
    moviec::Sources sources{art.path()};
};
