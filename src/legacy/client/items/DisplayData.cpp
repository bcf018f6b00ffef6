/*
 * Turns an id such as "wpn12" or "gold500" into what is needed to show it: a type, a record, a
 * clip, a tooltip and, for some kinds, an amount. `getDisplayData` makes a `DisplayDataMaker` for
 * the one id, whose `showAll` tries the kinds one after the other by the words in the id. What
 * matches writes into the same `made`, over what an earlier step left there. Some steps also
 * rewrite `id`, and the later ones then test the new one, so the order of the steps matters. Gear,
 * items, skills and pets can be refused by `dataFilter`, which ends the whole with no data at all.
 */
#include "legacy/client/data/Formula.h"
#include "legacy/client/data/TitleData.h"
#include "legacy/client/data/TooltipData.h"
#include "legacy/client/items/ItemRegistry.h"
#include "legacy/client/items/Toolkit.h"
#include "legacy/client/objects/Character.h"
#include "legacy/client/shell/Movies.h"
#include "legacy/client/shell/Party.h"
#include "legacy/client/shell/Requests.h"
#include "legacy/client/shell/Shell.h"
#include "legacy/client/shell/State.h"
#include "legacy/client/shell/Toolbox.h"
#include "legacy/client/utils/Texts.h"
#include "legacy/utils/Out.h"

namespace legacy {

namespace {

// What is in a table of the game, and has a movie or a symbol for its icon.
struct TableKind {
    // For gear it is also the word that is looked for in the id.
    const char* type;
    // A pointer to a member, so that these rows can be constants while the tables themselves come
    // from the context at run time.
    Value GameTables::*table;
    void (ItemRegistry::*getIcon)(const QString& id, const Clip& holder);
    const char* tooltip;
};

// The row for "set" names the boys' table only; `showGear` turns to the girls' when that has no
// such set.
constexpr TableKind gear[] = {
    {"wpn", &GameTables::WEAPON_DATA, &ItemRegistry::getWeaponIcon, TooltipData::TOOLTIP_TYPE_WEAPON},
    {"set", &GameTables::BODY_SET_BOY, &ItemRegistry::getClothIcon, TooltipData::TOOLTIP_TYPE_CLOTHING},
    {"acsy", &GameTables::ACCESSORY_DATA, &ItemRegistry::getAccessoryIcon, TooltipData::TOOLTIP_TYPE_ACCESSORY},
    {"back", &GameTables::BACK_ITEM_DATA, &ItemRegistry::getBackItemIcon, TooltipData::TOOLTIP_TYPE_BACKITEM},
    {"hair", &GameTables::HAIR_DATA, &ItemRegistry::getHairIcon, TooltipData::TOOLTIP_TYPE_HAIR},
};
constexpr TableKind consumable{"item", &GameTables::ITEM_DATA, &ItemRegistry::getItemIcon,
                               TooltipData::TOOLTIP_TYPE_ITEM};
constexpr TableKind essence{"essence", &GameTables::ESSENCE_DATA, &ItemRegistry::getEssenceIcon,
                            TooltipData::TOOLTIP_TYPE_ESSENCE};
constexpr TableKind currency{"currency", &GameTables::CURRENCY_DATA, &ItemRegistry::getCurrencyIcon,
                             TooltipData::TOOLTIP_TYPE_CURRENCY};
constexpr TableKind material{"material", &GameTables::MATERIAL_DATA, &ItemRegistry::getMaterialIcon,
                             TooltipData::TOOLTIP_TYPE_MATERIAL};

// Oddities with a clip in the shell's library, and their names in the language library.
constexpr struct Oddity {
    const char *id, *clip;
    int textEntry, textItem;
    bool hasAmount = false; // its clip has room for one
} oddities[] = {
    {"scratch", "scratch_card", 1681, 51, true},
    {"huntermaster", nullptr, 1662, 30}, // its clip has the name of the whole id
    {"emblem", "emblemIcon", 1665, 22},
};

constexpr struct Money {
    // `type` is the word in the id as well as the type of the result.
    const char *type, *clip, *title; // without a key for its title, it is the type in capitals
    bool isShortened = false;
} moneys[] = {
    {"gold", "GoldIcon", TitleData::GOLD, true},
    {"token", "TokenIcon", TitleData::TOKEN},
    {"tp", "TPIcon", nullptr},
    {"sp", "SPIcon", nullptr},
};

// 123456 is "123k", and 12345678 "12m": an icon has room for five characters.
QString shortAmount(int amount)
{
    constexpr int room = 5;
    QString text = QString::number(amount);
    // A unit takes the place of three digits, and from the second round on of the unit before it
    // too. 12345678 becomes "12345k", which is still six characters, so four go and it is "12m".
    // 123456 stops at "123k". Digits are cut and not rounded: 123999 is "123k" as well.
    for (const char* unit : {"k", "m", "b"})
        if (text.size() > room)
            text = text.chopped(text.back().isDigit() ? 3 : 4) + unit;
    return text;
}

// Finds out what an id stands for. The ids of a kind hold a word that tells it; if one holds several, the last counts.
class DisplayDataMaker : Member {
public:
    DisplayDataMaker(Context& context, const QString& id, const Value& petData) : Member(context), id(id)
    {
        // Stands in until there is something better. The icon getters of `ItemRegistry` take it as
        // their holder and change what is in it; the steps that use a library symbol put another
        // clip in its place.
        made.mc = loadingMc();
        made.petdata = petData;
    }

    std::optional<DisplayData> make()
    {
        // Refused by the filter, which isn't the same as unknown: an unknown id still gives data.
        if (!showAll())
            return {};
        // No step knew the id. It is logged, and the caller gets data with a null type and the
        // loading clip.
        if (made.type.isNull())
            Out::error("Toolkit :: getDisplayData :: ", "type not found :: " + id);
        // A record that has only "token" can be read by "crystal" too. The steps that build a
        // record with a "crystal" of 0 keep their 0.
        if (made.itemData.isRecord() && made.itemData["crystal"].isNone())
            made.itemData.set("crystal", made.itemData["token"]);
        return made;
    }

private:
    // Each step answers false for a record that mustn't be shown.
    bool showAll()
    {
        if (id.contains("mgt"))
            showMagatama();
        for (const Oddity& oddity : oddities)
            if (id.contains(oddity.id))
                showOddity(oddity);
        // No step ends the search when it matches, so the later ones still run. A refusal does end
        // it, even if another kind would have matched further down.
        for (const TableKind& kind : gear)
            if (id.contains(kind.type) && !showGear(kind))
                return false;
        if ((id.contains("item") || id.contains("material")) && !showItem())
            return false;
        if (id.contains("skill") && !showSkill())
            return false;
        if (id.contains("pet") && !showPet())
            return false;
        if (id.contains("friendshipkunai") || id.contains("fk"))
            showKunai();
        for (const Money& money : moneys)
            if (id.contains(money.type))
                showMoney(money);
        if (id.contains("xp"))
            showXp();
        return true;
    }

    void showMagatama()
    {
        // With a size of 125 the clip comes to stand at (-50, -101.25): to the left by four fifths
        // of half its width, and up by 81 hundredths of its height.
        constexpr double size = 125;
        be("mgt", Value::record({{"id", id}, {"crystal", 0}}));
        // "mgt5" has the symbol "MGT_5".
        made.mc = library(replaceFirst(id, "mgt", "MGT_"));
        made.mc.setWidth(size);
        made.mc.setHeight(size);
        made.mc.moveTo(-size / 2 * 0.8, -size * 0.81);
        label("");
        made.tooltip = "";
    }

    void showOddity(const Oddity& oddity)
    {
        // The record bears the short id of the table, not the whole one that was asked for; only
        // the clip may depend on the whole id.
        be("dummy", Value::record({{"id", oddity.id}, {"crystal", 0}}));
        made.mc = library(oddity.clip ? oddity.clip : id);
        if (oddity.hasAmount)
            label("");
        made.tooltip = the<Shell>().text(oddity.textEntry)[oddity.textItem].toString();
    }

    bool showGear(const TableKind& kind)
    {
        const GameTables& tables = the<GameTables>();
        // The row's pointer picks the table: for "acsy" this reads `ACCESSORY_DATA`.
        Value record = (tables.*kind.table)[id];
        // Must come before the filter, which would otherwise judge an empty record for a girls'
        // set.
        if (record.isNone() && kind.table == &GameTables::BODY_SET_BOY)
            record = tables.BODY_SET_GIRL[id];
        if (!the<Requests>().dataFilter(record))
            return false;
        showFrom(kind, record, id);
        return true;
    }

    // An item, an essence, an event's currency or a material: the first table that has it tells.
    bool showItem()
    {
        const GameTables& tables = the<GameTables>();
        const Value item = tables.ITEM_DATA[id];
        if (!the<Requests>().dataFilter(item))
            return false;
        if (!item.isNone()) {
            showFrom(consumable, item, id);
        } else if (const Value found = tables.ESSENCE_DATA[id]; !found.isNone()) {
            showFrom(essence, found, id);
        } else {
            // "item741_50" is split into the count "50" and the id "item741". The count has to be
            // taken first, as the next line cuts it off. The shorter id stays for the tooltip and
            // for the steps that follow.
            const QString count = id.section('_', 1);
            id = id.section('_', 0, 0);
            // Materials are listed under the names of items, so "material12" is looked up as
            // "item12".
            const QString materialId = replaceFirst(id, "material", "item");
            if (const Value coin = tables.CURRENCY_DATA[id]; !coin.isNone())
                showCurrency(coin, count);
            else if (const Value stuff = tables.MATERIAL_DATA[materialId]; !stuff.isNone())
                showFrom(material, stuff, materialId);
        }
        return true;
    }

    void showCurrency(const Value& record, const QString& count)
    {
        // These two share a clip that has room for the count. With the others the count isn't
        // shown.
        if (!id.contains("item741") && !id.contains("item742"))
            return showFrom(currency, record, id);
        be(currency.type, record);
        made.mc = library("item_741");
        // An id without a count leaves the text of the clip as it was drawn.
        if (!count.isEmpty())
            label(QString::number(Value(count).toInt()));
        made.tooltip = the<TooltipData>().getItemTooltip(currency.tooltip, id);
    }

    bool showSkill()
    {
        constexpr int firstOfSages = 3500;
        // "skill3499" is found as it is in `SKILL_DATA`, while "skill3500" is looked up as
        // "senjutsu_skill3500" in the other table. The two tables also name their fields
        // differently, hence the choices below.
        const bool isOfSages = numberWithout("skill") >= firstOfSages;
        const GameTables& tables = the<GameTables>();
        const Value record = isOfSages ? tables.SENJUTSU_SKILL_DATA["senjutsu_" + id] : tables.SKILL_DATA[id];
        if (!the<Requests>().dataFilter(record))
            return false;
        be(isOfSages ? "senjutsu" : "skill", record);
        // The type is set by now, so an unknown skill isn't logged as an unknown type. It keeps
        // the loading clip and whatever tooltip there was.
        if (record.isNone())
            return true;
        made.mc = library(record[isOfSages ? "swf_name" : "swfName"].toString());
        made.tooltip =
            isOfSages ? the<TooltipData>().getItemTooltip(TooltipData::TOOLTIP_TYPE_SENJUTSU,
                                                          "senjutsu_" + record["skill_id"].toString())
                      : the<TooltipData>().getItemTooltip(TooltipData::TOOLTIP_TYPE_SKILL, record["id"].toString());
        return true;
    }

    bool showPet()
    {
        const Value record = the<GameTables>().PET_DATA[id];
        if (!the<Requests>().dataFilter(record))
            return false;
        be("pet", record);
        // A pet has two clips, the full body and the icon. Each is filled by a load of its own, so
        // either can be there before the other.
        made.mcFullBody = Clip::container();
        made.mcFullBody.add(loadingMc()).moveTo(90, 100);
        if (record.isNone())
            return true;
        // Takes the id without "pet" in front, as `getPetModel` adds that itself. When the movie
        // comes the holder is emptied, and the placeholder from above goes with it.
        the<ItemRegistry>().getPetModel(record["id"].toString(), made.mcFullBody);
        the<ItemRegistry>().getPetIcon(record, made.mc);
        made.tooltip = "<b>" + record["name"].toString() + "</b><br>(" + title(TitleData::PETS) + ")<br><br>" +
                       record["description"].toString();
        return true;
    }

    void showKunai()
    {
        be("friendshipkunai", Value::record({{"id", "friendshipkunai"}}));
        // The long word and the short one mean the same: "friendshipkunai20" and "fk20" are both
        // 20.
        made.amount = numberWithout(id.contains("friendshipkunai") ? "friendshipkunai" : "fk");
        made.mc = library("FriendshipKunaiIcon");
        label(QString::number(made.amount));
        made.tooltip = title(TitleData::KUNAI) + " x " + QString::number(made.amount);
    }

    void showMoney(const Money& money)
    {
        // "gold123456" gets the label "123k", but its tooltip has the full number.
        const int amount = numberWithout(money.type);
        const QString name = money.title ? title(money.title) : QString(money.type).toUpper();
        showAmount(money.type, money.clip, name, amount,
                   money.isShortened ? shortAmount(amount) : QString::number(amount));
    }

    // Also as a part of what the player's level takes: "xp50%".
    void showXp()
    {
        // Stays 0 for a plain amount, and so decides further down whether the label is a
        // percentage or the number.
        int percentage = 0;
        if (id.contains('%')) {
            // Of "xp50%" this leaves 50. If the next level takes 2000 points more than this one,
            // the id becomes one for 1000 points, and goes on as if it had been asked for in that
            // form.
            percentage = Value(replaceFirst(id, "%", "").remove("xp")).toInt();
            const auto player = the<Party>().getMainChar();
            // Without a player it is reckoned for level 1.
            const unsigned level = player ? player->getLevel() : 1;
            const double span = double(Formula::getXpByLv(level + 1)) - Formula::getXpByLv(level);
            // The format 'f' keeps large numbers free of an exponent; the default would write
            // 1234567 as "1.23457e+06".
            id = "xp" + QString::number(span * percentage / 100, 'f');
        }
        const int amount = numberWithout("xp");
        showAmount("xp", "XPIcon", title(TitleData::XP), amount,
                   percentage > 0 ? QString::number(percentage) + '%' : QString::number(amount));
    }

    void showAmount(const char* type, const char* clip, const QString& name, int amount, const QString& text)
    {
        be(type, Value::record({{"id", type}}));
        made.amount = amount;
        made.mc = library(clip);
        // Nothing is labelled "0": with no amount the text is emptied, and the tooltip is the bare
        // name.
        label(amount > 0 ? text : "");
        made.tooltip = amount > 0 ? name + " x " + QString::number(amount) : name;
    }

    void showFrom(const TableKind& kind, const Value& record, const QString& recordId)
    {
        // Comes before the test, so that a thing whose record is missing still has its type. It
        // then keeps the loading clip, but does get a tooltip.
        be(kind.type, record);
        // The record's own id goes before the one it was found by. The getter fills the clip that
        // is in `made.mc` now, perhaps later, so that clip mustn't be exchanged afterwards.
        if (!record.isNone())
            (the<ItemRegistry>().*kind.getIcon)(record["id"].orElse(recordId).toString(), made.mc);
        made.tooltip = the<TooltipData>().getItemTooltip(kind.tooltip, recordId);
    }

    // Sets only these two. Clip, tooltip and amount of an earlier step stay until the present one
    // replaces them.
    void be(const char* type, const Value& record)
    {
        made.type = type;
        made.itemData = record;
    }

    // Writes into the present clip, so it has to follow the line that sets `made.mc`.
    void label(const QString& text) { made.mc.find("txt").setText(text); }
    Clip library(const QString& symbol) { return the<Movies>().getLib(symbol); }
    QString title(const char* key) { return the<Toolbox>().getTitle(key); }
    // Only the first place where the word stands is cut out: "token30" gives 30.
    int numberWithout(const char* word) const { return Value(replaceFirst(id, word, "")).toInt(); }
    Clip loadingMc()
    {
        // If the library has no such animation an empty container serves, because the icon getters
        // need a clip that they can fill.
        const Clip animation = library("LoadingMc");
        return animation ? animation : Clip::container();
    }

    QString id;
    DisplayData made;
};

} // namespace

// The maker lives for this call only. Icons that come later hold on to the clip and not to the
// maker.
std::optional<DisplayData> Toolkit::getDisplayData(const QString& id, const Value& petData)
{
    return DisplayDataMaker(context, id, petData).make();
}

} // namespace legacy
