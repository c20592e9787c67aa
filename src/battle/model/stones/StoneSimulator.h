#pragma once

#include <array>
#include <span>
#include <string>
#include <vector>

#include "battle/model/stones/StoneGenerator.h"

namespace BattleModel {

// One erase, as the board search answers it.
struct StoneEraseOperation {
    static constexpr int ERASE_1 = 0, ERASE_2 = 1, ERASE_4 = 2;  // kinds, by size
    static constexpr int ERASE_RIGHT = 0, ERASE_DOWN = 1;        // directions of a pair

    int x = 0;  // row
    int y = 0;  // column
    int z = ERASE_RIGHT;
    BattleModel::StoneType StoneType = BattleModel::StoneType::None;
    int EraseType = ERASE_1;
    float Score = 0;

    friend bool operator==(const StoneEraseOperation&, const StoneEraseOperation&) = default;
};

// Chooses which stones to erase for the player: the best sum of an erase's score and of what can be expected to follow.
// A board is one number, with two bits for each cell, row after row.
class StoneSimulator {
public:
    static constexpr int AI_SEARCH_DEPTH = 2;  // of automatic play
    static constexpr int TYPE_COUNT = Stone::StoneTypeCount, STONE_ROW = 2, STONE_COLUMN = 7;
    static constexpr int CELL_COUNT = STONE_ROW * STONE_COLUMN;
    static constexpr int THINKING_DEPTH_LIMIT = 5;

    // Refills are drawn from the source that new stones share.
    explicit StoneSimulator(Random& random);

    // ---- Settings ----
    std::array<StoneType, CELL_COUNT> InitialBoard;
    int ExpectReduceRate = 70;  // what each further erase counts, in percent
    int HopefulRate = 150;      // how much of the usual score an option may still hope for, in percent
    int Depth = 3;
    int Round = 1000;  // erases in one run

    void SetInitialBoard(std::span<const StoneType> board);
    void SetInitialBoard(int board);
    void SetRandomBoard();
    void SetBoardAt(int row, int column, StoneType type) { InitialBoard[CellOf(row, column)] = type; }
    StoneType GetBoardAt(int row, int column) const { return InitialBoard[CellOf(row, column)]; }

    // The scores for erasing 1, 2 and 4 stones of a colour. A change empties the memo.
    void SetDefaultScore();
    void SetScore(StoneType type, int index, int value);
    int GetScore(StoneType type, int index) const;

    // ---- Running ----
    void Simulate();
    // Forgets the values of boards, which otherwise serve later runs.
    void ResetCacheTable() { _memo.Clear(); }

    // ---- Results of the last run ----
    float Score = 0;
    float AverageScore = 0;
    std::array<float, TYPE_COUNT> TypeScore{};                 // by colour index
    std::array<std::array<int, 3>, TYPE_COUNT> ResultTable{};  // erases, by colour index and kind
    std::vector<StoneEraseOperation> ResultOperation;          // one for each round
    std::vector<int> ResultStepBoard, ResultNextBoard;         // before and after each round
    std::string ResultStatusString() const;
    void ResetResult();

    static StoneType GetStone(int board, int row, int column);
    static int EncodeBoard(std::span<const StoneType> board);

private:
    // The best erase of a board, with its value.
    struct Choice {
        float score;
        std::uint8_t cell, kind, direction;
    };

    // What was found for boards at a depth: a flat table with open addressing.
    class Memo {
    public:
        Memo() { Clear(); }
        void Clear();
        const Choice* Find(std::uint32_t key) const;
        void Add(std::uint32_t key, Choice choice);

    private:
        struct Entry {
            std::uint32_t key = 0;  // 0: free
            Choice choice{};
        };
        Entry& Place(std::uint32_t key);

        std::vector<Entry> _entries;
        std::size_t _used;
    };

    struct Statistics {
        std::int64_t miss = 0, hit = 0, cut = 0, notCut = 0, hopeCut = 0, hopeNotCut = 0;
        double milliseconds = 0;
    };

    struct Refill;

    static constexpr std::size_t CellOf(int row, int column) {
        return static_cast<std::size_t>(row * STONE_COLUMN + column);
    }

    void Start();
    void NextStep();
    Choice NextOperation(std::uint32_t board, int depth);
    Choice BestNow(std::uint32_t board);
    Choice BestAhead(std::uint32_t board, int depth);
    float Explored(float score, float best, const Refill& refill, int depth);
    float CalcNextRecursive(std::uint32_t board, int stones, const Refill& refill, int depth);

    Random& _random;
    std::array<std::array<int, 3>, TYPE_COUNT> _scoreTable;
    Memo _memo;
    std::array<float, THINKING_DEPTH_LIMIT + 1> _reduceSum{};  // what so many further erases of score 1 are worth
    ColorCounts _stoneCount{};                                 // counted so far, by colour index
    int _color = 0;                                            // the colour that the next expansion begins with
    int _balance = 0;                                          // the usual score of a round
    std::uint32_t _board = 0;
    int _step = 0;
    Statistics _statistics;
};

}  // namespace BattleModel
