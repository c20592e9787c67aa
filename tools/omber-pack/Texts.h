#pragma once

#include <filesystem>
#include <functional>
#include <map>
#include <string>

#include "engine/text/Localization.h"
#include "omber-pack/TableChecks.h"

namespace Pack {

// All that the game says, from the files of one folder.
class Texts {
public:
    // Hears of texts that a language lacks, and of terms that are there twice.
    Texts(const std::filesystem::path& folder, const std::function<void(const std::string& problem)>& problem);

    // Whether there are names for all that the tables hold.
    void Check(const Tavrin::Omber::GameDataRaw& data, ProblemHandler problem) const;

    // None when there is no such term.
    const std::string* Find(std::string_view term, std::string_view language) const {
        return _all.Find(term, language);
    }
    const std::vector<std::string>& Languages() const { return _all.languages; }

    // What belongs to a hero is written once, for "h0001", and asked for by what he is just now, "h0001s3": the terms
    // for each of his skill sets, but for those that have a text of their own.
    Engine::LocalizationSource Forms(const Tavrin::Omber::GameDataRaw& data) const;

private:
    void CheckTips(const std::function<void(const std::string& problem)>& problem) const;

    Engine::LocalizationSource _all;
    std::map<std::string, std::string, std::less<>> _files;  // by term
};

}  // namespace Pack
