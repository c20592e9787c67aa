#include "net/http/ShownException.h"

#include "net/http/RequestError.h"

namespace Tavrin::Net {

ShownException::ShownException(Engine::ErrorPtr shown)
    : Engine::Error(NetErrorCode(*shown)), _innerException(std::move(shown)) {}

Engine::ErrorPtr ShownException::Wrap(Engine::ErrorPtr error) {
    return Is(error) ? std::move(error) : std::make_shared<const ShownException>(std::move(error));
}

Engine::ErrorPtr ShownException::Unwrap(Engine::ErrorPtr error) {
    while (const auto* shown = dynamic_cast<const ShownException*>(error.get())) error = shown->InnerException();
    return error;
}

bool ShownException::Is(const Engine::ErrorPtr& error) {
    return dynamic_cast<const ShownException*>(error.get()) != nullptr;
}

}  // namespace Tavrin::Net
