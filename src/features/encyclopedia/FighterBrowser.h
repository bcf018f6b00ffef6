#pragma once

#include "app/kit/Previews.h"
#include "app/kit/lists/PagedList.h"

// A book of enemies, people or pets: nine on the left page, and on the right the chosen one, who can show its moves.
class FighterBrowser : public Screen {
public:
    struct Kind {
        QString art;
        QString word;   // in the tooltip
        QString folder; // of the movies
        // Begins the names of the record's fields (`npc_level`) and of the art's parts (`npc_name`, `npc_mc`).
        QString prefix;
        QStringList (*ids)();
        Value (*record)(const QString& id);
        QStringList thumbnails{"StaticFullBody", "StatichuntingHouse"}; // the first of these that a movie has
        QString portrait = "StaticFullBody";
        QString previewHolder = "enemyMc";
        PagedList::Waiting waiting = PagedList::Waiting::Jump;
    };

protected:
    FighterBrowser(Main& main, Kind kind);

    // For the constructor of each book, once it is ready to hear of the two below.
    void showFirstPage() { fighters.show(kind.ids()); }
    virtual void onDeselected() {}
    virtual void onSelected(const PagedList::Row&) {}

    const Kind kind;
    const Clip panelMC = clip["panelMC"];
    FighterPreview preview{*this, clip["preview"], kind.previewHolder};
    QString selectedId; // empty while nobody on this page is chosen

private:
    Value fact(const Value& id, const QString& field) const;
    void showFighter(const PagedList::Row& row) const;
    void select(const PagedList::Row& row);
    void selectFirst();
    void deselect();

    PagedList fighters;
};

// The tooltip of a fighter or of one of its attacks.
QString fighterTooltip(const Value& name, const QString& word, const Value& level, const Value& description,
                       const QString& extraLine = {});

// The people who can fight at the player's side.
class Encyclopedia_Npc : public FighterBrowser {
public:
    explicit Encyclopedia_Npc(Main& main);
};
