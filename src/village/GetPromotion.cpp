/*
 * Brings the banner into one form, loads its picture, and makes it clickable only once it is
 * there. A click follows the banner's action and closes the screen.
 */
#include "village/GetPromotion.h"

#include "app/Log.h"
#include "app/kit/LinkMenu.h"
#include "platform/io/Desktop.h"

namespace {

const QString opensLink = "open:link";

Value asRecord(const Value& banner)
{
    // A bare address becomes a record with itself as url and link, so the rest of the class needs
    // to know only records.
    return banner.isText() ? Value::record({{"url", banner}, {"link", banner}, {"action", opensLink}}) : banner;
}

} // namespace

GetPromotion::GetPromotion(Main& main, const Value& given) : Screen(main, "GetPromotion"), banner(asRecord(given))
{
    onClick(clip["btn_close"], &Screen::destroy);
    onClick(clip["bg"], &Screen::destroy);

    const QString url = banner["url"].toString();
    // Without a picture there is nothing to show, so the screen closes before anything is queued.
    if (url.isEmpty()) {
        destroy();
        return;
    }
    pictures.add({url, LoadRequest::Picture}, [this](const Loaded& loaded) {
        if (loaded.ok())
            showPicture(loaded.content);
        else
            Log::warning("GetPromotion", loaded.error);
    });
}

void GetPromotion::showPicture(const Clip& picture)
{
    const Clip holder = clip["imageHolder"];
    holder.add(picture);
    holder.setWidth(1670);
    holder.setHeight(728);
    if (banner["title"].toBool())
        clip["titleTxt"].setText(banner["title"].toString());
    if (banner.has("action"))
        onClick(holder, &GetPromotion::follow);
}

void GetPromotion::follow()
{
    // Whatever other action is given, the menu field says where to go.
    if (banner["action"].toString() == opensLink)
        desktop::openInBrowser(banner["link"].toString());
    else
        LinkMenu::open(main, banner["menu"].toString());
    destroy();
}
