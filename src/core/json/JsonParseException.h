#pragma once

#include <memory>
#include <string>
#include <string_view>

#include "core/Namespaces.h"
#include "engine/base/Errors.h"
#include "engine/base/Json.h"

namespace Corvane::Falvora {

/// Why a document doesn't fit the record that it should fill: a numbered reason, and the piece of JSON in question.
/// The message quotes that piece, so never map, let alone log, an answer that carries a key or a token.
class JsonParseException : public Error {
public:
    JsonParseException(int code, std::string_view message, const Json& node = {});
    const char* Kind() const override { return "JsonParseException"; }

    int ErrorCode() const { return _errorCode; }
    std::string ErrorCodeMessage() const { return CodeMessage(_errorCode); }
    /// The code and the reason, without the JSON.
    const std::string& BaseMessage() const { return _baseMessage; }

private:
    static std::string CodeMessage(int code);

    int _errorCode;
    std::string _baseMessage;
};

/// What the mapper throws: the reason, followed by the way from the failing member up to the record asked for.
class DeserializeException : public Error {
public:
    DeserializeException(std::shared_ptr<const Error> reason, std::string trace)
        : Error(reason->what() + trace), _reason(std::move(reason)), _trace(std::move(trace)) {}
    const char* Kind() const override { return "DeserializeException"; }

    const Error& InnerException() const { return *_reason; }
    const std::string& Trace() const { return _trace; }
    /// 0 if the reason has none.
    int ErrorCode() const {
        auto* coded = dynamic_cast<const JsonParseException*>(_reason.get());
        return coded ? coded->ErrorCode() : 0;
    }

private:
    std::shared_ptr<const Error> _reason;
    std::string _trace;
};

}  // namespace Corvane::Falvora
