/*
 * Cuts a stream into tags and hands over a signed note together with the tag behind it; a note
 * without the signature is returned as an ordinary tag.
 */
#include "platform/movie/swf/Input.h"

namespace swf {

TagInput readTag(Input& in)
{
    Input note;
    while (!in.atEnd()) {
        const int header = in.u16();
        const Tag code = Tag(header >> 6);
        const int length = header & longTagLength;
        const QByteArrayView body = in.bytes(length == longTagLength ? in.u32() : length);
        if (code != Tag::Note || !body.startsWith(noteSignature))
            return {code, Input(body), note};
        note = Input(body.sliced(noteSignature.size()));
    }
    return {};
}

} // namespace swf
