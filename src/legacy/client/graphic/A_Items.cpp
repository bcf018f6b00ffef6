/*
 * Ties each kind of item to its table, its name in the log and the symbol of its graphic; A_Item
 * and ItemMovie do the loading and showing.
 */
#include "legacy/client/graphic/A_Items.h"

#include "legacy/client/shell/State.h"

namespace legacy {

A_Weapon::A_Weapon(Context& context, const QString& id)
    : A_Item(context, "A_Weapon", "weapon", context.the<GameTables>().WEAPON_DATA, id)
{
}

A_BackItem::A_BackItem(Context& context, const QString& id)
    : A_Item(context, "A_BackItem", "back_item", context.the<GameTables>().BACK_ITEM_DATA, id)
{
}

A_Accessory::A_Accessory(Context& context, const QString& id)
    : A_Item(context, "A_Accessory", "accessory", context.the<GameTables>().ACCESSORY_DATA, id)
{
}

} // namespace legacy
