#pragma once

#include <map>
#include <string>
#include <string_view>

#include "engine/scene/Component.h"
#include "sequencer/model/KSequence.h"

// A body's sequences, by the names of their objects. Of two with the same name the later one counts.
class KSequenceCollector : public Engine::Component {
public:
    void OnCreate() override { OnInit(); }

    // Looks for them again: later ones aren't noticed.
    void OnInit();
    void FetchSequence();
    Kyrra::KSequence* GetSequence(std::string_view seqName) const;
    bool SequenceExist(std::string_view seqName) const { return GetSequence(seqName) != nullptr; }
    void Clear() { _seqTable.clear(); }

private:
    std::map<std::string, Engine::Ref<Kyrra::KSequence>, std::less<>> _seqTable;
};
