#include "omber-pack/Svg.h"

#include <spawn.h>
#include <sys/wait.h>

#include <cstdlib>
#include <set>
#include <vector>

#include "engine/core/Error.h"
#include "omber-pack/Jobs.h"

extern char** environ;

namespace Pack {
namespace {

// The text between two marks, from a position on; moves the position behind it. Empty at the end.
std::string_view Next(std::string_view text, std::size_t& from, std::string_view open, char close) {
    const std::size_t begin = text.find(open, from);
    if (begin == std::string_view::npos) {
        from = text.size();
        return {};
    }
    const std::size_t start = begin + open.size(), end = std::min(text.find(close, start), text.size());
    from = end;
    return text.substr(start, end - start);
}

// Refuses a drawing that refers to something it doesn't have: it would be drawn without it, and nobody would be told.
void CheckReferences(std::string_view svg) {
    std::set<std::string_view> ids;
    for (std::size_t at = 0; at < svg.size();) ids.insert(Next(svg, at, " id=\"", '"'));
    for (const auto& [open, close] : {std::pair{"url(#", ')'}, std::pair{"href=\"#", '"'}}) {
        for (std::size_t at = 0; at < svg.size();) {
            const std::string_view id = Next(svg, at, open, close);
            if (!id.empty() && !ids.contains(id))
                throw Engine::Exception("refers to #" + std::string(id) + ", which isn't there");
        }
    }
}

}  // namespace

Size SizeOf(std::string_view svg) {
    std::size_t at = svg.find("<svg");
    if (at == std::string_view::npos) throw Engine::Exception("is no drawing");
    const auto number = [&](std::string_view name) {
        std::size_t from = at;
        return std::atoi(std::string(Next(svg, from, name, '"')).c_str());
    };
    const Size size{number(" width=\""), number(" height=\"")};
    if (size.width <= 0 || size.height <= 0) throw Engine::Exception("doesn't give its size");
    return size;
}

std::string WithViewBox(std::string svg, std::string_view viewBox) {
    // Its own size would squeeze the new part into the old shape.
    for (const std::string_view name : {" width=\"", " height=\""}) {
        const std::size_t begin = svg.find(name, svg.find("<svg"));
        if (begin < svg.find('>', svg.find("<svg"))) svg.erase(begin, svg.find('"', begin + name.size()) + 1 - begin);
    }
    std::size_t begin = svg.find("viewBox=\"");
    if (begin == std::string::npos) throw Engine::Exception("has no view box");
    begin += 9;
    svg.replace(begin, svg.find('"', begin) - begin, viewBox);
    return svg;
}

void Bake(std::string_view svg, std::string_view stylesheet, Size size, const std::filesystem::path& png) {
    CheckReferences(svg);
    const std::string target = png.string(), source = target + ".svg", rules = target + ".css", part = target + ".part";
    WriteFile(source, svg);
    WriteFile(rules, stylesheet);
    std::vector<std::string> arguments{"rsvg-convert", "--unlimited",
                                       "--width",      std::to_string(size.width),
                                       "--height",     std::to_string(size.height),
                                       "--stylesheet", rules,
                                       "--output",     part,
                                       source};
    std::vector<char*> pointers;
    for (std::string& argument : arguments) pointers.push_back(argument.data());
    pointers.push_back(nullptr);
    pid_t process = 0;
    int status = -1;
    if (posix_spawnp(&process, "rsvg-convert", nullptr, nullptr, pointers.data(), environ) != 0) {
        throw Engine::Exception("rsvg-convert can't be started (package librsvg2-bin)");
    }
    waitpid(process, &status, 0);
    std::filesystem::remove(source);
    std::filesystem::remove(rules);
    std::error_code error;
    if (status != 0 || std::filesystem::file_size(part, error) == 0 || error) {
        std::filesystem::remove(part, error);
        throw Engine::Exception("could not be drawn");
    }
    std::filesystem::rename(part, png);
}

}  // namespace Pack
