#include "Storage/Library.h"
#include "app/kit/Price.h"
#include "features/shops/Customer.h"
#include "platform/data/Json.h"

using testing::Contains;

namespace {

class TicketBooth : public Customer {
protected:
    void visitWith(int tickets)
    {
        server.grant({"material_2063:" + QString::number(tickets)});
        visit("RedeemTicket");
    }

    void choose(const QString& entry)
    {
        tap(entry);
        tap("btnConfirm");
    }
};

TEST_F(TicketBooth, TheLastTicketLeavesTheBag)
{
    visitWith(3);
    EXPECT_FALSE(shows("prevBtn"));
    tap("btnConfirm");
    EXPECT_THAT(told(), Contains("Please Select 1"));
    choose("item1");
    for (const char* button : {"prevBtn", "nextBtn", "nextBtn", "nextBtn"})
        tap(QString("qtyMC.") + button);
    EXPECT_THAT(told(), Contains("Cannot exceed owned ticket"));
    EXPECT_EQ(agreeTo("qtyMC.buyBtn"), "Are You Sure That You Want To Exchange 3 Ticket To Redeem 150 Token(s) ?");
    EXPECT_EQ(tokensSpent(), -150);
    EXPECT_EQ(owned("material_2063"), 0);
    EXPECT_FALSE(Character.isItemOwned("material_2063"));

    tap("btnConfirm");
    EXPECT_THAT(told(), Contains("You don't have Redeem Ticket"));
    choose("item3"); // a pet's card opens all the same
    agreeTo("qtyMC.buyBtn");
    EXPECT_THAT(told(), Contains("You don't have enough Redeem Ticket."));
    EXPECT_TRUE(shows("qtyMC.petIcon"));
}

TEST_F(TicketBooth, AColourBringsItsSevenBallsTwice)
{
    visitWith(2);
    choose("item4");
    tap("dbSelectMC.buyBtn");
    EXPECT_THAT(told(), Contains("Please select at least 1 dragon ball package"));
    tap("dbSelectMC.iconMC0");
    tap("dbSelectMC.iconMC1");
    EXPECT_EQ(reads("item4.itemType.descTxt"), "14\nDragon Ball(s)");
    EXPECT_EQ(agreeTo("dbSelectMC.buyBtn"),
              "Are You Sure That You Want To Exchange 1 Ticket To Redeem 14 Dragon Ball(s) ?");
    for (int number = 781; number <= 789; ++number)
        EXPECT_EQ(owned(QString("material_%1").arg(number)), number == 781 || number == 789 ? 0 : 2);
    EXPECT_EQ(reads("txt_ticket"), "1");

    const int pets = server.character()["pets"].size();
    choose("item3");
    agreeTo("qtyMC.buyBtn");
    EXPECT_EQ(server.character()["pets"].size(), pets + 1);
    EXPECT_EQ(Character.pet_count, pets + 1);
    EXPECT_EQ(owned("material_782"), 2);
}

TEST_F(TicketBooth, WhatACardNamesArrivesOnBothSides)
{
    visitWith(20);
    const QHash<QString, QString> purses{{"pvp_points", "pvp"}};
    const Value exchanges = (*json::readFile(inContent("server/rules/tickets.json")))["exchanges"];
    for (int index = 0; index < exchanges.size(); ++index) {
        if (index > 0 && index % 5 == 0)
            tap("nextBtn");
        const QString code = exchanges[index]["code"].toString(), entry = "item" + QString::number(index % 5);
        if (code == "pet" || code == "dragon_ball")
            continue;
        const qint64 before = balanceOf(purses.value(code, code));
        choose(entry);
        agreeTo("qtyMC.buyBtn");
        EXPECT_EQ(balanceOf(purses.value(code, code)) - before,
                  reads(entry + ".itemType.descTxt").section('\n', 0, 0).toInt())
            << code.toStdString();
        if (Library.has(code)) {
            EXPECT_EQ(reads(entry + ".itemType.nameTxt"), Library.getItemInfo(code)["item_name"].toString());
            EXPECT_EQ(part(entry + ".itemType.iconHolder").childCount(), 1);
        }
    }
    EXPECT_FALSE(shows("nextBtn") || shows("item4") || shows("arrow_4"));
}

} // namespace
