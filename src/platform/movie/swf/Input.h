// Reads the format's bytes and bit fields from memory that it doesn't own. Reading past the end is a Refusal.
#pragma once

#include "platform/movie/swf/Budget.h"
#include "platform/movie/swf/Format.h"

#include <QtEndian>

#include <algorithm>
#include <bit>

namespace swf {

class Input {
public:
    Input() = default;
    explicit Input(QByteArrayView bytes) : ahead(bytes) {}

    bool atEnd() const { return ahead.isEmpty(); }
    qsizetype left() const { return ahead.size(); }

    // Whatever is read in whole bytes begins at the next whole byte.
    void align() { heldCount = 0; }

    QByteArrayView bytes(qint64 count)
    {
        align();
        return take(count);
    }
    QByteArrayView rest() { return bytes(ahead.size()); }
    void skip(qint64 count) { bytes(count); }

    int u8() { return number<quint8>(); }
    int u16() { return number<quint16>(); }
    int s16() { return number<qint16>(); }
    quint32 u32() { return number<quint32>(); }
    double fixed() { return number<qint32>() / 65536.0; }
    float real() { return std::bit_cast<float>(u32()); }

    QString string()
    {
        const QByteArrayView text = bytes(std::find(ahead.begin(), ahead.end(), '\0') - ahead.begin());
        skip(1);
        return QString::fromUtf8(text);
    }

    quint32 bits(int count) // up to 32
    {
        for (; heldCount < count; heldCount += 8)
            held = held << 8 | quint8(take(1).front());
        heldCount -= count;
        return quint32(held >> heldCount & ((quint64(1) << count) - 1));
    }
    int signedBits(int count) { return count == 0 ? 0 : qint32(bits(count) << (32 - count)) >> (32 - count); }
    bool flag() { return bits(1); }

private:
    QByteArrayView take(qint64 count)
    {
        if (count < 0 || count > ahead.size())
            throw Refusal{"it is cut short"};
        const QByteArrayView taken(ahead.data(), count);
        ahead = QByteArrayView(ahead.data() + count, ahead.size() - count);
        return taken;
    }

    template <class T>
    T number()
    {
        return qFromLittleEndian<T>(bytes(sizeof(T)).data());
    }

    QByteArrayView ahead;
    quint64 held = 0; // its lowest `heldCount` bits are still to be read
    int heldCount = 0;
};

struct TagInput {
    Tag code = Tag::End;
    Input body;
    Input note; // at its end if the tag has none
};

// The next tag with the note that stands before it; `End` if there are no more.
TagInput readTag(Input& in);

} // namespace swf
