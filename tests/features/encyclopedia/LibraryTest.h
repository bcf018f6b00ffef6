#pragma once

#include "app/kit/ToolTip.h"
#include "support/GameTest.h"

class LibraryTest : public GameTest {
protected:
    // From the village, as a player comes: "Items", "Enemy" …
    void openBook(const QString& book)
    {
        enterVillage();
        click("btn_Encyclopedia");
        click("btn_Encyclopedia_" + book);
    }

    void search(const QString& words, const QString& art = {})
    {
        type(art + "txt_search", words);
        click(art + "btn_search");
    }

    QString tooltipOf(const QString& path)
    {
        hover(path);
        wait(400);
        return main().tooltip().clip["label_txt"].text();
    }

    // That text of each slot that shows, from the first on.
    QStringList listed(const QString& prefix, const QString& part)
    {
        QStringList texts;
        for (int place = 0; const Clip slot = find(prefix + QString::number(place)); ++place)
            if (slot.isShown())
                texts << slot[part].text();
        return texts;
    }

    QString lastTold() { return told().value(told().size() - 1); }
};
