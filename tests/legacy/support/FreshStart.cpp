// What its page tells the old client, and the errors it keeps, outlast a test. Each begins without.
#include "legacy/data/AppData.h"
#include "legacy/utils/Out.h"

#include <gtest/gtest.h>

namespace legacy {
namespace {

class FreshStart : public testing::EmptyTestEventListener {
    void OnTestStart(const testing::TestInfo&) override
    {
        AppData::type = AppData::lang = AppData::FANPAGE_EN = AppData::FANPAGE_ES = AppData::FANPAGE_ZH = {};
        AppData::SN = site;
        AppData::versions.clear();
        Out::logger.clear();
    }

    const QString site = AppData::SN;
};

const bool isHeard = (testing::UnitTest::GetInstance()->listeners().Append(new FreshStart), true);

} // namespace
} // namespace legacy
