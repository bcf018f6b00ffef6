#pragma once

#include "app/Screen.h"

// One banner from the server: a picture that may lead to a web page or into a feature.
class GetPromotion : public Screen {
public:
    // `banner`: {url, title, action, link, menu}, or a bare address that is both picture and link.
    GetPromotion(Main& main, const Value& banner);

private:
    void onDestroy() override { pictures.clear(); }
    void showPicture(const Clip& picture);
    void follow();

    const Value banner;
    LoadQueue pictures;
};
