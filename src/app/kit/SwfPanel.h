// An exam's stage has the screen to itself.
#pragma once

#include "app/Main.h"

// Shows the clip alone. What stood there is taken off but not closed, so the village can come back as it was.
inline void loadSwfPanel(Main& main, const Clip& stage)
{
    main.removeAllChildsFromLoader();
    main.loader.add(stage);
}
