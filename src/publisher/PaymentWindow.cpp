#include "publisher/PaymentWindow.h"

#include "engine/text/LocalizedText.h"

namespace Tavrin::Omber {

void PaymentWindow::Fields(Engine::FieldVisitor& v) {
    v("_name", _name);
    v("_price", _price);
}

void PaymentWindow::Show(const std::string& nameKey, const std::string& price) {
    _name->SetTerm(nameKey);
    _price->Set("price", price);
}

}  // namespace Tavrin::Omber
