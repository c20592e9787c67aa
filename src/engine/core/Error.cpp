#include "engine/core/Error.h"

namespace Engine {

ErrorPtr CurrentError() {
    try {
        throw;
    } catch (const Exception& e) {
        return e.Error();
    } catch (const std::exception& e) {
        return MakeError(e.what());
    } catch (...) {
        return MakeError("an exception of an unknown kind");
    }
}

}  // namespace Engine
