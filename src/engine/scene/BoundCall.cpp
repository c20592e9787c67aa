#include "engine/scene/BoundCall.h"

#include "engine/data/Json.h"

namespace Engine {
namespace {

// Texts, numbers and truth values alike.
struct PlainText final : MemberConverter {
    void Read(const Json& value, void* member, const JsonOptions&) const override {
        *static_cast<std::string*>(member) = value.Text();
    }
    Json Write(const void* member, const JsonOptions&) const override {
        return *static_cast<const std::string*>(member);
    }
} const plainText;

}  // namespace

void BoundCall::Fields(FieldVisitor& v) {
    v(Key("on").Required(), on);
    v(Key("call").Required(), call);
    v({"arg", plainText}, argument);
}

void BoundCall::Invoke() const {
    if (SceneObject* object = on.Get()) object->Call(call, argument);
}

}  // namespace Engine
