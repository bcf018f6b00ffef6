#pragma once

enum class Ease { Linear, QuadIn, QuadOut, QuadInOut, CubicIn, CubicOut, CubicInOut, BackIn, BackOut, BackInOut };

// How far a motion has come after the part `time` (0 to 1) of its duration.
double eased(Ease ease, double time);
