#pragma once

#include "app/kit/lists/PagedList.h"
#include "app/kit/lists/Tabs.h"

// A market that makes things of materials: its recipes by category, each with what it takes and what the player has.
class ForgeMarket : public Screen {
public:
    // One of the tables of Storage/ForgeData.h.
    struct Recipes {
        template <class Table>
        Recipes(Table* table)
            : constructData(std::bind_front(&Table::constructData, table)),
              getItemByCategory(std::bind_front(&Table::getItemByCategory, table)),
              getForgeItems(std::bind_front(&Table::getForgeItems, table))
        {
        }

        std::function<void(const Value& items)> constructData;
        std::function<QStringList(const QString& prefix)> getItemByCategory;
        std::function<Value(const QString& id)> getForgeItems;
    };

    // How one market differs from the others. Its art says which tabs it has, and whether it has end texts,
    // prices in prestige and a way to the gear.
    struct Kind {
        QString className;
        QString service;
        QString market; // the last argument of its calls, where it shares its service with another
        Recipes recipes;
        int perPage;
        int pauseFrames;                                 // after a page is drawn, tabs and arrows rest for so long
        QString (*tooltip)(const QString& id) = nullptr; // in place of the usual one
        bool asksFirst = false;
        bool withholdsOwnedSkills = false;
        bool closesIfRefused = false;
        bool isQuiet = false;
        bool takesNoClothes = false; // a recipe that asks for a set, say, is never ready
        bool tellsResult = false;    // of a forging that has worked
    };

    ForgeMarket(Main& main, Kind kind);

private:
    Value inThisMarket(Value arguments) const;
    void getItems();
    void onGetItems(const Value& reply);
    void onNoItems(const Value& reply);
    void loadCategory(int tab);
    bool isResting() const { return !hasCatalogue || isPaused; }
    void startPause();

    bool knows(const QString& material) const;
    int amountAtHand(const QString& material) const;
    bool hasAllFor(const Value& recipe) const;
    void showRecipe(const PagedList::Row& row);
    void showRequirements(const Clip& grid, const Value& recipe);
    void showIcon(const Clip& itemFrame, const Clip& skillFrame, const QString& id);

    void onForgeItemConfirmation(const QString& id);
    void onForgeItemRequest(const QString& id);
    void onForged(const Value& reply);
    void onForgeFailed(const Value& reply);

    const Kind kind;
    PagedList offers;
    Tabs tabs;
    int category = -1;
    bool hasCatalogue = false;
    bool isPaused = false;
    Running pause;
};

// The hunting house explains things in plainer words.
QString hunterTooltip(const QString& id);
// So does the clan forge, with a weapon's damage in red.
QString clanForgeTooltip(const QString& id);
