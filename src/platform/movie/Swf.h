// Movies as files. They carry pictures and timelines, never code that runs.
#pragma once

#include "platform/Result.h"
#include "platform/movie/Movie.h"

namespace swf {

// Every file is taken as hostile. What the reader doesn't know it skips; a damaged file is refused with a message that
// begins with `name`. May run on any thread.
Result<movie::MoviePtr> read(const QByteArray& bytes, const QString& name);
Result<movie::MoviePtr> readFile(const QString& path);

// A JPEG, PNG or GIF file, with the same care as a picture within a movie.
Result<movie::PicturePtr> readPicture(const QByteArray& bytes, const QString& name);

// A maker may mark its movies, so that they can be told from others of the same name. The mark is no proof of anything.
enum class Mark { Without, With };
bool bearsMark(const QString& path);

// The same movie gives the same bytes. A definition that is used twice is written once. Threads may write movies that
// share definitions. A movie that the format can't hold (more than 65,535 of something) is logged as an error, and
// gives no bytes.
QByteArray write(const movie::Movie& movie, Mark mark = Mark::Without);

} // namespace swf
