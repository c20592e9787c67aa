#pragma once

#include <string_view>

#include "battle/model/core/Enums.h"

namespace BattleModel::CompareOperatorHelper {

// False for an unknown operator.
template <class T>
constexpr bool Calc(NumericCompareOperator op, T p, T q) {
    switch (op) {
        case NumericCompareOperator::Equal: return p == q;
        case NumericCompareOperator::Less: return p < q;
        case NumericCompareOperator::Greater: return p > q;
        case NumericCompareOperator::LessOrEqual: return p <= q;
        case NumericCompareOperator::GreaterOrEqual: return p >= q;
        case NumericCompareOperator::NotEqual: return p != q;
    }
    return false;
}

constexpr std::string_view OperatorToString(NumericCompareOperator op) {
    switch (op) {
        case NumericCompareOperator::Equal: return " == ";
        case NumericCompareOperator::Less: return " < ";
        case NumericCompareOperator::Greater: return " > ";
        case NumericCompareOperator::LessOrEqual: return " <= ";
        case NumericCompareOperator::GreaterOrEqual: return " >= ";
        case NumericCompareOperator::NotEqual: return " != ";
    }
    return "<unknown>";
}

}  // namespace BattleModel::CompareOperatorHelper
