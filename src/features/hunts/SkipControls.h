// The SKIP button and its popup. They are drawn in code, so that a hunt's movie needs no art for them.
#pragma once

#include "platform/display/Clip.h"

inline constexpr QSizeF skipButtonSize{140, 56};

// Every button has its title in `txt`.
Clip drawSkipButton(); // skBtn, with subTxt

// skPop, over the whole stage, with bodyTxt, skMinus, skCountTxt, skPlus, skGo and skCancel. It is added to `screen`.
Clip drawSkipPopup(const Clip& screen);

void lightSkipButton(const Clip& button, bool isUnderPointer);
