// Coming and going, and who leads.
#include "server/common/Mail.h"
#include "server/common/Season.h"
#include "server/common/Villagers.h"
#include "server/services/clans/ClanWar.h"
#include "server/services/crews/CrewWar.h"
#include "server/services/groups/Rules.h"

namespace server {

using namespace groups;

namespace {

// Answers whether the id was in the list.
bool strikeOff(Value ids, int id)
{
    // `ids` is passed by value but shares its list with the caller's, so the removal shows in the
    // group's state. Only the first match goes, which is enough because ids are checked before
    // they are added. In [4, 7, 9], 7 is found at index 1 and removed there; an id that is missing
    // changes nothing.
    const auto found = std::ranges::find(ids, Value(id));
    if (found == ids.end())
        return false;
    ids.removeAt(int(found - ids.begin()));
    return true;
}

} // namespace

void Group::tell(const Player& concerned, const QString& title, const QString& body) const
{
    // The sender is the group itself, whereas an invitation is sent in the name of the member who
    // invites.
    if (!concerned.isVillager())
        mail::send(*call, concerned.id, {.sender = name(), .title = title, .body = body});
}

void Group::admit(Player& newcomer)
{
    // Every way in shown here ends in `admit`, so these two checks hold for all of them, whatever
    // has changed since a request or an invitation was made. The record is kept by kind, so a
    // player can be in one clan and one crew at once.
    require(!newcomer.state[word()].isRecord(), nameOf(newcomer) + " is in a " + word() + " already.", NotAllowed);
    require(!isFull(), name() + " has no room for another member.", NotAllowed);
    // Joining one group withdraws what is open with all others of its kind, so no old request or
    // invitation can be accepted later.
    for (const Group& group : all(*call, kind)) {
        strikeOff(group.state["requests"], newcomer.id);
        strikeOff(group.state["invited"], newcomer.id);
    }
    // Membership is kept twice, in the group's list and in the player's record. Both have to
    // change together, here and in `dismiss`.
    state["members"].push(newcomer.id);
    newcomer.state.set(
        word(), Value::record(
                    {{"id", id}, {"joined", call->now.toSecsSinceEpoch()}, {"gold_donated", 0}, {"token_donated", 0}}));
    // A founder is known by being the master already, so `master` has to be set before the founder
    // is admitted.
    log(nameOf(newcomer) + (state["master"] == newcomer.id ? " founded the " : " joined the ") + word() + ".");
}

// Before anybody goes or hands over: a season that is over belongs to those who were there at its end.
void Group::settleSeason() const
{
    // Called for its effect alone; the casts to void let the two branches, whose results differ in
    // type, stand in one expression.
    kind == GroupKind::Clan ? void(ClanWar::settled(*call)) : void(CrewWar::settled(*call));
}

// By their own will or another's: nobody comes to stand between a member and the season's prizes.
void Group::release(Player& member)
{
    // This is the only difference from `dismiss`, which `leaveGroups` calls directly so that a
    // character can be deleted on that day too.
    require(call->now.date() != Season(*call).lastDay, "Nobody leaves a " + word() + " on the season's final day.",
            NotAllowed);
    dismiss(member);
}

void Group::dismiss(Player& member)
{
    // Has to come before the member is struck off, or the finished season would be settled without
    // them.
    settleSeason();
    strikeOff(state["members"], member.id);
    member.state.remove(word());
    // The elder's post falls vacant here, but the master's doesn't: whoever dismisses a master
    // must then call `passOn` or `disband`.
    if (state["elder"] == member.id)
        state.set("elder", 0);
    state["war"]["members"].remove(QString::number(member.id));
    turnAway(member.id);
}

// A villager who was sent away doesn't ask again on the same day.
void Group::turnAway(int characterId)
{
    strikeOff(state["requests"], characterId);
    Player character = call->character(characterId);
    // For clan 12 the mark is "asked_clan_12". `applicantsFor` builds the same text to look it up,
    // so the two have to be changed together.
    if (character.isVillager())
        character.today().set(QString("asked_%1_%2").arg(word()).arg(id), true);
}

void Group::tellNewMaster(const Player& master, const QString& reason) const
{
    // `reason` is a clause without a full stop, as the sentence goes on after it.
    tell(master, "You lead " + name() + " now",
         reason + ", and you are the " + word() +
             "'s new master. Its members, its treasury and its name are yours to look after.");
}

// To the elder, or else to whoever has been there longest; but to a villager, who never spends anything, only if nobody
// else is there.
void Group::passOn(const Player& master)
{
    // The old master must be gone from the members by now, or could be chosen again, and somebody
    // must be left, since the smallest element of an empty list can't be read.
    const std::vector<Player> heirs = members();
    // False sorts before true, so the order is: a player who is elder (false, false), another
    // player (false, true), a villager who is elder (true, false), another villager (true, true).
    // Among equals the first in the list wins, and new members are added at its end.
    const Player& heir = *std::ranges::min_element(heirs, {}, [this](const Player& member) {
        return std::pair(member.isVillager(), state["elder"] != member.id);
    });
    state.set("master", heir.id);
    if (state["elder"] == heir.id)
        state.set("elder", 0);
    log(nameOf(master) + " left, and " + nameOf(heir) + " is the master now.");
    tellNewMaster(heir, nameOf(master) + " has left");
}

void Group::disband()
{
    // Told first, while the requests are still there to be read.
    for (const Value& id : state["requests"])
        tell(call->character(id), name() + " is no more",
             "The " + word() + " that you asked to join has been disbanded. You are free to ask another.");
    // `members()` gives a vector of its own, so releasing each one doesn't disturb the loop. When
    // `leaveGroups` calls this nobody is left, and the loop does nothing.
    for (Player& member : members()) {
        release(member);
        if (state["master"] != member.id)
            tell(member, "Your " + word() + " is no more",
                 name() + " has been disbanded. You are free to join another " + word() + ".");
    }
    // The group's state isn't cleared; it is taken off the index of its kind.
    strikeOff(index(*call, kind)["ids"], id);
}

bool Group::apply(Player& applicant)
{
    require(!find(*call, kind, applicant), "You are in a " + word() + " already.", NotAllowed);
    require(!isFull(), name() + " has no room for another member.", NotAllowed);
    // Returns before any request is stored, so nothing is left waiting for a villager to decide.
    if (isRunByVillagers()) {
        admit(applicant);
        return true;
    }
    require(!state["requests"].contains(applicant.id), "You have asked " + name() + " already.", NotAllowed);
    state["requests"].push(applicant.id);
    tell(call->character(state["master"]), nameOf(applicant) + " asks to join " + name(),
         "The request waits in the " + word() + " hall. It is for you to say yes or no.");
    return false;
}

std::vector<Player> Group::applicantsFor(const Player& reader)
{
    const QString asked = QString("asked_%1_%2").arg(word()).arg(id);
    for (const Villager& villager : villagers(*call)) {
        // The draw depends on this group's key and the day. With an `applyChance` of 20, a luck of
        // 0.15 gives 15 and the villager may ask; 0.2 gives 20 and they don't.
        if (villager.luck(asked, call->now.date()) * 100 >= rules()["applyChance"].toNumber() ||
            state["requests"].contains(villager.id))
            continue;
        Player character = call->character(villager.id);
        // The mark is set by `turnAway`, so a villager who was rejected or removed today isn't
        // added again when the list is next opened.
        if (!find(*call, kind, character) && !character.today()[asked].toBool())
            state["requests"].push(villager.id);
    }
    // A copy, because the requests go on changing while this must stay what the reader saw.
    // `rejectAll` goes through it later.
    membership(reader).set("applicants", state["requests"].copy());
    std::vector<Player> waiting;
    for (const Value& id : state["requests"])
        waiting.push_back(call->character(id));
    return waiting;
}

void Group::accept(const Player& actor, const Value& characterId)
{
    requireRight(actor, Right::Accept);
    // The id is turned into a number, as the list holds numbers and the id may come from a path.
    require(state["requests"].contains(characterId.toNumber()), "That request is no longer open.", NotThere);
    Player applicant = call->character(characterId);
    // May still refuse for want of room, so the letter is sent only after it. It also strikes off
    // the request.
    admit(applicant);
    tell(applicant, "You are in " + name() + " now",
         nameOf(actor) + " has said yes to you. The " + word() + " is yours to visit.");
}

// Checks no right and doesn't ask whether the request is open; `reject` and `rejectAll` do so
// before they call it.
void Group::decline(const Player& applicant)
{
    turnAway(applicant.id);
    tell(applicant, name() + " has said no",
         "The " + word() + " won't have you this time. You are free to ask another.");
}

void Group::reject(const Player& actor, const Value& characterId)
{
    requireRight(actor, Right::Accept);
    require(state["requests"].contains(characterId.toNumber()), "That request is no longer open.", NotThere);
    decline(call->character(characterId));
}

void Group::rejectAll(const Player& actor)
{
    requireRight(actor, Right::Accept);
    // If the actor has read 5 and 8, then 5 is accepted and 9 asks, only 8 is declined: 5 is no
    // longer open and 9 isn't in the copy. Declining shortens the requests, not the copy, so the
    // loop isn't disturbed.
    for (const Value& id : membership(actor)["applicants"])
        if (state["requests"].contains(id))
            decline(call->character(id));
}

// A villager needs no letter, and comes at once. A letter that was thrown away can be sent again on another day.
void Group::invite(const Player& actor, const Value& characterId)
{
    requireRight(actor, Right::Invite);
    require(call->hasCharacter(characterId), "There is no such character.", NotThere);
    Player guest = call->character(characterId);
    require(!find(*call, kind, guest), nameOf(guest) + " is in a " + word() + " already.", NotAllowed);
    require(!isFull(), name() + " has no room for another member.", NotAllowed);
    // The earlier checks apply to villagers too; only the letter and the daily limit are skipped.
    if (guest.isVillager())
        return admit(guest);

    const QString invited = QString("invited_%1_%2").arg(word()).arg(id);
    const bool isOpen = state["invited"].contains(guest.id);
    // Refused only if the invitation is open and a letter went out today. One from an earlier day
    // may be sent again, without a second entry in `invited`; one that has been struck off may be
    // renewed even on the same day.
    require(!isOpen || !guest.today()[invited].toBool(), nameOf(guest) + " has been invited today.", NotAllowed);
    guest.today().set(invited, true);
    if (!isOpen)
        state["invited"].push(guest.id);
    mail::send(*call, guest.id,
               {.sender = nameOf(actor),
                .title = "Invitation to " + name(),
                .body = nameOf(actor) + " invites you to join the " + word() + u' ' + name() + ".",
                .type = kind == GroupKind::Clan ? mail::Type::ClanInvitation : mail::Type::CrewInvitation,
                .about = Value::record({{word(), id}})});
}

void Group::acceptInvitation(Player& invited)
{
    require(!find(*call, kind, invited), "You are in a " + word() + " already.", NotAllowed);
    require(state["invited"].contains(invited.id), "That invitation is no longer open.", NotThere);
    // No right is asked for here, since it was checked when the invitation was sent. Room is
    // checked only now, so an invitation doesn't keep a place free.
    admit(invited);
}

void Group::kick(const Player& actor, const Value& characterId)
{
    requireRight(actor, Right::Kick);
    Player kicked = member(characterId);
    require(kicked.id != actor.id, "You can't remove yourself.", NotAllowed);
    // `release` names no successor, so removing the master this way would leave the group without
    // one.
    require(state["master"] != kicked.id, "The master can't be removed.", NotAllowed);
    // Goes before the log and the letter, so that a refusal on the final day leaves no word of a
    // removal.
    release(kicked);
    log(nameOf(kicked) + " was removed by " + nameOf(actor) + ".");
    tell(kicked, "You are no longer in " + name(),
         nameOf(actor) + " has removed you from the " + word() + ". You are free to join another.");
}

// Where no elder inherits, it ends with its master.
bool Group::endsWithout(const Player& member) const
{
    // Elder 0 counts as none. With elder 7 and `elderInherits` set, the master's leaving ends
    // nothing; without either of these it ends the group. For an ordinary member the answer is
    // false.
    return state["master"] == member.id && !(rules()["elderInherits"].toBool() && state["elder"].toInt());
}

void Group::quit(Player& member)
{
    const bool isMaster = state["master"] == member.id;
    if (endsWithout(member)) {
        // A master who last saw an elder in place is refused if that elder has since gone, instead
        // of ending the group unawares.
        requireTold(member, "ends", true, name() + " would end with your leaving now.");
        requireRight(member, Right::Disband);
        return disband();
    }
    // Before `passOn`, so that the one who leaves isn't among the heirs. The elder is still there
    // at this point, so there is at least one.
    release(member);
    if (isMaster)
        passOn(member);
    else
        log(nameOf(member) + " left the " + word() + ".");
}

void Group::promoteElder(const Player& actor, const Value& characterId)
{
    requireRight(actor, Right::Promote);
    const Player promoted = member(characterId);
    require(state["master"] != promoted.id, "The master can't also be the elder.", NotAllowed);
    require(state["elder"] != promoted.id, nameOf(promoted) + " is the elder already.", NotAllowed);
    // There is one post, so an earlier elder simply loses it.
    state.set("elder", promoted.id);
    log(nameOf(promoted) + " was made elder by " + nameOf(actor) + ".");
}

void Group::handOver(Player& actor, const Value& characterId)
{
    requireRight(actor, Right::HandOver);
    const Player heir = member(characterId);
    require(heir.id != actor.id, "You are the master already.", NotAllowed);
    settleSeason();
    // With master 3 and elder 7, handing over to 7 makes 7 master and 3 elder. Handing over to 9
    // leaves 7 as elder and 3 an ordinary member.
    if (state["elder"] == heir.id)
        state.set("elder", actor.id);
    state.set("master", heir.id);
    log(nameOf(actor) + " made " + nameOf(heir) + " the master.");
    tellNewMaster(heir, nameOf(actor) + " has stepped down");
}

void leaveGroups(Call& call, Player& player)
{
    for (const GroupKind kind : {GroupKind::Clan, GroupKind::Crew}) {
        // Goes through every group, since requests and invitations can be open with many, even for
        // a character who is a member of none.
        for (const Group& group : Group::all(call, kind)) {
            strikeOff(group.state["requests"], player.id);
            strikeOff(group.state["invited"], player.id);
        }
        std::optional<Group> group = Group::find(call, kind, player);
        if (!group)
            continue;
        group->dismiss(player);
        // Tested before `passOn`, which needs an heir. Whether the elder inherits by the rules
        // isn't asked here: as long as anybody is left, the group goes on.
        if (group->state["members"].isEmpty())
            group->disband();
        else if (group->state["master"] == player.id)
            group->passOn(player);
        else
            group->log(nameOf(player) + " left the " + group->word() + ".");
    }
}

} // namespace server
