/*
 * Fills in the red, green and blue rows of a default matrix; alpha and the offsets stay as they
 * are.
 */
#include "platform/movie/Look.h"

ColorMatrix ColorMatrix::saturation(float amount)
{
    constexpr std::array luminance{0.3086f, 0.6094f, 0.082f};
    ColorMatrix matrix;
    // At 0 the three rows are equal, so the channels come out equal; at 1 the matrix changes
    // nothing.
    for (int row = 0; row < 3; ++row)
        for (int column = 0; column < 3; ++column)
            matrix.values[row * 5 + column] = (1 - amount) * luminance[column] + (row == column ? amount : 0);
    return matrix;
}

ColorMatrix ColorMatrix::brightness(float factor)
{
    ColorMatrix matrix;
    for (int row = 0; row < 3; ++row)
        matrix.values[row * 5 + row] = factor;
    return matrix;
}
