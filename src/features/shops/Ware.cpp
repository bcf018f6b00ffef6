/*
 * Brings skills into the shape of item records, so that priceOf can read both by their item_
 * fields, and puts the shop's own kind names into tooltips.
 */
#include "features/shops/Ware.h"

#include "Storage/Library.h"
#include "Storage/SkillLibrary.h"
#include "app/kit/ItemTexts.h"

Value wareRecord(const QString& id)
{
    if (!id.contains("skill"))
        return Library.getItemInfo(id);
    // Copied first, so that the added fields don't end up in the library's own record.
    Value skill = SkillLibrary.getSkillInfo(id).copy();
    for (const QString field : {"id", "level", "name", "price_gold", "price_tokens"})
        skill.set("item_" + field, skill["skill_" + field]);
    return skill;
}

Price priceOf(const Value& ware)
{
    // The first positive amount wins: 50 tokens and 200 gold make a price of 50 tokens.
    for (const PriceKind& kind : priceKinds)
        if (const qint64 amount = ware[kind.field].toInt64(); amount > 0)
            return {kind.currency, amount};
    return {};
}

// The usual tooltip, in which a shopkeeper has names of his own for some kinds.
QString shelfTooltip(const QString& id)
{
    static const QHash<QString, QString> labels{{"back", "Back Item"},       {"set", "Clothes"},
                                                {"hair", "Hairstyle"},       {"accessory", "Accessories"},
                                                {"essential", "Essentials"}, {"item", "Consumables"}};
    QStringList lines = itemTooltip(id).split('\n');
    // The kind is the second line of the tooltip; kinds without a label keep theirs.
    if (const QString label = labels.value(id.section('_', 0, 0)); !label.isEmpty())
        lines[1] = '(' + label + ')';
    return lines.join('\n');
}
