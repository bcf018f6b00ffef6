/*
 * Runs one panel with three papers: the card, the gold converter and the code entry. A chosen tab
 * goes through openPaper to an opener, which readies its paper and lets showPaper hide the others.
 * The converter reckons its preview here from the balances in Character, while the balances
 * themselves are set from the server's reply. Both requests take the same path: change() sends
 * them, a handler clears the input on success, and otherwise() turns a failure into a notice.
 */
#include "features/headquarters/Headquarter.h"

#include "Storage/Character.h"
#include "app/kit/Badges.h"
#include "app/kit/PlayerArt.h"
#include "net/AmfManager.h"
#include "platform/data/Numbers.h"

namespace {

// Ordered by rank, which starts at 1: initUI takes 1 off, so rank 1 reads the first title and rank
// 9 the last. A rank outside the list gives an empty text.
const QStringList rankTitles{"Genin",
                             "Chunin",
                             "Tensai Chunin",
                             "Jounin",
                             "Tensai Jounin",
                             "Special Jounin",
                             "Tensai Special Jounin",
                             "Diduv Tutor",
                             "Senior Diduv Tutor"};
const QHash<QString, QString> CLASS_NAME_ARR{{"skill_4000", "Medical Class"},
                                             {"skill_4001", "Sensor Class"},
                                             {"skill_4002", "Intelligence Class"},
                                             {"skill_4003", "Heavy Attack Class"},
                                             {"skill_4004", "Surprise Attack Class"}};

// At the limit, a million tokens make 1,000,000 * 1000 = 1,000,000,000 gold, which is reckoned in
// 64 bits.
constexpr int goldForAToken = 1000, mostTokensAtOnce = 1'000'000, longestCode = 64;

// Takes the fallback both for an empty text and for a value that isn't text, so a bare number is
// never shown as a message.
QString textOr(const Value& said, const QString& fallback)
{
    return said.isText() && !said.toString().isEmpty() ? said.toString() : fallback;
}

// Sets the totals that the reply names instead of adding and subtracting here, so the balances
// can't drift from the server's count.
void takeConvertedTotals(const Value& reply)
{
    Character.character_gold = reply["character_gold"].toString();
    Character.account_tokens = reply["account_tokens"].toInt64();
}

} // namespace

Headquarter::Headquarter(Main& main, Clip content)
    : Screen(main, std::move(content)), panelMC(clip["panelMC"]), cardMC(panelMC["cardMC"]),
      convertMC(panelMC["convertMC"]), redeemMC(panelMC["redeemMC"])
{
    coverHub();
    onClick(panelMC["btn_close"], &Headquarter::destroy);

    convertMC["tokenInput"].allowCharacters("0-9.");
    // Typing only moves the preview; nothing is sent before the button is pressed.
    on(convertMC["tokenInput"], Event::Change, &Headquarter::convertToGold);
    onClick(convertMC["btn_submit"], &Headquarter::convertAmf);

    // The hyphen is escaped because a bare one stands for a range, as in A-Z.
    redeemMC["codeInput"].allowCharacters("A-Za-z0-9_\\-");
    redeemMC["codeInput"].changeText([](movie::Text& entry) { entry.maxChars = longestCode; });
    on(redeemMC["codeInput"], Event::Enter, &Headquarter::redeemAmf);
    onClick(redeemMC["btn_submit"], &Headquarter::redeemAmf);

    reloadWith(&Headquarter::resetConverter);
    // Rank, name and class are filled in once. Changing tabs merely shows or hides the card, and a
    // reload resets the converter alone.
    initUI();
    papers.choose(0);
}

void Headquarter::openPaper(int tab)
{
    // The order must match the tab buttons listed in the header, since the tab's number is the
    // index here. at() throws for a number outside 0 to 2.
    constexpr std::array openers{&Headquarter::infoProfile, &Headquarter::convertGold, &Headquarter::openRedeem};
    (this->*openers.at(tab))();
}

void Headquarter::showPaper(const Clip& paper, const QString& remark)
{
    // Each paper is compared with the wanted one, so a single pass shows it and hides the other
    // two.
    for (const Clip& each : {cardMC, convertMC, redeemMC})
        each.setVisible(each == paper);
    panelMC["rookTxt"].setText(remark);
}

// ---- The card.

void Headquarter::initUI()
{
    showRank(cardMC["rankIcon"], Character.rank());
    cardMC["rankTxt"].setText(rankTitles.value(Character.rank() - 1));
    cardMC["nameTxt"].setText(Character.character_name);
    cardMC["idTxt"].setText(Character.char_id.toString());
    cardMC["tierIcon"].gotoAndStop(Character.isPremium() ? 2 : 1);
    cardMC["tierTxt"].setText(Character.isPremium() ? "Diduv Emblem" : "Free User");
    getPlayerHead(main, cardMC["headHolder"]).setScale(2.1);
    showClassAndElements();
}

void Headquarter::showClassAndElements()
{
    const QString id = Character.character_class;
    showClass(cardMC["classIcon"], id);
    // An empty class and the word "null" both count as having none. An id that the table lacks
    // passes an empty name to className, along with the id itself.
    cardMC["classTxt"].setText(id.isEmpty() || id == "null" ? "Special Class Unavailable"
                                                            : SpecialClass::className(CLASS_NAME_ARR.value(id), id));

    // The third element is read for premium characters only; for others it counts as 0, like a
    // place not yet filled.
    const int elements[]{Character.character_element_1.toInt(), Character.character_element_2.toInt(),
                         Character.isPremium() ? Character.character_element_3.toInt() : 0};
    // Badges are numbered from 1. A 0 turns its badge into a way to the academy: a free character
    // with elements 4 and 0 gets that click on element_2 and element_3.
    for (int place = 1; const int element : elements) {
        const Clip badge = cardMC.numbered("element_", place++);
        showElement(badge, element);
        if (element == 0)
            onClick(badge, &Headquarter::openAcademy);
    }
}

void Headquarter::infoProfile()
{
    showPaper(cardMC, "Your papers are in order. So is your aunt, by her last letter.");
}

void Headquarter::openAcademy()
{
    main.loadPanel("Panels.Academy");
    destroy();
}

// ---- Gold for tokens.

void Headquarter::convertGold()
{
    resetConverter();
    showPaper(convertMC, "A thousand gold for a token. The scales only tip one way.");
}

// Previews a fitting amount; one above either limit gets a notice and falls through to the reset.
// With 300 tokens owned, 250 previews 250,000 gold and 301 goes back to 0.
void Headquarter::convertToGold()
{
    // Both limits are tested on the double, before the cut to a whole number, so a value too large
    // for 64 bits never reaches the cast.
    const double tokens = readNumber(convertMC["tokenInput"].text());
    if (tokens > mostTokensAtOnce)
        main.getNotice("Maximum Convert is 1.000.000 Token");
    else if (tokens > Character.account_tokens)
        main.getNotice("You Can't Convert More Than Your Owned Token");
    else
        return previewConversion(cutTowardZero(tokens));
    resetConverter();
}

void Headquarter::resetConverter()
{
    convertMC["tokenInput"].setText(0);
    // A preview of 0 adds and takes nothing, so the owned figures show the balances as they stand.
    previewConversion(0);
}

void Headquarter::previewConversion(qint64 tokens)
{
    convertMC["gainedGoldTxt"].setText(tokens * goldForAToken);
    convertMC["ownedGoldTxt"].setText(Character.gold() + tokens * goldForAToken);
    convertMC["ownedTokenTxt"].setText(Character.account_tokens - tokens);
}

void Headquarter::convertAmf()
{
    change("CharacterService.convertTokensToGold", asPlayerKeyFirst(convertMC["tokenInput"].text()),
           takeConvertedTotals, &Headquarter::convertRes)
        .otherwise([this](const Value& reply) {
            // A lost connection brings its own wording in `result`; every other failure shares the
            // one notice.
            main.getNotice(AmfManager::isConnectionLost(reply) ? reply["result"].toString()
                                                               : "Please Insert At Least 1 Token!");
        });
}

void Headquarter::convertRes(const Value&)
{
    resetConverter();
    main.getNotice("Your Token Has Been Converted to Gold!");
}

// ---- Gifts for codes.

void Headquarter::openRedeem()
{
    redeemMC["codeInput"].setText("");
    showPaper(redeemMC, "Codes turn up in the oddest places. I keep one on the wall.");
}

void Headquarter::redeemAmf()
{
    // Tabs and line breaks become spaces first, then all spaces go, so a pasted " AB 12" is sent
    // as "AB12" and a field of blanks counts as empty.
    const QString code = redeemMC["codeInput"].text().simplified().remove(u' ');
    if (code.isEmpty())
        return main.getNotice("Please enter a redeem code.");
    change("RedeemCode.redeem", asPlayer(code), &Headquarter::redeemRes).otherwise([this](const Value& reply) {
        // After a lost connection the code may or may not have been used, so the player is sent to
        // the mailbox first. Otherwise `error` is preferred, then `result`, then the fixed text.
        if (AmfManager::isConnectionLost(reply))
            return main.getNotice("The connection broke. If the gift isn't in your mailbox, try the code again.");
        main.getNotice(textOr(reply["error"], textOr(reply["result"], "Invalid or already-used code.")));
    });
}

void Headquarter::redeemRes(const Value& reply)
{
    redeemMC["codeInput"].setText("");
    main.getNotice(textOr(reply["message"],
                          "Code redeemed! The rewards were sent to your Mailbox. Open the Mailbox and click Claim."));
}
