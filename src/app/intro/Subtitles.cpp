#include "app/intro/Subtitles.h"

#include <optional>

#include "engine/ui/Label.h"

namespace Tavrin::Srt {
namespace {

bool IsDigit(char c) { return c >= '0' && c <= '9'; }

// Reads a text from its front; once something is missing, nothing more is found.
class Reader {
public:
    explicit Reader(std::string_view text) : _text(text) {}

    Reader& Expect(std::string_view word) {
        if (_isGood && _text.starts_with(word)) {
            _text.remove_prefix(word.size());
        } else {
            _isGood = false;
        }
        return *this;
    }
    Reader& ExpectLineEnd() { return Expect(_text.starts_with("\r\n") ? "\r\n" : "\n"); }
    // Adds so many digits of a number to a sum, as often as the factor says.
    Reader& Add(std::int32_t& sum, int digits, std::int32_t factor) {
        std::int32_t number = 0;
        for (int i = 0; i < digits; ++i) {
            if (!_isGood || _text.empty() || !IsDigit(_text.front())) {
                _isGood = false;
                return *this;
            }
            number = number * 10 + (_text.front() - '0');
            _text.remove_prefix(1);
        }
        sum += number * factor;
        return *this;
    }
    Reader& AddTime(std::int32_t& sum) {
        return Add(sum, 2, 3'600'000)
            .Expect(":")
            .Add(sum, 2, 60'000)
            .Expect(":")
            .Add(sum, 2, 1000)
            .Expect(",")
            .Add(sum, 3, 1);
    }
    Reader& SkipNumber() {
        const std::size_t end = std::min(_text.find_first_not_of("0123456789"), _text.size());
        if (end == 0) _isGood = false;
        _text.remove_prefix(end);
        return *this;
    }

    bool IsGood() const { return _isGood; }
    std::string_view Rest() const { return _text; }

private:
    std::string_view _text;
    bool _isGood = true;
};

// The head of an entry right at the front: its number, and its times on a line of their own.
std::optional<Subtitle> TakeHead(std::string_view& text) {
    Subtitle head;
    Reader reader(text);
    reader.SkipNumber().ExpectLineEnd().AddTime(head.BeginTime).Expect(" --> ").AddTime(head.EndTime).ExpectLineEnd();
    if (!reader.IsGood()) return std::nullopt;
    text = reader.Rest();
    return head;
}

// Without the line ends at its end.
std::string_view WithoutLineEnds(std::string_view text) {
    while (text.ends_with('\n')) text.remove_suffix(text.ends_with("\r\n") ? 2 : 1);
    return text;
}

}  // namespace

std::vector<Subtitle> SrtParser::Parse(std::string_view text) {
    std::vector<Subtitle> subtitles;
    std::string_view rest = text;
    std::string_view last = text;  // from the last head on
    while (!rest.empty()) {
        const std::string_view before = last.substr(0, static_cast<std::size_t>(rest.data() - last.data()));
        if (auto head = TakeHead(rest)) {
            if (!subtitles.empty()) subtitles.back().Text = WithoutLineEnds(before);
            subtitles.push_back(*std::move(head));
            last = rest;
        } else if (IsDigit(rest.front())) {
            rest.remove_prefix(std::min(rest.find_first_not_of("0123456789"), rest.size()));
        } else {
            rest.remove_prefix(1);
        }
    }
    if (!subtitles.empty()) subtitles.back().Text = last;
    return subtitles;
}

SubtitlePlayer::SubtitlePlayer(std::string_view srt, Engine::Ref<Engine::Label> text)
    : _text(std::move(text)), _subtitles(SrtParser::Parse(srt)) {
    _text->SetText(_subtitles.empty() ? "" : _subtitles.front().Text);
    _text->Object().SetActive(false);
}

void SubtitlePlayer::Advance(float currentTime) {
    if (_subtitles.empty()) return;
    if (currentTime <= 0) return _text->Object().SetActive(false);
    const auto [index, isDue] = Search(_subIdx, currentTime);
    _text->Object().SetActive(isDue);
    if (index == _subIdx) return;
    _subIdx = index;
    _text->SetText(_subtitles[index].Text);
}

SubtitlePlayer::Found SubtitlePlayer::Search(std::size_t startIdx, double t) const {
    if (t < _subtitles[startIdx].BeginTime / 1000.0) startIdx = 0;
    for (std::size_t i = startIdx; i < _subtitles.size(); ++i) {
        if (t < _subtitles[i].BeginTime / 1000.0) return {0, false};
        if (t < _subtitles[i].EndTime / 1000.0) return {i, true};
    }
    return {_subtitles.size() - 1, false};
}

}  // namespace Tavrin::Srt
