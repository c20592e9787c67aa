#pragma once

#include <memory>

#include "engine/data/AssetRef.h"
#include "engine/scene/Component.h"

namespace Tavrin::Omber {

// A stored asset that is one record.
template <class T>
class WrapperAsset : public Engine::Asset {
public:
    T Model{};

    void Fields(Engine::FieldVisitor& v) { v("Model", Model); }
};

// Gives copies of itself: `struct Judge : Clonable<Judge>`.
template <class T>
class Clonable {
public:
    std::shared_ptr<T> Clone() const { return std::make_shared<T>(static_cast<const T&>(*this)); }
};

// Holds a stored record on a scene object, and a copy of its own once somebody needs it.
template <class T, class A>
class ModelLoader : public Engine::Component {
public:
    Engine::AssetRef<A> Asset;

    void Fields(Engine::FieldVisitor& v) override { v("Asset", Asset); }

protected:
    std::shared_ptr<T> _model;  // none yet
};

}  // namespace Tavrin::Omber
