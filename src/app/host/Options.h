// The options that the player has saved on this device.
#pragma once

#include "app/Main.h"

// By Stage::Quality.
inline const QStringList qualityNames{"LOW", "MEDIUM", "HIGH", "BEST"};

// Whether the application carries the mark of a slow device.
bool isLowEnd(const Settings& settings);

int savedFrameRate(Runtime& runtime);

void applySavedOptions(Main& main);

// Full screen is there from the first picture on, and can be left at any time, so it is saved as it is chosen.
void applySavedFullScreen(Runtime& runtime);
void chooseFullScreen(Runtime& runtime, bool wanted);

// Forgets every option and the saved login; what is in force stays so until the next start.
bool resetPreferences(Main& main);
