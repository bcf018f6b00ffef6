/*
 * Decides what may be worn and keeps the worn pieces valid. One table of places drives all three
 * jobs: checking an outfit that somebody asks for, replacing pieces that the world no longer
 * knows, and refusing a price that would take a worn piece away. A place that may be bare has an
 * id ending in "00" for wearing nothing, which nobody needs to own.
 */
#include "server/common/Outfit.h"

#include "server/Refusal.h"

#include <QRegularExpression>

namespace server {
namespace {

constexpr struct WornPlace {
    const char* field;
    const char* prefix;
    bool mayBeBare = false;
    bool isGendered = false;
} wornPlaces[]{
    {.field = "weapon", .prefix = "wpn_"},
    {.field = "back_item", .prefix = "back_", .mayBeBare = true},
    {.field = "accessory", .prefix = "accessory_", .mayBeBare = true},
    {.field = "clothing", .prefix = "set_", .isGendered = true},
    {.field = "hairstyle", .prefix = "hair_", .isGendered = true},
};

// What is worn already, or bare where that is allowed, passes before the other checks, so an
// unchanged outfit isn't refused for its level or a premium account that has ended. The prefix
// keeps a piece out of the wrong place, such as a "wpn_" on the back.
void checkPiece(Call& call, const Player& player, const WornPlace& place, const QString& id)
{
    if (player.state["wears"][place.field] == id || (place.mayBeBare && id == QString(place.prefix) + "00"))
        return;
    const Value item = call.world.table("library")[id];
    require(item.isRecord() && id.startsWith(place.prefix), "That can't be worn there.");
    const QString name = item["name"].toString();
    require(player.amountOf(id) > 0, "You don't own " + name + ".");
    require(!place.isGendered || id.endsWith(player.gendered("_%s")), name + " isn't cut for you.");
    require(item["level"].toInt() <= player.level(), name + " needs level " + item["level"].toString() + ".");
    require(!item["premium"].toBool() || player.isPremium(), name + " is for premium accounts.");
}

} // namespace

void checkOutfit(Call& call, const Player& player, const Value& outfit)
{
    for (const WornPlace& place : wornPlaces)
        if (outfit.has(place.field))
            checkPiece(call, player, place, outfit[place.field].toString());

    // Two numbers of up to eight digits, or null, with a bar between: "123|null" passes, "123"
    // alone doesn't. The pattern is anchored, so nothing may stand before or after.
    static const QRegularExpression twoColors(QRegularExpression::anchoredPattern(R"((\d{1,8}|null)\|(\d{1,8}|null))"));
    for (const char* field : {"hair_color", "skin_color"})
        require(!outfit.has(field) || twoColors.match(outfit[field].toString()).hasMatch(), "There is no such colour.");
}

void wearWhatExists(Call& call, Player& player)
{
    for (const WornPlace& place : wornPlaces) {
        const QString worn = player.state["wears"][place.field].toString(), bare = QString(place.prefix) + "00";
        if (call.world.knows(worn) || (place.mayBeBare && worn == bare))
            continue;
        const QString plain = player.gendered(QString(place.prefix) + (place.isGendered ? "01_%s" : "01"));
        // Granted only if the player has none, so that a piece owned already isn't given again. A
        // bare place needs no grant.
        if (!place.mayBeBare && player.amountOf(plain) == 0)
            player.grant(plain);
        player.state["wears"].set(place.field, place.mayBeBare ? bare : plain);
    }
}

void handIn(Call& call, Player& player, const QStringList& price)
{
    // Paying comes first, so that the amounts below are what is left: one of two worn pieces may
    // go, the last may not.
    player.pay(price);
    for (const WornPlace& place : wornPlaces) {
        const QString worn = player.state["wears"][place.field].toString();
        const auto isWorn = [&](const QString& entry) { return entry.section(u':', 0, 0) == worn; };
        // Both conditions count. An amount of 0 alone also fits a bare place, which has nothing to
        // do with the price.
        if (player.amountOf(worn) == 0 && std::ranges::any_of(price, isWorn))
            refuse("You came in wearing " + call.world.table("library")[worn]["name"].toString() +
                   ". Put on something else and close your gear first.");
    }
}

} // namespace server
