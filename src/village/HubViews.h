#pragma once

class Registry;

// The tour's pictures of the village, the HUD and a banner.
void addHubViews(Registry& registry);
