/*
 * Runs an auction on the server's answers, with a clock of its own between them. Each answer goes
 * through onLots, which stores it, sets the elapsed seconds back to 0 and redraws rafts, times and
 * the chosen lot. A tick each second counts on from there and now and then asks again unseen. Bids
 * go out through askToBid and bid, and their reply comes back into onLots as well, so the whole
 * screen is drawn from the one stored answer and the chosen place.
 */
#include "features/shops/Auction.h"

#include "Storage/Character.h"
#include "Storage/Library.h"
#include "app/CatchUp.h"
#include "app/kit/Frames.h"
#include "app/kit/ItemTexts.h"
#include "app/kit/PlayerArt.h"
#include "app/kit/RewardSlot.h"
#include "platform/display/QuickTaps.h"

namespace {

// Counted from the last answer shown, not from the last request.
constexpr int secondsBetweenLooks = 5;

// 3725 seconds become 1:02:05; the hours are not padded.
QString clockText(qint64 seconds)
{
    return QString("%1:%2:%3")
        .arg(seconds / 3600)
        .arg(seconds / 60 % 60, 2, 10, QChar('0'))
        .arg(seconds % 60, 2, 10, QChar('0'));
}

// An icon or a head that is loaded anew would flicker, so what stays the same is left alone.
bool isNews(const Clip& clip, const Value& shown)
{
    // Asking also records the new value, so a second call with the same value says false. That is
    // why choose keeps the outcome in isOther and uses it twice.
    const bool differs = clip.property("shown") != shown;
    clip.setProperty("shown", shown);
    return differs;
}

// Gold from another lot may have come back meanwhile, so the total counts.
void takeGold(const Value& reply)
{
    // A reply without gold leaves the balance as it is.
    Character.character_gold = reply["gold"].orElse(Character.character_gold).toString();
}

} // namespace

Auction::Auction(Main& main, Clip content) : Screen(main, std::move(content))
{
    onClick(panelMC["btn_close"], &Auction::destroy);
    onClick(bidMC["btn_less"], &Auction::changeBid, -1);
    onClick(bidMC["btn_more"], &Auction::changeBid, 1);
    onClick(bidMC["btn_bid"], &Auction::askToBid);
    onClick(bidMC["btn_raise"], &Auction::askToBid);
    amountTxt.allowCharacters("0-9");
    for (int raft = 0; raft < int(rafts.size()); ++raft)
        onClick(rafts[raft], &Auction::choose, raft);

    coverHub();
    // Hidden until onLots has lots to show. The timer runs from the start, but tick returns at
    // once as long as there is no answer.
    clip.hide();
    scope.every(1000, [this] { tick(); });
    reloadWith(&Auction::getLots);
    getLots();
}

void Auction::getLots()
{
    ask("Auction.getLots", asPlayer(), &Auction::onLots).orUnavailable("Auction", "lots");
}

// Unseen, while the player reads or writes. An answer that has crossed with a bid may not know of it.
void Auction::lookAgain()
{
    // The watch begins before the request goes out, so a change made while it is under way counts.
    // A dropped answer leaves the old one in place with its seconds running on, until a later look
    // replaces it.
    const auto hasCrossed = main.catchUp().watchForChanges();
    const auto show = [this, hasCrossed](const Value& reply) {
        if (!hasCrossed())
            onLots(reply);
    };
    ask("Auction.getLots", asPlayer(), show).unseen();
}

void Auction::onLots(const Value& reply)
{
    answer = reply;
    secondsSinceAnswer = 0;
    if (reply["gold"].orElse(Character.character_gold).toInt64() != Character.gold())
        main.catchUp().ask(); // the player has been outbid
    clip.show();
    showRafts();
    showTimes();
    // showTimes has just set the lights, so it must run before this search. A place once chosen is
    // kept through later answers; if no lot is open at the first one, the first raft is taken.
    const auto burns = [this](const Clip& raft) { return raft["light"].isVisible(); };
    const auto firstOpen = std::ranges::find_if(rafts, burns);
    choose(chosen >= 0 ? chosen : firstOpen == rafts.end() ? 0 : int(firstOpen - rafts.begin()));
}

void Auction::tick()
{
    if (answer.isNone())
        return;
    ++secondsSinceAnswer;
    showTimes();
    // The two are equal in a single tick, the one in which the lot runs out. A lot that was
    // already over in the answer has 0 and never matches, as the count is at least 1 here.
    const auto endsNow = [this](const Value& lot) { return lot["seconds_left"].toInt() == secondsSinceAnswer; };
    if (secondsSinceAnswer % secondsBetweenLooks == 0 || std::ranges::any_of(answer["lots"], endsNow))
        lookAgain();
}

qint64 Auction::secondsLeft(const Value& lot) const
{
    // The stored figure stays untouched and the elapsed seconds are taken off at each reading: 90
    // seconds, read 4 seconds after the answer, are 86. Below 0 it stops.
    return std::max<qint64>(0, lot["seconds_left"].toInt64() - secondsSinceAnswer);
}

// A candle's last frame is the one that has gone out.
void Auction::showTimes()
{
    bool burns = false;
    for (int place = 0; place < int(rafts.size()); ++place) {
        const Value lot = answer["lots"][place];
        const qint64 left = secondsLeft(lot);
        const Clip raft = rafts[place], candle = raft["candle"];
        // With 150 of 600 seconds left, 0.75 is burnt, and a candle of 102 frames stands at 1 + 75
        // = 76. The lower bound of 1 keeps a missing length from dividing by zero.
        const double burnt = 1 - double(left) / std::max(1.0, lot["seconds"].toNumber());
        candle.gotoAndStop(left > 0 ? 1 + int(burnt * (candle.totalFrames() - 2)) : candle.totalFrames());
        raft["light"].setVisible(left > 0);
        raft["txt_time"].setText(left > 0 ? clockText(left) : lot.has("bid") ? "Sold" : "Unsold");
        burns |= left > 0;
    }
    clip["heron"].gotoAndStop(burns ? "awake" : "asleep");
    clip["txt_next"].setText("New lots in " +
                             clockText(std::max(0, answer["seconds_to_next"].toInt() - secondsSinceAnswer)));
    showChosenTime();
}

void Auction::showChosenTime()
{
    const qint64 left = secondsLeft(lot());
    panelMC["txt_time"].setText(left > 0 ? clockText(left) : "Ended");
}

void Auction::showRafts()
{
    for (int place = 0; place < int(rafts.size()); ++place) {
        const Value lot = answer["lots"][place];
        const Clip raft = rafts[place];
        // A place without a lot in the answer hides its raft.
        raft.setVisible(lot.isRecord());
        if (isNews(raft["iconMc"], lot["id"]))
            showReward(icons, raft["iconMc"], lot["item"].toString());
        safeGoto(raft["standing"], lot["standing"].toString());
        // Until somebody has bid, the least bid stands here.
        raft["txt_bid"].setText(lot["bid"].orElse(lot["least"]).toString());
    }
}

void Auction::choose(int place)
{
    chosen = place;
    for (const Clip& raft : rafts)
        raft["rim"].setVisible(raft == rafts[chosen]);
    const bool isOther = isNews(panelMC["iconMc"], lot()["id"]);
    if (isOther)
        showReward(icons, panelMC["iconMc"], lot()["item"].toString());
    // The library is asked by the bare id, so whatever follows a colon is cut off: item_09:3
    // becomes item_09.
    const Value item = Library.getItemInfo(lot()["item"].toString().section(u':', 0, 0));
    panelMC["txt_title"].setText(item["item_name"].toString());
    panelMC["txt_seller"].setText("Put up by " + lot()["seller"].toString());
    showChosenTime();
    showLeader();

    const QString standing = lot()["standing"].toString();
    const bool hasEnded = standing == "won" || standing == "gone";
    bidMC.setVisible(!hasEnded);
    bidMC["btn_bid"].setVisible(standing != "leads");
    bidMC["btn_raise"].setVisible(standing == "leads");
    bidMC["txt_least"].setText("At least " + lot()["least"].toString() + " gold");
    panelMC["endMC"].setVisible(hasEnded);
    panelMC["endMC.txt_state"].setText(standing == "won"     ? "It is yours, and already in your mail."
                                       : lot().has("bidder") ? "Sold to " + lot()["bidder"].toString() + "."
                                                             : "Nobody wanted it.");
    // An amount written by the player outlasts each refresh of the same lot. If 500 was proposed
    // and the least bid rises to 550, an untouched field moves to 550, while a written 700 stays.
    if (isOther || amountTxt.text() == proposed)
        proposeBid();
    standFor(bidMC, Value::list({lot()["id"], standing, lot()["least"]}));
}

void Auction::showLeader()
{
    const Clip leaderMC = panelMC["leaderMC"];
    leaderMC.setVisible(lot().has("bidder"));
    panelMC["txt_nobody"].setVisible(!leaderMC.isVisible());
    leaderMC["txt_bid"].setText(lot()["bid"].toString());
    leaderMC["txt_bidder"].setText(lot()["bidder"].toString());
    // Visibility is tested first, so a lot without a bidder doesn't overwrite the name remembered
    // for the head that is still loaded.
    if (leaderMC.isVisible() && isNews(leaderMC, lot()["bidder"]))
        showHead(main, leaderMC["headHolder"], lot()["head"]);
}

// It follows the others' bids until the player writes an amount.
void Auction::proposeBid()
{
    proposed = lot()["least"].toString();
    amountTxt.setText(proposed);
}

void Auction::changeBid(int steps)
{
    // With a least bid of 500 and a step of 50, one step down from 520 gives 470 and is lifted to
    // 500. An empty field counts as 0 and ends at 500 too.
    const qint64 changed = amountTxt.text().toLongLong() + steps * lot()["step"].toInt64();
    amountTxt.setText(std::max(changed, lot()["least"].toInt64()));
}

// The least bid needs no question, unless one would outbid oneself, or begins to bid for what is of no use yet.
void Auction::askToBid()
{
    // Each question carries the id and the sum as they are now, so a refresh while it stands open
    // doesn't change what is bid.
    const qint64 gold = amountTxt.text().toLongLong(), least = lot()["least"].toInt64();
    const QString text = QString::number(gold) + " gold", yetToCome = whenUsable(lot()["item"]);
    if (gold < least)
        main.showMessage("Offer " + bidMC["txt_least"].text().toLower() + ".");
    else if (lot()["standing"] == "leads")
        confirm("You lead already. Do you want to raise your bid to " + text + "?", &Auction::bid, lot()["id"], gold);
    else if (gold > least)
        confirm("Do you want to bid " + text + "? Less would do." + yetToCome, &Auction::bid, lot()["id"], gold);
    else if (lot()["standing"] == "open" && !yetToCome.isEmpty())
        confirm("Do you want to bid " + text + "?" + yetToCome, &Auction::bid, lot()["id"], gold);
    else
        bid(lot()["id"], gold);
}

void Auction::bid(const Value& id, qint64 gold)
{
    const auto onBid = [this](const Value& reply) {
        // Marks the amount just sent as a proposal. Through onLots, choose then replaces it with
        // the next least bid instead of keeping it as the player's own.
        proposed = amountTxt.text();
        onLots(reply);
    };
    change("Auction.bid", asPlayer(id, gold), takeGold, onBid).orLookAgain();
}
