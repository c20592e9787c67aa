#pragma once

#include <ranges>
#include <vector>

#include "engine/scene/Component.h"
#include "engine/ui/Button.h"

namespace Tavrin::Omber::GUI {

// The rows of one list. Those that it doesn't need just now wait, switched off.
template <class Row>
struct RowPool {
    Engine::Ref<Row> sample;  // an inactive row, of which the others are copies
    std::vector<Engine::Ref<Row>> rows;
};

// Makes a list show the data: as many rows below the anchor, in their order, each filled by `bind(row, datum)` before
// it is switched on.
template <class Row, std::ranges::input_range Data, class Bind>
void SyncRows(Engine::SceneObject& anchor, RowPool<Row>& pool, const Data& data, Bind bind) {
    std::erase_if(pool.rows, [](const Engine::Ref<Row>& row) { return !row; });
    std::size_t count = 0;
    for (const auto& datum : data) {
        if (count == pool.rows.size()) {
            pool.rows.emplace_back(Engine::Instantiate(&*pool.sample, {.parent = &anchor, .inactive = true}));
        }
        Row& row = *pool.rows[count++];
        bind(row, datum);
        row.Object().SetActive(true);
    }
    for (; count < pool.rows.size(); ++count) pool.rows[count]->Object().SetActive(false);
}

// The same for rows that are buttons: a click calls `click(datum)` with what the row shows now, and nothing else.
template <class Row, std::ranges::input_range Data, class Bind, class Click>
void SyncRows(Engine::SceneObject& anchor, RowPool<Row>& pool, const Data& data, Bind bind, Click click) {
    SyncRows(anchor, pool, data, [&](Row& row, const auto& datum) {
        bind(row, datum);
        auto& clicked = row.template Get<Engine::Button>()->Clicked;
        clicked.DisconnectAll();
        clicked.Connect([click, datum] { click(datum); });
    });
}

}  // namespace Tavrin::Omber::GUI
