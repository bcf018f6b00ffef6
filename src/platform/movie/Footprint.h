#pragma once

#include "platform/movie/Movie.h"

namespace movie {

// About how many bytes of memory a movie takes. What it uses twice counts once.
qsizetype footprint(const Movie& movie);

} // namespace movie
