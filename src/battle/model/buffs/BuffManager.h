#pragma once

#include <functional>
#include <map>
#include <memory>
#include <string>
#include <string_view>

namespace BattleModel {

class Buff;

// All buff definitions of the program, by id. Each application of a buff works on a copy.
class BuffManager {
public:
    // Finds the definition of an id that isn't loaded yet; none when there is none.
    using Source = std::function<std::shared_ptr<Buff>(const std::string& id)>;

    static BuffManager& GetInstance();

    void SetSource(Source source) { _source = std::move(source); }
    void Add(std::string id, Buff definition);
    // From now on the source is asked for all of them again.
    void Clear() { _buffTable.clear(); }

    bool IsBuffIdExists(std::string_view id) { return Find(id) != nullptr; }
    // The definition itself; none, and a line in the log, for an unknown id.
    const Buff* GetBuffRef(std::string_view id);
    std::shared_ptr<Buff> InstantiateBuff(std::string_view id);

private:
    const Buff* Find(std::string_view id);

    Source _source;
    std::map<std::string, std::shared_ptr<Buff>, std::less<>> _buffTable;
};

}  // namespace BattleModel
