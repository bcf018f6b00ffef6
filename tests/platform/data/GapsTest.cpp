/*
 * Passes JSON text through json::read, withoutGaps and json::write: records keyed by plain indexes
 * from 0 come out as lists, closed up and in numeric order, and other values come out as they went
 * in.
 */
#include "platform/data/Gaps.h"
#include "platform/data/Json.h"

#include <gtest/gtest.h>

TEST(Gaps, AreNotHeard)
{
    // Keys 10, 0 and 9 must sort as numbers: as text, 10 would precede 9.
    const std::pair<const char*, const char*> cases[] = {
        {R"({"rows":{"0":7,"2":8}})", R"({"rows":[7,8]})"},
        {R"([{"10":"c","0":"a","9":{"0":1,"1":2}}])", R"([["a",[1,2],"c"]])"},
        {R"({"0":null,"3":false})", "[null,false]"},
        {R"({"1":7,"2":8})", R"({"1":7,"2":8})"}, // ids
        {R"({"0":7,"02":8})", R"({"0":7,"02":8})"},
        {R"({"0":7,"-1":8})", R"({"0":7,"-1":8})"},
        {R"({"0":7,"":8})", R"({"0":7,"":8})"},
        {R"({"0":7,"99999999999":8})", R"({"0":7,"99999999999":8})"},
        {R"({"a":{"b":{}}})", R"({"a":{"b":{}}})"},
        {R"("0")", R"("0")"},
    };
    for (const auto& [heard, meant] : cases)
        EXPECT_EQ(json::write(withoutGaps(*json::read(heard))).toStdString(), meant);
}
