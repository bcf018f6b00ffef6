/*
 * Turns a failure's code into the HTML that the player reads. The client's language picks a table
 * of texts, then the code picks a text in it. A code without a text of its own, such as "2001",
 * falls through to the message about a lost connection, which is put together around a link to a
 * help page on the support host.
 */
#include "legacy/client/data/ErrorData.h"

#include "legacy/client/data/Data.h"
#include "legacy/data/AppData.h"

namespace legacy {

namespace {

// Each language fills one such table. A new text needs an entry in all three, since a field left
// out would be a null pointer.
struct ErrorTexts {
    const char *sessionTimeout, *maintenance, *oldClient, *disabledCharacter;
    // These three become one message: the first ends with "[", the second is the link's text, and
    // the last begins with "]".
    const char *lostConnection, *clearCache, *lostConnectionEnd; // around the link, and on it
};

constexpr ErrorTexts english{
    .sessionTimeout = "<br>Your session has been timed out. Please reload this page to login again.",
    .maintenance = "<br>The server is under maintainance. Please come back later.",
    .oldClient = "<br>Your game client version is out of date. Please refresh this web page to reload the latest "
                 "version of Umbravel game.",
    .disabledCharacter = "<br>Your character is disabled because hacking activities are detected. To start the game, "
                         "delete your character and create a new one.",
    .lostConnection = "<br>Sorry, you have lost connection to the server. You may resolve it by [",
    .clearCache = "Clear Cache",
    .lostConnectionEnd = "]."};

// `QString` reads these bytes as UTF-8, so the source has to stay in that encoding.
constexpr ErrorTexts chinese{
    .sessionTimeout = "<br>你的登錄階段己逾期，請重新登入。",
    .maintenance = "<br>伺服器正進行維護，請稍後再登入。",
    .oldClient = "<br>你的程式版本己過期，請刷新網頁自動更新Umbravel最新版本。",
    .disabledCharacter = "<br>系統偵測到非法入侵記錄，你的遊戲角色已被禁用。要開始遊戲，請刪除角色及創建新角色。",
    .lostConnection = "<br>網絡連接失敗，請檢查你的網絡是否正常，然後刷新本頁面重試。<br>你可以嘗試以[",
    .clearCache = "清除瀏覽器",
    .lostConnectionEnd = "]解決。"};

constexpr ErrorTexts spanish{
    .sessionTimeout = "<br>Tu sesion ha caducado. Actualiza esta pagina para entrar de nuevo .",
    .maintenance = "<br>El servidor esta en mantenimiento. Por favor, regresa mas tarde.",
    .oldClient = "<br>Por favor, actualiza esta pagina para cargar la ultima version del juego Umbravel.",
    .disabledCharacter = "<br>Tu Diduv ha sido desactivado debido a que fueron detectadas actividades ilicitas. Para "
                         "comenzar a jugar debes eliminar este Diduv y crear uno nuevo.",
    .lostConnection = "<br>La conexion ha fallado. Usted puede resolverla por [",
    .clearCache = "Clear Cache",
    .lostConnectionEnd = "]."};

} // namespace

QString ErrorData::getErrorString(const QString& code) const
{
    // Languages other than the two tested here get English.
    const ErrorTexts& texts = AppData::lang == AppData::ZH ? chinese : AppData::lang == AppData::ES ? spanish : english;
    if (code == CODE_SESSION_TIMEOUT)
        return texts.sessionTimeout;
    if (code == CODE_SERVER_MAINTAINANCE)
        return texts.maintenance;
    if (code == CODE_CLIEN_VERSION_REJECTED)
        return texts.oldClient;
    if (code == "1100") // the character's own; the error screen mostly has the server's message instead
        return texts.disabledCharacter;

    const QString help = the<Data>().hosts.support + "/support/troubleshooting.php?section=get_error_2000";
    // One call fills all four places, so a percent sign in a text or in the host's address isn't
    // taken for a place.
    return QString("%1<a href='%2' target='_blank'><font color='#00FFFF'><u>%3</u></font></a>%4")
        .arg(texts.lostConnection, help, texts.clearCache, texts.lostConnectionEnd);
}

} // namespace legacy
