#include "app/kit/Price.h"

#include "Storage/Character.h"
#include "app/Log.h"

namespace {

struct Purse {
    const char* currency; // one that ends in "_" is a kind of item
    qint64 (*balance)(const QString& id);
    void (*take)(const QString& id, qint64 amount);
};

// clang-format off
constexpr Purse purses[]{
    {"gold", [](const QString&) { return Character.gold(); }, [](const QString&, qint64 n) { Character.addGold(-n); }},
    {"token", [](const QString&) { return Character.account_tokens; },
              [](const QString&, qint64 n) { Character.addTokens(-n); }},
    {"prestige", [](const QString&) { return Character.prestige(); },
                 [](const QString&, qint64 n) { Character.addPrestige(-n); }},
    {"pvp", [](const QString&) { return Character.character_pvp_point; },
            [](const QString&, qint64 n) { Character.addPvpPoints(-n); }},
    {"merit", [](const QString&) { return Character.character_merit; },
              [](const QString&, qint64 n) { Character.addMerit(-n); }},
    {"tp", [](const QString&) { return Character.tp(); }, [](const QString&, qint64 n) { Character.addTp(-n); }},
    {"ss", [](const QString&) { return Character.character_ss; },
           [](const QString&, qint64 n) { Character.addSagePoints(-n); }},
    {"material_", [](const QString& id) -> qint64 { return Character.getMaterialAmount(id); },
                  [](const QString& id, qint64 n) { Character.removeMaterials(id, int(n)); }},
    {"essential_", [](const QString& id) -> qint64 { return Character.getEssentialAmount(id); },
                   [](const QString& id, qint64 n) { Character.removeEssentials(id, int(n)); }},
    {"item_", [](const QString& id) -> qint64 { return Character.getConsumableAmount(id); },
              [](const QString& id, qint64 n) { Character.removeConsumables(id, int(n)); }},
};
// clang-format on

QString spelledAsLabel(const QString& currency)
{
    return currency == "tokens" ? "token" : currency;
}

const Purse* purseOf(const QString& currency)
{
    const QString name = currency.contains('_') ? currency.section('_', 0, 0) + '_' : spelledAsLabel(currency);
    for (const Purse& purse : purses)
        if (name == purse.currency)
            return &purse;
    Log::error("Price", "Nothing is paid in \"" + currency + '"');
    return nullptr;
}

} // namespace

qint64 balanceOf(const QString& currency)
{
    const Purse* purse = purseOf(currency);
    return purse ? purse->balance(currency) : 0;
}

Price Price::parse(const QString& text)
{
    const QString kind = text.section('_', 0, 0);
    if (kind == "material" || kind == "essential" || kind == "item")
        return {text.section(':', 0, 0), text.contains(':') ? text.section(':', 1, 1).toLongLong() : 1};
    return {spelledAsLabel(kind), text.section('_', 1, 1).toLongLong()};
}

Price Price::ofAccount(const Value& pair)
{
    return {"token", pair[Character.isPremium() ? 1 : 0].toInt64()};
}

void pay(const Price& price)
{
    if (const Purse* purse = price.amount == 0 ? nullptr : purseOf(price.currency))
        purse->take(price.currency, price.amount);
}

Main::OnReply paying(const Price& price, Main::OnReply grant)
{
    return [price, grant = std::move(grant)](const Value& reply) {
        pay(price);
        if (grant)
            grant(reply);
    };
}

Main::OnReply buying(const QString& rewards, const Price& price)
{
    return paying(price, [rewards](const Value&) { Character.addRewards(rewards); });
}
