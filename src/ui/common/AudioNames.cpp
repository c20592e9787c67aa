#include "ui/common/IAudioManagerPresenter.h"

namespace Tavrin::Omber::Common::Audio {

using Engine::EnumForm;
using Engine::EnumName;
using Engine::EnumTable;

#define NAMES(Enum, ...)                                                \
    const EnumTable& NamesOf(Enum) {                                    \
        using enum Enum;                                                \
        static constexpr EnumName names[] = {__VA_ARGS__};              \
        static constexpr EnumTable table{#Enum, EnumForm::Name, names}; \
        return table;                                                   \
    }
#define N(name) {static_cast<std::int64_t>(name), #name}

NAMES(MusicType, N(Prelude), N(Main), N(Battle), N(Special), N(UI))
NAMES(MusicSnapshot, N(Prelude), N(Main), N(Battle), N(Special), N(UI))
NAMES(AudioSFXType, N(Voice), N(SFX))

}  // namespace Tavrin::Omber::Common::Audio
