#include "server/http/Routes.h"

#include "build/Theme.h"
#include "server/PageBoard.h"

namespace server {
namespace {

// The launcher fetches the places of the missions before each start. Everything else comes when it is needed, or all
// at once if the player wishes.
Answer manifest(Game& game, Shelf& shelf)
{
    const Value rules = game.world.rules("server");
    const Value files = shelf.assetList(game.baseUrl + "/assets/", "mission");
    return webAnswer(Value::record({
        {"version", rules["version"]},
        {"min_version", rules["minVersion"]},
        {"page", game.baseUrl + "/go/download"},
        {"hot", Value::record({{"protocol", 1}, {"version", rules["version"]}, {"files", files}})},
    }));
}

Answer assetList(Game& game, Shelf& shelf)
{
    return webAnswer(Value::record({{"files", shelf.assetList(game.baseUrl + "/assets/")}}));
}

// What the game opens in the browser.
Answer page(Game& game, const QString& name)
{
    const Value page = game.world.rules("pages")[name];
    require(page.isRecord(), "There is no such page.", 404);
    const QString html = R"(<!doctype html><html lang="en"><meta name="viewport" content="width=device-width">
<title>%1</title><body style="background:%4;color:%5;font:20px/1.5 Lato,sans-serif;max-width:36em;margin:3em auto">
<h1 style="color:%6">%1</h1><p>%2</p>%3</body></html>)";
    const QString boards =
        game.request(name, [&](Call& call) { return Value(PageBoard::htmlOf(call, name)); }).toString();
    return {200, "text/html; charset=utf-8",
            html.arg(page["title"].toString().toHtmlEscaped(), page["text"].toString().toHtmlEscaped(), boards,
                     theme::paper, theme::ink, theme::red)
                .toUtf8()};
}

} // namespace

Answer route(const Request& request, Game& game, Shelf& shelf)
try {
    const QString& path = request.path;
    if (request.isRemoteCall())
        return remoteAnswer(request, game.callRemote(request.name, request.arguments));
    require(path != "/amf", "That is not one remoting call.", 400);
    if (path == "/assets/list.json")
        return assetList(game, shelf);
    if (path.startsWith("/assets/") || path.startsWith("/game_data/"))
        return shelf.file(request);
    if (path == "/api/client/android")
        return manifest(game, shelf);
    if (path.startsWith("/go/"))
        return page(game, path.section(u'/', 2));
    require(path.startsWith("/api/") || path.startsWith("/clan/") || path.startsWith("/crew/") ||
                path.startsWith("/dev/"),
            "There is no such page.", 404);
    return webAnswer(game.callWeb(path, request.arguments, request.bearerToken));
} catch (const Refusal& refusal) {
    return webAnswer(refusal);
}

} // namespace server
