#pragma once

#include <exception>
#include <memory>
#include <string>
#include <string_view>

namespace Engine {

// What went wrong, as one shared, immutable record: the same one travels through monads, results and rethrows.
class Error {
public:
    explicit Error(std::string text) : _text(std::move(text)) {}
    virtual ~Error() = default;

    // For people who look for the cause.
    const std::string& Text() const { return _text; }
    // For programs; empty where the failure has no code.
    virtual std::string Code() const { return {}; }

private:
    std::string _text;
};

using ErrorPtr = std::shared_ptr<const Error>;

inline ErrorPtr MakeError(std::string text) { return std::make_shared<const Error>(std::move(text)); }

// An error on its way up the stack. Thrown by readers, and for broken promises of the program itself.
class Exception : public std::exception {
public:
    explicit Exception(ErrorPtr error) : _error(std::move(error)) {}
    explicit Exception(std::string text) : _error(MakeError(std::move(text))) {}

    const char* what() const noexcept override { return _error->Text().c_str(); }
    const ErrorPtr& Error() const { return _error; }

private:
    ErrorPtr _error;
};

// The error of the exception being handled: the one it carries, or a new one with its text. Call it in a catch block.
ErrorPtr CurrentError();

}  // namespace Engine
