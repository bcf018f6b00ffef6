// Finding and founding groups, and what is told of them.
#include "server/common/Mail.h"
#include "server/common/Names.h"
#include "server/common/Villagers.h"
#include "server/services/groups/Rules.h"

namespace server {

using namespace groups;

namespace {

constexpr int logEntries = 100;

// In the order of `Right`.
constexpr const char* rightNames[] = {"accept",  "invite", "kick",   "promote",  "announce", "build",
                                      "enlarge", "gift",   "rename", "handOver", "disband"};

std::vector<Player> villagersNamed(Call& call, const std::vector<Villager>& everybody, const Value& names)
{
    std::vector<Player> found;
    for (const Value& name : names)
        if (const auto villager = std::ranges::find(everybody, name.toString(), &Villager::name);
            villager != everybody.end())
            found.push_back(call.character(villager->id));
    return found;
}

// What villagers have built and saved before anybody came.
void furnish(Call& call, Group& group, const Value& entry)
{
    const QString longAgo = call.world.rules("server")["firstSeason"].toString() + "-01 00:00";
    QStringList log = group.state["log"].toStringList();
    for (QString& line : log)
        line.replace(0, longAgo.size(), longAgo);
    group.state.set("log", log);

    const QStringList fields = group.state["buildings"].keys();
    for (int index = 0; index < fields.size(); ++index)
        group.state["buildings"].set(fields[index], entry["buildings"][index].toInt());
    group.state.set("announcement", entry["announcement"])
        .set("max_members", entry["maxMembers"].orElse(group.state["max_members"]))
        .set("elder", group.state["members"][1].toInt());
    for (const Player& member : group.members()) {
        const int gold = member.level() * member.level() * 40, tokens = member.level() / 5 * 10;
        group.membership(member).set("joined", 0).set("gold_donated", gold).set("token_donated", tokens);
        group.state.set("golds", group.state["golds"].toInt() + gold);
        group.state.set("tokens", group.state["tokens"].toInt() + tokens);
    }
}

// Once in a character's life.
void sendFoundersGifts(Call& call, GroupKind kind, Player& founder)
{
    const Value gifts = call.world.rules(wordFor(kind))["foundersGifts"];
    if (gifts.isEmpty() || founder.notes("founded").has(wordFor(kind)))
        return;
    founder.notes("founded").set(wordFor(kind), true);
    mail::send(call, founder.id,
               {.sender = "Rook",
                .title = "For the founder",
                .body = "Sorrel has filed your " + wordFor(kind) + ". These were in the drawer.",
                .rewards = gifts});
}

} // namespace

Value groups::buildingsOf(Call& call, GroupKind kind)
{
    if (kind == GroupKind::Clan)
        return call.world.rules("clan")["buildings"];
    Value buildings = Value::record();
    for (const auto& [button, shown] : call.world.table("gamedata")["crew"]["data"]["building"].fields()) {
        Value prices = Value::list();
        const int top = shown["price"].size() - 1;
        for (int level = 1; level <= top; ++level)
            prices.push((level < top ? "gold_" : "tokens_") + shown["price"][level].toString());
        buildings.set(shown["upgradeId"].toString(), Value::record({{"name", shown["name"]}, {"prices", prices}}));
    }
    return buildings;
}

Group::Group(Call& call, GroupKind kind, int id)
    : kind(kind), id(id), state(call.shared(wordFor(kind) + u'/' + QString::number(id))), call(&call)
{
}

Value Group::index(Call& call, GroupKind kind)
{
    Value groups = call.shared(wordFor(kind) + u's');
    if (groups.has("ids"))
        return groups;
    groups.set("ids", Value::list()).set("last", 0);
    const std::vector<Villager> everybody = villagers(call);
    for (const Value& entry : call.world.rules(wordFor(kind))["villagers"]) {
        std::vector<Player> members = villagersNamed(call, everybody, entry["members"]);
        if (members.empty())
            continue;
        Group group = establish(call, kind, members.front(), entry["name"].toString());
        std::for_each(members.begin() + 1, members.end(), [&](Player& member) { group.admit(member); });
        furnish(call, group, entry);
    }
    return groups;
}

std::vector<Group> Group::all(Call& call, GroupKind kind)
{
    std::vector<Group> groups;
    for (const Value& id : index(call, kind)["ids"])
        groups.push_back(Group(call, kind, id.toInt()));
    return groups;
}

std::optional<Group> Group::find(Call& call, GroupKind kind, const Value& id)
{
    if (!index(call, kind)["ids"].contains(id.toNumber()))
        return {};
    return Group(call, kind, id.toInt());
}

std::optional<Group> Group::find(Call& call, GroupKind kind, const Player& member)
{
    if (member.isVillager())
        index(call, kind);
    const Value membership = member.state[wordFor(kind)];
    if (!membership.isRecord())
        return {};
    return Group(call, kind, membership["id"].toInt());
}

Group Group::byId(Call& call, GroupKind kind, const Value& id)
{
    const std::optional<Group> group = find(call, kind, id);
    require(group.has_value(), "There is no such " + wordFor(kind) + ".", NotThere);
    return *group;
}

Group Group::of(Call& call, GroupKind kind, const Player& member)
{
    const std::optional<Group> group = find(call, kind, member);
    require(group.has_value(), "You are not in a " + wordFor(kind) + ".", NotThere);
    return *group;
}

void Group::checkName(Call& call, GroupKind kind, const QString& name)
{
    server::checkName(name, BadInput);
    for (const Group& other : all(call, kind))
        require(!lookAlike(name, other.name()), "That name is taken.", BadInput);
}

Group Group::found(Call& call, GroupKind kind, Player& master, const QString& name)
{
    require(!find(call, kind, master), "You are in a " + wordFor(kind) + " already.", NotAllowed);
    checkName(call, kind, name.simplified());
    charge(master, call.world.rules(wordFor(kind))["foundingPrice"]);
    sendFoundersGifts(call, kind, master);
    return establish(call, kind, master, name.simplified());
}

Group Group::establish(Call& call, GroupKind kind, Player& master, const QString& name)
{
    Value groups = index(call, kind);
    Group group(call, kind, groups["last"].toInt() + 1);
    groups.set("last", group.id)["ids"].push(group.id);

    Value levels = Value::record();
    for (const QString& field : buildingsOf(call, kind).keys())
        levels.set(field, 0);
    group.state.set("name", name).set("master", master.id).set("elder", 0).set("buildings", levels);
    group.state.set("max_members", group.rules()["members"]["first"]).set("golds", 0).set("tokens", 0);
    for (const char* list : {"members", "requests", "invited", "log"})
        group.state.set(list, Value::list());
    group.admit(master);
    return group;
}

QString Group::word() const
{
    return wordFor(kind);
}

Value Group::rules() const
{
    return call->world.rules(word());
}

bool Group::isRunByVillagers() const
{
    return call->character(state["master"]).isVillager();
}

// To the clan's screens a missing elder is null, to the crew's 0.
Value Group::record() const
{
    const bool hasElder = state["elder"].toInt() != 0;
    Value record = Value::record({{"id", id},
                                  {"name", name()},
                                  {"master_id", state["master"]},
                                  {"master_name", nameOf(call->character(state["master"]))},
                                  {"elder_id", hasElder || kind == GroupKind::Crew ? state["elder"] : nullptr},
                                  {"elder_name", hasElder ? call->character(state["elder"]).state["name"] : nullptr},
                                  {"members", state["members"].size()},
                                  {"max_members", state["max_members"]},
                                  {"golds", state["golds"]},
                                  {"tokens", state["tokens"]},
                                  {"announcement", state["announcement"].toString()}});
    for (const auto& [field, level] : state["buildings"].fields())
        record.set(field, level);
    return record;
}

Value Group::recordFor(const Player& member) const
{
    Value told = state["buildings"].copy();
    membership(member).set("told", told.set("places", state["max_members"]).set("ends", endsWithout(member)));
    return record();
}

void Group::requireTold(const Player& member, const QString& what, const Value& now, const QString& otherwise) const
{
    const Value told = membership(member)["told"];
    require(told.isMissing() || told[what] == now, otherwise, NotAllowed);
}

Value Group::entry() const
{
    return Value::record(
        {{"id", id}, {"name", name()}, {"members", state["members"].size()}, {"max_members", state["max_members"]}});
}

std::vector<Player> Group::members() const
{
    std::vector<Player> members;
    for (const Value& id : state["members"])
        members.push_back(call->character(id));
    return members;
}

Player Group::member(const Value& characterId) const
{
    require(state["members"].contains(characterId.toNumber()), "That character is not in your " + word() + ".",
            NotThere);
    return call->character(characterId);
}

Value Group::membership(const Player& member) const
{
    return member.state[word()];
}

// Older saved games don't know when, and a clock that was ahead is held against nobody.
bool Group::hadJoinedBefore(const Player& member, QDate lastDay) const
{
    return call->moment(membership(member)["joined"]).date() != lastDay;
}

// The stamina and its maximum are the character's, so that leaving neither refills the one nor loses the other.
Energy Group::stamina(Player& member) const
{
    const Value rule = rules()["stamina"];
    const int level = state["buildings"][rule["building"].toString()].toInt();
    return Energy(member, *call, word(),
                  Value::record({{"most", member.notes("max_stamina")[word()].orElse(rule["first"])},
                                 {"gain", rule["gain"].toInt() + level * rule["gainPerLevel"].toInt()},
                                 {"everySeconds", rule["everySeconds"]},
                                 {"onTheClock", true}}));
}

Value Group::memberRecord(Player& member) const
{
    const Energy energy = stamina(member);
    return Value::record({{"char_id", member.id},
                          {"name", nameOf(member)},
                          {"level", member.level()},
                          {"stamina", energy.amount()},
                          {"max_stamina", energy.most},
                          {"gold_donated", membership(member)["gold_donated"]},
                          {"token_donated", membership(member)["token_donated"]}});
}

void Group::requireRight(const Player& actor, Right right) const
{
    const char* role = state["master"] == actor.id ? "master" : state["elder"] == actor.id ? "elder" : "member";
    const Value rights = rules()["rights"];
    const char* name = rightNames[int(right)];
    require(rights[role].contains(name),
            "Only the " + word() + " master" + (rights["elder"].contains(name) ? " and the elder" : "") +
                " may do that.",
            NotAllowed);
}

// In the order of their times: what has come about while nobody looked is told later.
void Group::log(const QString& sentence, const QDateTime& time)
{
    Value entries = state["log"];
    if (entries.size() == logEntries)
        entries.removeAt(0);
    const QString moment = time.toString("yyyy-MM-dd HH:mm  ");
    int place = entries.size();
    while (place > 0 && entries[place - 1].toString().left(moment.size()) > moment)
        --place;
    entries.insertAt(place, moment + sentence);
}

QString Group::history() const
{
    QString text;
    for (const Value& entry : state["log"])
        text += "<br />" + entry.toString().toHtmlEscaped();
    return text;
}

} // namespace server
