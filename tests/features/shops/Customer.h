#pragma once

#include "support/GameTest.h"

// Plays the shop that stands uppermost. Paths begin inside its panel.
class Customer : public GameTest {
protected:
    void visit(const QString& shop, const QString& panel = "panelMC.")
    {
        inside = panel;
        enterVillage();
        open(shop);
        tokensBefore = Character.account_tokens;
    }

    void tap(const QString& path) { click(inside + path); }
    Clip part(const QString& path) { return at(inside + path); }
    QString reads(const QString& path) { return part(path).text(); }
    bool shows(const QString& path) { return part(path).isShown(); }

    // Presses the button, says yes and puts the rewards away. Answers the question.
    QString agreeTo(const QString& path)
    {
        tap(path);
        const QString question = text("txtMc.txt");
        click("btn_confirm");
        if (const Clip rewards = screen("GetReward"))
            rewards.owner()->destroy();
        return question;
    }

    // On which the game and the server must agree.
    qint64 tokensSpent()
    {
        EXPECT_EQ(server.account()["tokens"].toInt64(), Character.account_tokens);
        return tokensBefore - Character.account_tokens;
    }

    int owned(const QString& id)
    {
        EXPECT_EQ(server.character()["inventory"][id].toInt(), Character.ownedCount(id)) << id.toStdString();
        return Character.ownedCount(id);
    }

    QString inside;
    qint64 tokensBefore = 0;
};
