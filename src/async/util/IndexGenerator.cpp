#include "async/util/IndexGenerator.h"

#include "engine/core/App.h"
#include "engine/math/Random.h"

const Engine::KindTable& KindsOf(const IIndexGenerator*) {
    static constexpr Engine::KindRow rows[] = {
        Engine::KindOf<IIndexGenerator, RandomIndexGenerator>("RandomIndexGenerator"),
        Engine::KindOf<IIndexGenerator, SequencialIndexGenerator>("SequencialIndexGenerator"),
    };
    static constexpr Engine::KindTable table{"IIndexGenerator", "", rows};
    return table;
}

int RandomIndexGenerator::Get(int length) { return Engine::App::Current().Random().Range(0, length); }

int SequencialIndexGenerator::Get(int length) {
    const int index = _curIndex;
    _curIndex = length > 0 ? (index + 1) % length : 0;
    return index;
}
