#pragma once

#include <cstdint>
#include <mutex>
#include <optional>
#include <string>
#include <type_traits>
#include <utility>
#include <variant>
#include <vector>

#include "engine/core/FunctionRef.h"

struct sqlite3;

namespace StandIn {

// The one file in which the servers keep what has to outlive them.
class Database {
public:
    using Value = std::variant<std::int64_t, std::string>;
    // A row's cells as texts; one without a value is empty.
    using Row = std::vector<std::string>;

    // Makes the file, and the folder around it, if it isn't there.
    explicit Database(const std::string& file);
    Database(const Database&) = delete;
    Database& operator=(const Database&) = delete;
    ~Database();

    // Keeps all that the work changes, or nothing of it if it throws. One runs at a time; one within another is part of
    // it.
    template <class F>
    auto Transaction(F&& work) {
        if constexpr (std::is_void_v<std::invoke_result_t<F>>) {
            RunTransaction(work);
        } else {
            std::optional<std::invoke_result_t<F>> result;
            RunTransaction([&] { result.emplace(work()); });
            return std::move(*result);
        }
    }

    // Only within a transaction. Values stand for the statement's question marks.
    std::vector<Row> Run(const char* statement, const std::vector<Value>& values = {});

private:
    void RunTransaction(Engine::FunctionRef<void()> work);

    sqlite3* _file = nullptr;
    std::recursive_mutex _running;
    int _depth = 0;
};

}  // namespace StandIn
