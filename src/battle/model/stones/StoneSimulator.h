#pragma once

#include <array>
#include <span>
#include <string>
#include <vector>

#include "battle/model/stones/StoneGenerator.h"

namespace BattleModel {

// One erase as the board search answers it.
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

// Chooses which stones to erase for the player: the best sum of an erase's score and what can be expected to follow.
// The board is one number, two bits for each cell.
class StoneSimulator {
public:
    static constexpr int AI_SEARCH_DEPTH = 2;
    static constexpr int TYPE_COUNT = 3, STONE_ROW = 2, STONE_COLUMN = 7, CELL_COUNT = STONE_ROW * STONE_COLUMN;
    static constexpr int THINKING_DEPTH_LIMIT = 5;

    // Refills are drawn from the source that new stones share.
    explicit StoneSimulator(Random& random);

    // ---- Settings ----
    std::array<StoneType, CELL_COUNT> InitialBoard;  // row after row
    int ExpectReduceRate = 70;                       // percent that each further erase counts
    int HopefulRate = 150;                           // percent of the usual score that an option may still hope for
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
    int GetScore(StoneType type, int index) const { return _scoreTable[IndexOfColor(type)][index]; }

    // ---- Running ----
    void Simulate();
    void ResetCacheTable();

    // ---- Results of the last run ----
    float Score = 0;
    float AverageScore = 0;
    std::array<float, TYPE_COUNT> TypeScore{};                 // by colour index
    std::array<std::array<int, 3>, TYPE_COUNT> ResultTable{};  // operations, by colour index and kind
    std::vector<StoneEraseOperation> ResultOperation;          // one for each round
    std::vector<int> ResultStepBoard, ResultNextBoard;         // before and after each round
    std::string ResultStatusString() const;
    void ResetResult();

    static StoneType GetStone(int board, int row, int column);
    static int EncodeBoard(std::span<const StoneType> board);

private:
    static constexpr std::size_t CellOf(int row, int column) {
        return static_cast<std::size_t>(row * STONE_COLUMN + column);
    }

    Random& _random;
    std::array<std::array<int, 3>, TYPE_COUNT> _scoreTable;
};

}  // namespace BattleModel
