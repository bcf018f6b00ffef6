/*
 * Holds a value or the message of a failure; both convert implicitly, so a function can simply
 * return either.
 */
#pragma once

#include <QString>

#include <optional>

struct Failure {
    QString message;
};

// A value, or one sentence that says why there is none.
template <class T>
class Result {
public:
    Result(T value) : value(std::move(value)) {}
    Result(Failure failure) : message(std::move(failure.message)) {}

    explicit operator bool() const { return value.has_value(); }
    // Undefined when there is no value, so the bool has to be tested first.
    const T& operator*() const { return *value; }
    T& operator*() { return *value; }
    const T* operator->() const { return &*value; }
    const QString& error() const { return message; }

private:
    std::optional<T> value;
    QString message;
};
