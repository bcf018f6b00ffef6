// What the village tells beside its buttons: the end of an exam, and a gift.
#include "legacy/client/data/InventoryData.h"
#include "legacy/client/link/AMFConnector.h"
#include "legacy/client/link/Account.h"
#include "legacy/client/objects/Character.h"
#include "legacy/client/shell/MapMenu.h"
#include "legacy/client/shell/Party.h"
#include "legacy/client/shell/Popups.h"
#include "legacy/client/shell/Requests.h"
#include "legacy/client/shell/VillageMap.h"
#include "legacy/client/shell/Visit.h"

namespace legacy {

// ---- The end of the special jounin exam. The notice comes again until the server knows that it was read.

void VillageMap::showExamNotice(const Visit& visit)
{
    // The events are shared state, so a raised sje_notice is seen here on the next call and ends
    // the notice. At level 59, or with a special class of 0, nothing is shown.
    if (visit.features.EXAM_S_JOUNIN_PANEL && visit.level >= 60 && visit.specialClass > 0 &&
        visit.events.dayleft == 0 && visit.events.sje_notice == 0)
        the<Popups>().showOk(visit.text(1437, 33), [this] { SJENoticeOk(); });
}

void VillageMap::SJENoticeOk()
{
    // The loading sign goes up before the request and comes down in onSJENoticeResult, whether or
    // not the reply is valid.
    the<Requests>().showAmfLoading();
    the<AMFConnector>().service("CharacterDAO.watchSJENotice", {the<Account>().getAccountSessionKey()},
                                [this](const Value& reply) { onSJENoticeResult(reply); });
}

void VillageMap::onSJENoticeResult(const Value& reply)
{
    // The count rises just on a valid reply. After a failed one it stays as it was, so
    // showExamNotice can ask again.
    if (the<Requests>().validateAmfResponse(reply))
        ++the<EventState>().sje_notice;
    the<Requests>().hideAmfLoading();
}

// ---- The portal's gift at Christmas

namespace {

struct PortalGift {
    const char *id, *kind;
    // A pointer to member names the table without a GameTables object, which lets the list below
    // be constexpr.
    Value GameTables::*table; // has its name
};
constexpr PortalGift portalGifts[] = {
    {"back11", "back", &GameTables::BACK_ITEM_DATA}, {"wpn65", "wpn", &GameTables::WEAPON_DATA},
    {"wpn67", "wpn", &GameTables::WEAPON_DATA},      {"set67", "set", &GameTables::BODY_SET_BOY},
    {"set66", "set", &GameTables::BODY_SET_GIRL},    {"skill183", "skill", &GameTables::SKILL_DATA},
};

} // namespace

void VillageMap::showPortalGift(const Visit& visit)
{
    const QString id = visit.events.tessaro_xmas_gift;
    if (!visit.features.EVENT_TESSARO_XMAS_DAILY || id.isEmpty())
        return;
    const auto take = [this] { addPortalXmasGift(); };
    // A reference into the shared events: what is written here tells addPortalXmasGift later which
    // branch to take.
    QString& kind = visit.events.tessaro_xmas_gift_type;
    if (id.contains("token")) {
        kind = "token";
        the<Popups>().showNoticeBoard(visit.text(1597, 31), visit.text(1597, 23), take, take, kind);
        return;
    }
    QString name;
    kind = QString();
    // For "wpn65" this finds the second row: the kind becomes "wpn" and the name is read from
    // WEAPON_DATA. The kind was emptied first, so an id that isn't listed doesn't keep an earlier
    // one.
    if (const auto gift = std::ranges::find(portalGifts, id, &PortalGift::id); gift != std::end(portalGifts)) {
        kind = gift->kind;
        name = (the<GameTables>().*gift->table)[id]["name"].toString();
    }
    the<Popups>().showNoticeBoard(visit.text(1597, 31), name, take, take, "item",
                                  Value::record({{"type", kind}, {"id", id}}));
}

// Both answers take it. It is taken once.
void VillageMap::addPortalXmasGift()
{
    constexpr int tokens = 100;
    EventState& events = the<EventState>();
    // The exchange empties the stored id while reading it, so a second call finds nothing and
    // returns, and showPortalGift has no more to show.
    const QString id = std::exchange(events.tessaro_xmas_gift, QString()), kind = events.tessaro_xmas_gift_type;
    const auto player = the<Party>().getMainChar();
    if (id.isEmpty() || !player)
        return;
    if (kind == "back")
        player->addInventory(InventoryData::TYPE_BACK_ITEM, id);
    else if (kind == "set")
        player->addInventory(InventoryData::TYPE_BODY_SET, id);
    else if (kind == "wpn")
        player->addInventory(InventoryData::TYPE_WEAPON, id);
    else if (kind == "skill")
        player->addNewSkill(id);
    else if (kind == "token") {
        // A balance of 250 becomes 350. The menu is updated after that, not before.
        the<Account>().setBalance(the<Account>().getAccountBalance() + tokens);
        the<MapMenu>().updateMenu();
    }
}

} // namespace legacy
