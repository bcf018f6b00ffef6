// Movies for the tests of reader and writer, and the means to put files together by hand.
#pragma once

#include "platform/movie/Swf.h"
#include "platform/movie/swf/Records.h"

namespace samples {

// Has something of everything that a movie can hold.
movie::Movie ownMovie();
// Has what authoring tools write and our writer doesn't.
QByteArray authoredFile();

movie::Movie movieOf(const movie::Definition& definition); // exported as "Only"
QByteArray uncompressed(const QByteArray& file);
QImage checkers(QColor light, QColor dark);
QByteArray encoded(const QImage& image, const char* format);

// The body of a tag. An int is a 16-bit word, a QString ends with a zero, a QByteArray stays as it is.
template <class... Fields>
swf::Output body(const Fields&... fields)
{
    swf::Output out;
    [[maybe_unused]] const auto put = [&]<class Field>(const Field& field) {
        if constexpr (std::same_as<Field, int>)
            out.u16(field);
        else if constexpr (std::same_as<Field, QString>)
            out.string(field);
        else if constexpr (std::same_as<Field, QRectF>)
            swf::writeRect(out, field);
        else if constexpr (std::same_as<Field, QTransform>)
            swf::writeMatrix(out, field);
        else
            out.bytes(field);
    };
    (put(fields), ...);
    return out;
}

template <class... Fields>
QByteArray tag(int code, const Fields&... fields)
{
    swf::Output out;
    out.tag(swf::Tag(code), body(fields...));
    return out.content();
}

QByteArray hex(const char* digits);
QByteArray bits(const QByteArray& onesAndZeros); // spaces don't count
QByteArray place(int depth, int id, const QTransform& matrix = {});
QByteArray sprite(int id, const QByteArray& tags); // of which the last frame is shown by this
QByteArray fileOf(const QByteArray& tags);         // likewise

} // namespace samples
