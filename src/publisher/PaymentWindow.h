#pragma once

#include <optional>
#include <string>

#include "engine/scene/Component.h"

namespace Engine {
class LocalizedParams;
class LocalizedText;
}  // namespace Engine

namespace Tavrin::Omber {

// Stands where the publisher would take real money.
class PaymentWindow final : public Engine::Component {
public:
    void Fields(Engine::FieldVisitor& v) override;
    static void Methods(Engine::MethodList& m) {
        m("Pay", &PaymentWindow::Pay);
        m("Cancel", &PaymentWindow::Cancel);
    }
    void Pay() { _pays = true; }
    void Cancel() { _pays = false; }

    void Show(const std::string& nameKey, const std::string& price);
    // Whether the player pays, once he has said so. It may be asked again.
    std::optional<bool> TakeAnswer() { return std::exchange(_pays, std::nullopt); }

private:
    Engine::Ref<Engine::LocalizedText> _name;
    Engine::Ref<Engine::LocalizedParams> _price;
    std::optional<bool> _pays;
};

}  // namespace Tavrin::Omber
