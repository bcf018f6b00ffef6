#include "pvp/ScreenNotice.h"

#include "pvp/PvPSocket.h"

namespace pvp {

ScreenNotice::ScreenNotice(Screen& screen) : ScreenPart(screen)
{
    onClick(noticeMC["btn_close"], [this] { closeNotice(); });
    closeNotice();
}

void ScreenNotice::showNotice(const QString& text, const Ways& ways)
{
    noticeMC["desc_txt"].setText(text);
    noticeMC["pictureMC"].gotoAndStop(PvPSocket.connected() ? "words" : "line");
    offer("btn_reconnect", ways.reconnect);
    offer("btn_village", ways.village);
    noticeMC.show();
}

void ScreenNotice::offer(const char* button, const Main::Action& way)
{
    eventHandler.removeListener(noticeMC[button], Event::Click);
    noticeMC[button].setVisible(bool(way));
    if (way)
        onClick(noticeMC[button], way);
}

void ScreenNotice::closeNotice()
{
    noticeMC.hide();
}

} // namespace pvp
