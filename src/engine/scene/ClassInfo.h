#pragma once

#include <concepts>
#include <cstddef>
#include <cstdint>
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <typeinfo>
#include <vector>

#include "engine/data/Fields.h"
#include "engine/scene/Component.h"

namespace Engine {

// The callbacks that a class really overrides, so that the others cost nothing.
enum CallbackBits : std::uint16_t {
    kHasStart = 1 << 0,
    kHasUpdate = 1 << 1,
    kHasLateUpdate = 1 << 2,
    kHasInterfacePass = 1 << 3,
    kHasRectChanged = 1 << 4,
    kHasChildrenChanged = 1 << 5,
    kHasWillRender = 1 << 6,
    kHasVisibility = 1 << 7,
    kHasPause = 1 << 8,
    kHasQuit = 1 << 9,
    kHasDeactivated = 1 << 10,
};

struct MethodEntry {
    std::string_view name;
    MethodArgument kind;  // its alternative tells the kind of argument
    std::function<void(Component&, const MethodArgument&)> call;
};

// Collects the methods that templates, clips and messages may call, in T's `static void Methods(MethodList& m)`:
//     m("OnOkClicked", &LoginView::OnOkClicked);
class MethodList {
public:
    template <class T>
    void operator()(std::string_view name, void (T::*method)()) {
        entries.push_back(
            {name, {}, [method](Component& c, const MethodArgument&) { (static_cast<T&>(c).*method)(); }});
    }
    template <class T, class A>
    void operator()(std::string_view name, void (T::*method)(A)) {
        using Value = std::remove_cvref_t<A>;
        using Kind = std::conditional_t<std::is_constructible_v<std::string, A> && !std::is_arithmetic_v<Value>,
                                        std::string, Value>;
        entries.push_back({name, Kind{}, [method](Component& c, const MethodArgument& argument) {
                               (static_cast<T&>(c).*method)(std::get<Kind>(argument));
                           }});
    }

    std::vector<MethodEntry> entries;
};

// What the engine knows of a component's class.
struct ClassInfo {
    std::string_view name;
    const std::type_info* type;
    Component* (*make)();
    std::uint16_t callbacks;
    std::vector<MethodEntry> methods;
    std::size_t number = NextNumber();

    const MethodEntry* FindMethod(std::string_view method) const;

private:
    static std::size_t NextNumber();
};

template <class T>
constexpr std::uint16_t CallbacksOf() {
    // A member pointer has the type of the class that declares the function.
    std::uint16_t bits = 0;
    const auto add = [&]<class Member, class Plain>(std::uint16_t bit, Member, Plain) {
        if (!std::is_same_v<Member, Plain>) bits |= bit;
    };
    add(kHasStart, &T::OnStart, &Component::OnStart);
    add(kHasUpdate, &T::OnUpdate, &Component::OnUpdate);
    add(kHasLateUpdate, &T::OnLateUpdate, &Component::OnLateUpdate);
    add(kHasInterfacePass, &T::OnInterfacePass, &Component::OnInterfacePass);
    add(kHasRectChanged, &T::OnRectChanged, &Component::OnRectChanged);
    add(kHasChildrenChanged, &T::OnChildrenChanged, &Component::OnChildrenChanged);
    add(kHasWillRender, &T::OnWillRender, &Component::OnWillRender);
    add(kHasVisibility, &T::OnBecameVisible, &Component::OnBecameVisible);
    add(kHasVisibility, &T::OnBecameInvisible, &Component::OnBecameInvisible);
    add(kHasPause, &T::OnPause, &Component::OnPause);
    add(kHasQuit, &T::OnQuit, &Component::OnQuit);
    add(kHasDeactivated, &T::OnDeactivated, &Component::OnDeactivated);
    return bits;
}

template <class T>
const ClassInfo& ClassOf() {
    static const ClassInfo info{ShortTypeName<T>(), &typeid(T), []() -> Component* { return new T(); },
                                CallbacksOf<T>(),
                                [] {
                                    MethodList list;
                                    if constexpr (requires { T::Methods(list); }) T::Methods(list);
                                    return std::move(list.entries);
                                }()};
    return info;
}

// The component as a T, a class or an interface; none when it isn't one. All components of a class answer alike, so
// each class is asked once.
template <class T>
T* As(Component* component) {
    constexpr std::ptrdiff_t kUnknown = PTRDIFF_MIN, kNot = PTRDIFF_MIN + 1;
    static std::vector<std::ptrdiff_t> distances;  // from the component to its T, by class
    const std::size_t number = component->Class().number;
    if (number >= distances.size()) distances.resize(number + 1, kUnknown);
    std::ptrdiff_t& distance = distances[number];
    if (distance == kUnknown) {
        T* const found = dynamic_cast<T*>(component);
        distance = found ? reinterpret_cast<const char*>(found) - reinterpret_cast<const char*>(component) : kNot;
    }
    return distance == kNot ? nullptr : reinterpret_cast<T*>(reinterpret_cast<char*>(component) + distance);
}

// The component classes that data may name. Each module adds its own, in a function that is called at start.
class Registry {
public:
    template <class T>
    void Add(std::string_view name = ShortTypeName<T>()) {
        _classes[name] = &ClassOf<T>();
    }
    const ClassInfo* Find(std::string_view name) const;
    const std::map<std::string_view, const ClassInfo*>& All() const { return _classes; }

private:
    std::map<std::string_view, const ClassInfo*> _classes;
};

}  // namespace Engine
