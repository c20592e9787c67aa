#pragma once

#include <cstddef>
#include <functional>
#include <memory>
#include <utility>
#include <vector>

#include "engine/core/Log.h"

namespace Engine {

// One handler of a signal. Cutting it is final.
struct Connection {
    virtual ~Connection() = default;
    bool connected = true;

    void Cut() {
        connected = false;
        Forget();
    }

protected:
    // Lets go of what the handler holds, unless it is at work.
    virtual void Forget() {}
};

// The connections of one owner. They end with it, or earlier at Disconnect().
class Connections {
public:
    Connections() = default;
    Connections(Connections&&) = default;
    Connections(const Connections&) = delete;
    Connections& operator=(const Connections&) = delete;
    ~Connections() { Disconnect(); }

    void Add(std::weak_ptr<Connection> connection) { _connections.push_back(std::move(connection)); }
    // A handler may hold the owner, who then ends with it.
    void Disconnect() {
        for (const auto& weak : std::exchange(_connections, {})) {
            if (auto connection = weak.lock()) connection->Cut();
        }
    }

private:
    std::vector<std::weak_ptr<Connection>> _connections;
};

// The one event type. Handlers run synchronously in the order of connecting. A raise works on the handlers as they were
// when it began: later ones wait for the next raise, removed ones are skipped. The signal may be destroyed by a
// handler.
template <class... Args>
class Signal {
public:
    using Handler = std::function<void(Args...)>;

    Signal() = default;
    Signal(const Signal&) = delete;
    Signal& operator=(const Signal&) = delete;

    // Connected until the owner goes.
    void Connect(Connections& owner, Handler handler) { owner.Add(Connect(std::move(handler))); }

    // Connected until Disconnect(), or as long as the signal lives.
    std::weak_ptr<Connection> Connect(Handler handler) {
        if (!_state) _state = std::make_shared<State>();
        auto slot = std::make_shared<Slot>();
        slot->handler = std::move(handler);
        slot->state = _state;
        // A signal that is seldom raised would else keep the handlers of all who ever listened.
        if (_state->slots.size() == _state->slots.capacity()) _state->Sweep();
        _state->slots.push_back(slot);
        return slot;
    }

    void Disconnect(const std::weak_ptr<Connection>& connection) {
        if (auto slot = connection.lock()) slot->Cut();
    }
    void DisconnectAll() {
        if (!_state) return;
        const std::shared_ptr<State> state = _state;
        for (auto& slot : state->slots) slot->connected = false;
        state->Sweep();
    }

    bool HasHandlers() const {
        if (!_state) return false;
        for (auto& slot : _state->slots) {
            if (slot->connected) return true;
        }
        return false;
    }

    void Raise(Args... args) const {
        if (!_state || _state->slots.empty()) return;
        const std::shared_ptr<State> state = _state;
        ++state->raising;
        for (std::size_t i = 0, count = state->slots.size(); i < count; ++i) {
            Slot* slot = state->slots[i].get();
            if (!slot->connected) continue;
            try {
                slot->handler(args...);
            } catch (...) {
                Log::CurrentException("a handler ended with an exception");
            }
        }
        --state->raising;
        state->Sweep();
    }
    void operator()(Args... args) const { Raise(std::forward<Args>(args)...); }

private:
    struct State;
    struct Slot : Connection {
        Handler handler;
        std::weak_ptr<State> state;
        void Forget() override {
            const auto known = state.lock();
            if (!known || known->raising == 0) const Handler gone = std::exchange(handler, nullptr);
        }
    };
    struct State {
        std::vector<std::shared_ptr<Slot>> slots;
        int raising = 0;

        void Sweep() {
            if (raising > 0) return;
            // They end when the list is whole again: what a handler has captured may use the signal at its own end.
            std::vector<std::shared_ptr<Slot>> gone;
            std::erase_if(slots, [&](const std::shared_ptr<Slot>& slot) {
                if (!slot->connected) gone.push_back(slot);
                return !slot->connected;
            });
        }
    };

    std::shared_ptr<State> _state;
};

}  // namespace Engine
