#include "guild/common/Sentinel.h"

namespace Tavrin::Omber::GUI::Guild {

using Engine::ErrorPtr;
using Tessel::None;

Tessel::MonadPtr<None> Sentinel::ShowWarning(IWarningView& warningView, ErrorPtr exception) {
    return Tessel::Monad::Do<None>([view = &warningView, exception](Tessel::IReturn<None>&) {
        return WarningViewExtension::Show(*view, exception);
    });
}

Tessel::MonadPtr<None> Sentinel::ForwardError(ErrorPtr exception, IWarningView& warningView) {
    return ShowWarning(warningView, exception)->Then([exception](None) {
        return Tessel::Monad::Failed<None>(ShownException::Wrap(exception));
    });
}

}  // namespace Tavrin::Omber::GUI::Guild
