/*
 * Explains a server error and offers a logout as the way on. What comes in is either a short code,
 * looked up in a table, or a whole sentence, shown as it is under a general title. isCode makes
 * that choice both for the explanation and for the line with the code.
 */
#include "session/ErrorManager.h"

namespace {

struct Explanation {
    QString title, text;
};

// A code is a number, or a word or two such as "Unknown Error". Whoever says more explains it themselves.
bool isCode(const QString& code)
{
    // Counts spaces: "1100" has none and "Unknown Error" has one, so both are codes, while "The
    // server is full" has three and is shown as text.
    return code.count(' ') < 2;
}

Explanation errorInfo(const QString& code)
{
    if (!isCode(code))
        return {"Server Error", code};
    static const QHash<QString, Explanation> known{
        {"110", {"Maintenance", "The game is currently under maintenance."}},
        {"1100",
         {"Banned", "Your account has been banned due to hacking activities detected. Please reach out to support."}},
        {"282", {"Invalid Equipped Gear", "You have equipped an item you don't have permission for."}},
        {"269", {"Item Not Sellable", "The item you are attempting to sell cannot be sold."}},
        {"230", {"Invalid Sell Quantity", "You are trying to sell more items than you have in your inventory."}},
        {"918", {"Invalid Talent", "The talent you are trying to learn does not exist."}},
        {"666",
         {"Account Problem", "Oops! Something Went Wrong Error. Please relogin your account. If this common occur, "
                             "please reach out the contact support"}}};
    // Codes without a row are told as a lost connection.
    return known.value(code, {"Connection Error", "You have disconnected from the server."});
}

} // namespace

ErrorManager::ErrorManager(Main& main, const Value& code) : Screen(main, "ErrorManager")
{
    // With no code at all, "2000" stands in. It has no row in the table, so the player reads
    // "Connection Error" and "Error Code: 2000".
    const QString shownCode = code.orElse("2000").toString();
    const auto [title, text] = errorInfo(shownCode);
    clip["errorTitle"].setText(title);
    clip["errorMsg"].setText(text);
    // A sentence already fills the message, so the code line is cleared.
    clip["errorCode"].setText(isCode(shownCode) ? "Error Code: " + shownCode : QString());
    onClick(clip["btn_refresh"], [&main] { main.logout(); });
}
