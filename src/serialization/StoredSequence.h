#pragma once

#include <string>
#include <string_view>

#include "engine/data/Json.h"
#include "sequencer/model/KSequence.h"

// A sequence's file: as an author writes it, with a list of timelines, or packed, with their message as a text.
namespace StoredSequence {

// Either form. Throws, with the file and member, and leaves nothing half read.
Kyrra::KSequenceAsset Read(std::string_view text, const Engine::JsonOptions& options);
// The packed form.
std::string Write(const Kyrra::KSequenceAsset& asset);
// A body's template, with the timelines of its sequences packed.
std::string PackTemplate(std::string_view text, const Engine::JsonOptions& options);
// Lists what the timelines call for, so that nobody has to keep these lists.
void ListReferences(Kyrra::KSequenceAsset& asset);

}  // namespace StoredSequence
