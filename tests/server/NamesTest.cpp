#include "server/common/Names.h"

#include <gtest/gtest.h>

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
