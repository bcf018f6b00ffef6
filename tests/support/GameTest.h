#pragma once

#include "Storage/Character.h"
#include "platform/ErrorLog.h"
#include "platform/data/FileShelf.h"
#include "support/Checkout.h"
#include "support/Printers.h"
#include "tour/Playthrough.h"

#include <gmock/gmock.h>

// A test that plays: a fresh game against a fresh local server. It fails on any logged error, and a test that has
// failed leaves a picture of the stage in build/failed/.
class GameTest : public testing::Test, public ErrorLog, public Playthrough {
protected:
    GameTest() : Playthrough(inContent(""))
    {
        fileShelvesAreOpen = true; // for the next one
        server.recordCalls();
    }

    void TearDown() override
    {
        EXPECT_THAT(takeErrors(), testing::IsEmpty());
        EXPECT_THAT(paidByAsking(), testing::IsEmpty()) << "it was asked, and not changed";
        if (!HasFailure())
            return;
        const testing::TestInfo& test = *testing::UnitTest::GetInstance()->current_test_info();
        const QString name = QString("%1.%2").arg(test.test_suite_name(), test.name()).replace('/', '-');
        const QString file = inCheckout("build/failed/" + name + pictureSuffix + ".png");
        QDir().mkpath(inCheckout("build/failed"));
        picture().save(file);
        std::cout << "The stage at the end: " << file.toStdString() << '\n';
    }

    // For a test that expects some.
    QStringList takeErrors() { return ErrorLog::take(); }

    QString pictureSuffix;
};
