/*
 * Plays a run of erases on a board of two rows of seven stones and picks each erase by looking
 * ahead. Simulate calls Start and then NextStep once a round; NextStep asks NextOperation for a
 * choice, applies it with Refill and draws the new stones. NextOperation answers from the memo, or
 * through BestNow at depth 1 and BestAhead at greater depths. BestAhead tries the candidate
 * erases, and CalcNextRecursive averages over the possible new stones, calling back with a depth
 * one less. The searches share the stone counts, the usual score and the memo, so Start must come
 * before the first step.
 */
#include "battle/model/stones/StoneSimulator.h"

#include <algorithm>
#include <bit>
#include <chrono>
#include <cstdio>
#include <limits>

#include "async/util/CommonUtility.h"

namespace BattleModel {
namespace {

using Board = std::uint32_t;

constexpr int kRowBits = 2 * StoneSimulator::STONE_COLUMN;
constexpr Board kRow = (1u << kRowBits) - 1;

// Sets of cells are the lower bit of each.
constexpr Board kAll = 0x5555555;
// The upper row is in the low 14 bits, the lower row in the 14 above.
constexpr Board kUpperRow = kAll & kRow;
// Column 6 of both rows is left out, bits 12 and 26. Cell 6 is followed by cell 7 in the number,
// but that one begins the lower row and is no neighbour.
constexpr Board kHasRight = kAll & ~(1u << (kRowBits - 2)) & ~(1u << (2 * kRowBits - 2));

constexpr Board SameCells(Board a, Board b) {
    // A cell differs if either of its two bits does, so the upper bit is folded onto the lower
    // one. Colours 2 and 0 give binary 10, which becomes 11 after folding: the lower bit is set,
    // and the cell is not in the result.
    const Board different = a ^ b;
    return ~(different | different >> 1) & kAll;
}

// Which groups of one colour begin at which cells.
struct Groups {
    Board right, down, square;
    Board open;  // all but those with a left neighbour of the same colour, which are never looked at

    // Shifting the board by one cell or by one row lays each neighbour over the cell it is
    // compared with. A square needs equal pairs in both rows and an equal left column, which makes
    // all four alike. `square` and `open` read the members declared before them, so the order of
    // declaration matters. Taking one stone or another from a run in a row leaves the same row,
    // hence only its leftmost cell is open.
    explicit Groups(Board board)
        : right(SameCells(board, board >> 2) & kHasRight),
          down(SameCells(board, board >> kRowBits) & kUpperRow),
          square(right & right >> kRowBits & down),
          open(kAll & ~(right << 2)) {}
};

constexpr Board CellsOfColor(Board board, int color) { return SameCells(board, static_cast<Board>(color) * kAll); }
constexpr int ColorAt(Board board, int cell) { return static_cast<int>(board >> (2 * cell) & 3); }

// The row without `count` cells from the column on; what lies to their right moves up.
constexpr Board WithoutCells(Board row, int column, int count) {
    // Bits below the column stay, and the rest moves down by `count` cells, with zeros coming in
    // at the end. Taking 2 cells from column 2 puts columns 4 to 6 into 2 to 4 and leaves 5 and 6
    // zero. The row must come without bits of the other one.
    const Board before = (1u << (2 * column)) - 1;
    return (row & before) | (row >> (2 * count) & ~before);
}

constexpr float kLowest = std::numeric_limits<float>::lowest();

}  // namespace

// A board from which stones were erased, and the places of the new ones.
struct StoneSimulator::Refill {
    Board board;  // with zeros there
    int stones;
    std::array<std::uint8_t, 4> shift;  // where each new stone's bits go

    // Erases `upper` and `lower` stones of the two rows, from the column on.
    Refill(Board from, int column, int upper, int lower)
        : board(WithoutCells(from & kRow, column, upper) | WithoutCells(from >> kRowBits, column, lower) << kRowBits),
          stones(upper + lower) {
        // New stones belong to the right end of each row, the upper row's first. A square gives
        // shifts 10 and 12, cells 5 and 6, then 24 and 26, cells 12 and 13. Only the first
        // `stones` entries are set.
        for (int i = 0; i < upper; ++i) shift[i] = static_cast<std::uint8_t>(kRowBits - 2 * (upper - i));
        for (int i = 0; i < lower; ++i) shift[upper + i] = static_cast<std::uint8_t>(2 * kRowBits - 2 * (lower - i));
    }
    Refill(Board from, const Choice& choice)
        : Refill(from, choice.cell % STONE_COLUMN, Count(choice, 0), Count(choice, 1)) {}

private:
    // How many stones of that row an erase takes.
    static int Count(const Choice& choice, int row) {
        const bool isSquare = choice.kind == StoneEraseOperation::ERASE_4;
        const bool isPair = choice.kind == StoneEraseOperation::ERASE_2;
        // A single stone or a pair to the right touches just the row of its cell. A pair downwards
        // takes one stone from each row, and a square two from each.
        if (!isSquare && !(isPair && choice.direction == StoneEraseOperation::ERASE_DOWN) &&
            choice.cell / STONE_COLUMN != row) {
            return 0;
        }
        return isSquare || (isPair && choice.direction == StoneEraseOperation::ERASE_RIGHT) ? 2 : 1;
    }
};

// ---- Memo ----------------------------------------------------------------------------------------------------------

void StoneSimulator::Memo::Clear() {
    constexpr std::size_t kFirstSize = 1024;
    _entries.assign(kFirstSize, {});
    _used = 0;
}

// The key's entry, or the free one where it belongs.
StoneSimulator::Memo::Entry& StoneSimulator::Memo::Place(std::uint32_t key) {
    // The mask works only while the size is a power of two, which 1024 and growth by four keep.
    // The search for a free entry ends because Add leaves at least half of the table empty.
    const std::size_t mask = _entries.size() - 1;
    std::size_t at = (key * 0x9E3779B97F4A7C15ull) >> 32 & mask;
    while (_entries[at].key != key && _entries[at].key != 0) at = (at + 1) & mask;
    return _entries[at];
}

// The pointer lasts until the next Add or Clear, as both can move or overwrite the entries.
const StoneSimulator::Choice* StoneSimulator::Memo::Find(std::uint32_t key) const {
    const Entry& entry = const_cast<Memo*>(this)->Place(key);
    return entry.key ? &entry.choice : nullptr;
}

void StoneSimulator::Memo::Add(std::uint32_t key, Choice choice) {
    // The 513th key makes 1024 entries grow to 4096. An entry's place depends on the size, so the
    // old ones are placed anew. The key must not be 0, which marks a free entry.
    if (2 * ++_used > _entries.size()) {
        const auto before = std::exchange(_entries, std::vector<Entry>(_entries.size() * 4));
        for (const Entry& entry : before) {
            if (entry.key) Place(entry.key) = entry;
        }
    }
    Place(key) = {key, choice};
}

// ---- Settings ------------------------------------------------------------------------------------------------------

StoneSimulator::StoneSimulator(Random& random) : _random(random) {
    InitialBoard.fill(StoneType::Black);
    _scoreTable.fill({5, 7, 15});
}

void StoneSimulator::SetInitialBoard(std::span<const StoneType> board) {
    // A shorter list changes only the first cells, and what goes beyond the board is ignored.
    std::ranges::copy(board.first(std::min(board.size(), InitialBoard.size())), InitialBoard.begin());
}

void StoneSimulator::SetInitialBoard(int board) {
    for (int row = 0; row < STONE_ROW; ++row) {
        for (int column = 0; column < STONE_COLUMN; ++column) SetBoardAt(row, column, GetStone(board, row, column));
    }
}

void StoneSimulator::SetRandomBoard() {
    for (StoneType& type : InitialBoard) type = ColorOfIndex(_random.Range(0, TYPE_COUNT));
}

void StoneSimulator::SetDefaultScore() {
    for (const StoneType type : {StoneType::Black, StoneType::White, StoneType::Gold}) {
        SetScore(type, 0, 8);
        SetScore(type, 1, 16);
        SetScore(type, 2, 64);
    }
}

void StoneSimulator::SetScore(StoneType type, int index, int value) {
    int& score = _scoreTable[IndexOfColor(type)][index];
    // Remembered choices contain the old scores, so a real change drops them, while setting the
    // same value again keeps the memo.
    if (std::exchange(score, value) != value) ResetCacheTable();
}

int StoneSimulator::GetScore(StoneType type, int index) const { return _scoreTable[IndexOfColor(type)][index]; }

StoneType StoneSimulator::GetStone(int board, int row, int column) {
    return ColorOfIndex(ColorAt(static_cast<Board>(board), row * STONE_COLUMN + column));
}

int StoneSimulator::EncodeBoard(std::span<const StoneType> board) {
    int code = 0;
    // Cell 0 takes the lowest two bits: colour indices 1 and 2 in the first two cells give 1 + 2 *
    // 4 = 9.
    for (std::size_t cell = 0; cell < board.size(); ++cell) code |= IndexOfColor(board[cell]) << (2 * cell);
    return code;
}

// ---- Running -------------------------------------------------------------------------------------------------------

void StoneSimulator::Simulate() {
    using Time = std::chrono::steady_clock;
    const auto start = Time::now();
    Start();
    for (int round = 0; round < Round; ++round) NextStep();
    // Start has raised Round to at least 1, so this never divides by zero.
    AverageScore = Score / static_cast<float>(Round);
    _statistics.milliseconds = std::chrono::duration<double, std::milli>(Time::now() - start).count();
}

void StoneSimulator::Start() {
    // The limit keeps the depth within _reduceSum and within the bits that the memo's key has left
    // above the board.
    Depth = std::clamp(Depth, 1, THINKING_DEPTH_LIMIT);
    Round = std::max(Round, 1);
    _stoneCount = {};
    for (const StoneType type : InitialBoard) ++_stoneCount[IndexOfColor(type)];

    const float rate = static_cast<float>(ExpectReduceRate) / 100;
    float power = 1;
    // At a rate of 70 percent the sums are 0, 1, 1.7, 2.19, 2.533 and 2.7731.
    for (std::size_t i = 1; i < _reduceSum.size(); ++i, power *= rate) _reduceSum[i] = _reduceSum[i - 1] + power;

    ResetResult();
    _board = static_cast<Board>(EncodeBoard(InitialBoard));
    _statistics = {};
    _color = _step = 0;
    // Starting this high makes hope practically unlimited, so early rounds explore their options.
    // Each round about halves the excess, and after some thirty rounds the value is near the real
    // average.
    _balance = std::numeric_limits<int>::max();
}

void StoneSimulator::ResetResult() {
    Score = AverageScore = 0;
    TypeScore = {};
    ResultTable = {};
    ResultOperation.clear();
    ResultStepBoard.clear();
    ResultNextBoard.clear();
}

void StoneSimulator::NextStep() {
    const Choice choice = NextOperation(_board, Depth);
    // The colour has to be read before the refill replaces the board.
    const int color = ColorAt(_board, choice.cell);
    ResultStepBoard.push_back(static_cast<int>(_board));
    ResultOperation.push_back({.x = choice.cell / STONE_COLUMN,
                               .y = choice.cell % STONE_COLUMN,
                               .z = choice.direction,
                               .StoneType = ColorOfIndex(color),
                               .EraseType = choice.kind,
                               .Score = choice.score});

    const Refill refill(_board, choice);
    _board = refill.board;
    // Each drawn stone is counted at once, so it already affects the weights of the next one. The
    // cells are zero after the erase, which is why OR is enough to fill them.
    for (int i = 0; i < refill.stones; ++i) {
        const int drawn =
            CommonUtility::WeightedRandom(StoneGenerator::CalculateSkewedWeight(_stoneCount, {1, 1, 1}), _random);
        ++_stoneCount[drawn];
        _board |= static_cast<Board>(drawn) << refill.shift[i];
    }
    ResultNextBoard.push_back(static_cast<int>(_board));

    // The run earns only the plain score of the erase; choice.score may also include what was
    // expected to follow.
    const auto score = static_cast<float>(_scoreTable[color][choice.kind]);
    ++ResultTable[color][choice.kind];
    Score += score;
    TypeScore[color] += score;
    ++_step;
    _balance = ToInt((static_cast<float>(_balance) + Score / static_cast<float>(_step)) * 0.5f);
}

// The best erase of a board when so many are looked at, one after the other.
StoneSimulator::Choice StoneSimulator::NextOperation(Board board, int depth) {
    // The board fills 28 bits and the depth goes above them. Since the depth is at least 1, the
    // key is never 0.
    const std::uint32_t key = board + (static_cast<std::uint32_t>(depth) << (2 * CELL_COUNT));
    if (const Choice* known = _memo.Find(key)) {
        ++_statistics.hit;
        return *known;
    }
    ++_statistics.miss;
    const Choice choice = depth == 1 ? BestNow(board) : BestAhead(board, depth);
    _memo.Add(key, choice);
    return choice;
}

// The first erase with the greatest score. No loop over cells: this is asked for every refill of every option.
StoneSimulator::Choice StoneSimulator::BestNow(Board board) {
    const Groups groups(board);
    const std::array<Board, 3> begins{groups.open, groups.open & (groups.right | groups.down),
                                      groups.open & groups.square};
    std::array<Board, 3> best{};  // where the best erases of each kind begin
    float bestScore = kLowest;
    for (int color = 0; color < TYPE_COUNT; ++color) {
        const Board cells = CellsOfColor(board, color);
        for (int kind = 0; kind < 3; ++kind) {
            const Board found = begins[kind] & cells;
            const auto score = static_cast<float>(_scoreTable[color][kind]);
            if (!found || score < bestScore) continue;
            // A better score makes all earlier finds worthless, of whatever kind; an equal one
            // joins them.
            if (score > bestScore) best = {};
            bestScore = score;
            best[kind] |= found;
        }
    }
    const int notCut = std::popcount(groups.open);
    _statistics.notCut += notCut;
    _statistics.cut += CELL_COUNT - notCut;

    // This keeps just the lowest set bit: binary 10100 gives 100, which is bit 2 and so cell 1.
    const Board all = best[0] | best[1] | best[2], first = all & (~all + 1);
    const int kind = best[0] & first ? 0 : best[1] & first ? 1 : 2;
    const bool isDown = kind == StoneEraseOperation::ERASE_2 && !(groups.right & first);
    return {bestScore, static_cast<std::uint8_t>(std::countr_zero(first) / 2), static_cast<std::uint8_t>(kind),
            static_cast<std::uint8_t>(isDown)};
}

StoneSimulator::Choice StoneSimulator::BestAhead(Board board, int depth) {
    const Groups groups(board);
    Choice best{kLowest, 0, 0, 0};
    for (int cell = 0; cell < CELL_COUNT; ++cell) {
        const Board here = 1u << (2 * cell);
        if (!(groups.open & here)) {
            ++_statistics.cut;
            continue;
        }
        ++_statistics.notCut;
        const auto& scores = _scoreTable[ColorAt(board, cell)];
        const auto consider = [&](int kind, int direction) {
            Choice choice{static_cast<float>(scores[kind]), static_cast<std::uint8_t>(cell),
                          static_cast<std::uint8_t>(kind), static_cast<std::uint8_t>(direction)};
            choice.score = Explored(choice.score, best.score, Refill(board, choice), depth);
            // Only a strictly better option replaces the best, so the order of cells and of the
            // calls below settles ties.
            if (choice.score > best.score) best = choice;
        };
        consider(StoneEraseOperation::ERASE_1, StoneEraseOperation::ERASE_RIGHT);
        if (groups.right & here) consider(StoneEraseOperation::ERASE_2, StoneEraseOperation::ERASE_RIGHT);
        if (groups.down & here) consider(StoneEraseOperation::ERASE_2, StoneEraseOperation::ERASE_DOWN);
        if (groups.square & here) consider(StoneEraseOperation::ERASE_4, StoneEraseOperation::ERASE_RIGHT);
    }
    return best;
}

// The score, with what can be expected to follow if that could still beat the best.
float StoneSimulator::Explored(float score, float best, const Refill& refill, int depth) {
    // Widened to 64 bits because the usual score starts at the greatest int, and multiplying that
    // by the rate would overflow.
    const auto hope = static_cast<float>(std::int64_t{HopefulRate} * _balance);
    // With depth 3, a rate of 150 and a usual score of 10, the hope is 1.7 * 1500 / 100 = 25.5. An
    // erase worth 5 is then followed up only while the best is below 30.5. Otherwise its bare
    // score is returned, which does not beat the best as long as the hope is not negative.
    if (!(best < score + _reduceSum[depth - 1] * hope / 100)) {
        ++_statistics.hopeCut;
        return score;
    }
    ++_statistics.hopeNotCut;
    return score + CalcNextRecursive(refill.board, refill.stones, refill, depth);
}

// The value of the boards that the remaining new stones can make, each as likely as they are drawn.
float StoneSimulator::CalcNextRecursive(Board board, int stones, const Refill& refill, int depth) {
    if (stones == 0) {
        // What needs no look ahead is found sooner than remembered.
        const Choice next = depth == 2 ? BestNow(board) : NextOperation(board, depth - 1);
        return next.score * static_cast<float>(ExpectReduceRate) / 100;
    }
    const ColorCounts weights = StoneGenerator::CalculateSkewedWeight(_stoneCount, {1, 1, 1});
    const auto sum = static_cast<float>(std::int64_t{weights[0]} + weights[1] + weights[2]);
    int color = _color;
    // Successive expansions begin with different colours. The loop still takes each colour once,
    // so this changes the order of the search but not which boards are averaged.
    _color = (_color + 1) % TYPE_COUNT;
    float total = 0;
    for (int i = 0; i < TYPE_COUNT; ++i, color = (color + 1) % TYPE_COUNT) {
        // The assumed stone counts as drawn while the levels below work out their weights, and is
        // taken back afterwards, so the counts are unchanged on return.
        ++_stoneCount[color];
        const Board filled = board | static_cast<Board>(color) << refill.shift[stones - 1];
        const float value = CalcNextRecursive(filled, stones - 1, refill, depth);
        --_stoneCount[color];
        // Weights 1, 1 and 2 with values 10, 10 and 20 add up to 2.5 + 2.5 + 10 = 15.
        total += value * static_cast<float>(weights[color]) / sum;
    }
    return total;
}

std::string StoneSimulator::ResultStatusString() const {
    const auto percent = [](std::int64_t part, std::int64_t other) {
        // Before a run, or when nothing was counted, both parts are 0 and the answer is 0 instead
        // of a division by zero.
        return part + other ? 100.0 * static_cast<double>(part) / static_cast<double>(part + other) : 0.0;
    };
    const Statistics& s = _statistics;
    char text[320];
    std::snprintf(text, sizeof(text),
                  "Level%d, %d round; Time: %lld(%.1f/R)ms; cache hit: %lld/%lld (%.1f%%); Cut: %lld/%lld (%.1f%%); "
                  "Hope: %lld/%lld (%.1f%%)",
                  Depth, Round, static_cast<long long>(s.milliseconds), s.milliseconds / Round,
                  static_cast<long long>(s.hit), static_cast<long long>(s.hit + s.miss), percent(s.hit, s.miss),
                  static_cast<long long>(s.cut), static_cast<long long>(s.cut + s.notCut), percent(s.cut, s.notCut),
                  static_cast<long long>(s.hopeCut), static_cast<long long>(s.hopeCut + s.hopeNotCut),
                  percent(s.hopeCut, s.hopeNotCut));
    return text;
}

}  // namespace BattleModel
