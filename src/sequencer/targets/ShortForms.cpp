#include "sequencer/targets/ShortForms.h"

#include "engine/core/Error.h"
#include "engine/data/Json.h"

namespace Kyrra {
namespace {

std::shared_ptr<VirtualTarget> SlotFromText(std::string_view text) {
    constexpr std::string_view kEverybody = "SkillTargets ";
    if (text.starts_with(kEverybody)) {
        const std::string_view numbers = text.substr(kEverybody.size());
        const std::size_t space = std::min(numbers.find(' '), numbers.size());
        const int interval = space < numbers.size() ? ReadJson<int>(numbers.substr(space)) : 0;
        return std::make_shared<VirtualMultiTarget>(interval, ReadJson<int>(numbers.substr(0, space)));
    }
    const std::size_t space = std::min(text.find(' '), text.size());
    const auto type = NamesOf(AbstractOwnerType()).ValueOf(text.substr(0, space));
    if (!type) throw Exception("\"" + std::string(text) + "\" is no slot");
    auto slot = std::make_shared<VirtualTarget>(static_cast<AbstractOwnerType>(*type));
    if (space == text.size()) return slot;
    const std::string name(text.substr(space + 1));
    switch (slot->Type()) {
        case AbstractOwnerType::SkillTarget: slot->SetIdentifierIndex(ReadJson<int>(name)); break;
        case AbstractOwnerType::SkillPerformer:
        case AbstractOwnerType::CutsceneActor: slot->SetTagName(name); break;
        default: slot->SetPrefabName(name); break;
    }
    return slot;
}

}  // namespace

const MemberConverter& SlotsInJson() {
    static const struct final : MemberConverter {
        void Read(const Json& value, void* member, const JsonOptions& options) const override {
            SlotList& slots = *static_cast<SlotList*>(member);
            slots.clear();
            if (!value.IsList()) throw Exception("expects a list of slots, not " + std::string(value.KindName()));
            for (const Json& item : value.Items()) {
                const std::string* text = item.If<std::string>();
                slots.push_back(text ? SlotFromText(*text) : FromJson<std::shared_ptr<VirtualTarget>>(item, options));
            }
        }
        Json Write(const void* member, const JsonOptions& options) const override {
            return ToJson(*static_cast<const SlotList*>(member), options);
        }
    } converter;
    return converter;
}

const MemberConverter& PathInJson() {
    using Path = std::optional<BezierCurve>;
    static const struct final : MemberConverter {
        void Read(const Json& value, void* member, const JsonOptions& options) const override {
            Path& path = *static_cast<Path*>(member);
            if (value.Is<double>() || value.Is<std::int64_t>()) {
                path = BezierCurve::Arc(FromJson<float>(value, options));
            } else {
                FromJson(value, path, options);
            }
        }
        Json Write(const void* member, const JsonOptions& options) const override {
            return ToJson(*static_cast<const Path*>(member), options);
        }
    } converter;
    return converter;
}

}  // namespace Kyrra
