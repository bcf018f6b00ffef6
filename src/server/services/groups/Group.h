// A clan or a crew: its members and their rights, its treasury, its log. The two differ in paths, replies and numbers
// (world/rules/clan.json and crew.json), which are their services' business; what they have in common is here.
// Whatever refuses does so with the status that the screens test: 402 for want of money, 404 for what isn't there,
// 406 for what isn't allowed, 422 for bad input. Groups.cpp serves the paths that are the same for both.
#pragma once

#include "server/Call.h"
#include "server/common/Energy.h"

#include <optional>

namespace server {

enum class GroupKind { Clan, Crew };

// Which role has which is a table in the rules file, under `rights`.
enum class Right { Accept, Invite, Kick, Promote, Announce, Build, Enlarge, Gift, Rename, HandOver, Disband };

// A view of one group for the length of a call.
class Group {
public:
    // The villagers' groups are founded when somebody first looks.
    static std::vector<Group> all(Call& call, GroupKind kind);
    static std::optional<Group> find(Call& call, GroupKind kind, const Value& id);
    static std::optional<Group> find(Call& call, GroupKind kind, const Player& member);
    static Group byId(Call& call, GroupKind kind, const Value& id);                      // refuses if there is none
    static Group of(Call& call, GroupKind kind, const Player& member);                   // 404 for one who is in none
    static Group found(Call& call, GroupKind kind, Player& master, const QString& name); // checks the name, charges

    GroupKind kind;
    int id;
    // Changed in place: {name, master, elder (0: none), members [ids], requests [ids], invited [ids], max_members,
    // golds, tokens, buildings {field: level}, announcement, log, renamed}, and what its war keeps.
    Value state;

    QString name() const { return state["name"].toString(); }
    QString word() const; // "clan" or "crew"
    bool isFull() const { return state["members"].size() >= state["max_members"].toInt(); }
    Value rules() const;
    bool isRunByVillagers() const;

    // What both clients are told: id, name, master_id, master_name, elder_id, elder_name, members, max_members, golds,
    // tokens, announcement, and each building's level.
    Value record() const;
    // The same for a member who is to decide by it. What they then ask for names neither level nor price, so it is
    // refused once it would mean something else.
    Value recordFor(const Player& member) const;
    Value entry() const; // what anybody may know: id, name, members, max_members

    std::vector<Player> members() const;
    Player member(const Value& characterId) const; // refuses for one who isn't
    // Changed in place, and gone on leaving: {id, gold_donated, token_donated}, and what the war keeps for a member.
    Value membership(const Player& member) const;
    // What the members of a season have earned together isn't for one who came on its last day.
    bool hadJoinedBefore(const Player& member, QDate lastDay) const;
    Energy stamina(Player& member) const; // by the member's own maximum and the group's buildings
    // What both clients are told of a member: char_id, name, level, stamina, max_stamina, gold_donated, token_donated.
    Value memberRecord(Player& member) const;
    void requireRight(const Player& actor, Right right) const;

    // Coming and going. Each checks rights, cap and membership as they are now, and writes the log.
    bool apply(Player& applicant);                           // answers whether they are in: villagers accept at once
    std::vector<Player> applicantsFor(const Player& reader); // with the villagers who have applied by now
    void accept(const Player& actor, const Value& characterId);
    void reject(const Player& actor, const Value& characterId);
    void rejectAll(const Player& actor);                        // of whom the actor has read
    void invite(const Player& actor, const Value& characterId); // a letter, whose `about` is {clan: id} or {crew: id}
    void acceptInvitation(Player& invited);
    void kick(const Player& actor, const Value& characterId);
    void quit(Player& member); // disbands, where the rules say that this member's leaving does
    void promoteElder(const Player& actor, const Value& characterId);
    void handOver(Player& actor, const Value& characterId); // an elder who becomes master leaves the post to the actor

    // The treasury, and what it buys.
    void donate(Player& member, const QString& currency, const Value& amount); // "gold" or "tokens"
    void spend(const Value& price);                                            // a reward list of those two
    void upgradeBuilding(const Player& actor, const QString& field);
    int enlarge(const Player& actor); // answers the new cap
    void rename(const Player& actor, const QString& newName);
    void announce(const Player& actor, const QString& text);

    void log(const QString& sentence) { log(sentence, call->now); } // plain text
    void log(const QString& sentence, const QDateTime& time);
    QString history() const; // as HTML, oldest first, each entry after a "<br />"

private:
    friend void leaveGroups(Call& call, Player& player);

    Group(Call& call, GroupKind kind, int id);
    static Value index(Call& call, GroupKind kind); // {ids, last}
    static Group establish(Call& call, GroupKind kind, Player& master, const QString& name);
    static void checkName(Call& call, GroupKind kind, const QString& name);

    bool endsWithout(const Player& member) const;
    // Refuses with that sentence unless `recordFor` has told the member this.
    void requireTold(const Player& member, const QString& what, const Value& now, const QString& otherwise) const;
    void tell(const Player& concerned, const QString& title, const QString& body) const; // by post; villagers know
    void tellNewMaster(const Player& master, const QString& reason) const;
    void settleSeason() const;
    void admit(Player& newcomer);
    void release(Player& member);
    void dismiss(Player& member);
    void passOn(const Player& master);
    void disband();
    void turnAway(int characterId);
    void decline(const Player& applicant);

    Call* call;
};

// Takes a price from a player, or refuses with 402.
void charge(Player& player, const Value& price);
// A whole number above 0 that was typed or stands in a path; refuses anything else with 422.
qint64 positiveAmount(const Value& amount);

// For a character that is about to be deleted: it leaves its clan and its crew, and neither keeps a dead master.
void leaveGroups(Call& call, Player& player);

} // namespace server
