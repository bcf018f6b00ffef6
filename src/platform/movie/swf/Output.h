// Writes the format's bytes and bit fields.
#pragma once

#include "platform/movie/swf/Format.h"

#include <QString>

#include <initializer_list>

namespace swf {

// The nearest whole number within the bounds; 0 for what is no number.
int rounded(double value, int lowest, int highest);
int toTwips(double pixels);

// The width of a field that can hold each of them, with its sign.
int bitsFor(std::initializer_list<int> values);

class Output {
public:
    const QByteArray& content() const { return written; }

    // Whatever is written in whole bytes begins at the next whole byte.
    void align() { freeBits = 0; }

    void bytes(QByteArrayView bytes);
    void u8(int value);
    void u16(int value);
    void u32(quint32 value);
    void fixed(double value);
    void real(float value);
    void string(const QString& text);
    void bits(int value, int count);
    void flag(bool set) { bits(set, 1); }

    void tag(Tag code, const Output& body);
    void tag(Tag code) { tag(code, Output()); }
    void note(const Output& body); // about the next tag

private:
    QByteArray written;
    int freeBits = 0; // of the last byte
};

} // namespace swf
