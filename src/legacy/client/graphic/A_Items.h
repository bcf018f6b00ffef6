#pragma once

#include "legacy/client/graphic/ItemMovie.h"

namespace legacy {

// What a figure holds in its hand, wears on its back or at its belt. There is one for each id.
class A_Item : public ItemMovie {
public:
    const QString itemId;

    Clip getDisplay() { return getItem(displayList, Clip::container(), symbol); }
    Clip getIcon() { return getItem(displayList, loadingMc(), "icon"); }

protected:
    A_Item(Context& context, const char* kind, const char* symbol, const Value& table, const QString& id)
        : ItemMovie(context, kind, id, table[id]), itemId(id), symbol(symbol)
    {
    }

private:
    const char* const symbol;
};

struct A_Weapon : A_Item {
    A_Weapon(Context& context, const QString& id);
};

struct A_BackItem : A_Item {
    A_BackItem(Context& context, const QString& id);
};

struct A_Accessory : A_Item {
    A_Accessory(Context& context, const QString& id);
};

} // namespace legacy
