/*
 * Gathers the sequences below an object into a map by name; lookups then read only that map and
 * give null for an unknown name.
 */
#include "sequencer/players/KSequenceCollector.h"

using Kyrra::KSequence;

void KSequenceCollector::OnInit() {
    // FetchSequence only adds and overwrites, so names that have gone would stay without this.
    Clear();
    FetchSequence();
}

void KSequenceCollector::FetchSequence() {
    for (KSequence* sequence : Object().GetAllInChildren<KSequence>()) _seqTable[sequence->Name()] = sequence;
}

KSequence* KSequenceCollector::GetSequence(std::string_view seqName) const {
    const auto found = _seqTable.find(seqName);
    return found == _seqTable.end() ? nullptr : found->second.Get();
}
