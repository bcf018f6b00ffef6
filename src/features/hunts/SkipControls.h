// The SKIP button and its popup, for a hunt whose movie has none of its own.
#pragma once

#include "platform/display/Clip.h"

inline constexpr QSizeF skipButtonSize{140, 56};

// Every button has its title in `txt`.
Clip drawSkipButton(); // skBtn, with subTxt

// skPop, over the whole stage, with bodyTxt, skMinus, skCountTxt, skPlus, skGo and skCancel. It is added to `screen`.
Clip drawSkipPopup(const Clip& screen);

void lightSkipButton(const Clip& button, bool isUnderPointer);
