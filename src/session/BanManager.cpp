/*
 * Turns a ban record into the words on the ban screen and wires the ways out: two web pages and a
 * logout. The constructor hands the record to describe, which looks its ban_type up in a table of
 * headline and status line, then gives types 4 and 7 something extra. The texts are set once, when
 * the screen is made.
 */
#include "session/BanManager.h"

#include "Storage/Character.h"

namespace {

const QString warning =
    "WARNING! Illegal activities have been detected in your account and thus your account is being disabled\n"
    "Such behaviour have violated the Term & Conditions.\n"
    "The penalties can be pardoned by amnesty.";
const QString refund = "An authorized refund has been detected on your account. \n"
                       "Your account has been suspended.  \n\n"
                       "In order to recover your account, you will need to pay 200% of the refunded amount.";
const QString permanent = "Ban Status: Permanent.";

QString fee(const QString& dollars)
{
    // Takes the bare amount, as the dollar sign is added here: "4.99" gives "Ban Status: $4.99 fee
    // required to unlock your account." For type 6 the amount is the record's message.
    return "Ban Status: $" + dollars + " fee required to unlock your account.";
}

} // namespace

BanManager::BanManager(Main& main, const Value& ban) : Screen(main, "BanManager")
{
    describe(ban);
    onClick(clip["amnestyMsg"], [&main] { main.openWebPage("topup"); });
    onClick(clip["csMsg"], [&main] { main.openWebPage("community"); });
    onClick(clip["btn_refresh"], [&main] { main.logout(); });
}

// A type that is unknown here leaves the words of the art.
void BanManager::describe(const Value& ban)
{
    const QString type = ban["ban_type"].toString();
    const QString reason = ban["reason"].toString(), message = ban["message"].toString();
    // Built on each call because some rows hold words from the record: with type 1, a punishment
    // of 3 reads "Ban Status: 3 days left." Type 7 brings both of its texts itself.
    const QHash<QString, std::pair<QString, QString>> verdicts{
        {"1", {warning, "Ban Status: " + ban["punishment"].toString() + " days left."}},
        {"2", {warning, permanent}},
        {"3", {warning, fee("4.99")}},
        {"4", {warning, permanent}},
        {"5", {warning, permanent}},
        {"6", {refund, fee(message)}},
        {"7", {reason, message}}};
    if (!verdicts.contains(type))
        return;
    clip["errorMsg"].setText(verdicts[type].first);
    clip["errorCode"].setText(verdicts[type].second);

    if (type == "4") {
        // Holds its own copy of the reason, since it runs after describe has returned.
        const auto tellReason = [this, reason] { main.showMessage("Banned Reason : " + reason); };
        clip["nameTxt"].setText("Username: " + Character.account_username);
        onClick(clip["errorMsg"], tellReason);
        after(0, tellReason); // once this screen stands, or it would cover the toast
    } else if (type == "7") {
        clip["ban_txt"].setText("Your account just lost 1000 tokens!");
    }
}
