// The tags that define pictures, with and without loss.
#pragma once

#include "platform/movie/Movie.h"
#include "platform/movie/swf/Input.h"
#include "platform/movie/swf/Output.h"

namespace swf {

movie::PicturePtr readLosslessPicture(TagInput& tag, Budget& budget);
// `tables` are the encoding tables that the pictures of old files share.
movie::PicturePtr readJpegPicture(TagInput& tag, QByteArrayView tables, Budget& budget);

// A JPEG, PNG or GIF file.
movie::PicturePtr decodePicture(const QByteArray& file, Budget& budget);

void writePicture(Output& file, int id, const movie::Picture& picture);

} // namespace swf
