#pragma once

#include "engine/data/Fields.h"

// Chooses the next item of a list, as an index below its length.
class IIndexGenerator {
public:
    virtual ~IIndexGenerator() = default;
    virtual void Fields(Engine::FieldVisitor&) {}
    virtual int Get(int length) = 0;
};
const Engine::KindTable& KindsOf(const IIndexGenerator*);

class RandomIndexGenerator final : public IIndexGenerator {
public:
    int Get(int length) override;
};

// One after the other, and from the beginning again.
class SequencialIndexGenerator final : public IIndexGenerator {
public:
    int Get(int length) override;

private:
    int _curIndex = 0;
};
