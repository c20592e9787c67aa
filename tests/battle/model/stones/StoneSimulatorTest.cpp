/*
 * Checks the search for the best group to erase against PlainSearch, a slow twin that works on
 * plain lists of colour indices. For each round the test takes the board the simulator started
 * from, compares its move with the twin's, checks the next board, and feeds the drawn stones and
 * the new balance back into the twin. Memo, colour counts, starting colour and balance therefore
 * live on from round to round, and a twin belongs to one search only. The remaining tests pin down
 * how ties are broken and how long the memo lasts.
 */
#include "battle/model/stones/StoneSimulator.h"

#include <gtest/gtest.h>

#include <limits>
#include <map>

#include "battle/model/stones/StoneAction.h"

namespace BattleModel {
namespace {

using Operation = StoneEraseOperation;
using Colors = std::vector<int>;  // colour indices of a board, row after row

constexpr int kColumns = 7, kCells = 14;

// The search as one would write it down: boards are lists, and nothing is clever.
class PlainSearch {
public:
    // Keyed by board and depth alone, though an answer also depends on count, color and balance
    // when it was found. Clearing it between rounds could therefore change later answers.
    std::map<std::pair<Colors, int>, Operation> memo;
    ColorCounts count{};
    // With the balance at the largest int, the bound in Best lies so high that the first round
    // skips no move.
    int color = 0, balance = std::numeric_limits<int>::max();
    int scores[3][3] = {{64, 20, 5}, {8, 16, 64}, {8, 17, 40}};

    // What is left, with the new stones (first row first) at the right ends.
    static Colors Refilled(const Colors& board, int column, int upper, int lower, const Colors& stones) {
        Colors result;
        std::size_t next = 0;
        for (int row = 0; row < 2; ++row) {
            const int gone = row == 0 ? upper : lower;
            for (int c = 0; c < kColumns; ++c) {
                if (c < column || c >= column + gone) result.push_back(board[row * kColumns + c]);
            }
            for (int i = 0; i < gone; ++i) result.push_back(stones[next++]);
        }
        return result;
    }

    Operation Best(const Colors& board, int depth) {
        if (auto known = memo.find({board, depth}); known != memo.end()) return known->second;
        Operation best;
        best.Score = std::numeric_limits<float>::lowest();
        for (int row = 0; row < 2; ++row) {
            for (int c = 0; c < kColumns; ++c) {
                const auto is = [&](int r, int column) {
                    return r < 2 && column < kColumns && board[r * kColumns + column] == board[row * kColumns + c];
                };
                // Only the leftmost stone of a run is tried, so a square that begins inside a run
                // goes unseen. The test of c comes first because the lambda checks no lower bound.
                if (c > 0 && is(row, c - 1)) continue;
                const int t = board[row * kColumns + c];
                const auto consider = [&](int kind, int z, int upper, int lower) {
                    float s = static_cast<float>(scores[t][kind]);
                    if (depth >= 2) {
                        float reduce = 0, power = 1;
                        for (int i = 1; i < depth; ++i, power *= 0.7f) reduce += power;
                        // Looks ahead only while the best score lies below a bound: s plus 1.5
                        // times the balance for each later level, each level weighing 0.7 of the
                        // one before. At depth 3 and balance 20 that adds 1.7 x 30 = 51. The
                        // 64-bit product is needed because 150 times the largest int would
                        // overflow.
                        if (best.Score < s + reduce * static_cast<float>(std::int64_t{150} * balance) / 100) {
                            Colors stones(upper + lower);
                            s += Follow(board, c, upper, lower, stones, upper + lower, depth);
                        }
                    }
                    // The strict comparison keeps the first of equal moves, so the order of the
                    // calls below decides ties.
                    if (s > best.Score) best = {row, c, z, ColorOfIndex(t), kind, s};
                };
                consider(Operation::ERASE_1, 0, row == 0, row == 1);
                if (is(row, c + 1))
                    consider(Operation::ERASE_2, Operation::ERASE_RIGHT, row == 0 ? 2 : 0, row == 1 ? 2 : 0);
                if (row == 0 && is(1, c)) consider(Operation::ERASE_2, Operation::ERASE_DOWN, 1, 1);
                if (row == 0 && is(0, c + 1) && is(1, c) && is(1, c + 1)) consider(Operation::ERASE_4, 0, 2, 2);
            }
        }
        return memo[{board, depth}] = best;
    }

    float Follow(const Colors& board, int column, int upper, int lower, Colors& stones, int left, int depth) {
        if (left == 0) return Best(Refilled(board, column, upper, lower, stones), depth - 1).Score * 70 / 100;
        // Weights are taken before a colour is tried, so the three branches share them. Each
        // branch then counts its stone for the draws below it and takes it back afterwards.
        const ColorCounts w = StoneGenerator::CalculateSkewedWeight(count, {1, 1, 1});
        // The starting colour moves on with every draw. Float sums and the memo both depend on the
        // order of visits, so this order matters to the result.
        const int first = color++;
        float total = 0;
        for (int i = 0; i < 3; ++i) {
            const int c = (first + i) % 3;
            ++count[c];
            stones[left - 1] = c;
            const float value = Follow(board, column, upper, lower, stones, left - 1, depth);
            --count[c];
            // Two lagging colours can each weigh 1 << 30, which together is too much for an int.
            total += value * static_cast<float>(w[c]) / static_cast<float>(std::int64_t{w[0]} + w[1] + w[2]);
        }
        return total;
    }
};

// Rows of letters: G, B, W.
std::vector<StoneType> Board(std::string_view letters) {
    std::vector<StoneType> board;
    for (const char letter : letters) {
        if (letter != ' ')
            board.push_back(letter == 'G' ? StoneType::Gold : letter == 'B' ? StoneType::Black : StoneType::White);
    }
    return board;
}

Operation BestOf(std::string_view board, int depth) {
    Random random;
    StoneSimulator search(random);
    search.SetInitialBoard(Board(board));
    search.SetDefaultScore();
    search.Depth = depth;
    search.Round = 1;
    search.Simulate();
    return search.ResultOperation.at(0);
}

TEST(StoneSimulator, AnswersWhatThePlainSearchAnswers) {
    Random random(7);
    for (int depth = 1; depth <= 3; ++depth) {
        for (int board = 0; board < (depth == 3 ? 3 : 60); ++board) {
            StoneSimulator search(random);
            PlainSearch plain;
            for (int color = 0; color < 3; ++color) {
                for (int kind = 0; kind < 3; ++kind)
                    search.SetScore(ColorOfIndex(color), kind, plain.scores[color][kind]);
            }
            search.Depth = depth;
            search.Round = depth == 3 ? 2 : 6;  // later rounds prune, and find what earlier ones remembered
            search.SetRandomBoard();
            // The twin has to know the colours already on the board, since its weights come from
            // these counts.
            for (const StoneType type : search.InitialBoard) ++plain.count[IndexOfColor(type)];
            search.Simulate();

            float score = 0;
            for (int round = 0; round < search.Round; ++round) {
                const auto colors = [](int code) {
                    Colors result;
                    for (int cell = 0; cell < kCells; ++cell) {
                        result.push_back(
                            IndexOfColor(StoneSimulator::GetStone(code, cell / kColumns, cell % kColumns)));
                    }
                    return result;
                };
                const Operation expected = plain.Best(colors(search.ResultStepBoard[round]), depth);
                ASSERT_EQ(search.ResultOperation[round], expected)
                    << "depth " << depth << ", board " << board << ", round " << round;

                // The next board is the one that the real board rules make.
                const Colors next = colors(search.ResultNextBoard[round]);
                const GroupEraseStoneAction erase(expected);
                const int upper = erase.row == 0 ? erase.width : 0;
                const int lower = erase.row == 1 || erase.height == 2 ? erase.width : 0;
                // New stones stand at the right ends, upper row first, which is the order Refilled
                // takes them in. Their colours are accepted as drawn; the comparison proves that
                // the other stones closed up to the left.
                Colors drawn(next.begin() + kColumns - upper, next.begin() + kColumns);
                drawn.insert(drawn.end(), next.end() - lower, next.end());
                ASSERT_EQ(next, PlainSearch::Refilled(colors(search.ResultStepBoard[round]), erase.column, upper, lower,
                                                      drawn));
                for (const int color : drawn) ++plain.count[color];

                score += static_cast<float>(plain.scores[IndexOfColor(expected.StoneType)][expected.EraseType]);
                // Averages the old balance with the mean score so far: balance 40 and 60 points
                // after three rounds give (40 + 20) x 0.5 = 30.
                plain.balance =
                    ToInt((static_cast<float>(plain.balance) + score / static_cast<float>(round + 1)) * 0.5f);
            }
            EXPECT_EQ(search.Score, score);
            EXPECT_EQ(search.AverageScore, score / static_cast<float>(search.Round));
        }
    }
}

TEST(StoneSimulator, LooksOnlyAtTheFirstOfEqualNeighbours) {
    const auto expect = [](const Operation& found, int row, int column, int kind, float score) {
        EXPECT_EQ(std::tuple(found.x, found.y, found.EraseType, found.Score), std::tuple(row, column, kind, score));
    };
    expect(BestOf("GGWBWBW GGBWBWB", 1), 0, 0, Operation::ERASE_4, 64);
    // A square at columns 1 and 2 hides behind the run that begins at column 0.
    expect(BestOf("GGGWBWB BGGWBWG", 1), 0, 0, Operation::ERASE_2, 16);
    // Among equal ones, the first.
    expect(BestOf("GGGGGGG BBBBBBB", 1), 0, 0, Operation::ERASE_2, 16);
}

TEST(StoneSimulator, KeepsItsMemoUntilAScoreChanges) {
    Random random;
    StoneSimulator search(random);
    search.Depth = 0;  // counts as 1, and so does no round
    search.Round = 0;
    const auto lookUps = [&] {
        search.Simulate();
        const std::string status = search.ResultStatusString();
        // Nine characters reach from the space before "hit" to the digit after the slash, which
        // fits only while both numbers have one digit.
        return status.substr(0, status.find(';')) + status.substr(status.find(" hit:"), 9);
    };
    EXPECT_EQ(lookUps(), "Level1, 1 round hit: 0/1");
    EXPECT_EQ(lookUps(), "Level1, 1 round hit: 1/1");
    search.SetScore(StoneType::Black, 0, search.GetScore(StoneType::Black, 0));
    EXPECT_EQ(lookUps(), "Level1, 1 round hit: 1/1");
    // Remembered moves carry scores, so a new value makes them stale, while setting the value
    // already there keeps them.
    search.SetScore(StoneType::Gold, 0, 6);
    EXPECT_EQ(lookUps(), "Level1, 1 round hit: 0/1");
}

}  // namespace
}  // namespace BattleModel
