#pragma once

#include <stdexcept>
#include <string>
#include <string_view>

namespace Kite {

/// What the code throws when it is misused. Each kind names itself, because
/// some messages to the log carry the kind's name.
class Error : public std::runtime_error {
public:
    using std::runtime_error::runtime_error;
    virtual const char* Kind() const { return "Exception"; }
};

class InvalidOperationError : public Error {
public:
    using Error::Error;
    const char* Kind() const override { return "InvalidOperationException"; }
};

class InvalidCastError : public Error {
public:
    using Error::Error;
    const char* Kind() const override { return "InvalidCastException"; }
};

class NotImplementedError : public Error {
public:
    using Error::Error;
    const char* Kind() const override { return "NotImplementedException"; }
};

class ArgumentError : public Error {
public:
    using Error::Error;
    const char* Kind() const override { return "ArgumentException"; }
};

/// Names the parameter and, where it helps, the value that was refused.
class ArgumentOutOfRangeError : public ArgumentError {
public:
    explicit ArgumentOutOfRangeError(std::string_view parameter, std::string_view value = {});
    const char* Kind() const override { return "ArgumentOutOfRangeException"; }
    const std::string& Parameter() const { return _parameter; }

private:
    std::string _parameter;
};

class IndexOutOfRangeError : public Error {
public:
    explicit IndexOutOfRangeError(std::string_view text = "Index was outside the bounds of the array.");
    const char* Kind() const override { return "IndexOutOfRangeException"; }
};

class KeyNotFoundError : public Error {
public:
    explicit KeyNotFoundError(std::string_view text = "The given key was not present in the dictionary.");
    const char* Kind() const override { return "KeyNotFoundException"; }
};

/// The kind's name of any exception, for log lines.
const char* KindOf(const std::exception& error);

}  // namespace Kite
