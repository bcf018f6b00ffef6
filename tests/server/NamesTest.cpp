#include "server/common/Names.h"
#include "server/Refusal.h"

#include <gtest/gtest.h>

TEST(Names, AreSeenAndHoldNoMarkup)
{
    const auto isName = [](const QString& name) {
        try {
            server::checkName(name);
            return true;
        } catch (const server::Refusal&) {
            return false;
        }
    };
    for (const char* name : {"Heron", "鷺 2", "𝐇𝐞𝐫𝐨𝐧", "\u3164Heron"})
        EXPECT_TRUE(isName(name)) << name;
    for (const char* name :
         {"H", "<b>", " Heron", "A heron that is too long", "\u3164\u3164", "\uFFA0 ._-", "\u115F\u1160"})
        EXPECT_FALSE(isName(name)) << name;
}

TEST(Names, ThatLookTheSameAreTheSame)
{
    const std::pair<const char*, const char*> alike[]{
        {"Heron", "HERON"}, {"Heron", "Неrоn"}, {"Heron", "НЕRОN"}, {"Heron", "Ηerοn"}, {"Heron", "Ｈｅｒｏｎ"},
        {"Heron", "𝐇𝐞𝐫𝐨𝐧"}, {"Heron", "Her0n"}, {"Ibis", "lbis"},   {"Ibis", "іbis"},   {"Heron", "Heron\u3164"},
        {"Нина", "НИНА"},   {"Вера", "Bepa"},   {"Zoë", "Zоё"},
    };
    for (const auto& [name, other] : alike)
        EXPECT_TRUE(server::lookAlike(name, other)) << name << " and " << other;

    const std::pair<const char*, const char*> apart[]{
        {"Heron", "Herons"}, {"Heron", "Héron"}, {"Alia", "Alla"}, {"Нина", "Инна"}, {"Zoë", "Zoe"}, {"鷺", "鶴"},
    };
    for (const auto& [name, other] : apart)
        EXPECT_FALSE(server::lookAlike(name, other)) << name << " and " << other;
}
