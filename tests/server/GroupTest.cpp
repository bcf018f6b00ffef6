// What clans and crews have in common, tried on both.
#include "server/ServerTest.h"

namespace {

// Each test runs once for clans and once for crews. Ash founds the group in most of them, with
// Birch and Cedar to join it. The helpers hide where the two kinds differ in their paths.
class GroupTest : public ServerTest, public testing::WithParamInterface<const char*> {
protected:
    // The key proves who calls a remote method, the token who posts to a path.
    struct Person {
        int id;
        int account;
        QString key;
        QString token;
    };

    // The log-in needs the character and an open session, so the steps must keep this order. The
    // 5000 tokens pay for founding a group at 1000 and for a donation of 3500.
    Person newcomer(const QString& name)
    {
        const int account = server.createAccount(name, "secret123");
        const int id = server.createCharacter(account, name);
        server.grant({"tokens_5000", "gold_5000"}, id);
        const QString key = server.openSession(account);
        const Value login = post(root + "/auth/login", Value::record({{"char_id", id}, {"session_key", key}}));
        return {id, account, key, login["access_token"].toString()};
    }

    // The name is sent with every request, empty where the path has no use for it.
    Value ask(const Person& person, const QString& path, const QString& name = {})
    {
        return post(root + path, Value::record({{"name", name}}), person.token);
    }
    // Gives 0 for a request that was accepted, and otherwise the code of the refusal.
    int refusal(const Person& person, const QString& path, const QString& name = {})
    {
        return ask(person, path, name)["code"].toInt();
    }

    // Read anew from the saved character at each call, so it follows every join and quit. It
    // equals an empty Value for somebody in no group.
    Value groupOf(const Person& person) { return server.character(person.id)[kind]["id"]; }
    Value stateOf(const Person& person) { return server.shared(kind + u'/' + groupOf(person).toString()); }
    Value lettersTo(const Person& person) { return call("MailService.getMails", {person.id, person.key})["mails"]; }
    // The newest letter comes first, so index 0 is the latest.
    QString lastLetterTo(const Person& person) { return lettersTo(person)[0]["mail_title"].toString(); }
    // Works only while Ash is in a group and may accept. The replies are not looked at, so a test
    // that depends on the result has to check it.
    void join(const Person& person)
    {
        ask(person, "/player/request/" + groupOf(ash).toString());
        ask(ash, QString("/request/%1/accept").arg(person.id));
    }
    int kick(const Person& person)
    {
        return refusal(ash, QString(isClan ? "/member/%1/kick" : "/player/kick/%1").arg(person.id));
    }

    // In the season's war, so that a prize is due.
    void fight(const Person& person)
    {
        // A crew's damage is written straight into the character, on a copy of the crew record so
        // that its id and the rest stay. A clan member fights a real quick battle instead.
        if (!isClan)
            server.setCharacter(Value::record({{kind, server.character(person.id)[kind].copy().set("damage", 900)}}),
                                person.id);
        else
            post("/clan/battle/quick/1", Value::record({{"code", QString(24, u'x')}}), person.token);
    }
    int prizesOf(const Person& person)
    {
        // Only titles with "season" and a number count, which keeps letters about joining or
        // leaving out of the sum.
        return int(std::ranges::count_if(lettersTo(person), [](const Value& letter) {
            return letter["mail_title"].toString().contains(QRegularExpression("season [0-9]"));
        }));
    }

    void promote(int elder)
    {
        ask(ash, QString(isClan ? "/member/%1/promote-elder" : "/player/promote-elder/%1").arg(elder));
    }
    void handOverTo(const Person& heir) // in a clan, the elder
    {
        // The clan's path names nobody, so the heir must have been promoted to elder beforehand.
        ask(ash, isClan ? "/swap-master" : QString("/player/switch-master/%1").arg(heir.id));
    }

    // Members are initialised in the order they are declared. The kind has to come before isClan
    // and root, and root before the people, because newcomer() posts to it.
    const QString kind = GetParam();
    const bool isClan = kind == "clan";
    const QString root = u'/' + kind;
    const Person ash = newcomer("Ash"), birch = newcomer("Birch"), cedar = newcomer("Cedar");
};

TEST_P(GroupTest, FoundingChecksTheNameAndChargesOnce)
{
    const int tokens = server.account(ash.account)["tokens"].toInt();
    for (const char* name : {"", "x", "<b>Bold</b>", "Much too long a name for a banner"})
        EXPECT_EQ(refusal(ash, "/create", name), 422) << name;
    EXPECT_EQ(refusal(ash, "/create", "Kindling"), 0);
    // Ash is in a group already, which is another refusal than that of a bad or taken name.
    EXPECT_EQ(refusal(ash, "/create", "Tinder"), 406);
    // Blanks around a name, capitals and Cyrillic look-alikes don't make it a different one.
    EXPECT_EQ(refusal(birch, "/create", " kindling"), 422);
    EXPECT_EQ(refusal(birch, "/create", "Kіndlіng"), 422);
    EXPECT_EQ(server.account(ash.account)["tokens"], tokens - 1000);
}

TEST_P(GroupTest, VillagersAcceptAtOnceUnlessTheyAreFull)
{
    const Value open = ask(ash, "/request/available")[kind + u's'];
    ASSERT_GE(open.size(), 9);
    // The list of open groups leaves out the full one, whose id comes right after theirs. Asked
    // for by id it is still found, but it takes nobody in.
    const QString full = QString::number(open.size() + 1);
    EXPECT_EQ(ask(ash, "/request/available/" + full)[kind + u's'].size(), 1);
    EXPECT_EQ(refusal(ash, "/player/request/" + full), 406);
    EXPECT_EQ(refusal(ash, "/player/request/999"), 404);

    // No accept follows, since a group led by villagers takes the player in with the request
    // itself.
    ask(ash, "/player/request/2");
    EXPECT_EQ(groupOf(ash), 2);
    EXPECT_EQ(refusal(ash, "/request/all"), 406);
}

TEST_P(GroupTest, AcceptingChecksRightCapAndMembershipAgain)
{
    ask(ash, "/create", "Kindling");
    join(birch);
    const QString request = "/player/request/" + groupOf(ash).toString();
    const QString accept = QString("/request/%1/accept").arg(cedar.id);
    // The same path is refused for two reasons: 404 while Cedar has not asked, and then 406
    // because Birch is a member without the right to accept.
    EXPECT_EQ(refusal(ash, accept), 404);
    ask(cedar, request);
    EXPECT_EQ(refusal(birch, accept), 406);

    // Ash and Birch fill both places, so Cedar's request can't be accepted though it is still
    // there.
    server.setShared(kind + u'/' + groupOf(ash).toString(), Value::record({{"max_members", 2}}));
    EXPECT_EQ(refusal(ash, accept), 406);
    // There is room again, but Cedar has joined group 1 in the meantime, and so the old request is
    // void.
    ask(birch, "/player/quit");
    ask(cedar, "/player/request/1");
    EXPECT_EQ(refusal(ash, accept), 404);
    EXPECT_EQ(groupOf(cedar), 1);
}

TEST_P(GroupTest, VillagersApplyAndStayAwayForADayOnceRejected)
{
    ask(ash, "/create", "Kindling");
    EXPECT_GT(ask(ash, "/request/all")["total"].toInt(), 0);
    ask(birch, "/player/request/" + groupOf(ash).toString());
    // Rejects only the requests that Ash has been shown. Birch asked after the last reading, so
    // that one request remains.
    ask(ash, "/request/all/reject");
    EXPECT_EQ(ask(ash, "/request/all")["total"], 1) << "nobody has read of Birch yet";
    server.setTime(server.time().addDays(1));
    EXPECT_GT(ask(ash, "/request/all")["total"].toInt(), 0);
}

TEST_P(GroupTest, DonationsPayForANewNameOnceAMonth)
{
    ask(ash, "/create", "Kindling");
    // Nothing, less than nothing, a fraction, a second reward behind a comma, and 2^53 + 1, which
    // a double can't hold exactly. None is a whole amount to give, so they get 422, while the sums
    // below are only too large to afford.
    for (const char* amount : {"0", "-5", "1.5", "5,tokens_1", "9007199254740993"})
        EXPECT_EQ(refusal(ash, QString("/player/donate/%1/golds").arg(amount)), 422) << amount;
    EXPECT_EQ(refusal(ash, "/player/donate/99999999999/golds"), 402);
    EXPECT_EQ(refusal(ash, "/player/donate/999999/tokens"), 402);
    EXPECT_EQ(refusal(ash, "/rename", "Tinder"), 402);

    // The new name costs 3000 of these, which leaves 500.
    ask(ash, "/player/donate/3500/tokens");
    EXPECT_EQ(refusal(ash, "/rename", "Tinder"), 0);
    EXPECT_EQ(stateOf(ash)["tokens"], 500);
    // The 500 tokens left would not pay for it either, but the answer is 406 and not 402, so the
    // wait of a month is checked before the price.
    EXPECT_EQ(refusal(ash, "/rename", "Embers"), 406);
    EXPECT_TRUE(ask(ash, "/history")["histories"].toString().endsWith("Ash renamed Kindling to Tinder."));
}

TEST_P(GroupTest, AMasterWithoutElderDisbandsButNotOnTheFinalDay)
{
    ask(ash, "/create", "Kindling");
    join(birch);
    // The last day of March is the season's final day, when the master can't leave. A day later
    // the same request disbands the group, puts Birch out and frees its name.
    server.setTime(QDate(2026, 3, 31).startOfDay(utc));
    EXPECT_EQ(refusal(ash, "/player/quit"), 406);
    server.setTime(server.time().addDays(1));
    EXPECT_EQ(refusal(ash, "/player/quit"), 0);
    EXPECT_EQ(refusal(birch, "/history"), 404);
    EXPECT_EQ(refusal(birch, "/create", "Kindling"), 0);
}

TEST_P(GroupTest, ASeasonsPrizesAreForWhoeverWasThereBeforeItsLastDay)
{
    ask(ash, "/create", "Kindling");
    // Birch comes a day before the last and Cedar on the last day itself. All three fight, so only
    // the day of joining can make the difference.
    server.setTime(QDate(2026, 3, 30).startOfDay(utc));
    join(birch);
    server.setTime(QDate(2026, 3, 31).startOfDay(utc));
    EXPECT_EQ(kick(birch), 406) << "nobody leaves today";
    join(cedar);
    for (const Person& member : {ash, birch, cedar})
        fight(member);
    server.setTime(QDate(2026, 4, 1).startOfDay(utc));
    // The extra brackets are needed because the macro would otherwise split its arguments at the
    // commas within the braces.
    EXPECT_EQ((Value{prizesOf(ash), prizesOf(birch), prizesOf(cedar)}), (Value{1, 1, 0}));
}

TEST_P(GroupTest, WhoeverGoesAsTheNextSeasonBeginsHasThePrizeOfTheLast)
{
    ask(ash, "/create", "Kindling");
    join(birch);
    join(cedar);
    const std::function<void()> waysOut[]{[this] { kick(birch); }, [this] { ask(cedar, "/player/quit"); },
                                          [this] { ask(ash, "/player/quit"); }};
    // In step with waysOut: Birch is kicked, Cedar quits, and Ash goes last, since the group ends
    // with its master.
    const Person leavers[]{birch, cedar, ash};
    for (int way = 0; way < 3; ++way) {
        // The fight falls in the month before the clock is moved on. Leaving is then the first
        // request of the new season, so the prize must be settled before the membership is gone.
        fight(leavers[way]);
        server.setTime(QDate(2026, 4 + way, 1).startOfDay(utc));
        waysOut[way]();
        EXPECT_EQ(groupOf(leavers[way]), Value());
        EXPECT_EQ(prizesOf(leavers[way]), 1) << way;
    }
}

TEST_P(GroupTest, ADeletedCharacterLeavesNoMasterAndNoRequestBehind)
{
    ask(ash, "/create", "Kindling");
    const int villager = server.characterId("Wisp");
    ask(ash, QString(isClan ? "/invite-character/%1" : "/request/%1/invite").arg(villager));
    // As an elder, the villager would be next in line, yet the lead must pass to Birch, a plain
    // member but a player.
    promote(villager);
    join(birch);
    ask(cedar, "/player/request/" + groupOf(ash).toString());
    call("CharacterService.deleteCharacter", {ash.id, ash.key, "Ash", "secret123"});
    call("CharacterService.deleteCharacter", {cedar.id, cedar.key, "Cedar", "secret123"});
    EXPECT_EQ(stateOf(birch)["master"], birch.id) << "a villager would never spend what is in the treasury";
    EXPECT_EQ(stateOf(birch)["requests"], Value::list());
}

// Such a request names neither the level nor the price.
TEST_P(GroupTest, WhatAnotherHasChangedIsNeitherPaidForNorEndedUnread)
{
    ask(ash, "/create", "Kindling");
    join(birch);
    promote(birch.id);
    // The treasury is filled so that no purchase below can fail for its price.
    server.setShared(kind + u'/' + groupOf(ash).toString(), Value::record({{"golds", 9'000'000}, {"tokens", 9000}}));
    // What each of them has last read is what the server holds a purchase against, so both must
    // read before one of them changes anything.
    const auto readBoth = [this] { ask(ash, "/player/" + kind), ask(birch, "/player/" + kind); };
    const QString building = stateOf(ash)["buildings"].keys()[0];
    for (const QString& purchase : {isClan ? "/upgrade-building/clan_" + building : "/upgrade/building/" + building,
                                    QString(isClan ? "/member/increase-max-members" : "/upgrade/max-members")}) {
        readBoth();
        EXPECT_EQ(refusal(ash, purchase), 0) << purchase.toStdString();
        const Value before = stateOf(ash).copy();
        // Birch last saw the level before Ash's purchase. The request is refused and nothing is
        // spent until Birch has read again.
        EXPECT_EQ(refusal(birch, purchase), 406) << purchase.toStdString();
        EXPECT_EQ(stateOf(ash), before);
        readBoth();
        EXPECT_EQ(refusal(birch, purchase), 0) << purchase.toStdString();
    }
    readBoth();
    // Whoever is left as master would now end the group by quitting, which was not so when they
    // last read of it. In a clan that is Ash, whose elder goes, in a crew Birch, who has just been
    // given the lead.
    const Person& last = isClan ? ash : birch;
    if (isClan)
        ask(birch, "/player/quit");
    else
        handOverTo(birch);
    EXPECT_EQ(refusal(last, "/player/quit"), 406);
    ask(last, "/player/" + kind);
    EXPECT_EQ(refusal(last, "/player/quit"), 0);
}

TEST_P(GroupTest, WhoeverIsRemovedOrComesToLeadHearsOfItByPost)
{
    ask(ash, "/create", "Kindling");
    join(birch);
    join(cedar);
    kick(cedar);
    EXPECT_EQ(lastLetterTo(cedar), "You are no longer in Kindling");
    promote(birch.id);
    handOverTo(birch);
    EXPECT_EQ(lastLetterTo(birch), "You lead Kindling now");
    ask(birch, "/player/quit");
    // The clan has Ash to take over when Birch quits, whereas a crew ends with its master.
    EXPECT_EQ(lastLetterTo(ash), isClan ? "You lead Kindling now" : "Your crew is no more");
}

TEST_P(GroupTest, WhoAsksToJoinHearsTheAnswerAndTheMasterHearsTheQuestion)
{
    ask(ash, "/create", "Kindling");
    const QString request = "/player/request/" + groupOf(ash).toString();
    ask(birch, request);
    EXPECT_EQ(lastLetterTo(ash), "Birch asks to join Kindling");
    ask(ash, QString("/request/%1/accept").arg(birch.id));
    EXPECT_EQ(lastLetterTo(birch), "You are in Kindling now");

    ask(cedar, request);
    ask(ash, QString("/request/%1/reject").arg(cedar.id));
    EXPECT_EQ(lastLetterTo(cedar), "Kindling has said no");
    // Both ways leave the request without an answer of its own, and Cedar must still get exactly
    // one letter. Quitting has to come second, as it ends the group.
    for (const char* answer : {"/request/all/reject", "/player/quit"}) {
        const int before = lettersTo(cedar).size();
        ask(cedar, request);
        // Without this reading Cedar's request would not be among those that are rejected.
        ask(ash, "/request/all");
        ask(ash, answer);
        EXPECT_EQ(lettersTo(cedar).size(), before + 1) << answer;
    }
}

TEST_P(GroupTest, AnAnnouncementReachesEachMemberOnceHoweverLateTheyJoin)
{
    ask(ash, "/create", "Kindling");
    post(root + (kind == "clan" ? "/announcement/save" : "/announcements"),
         Value::record({{"announcement", "Bring wood."}}), ash.token);
    EXPECT_EQ(refusal(ash, "/announcement/publish"), 406) << "there is nobody to read it";
    // Each newcomer is one more who hasn't read it, so publishing works once more and is then
    // refused again.
    for (const Person& newcomer : {birch, cedar}) {
        join(newcomer);
        EXPECT_EQ(refusal(ash, "/announcement/publish"), 0);
        EXPECT_EQ(lastLetterTo(newcomer), "From Kindling");
        EXPECT_EQ(refusal(ash, "/announcement/publish"), 406) << "everybody has it";
    }
    // Birch was there for both publications. A second copy would make Birch's letters one more
    // than Cedar's.
    EXPECT_EQ(lettersTo(birch).size(), lettersTo(cedar).size());
}

// Each value is both the record's name in the character and the start of the paths, so a third
// kind would need its own routes in the helpers.
INSTANTIATE_TEST_SUITE_P(Both, GroupTest, testing::Values("clan", "crew"));

} // namespace
