/*
 * Components that answer for sizes, share out room or fit their own rectangle. In a pass the
 * layout system calls UpdateSizes, where a group sums up its members and stores the result, and
 * then Arrange for the same axis, where it reads that result and places them through Place.
 * Fitters set their own object's size before a group on it shares that out. Axis 0 is the width
 * and axis 1 the height, also as an index into arrays and vectors. Setters and events only mark
 * the object, and the work follows in the next resolve.
 */
#include "engine/ui/LayoutGroups.h"

#include "engine/data/EnumNames.h"

namespace Engine {

ENUM_NAMES(FitMode, Name, Off, Minimum, Preferred)
ENUM_NAMES(RatioMode, Name, Off, WidthSetsHeight, HeightSetsWidth, FitInParent, CoverParent)

// ---- LayoutElement -------------------------------------------------------------------------------------------------

void LayoutElement::Fields(FieldVisitor& v) {
    v("ignoresLayout", _ignoresLayout);
    v("minWidth", _minWidth);
    v("preferredWidth", _preferredWidth);
    v("flexibleWidth", _flexibleWidth);
    v("minHeight", _minHeight);
    v("preferredHeight", _preferredHeight);
    v("flexibleHeight", _flexibleHeight);
    v("priority", _priority);
}

void LayoutElement::Changed() {
    Part<LayoutSystem>().Mark(Object());
    // An object that ignores its group can't tell it so itself.
    if (SceneObject* parent = Object().Parent()) Part<LayoutSystem>().Mark(*parent);
}

// ---- LayoutGroup ---------------------------------------------------------------------------------------------------

void LayoutGroup::Fields(FieldVisitor& v) {
    v("padding", _padding);
    v("alignment", _alignment);
}

void LayoutGroup::Changed() { Part<LayoutSystem>().Mark(Object()); }

// When a controller at or above this object is just sizing it, the descent reaches this group
// anyway. A mark would only cost another round.
void LayoutGroup::ChangedByLayout() {
    if (!Part<LayoutSystem>().ArrangesNext(Object())) Changed();
}

// Refills one shared list, so a result from an earlier call changes with the next one. A disabled
// LayoutElement doesn't take its object out.
const std::vector<RectTransform*>& LayoutGroup::Members() {
    _members.clear();
    for (SceneObject* child : Object().Children()) {
        if (!child->IsActive() || !child->Rect()) continue;
        const LayoutElement* element = child->Get<LayoutElement>();
        if (!element || !element->IsEnabled() || !element->IgnoresLayout()) _members.push_back(child->Rect());
    }
    return _members;
}

// May fall below 0 when the padding is larger than the rectangle.
float LayoutGroup::Room(int axis) const { return Object().Rect()->Size()[axis] - _padding.Along(axis); }

// The share is 0, 0.5 or 1, from the column of the alignment for widths and from its row for
// heights. With 10 of padding before, a room of 200 and a length of 120, the centre starts at 10 +
// 80 * 0.5 = 50. Things longer than the room give a negative rest and stick out on both sides when
// centred.
float LayoutGroup::Start(int axis, float length) const {
    const int place = static_cast<int>(_alignment);
    const float share = static_cast<float>(axis == 0 ? place % 3 : place / 3) / 2;
    return _padding.Before(axis) + (Room(axis) - length) * share;
}

// The size is read before the anchors move and set again after them, so the member keeps it
// whatever its anchors were.
void LayoutGroup::Place(RectTransform& member, int axis, float position) {
    Place(member, axis, position, member.Size()[axis]);
}

void LayoutGroup::Place(RectTransform& member, int axis, float position, float size) {
    // Tells labels, groups and size fitters at or below this object that they are arranged next,
    // so that their handlers don't mark them for the new rectangle.
    const LayoutSystem::Placing placing(*this);
    // Hung on the edge from which it is measured, along this axis alone.
    const float edge = axis == 0 ? 0.0f : 1.0f;
    Vector2 min = member.AnchorMin(), max = member.AnchorMax();
    min[axis] = max[axis] = edge;
    member.SetAnchors(min, max);
    member.SetSize(axis, size);
    Vector2 anchored = member.AnchoredPosition();
    const float pivot = member.Pivot()[axis];
    // Positions count from the left and down from the top, while the anchored position is that of
    // the pivot, with y pointing up. A member 40 high, 10 below the top, with its pivot at 0.5,
    // gets -10 - 20 = -30.
    anchored[axis] = axis == 0 ? position + size * pivot : -position - size * (1 - pivot);
    member.SetAnchoredPosition(anchored);
}

// ---- Lists ---------------------------------------------------------------------------------------------------------

void ListLayout::Fields(FieldVisitor& v) {
    LayoutGroup::Fields(v);
    v("spacing", _spacing);
    v("controlsWidth", _controls[0]);
    v("controlsHeight", _controls[1]);
    v("expandsWidth", _expands[0]);
    v("expandsHeight", _expands[1]);
}

void ListLayout::SetControls(bool width, bool height) {
    _controls[0] = width;
    _controls[1] = height;
    Changed();
}

void ListLayout::SetExpands(bool width, bool height) {
    _expands[0] = width;
    _expands[1] = height;
    Changed();
}

// A member that the list doesn't size has its present size as minimum and preferred size alike, so
// it never shrinks. If the list expands, it still gets a share of the free room, which then widens
// its place and not the member.
LayoutGroup::Sizes ListLayout::SizesOf(const RectTransform& member, int axis) const {
    Sizes sizes;
    if (_controls[axis]) {
        sizes = {MinSize(member.Object(), axis), PreferredSize(member.Object(), axis),
                 FlexibleSize(member.Object(), axis)};
    } else {
        sizes.min = sizes.preferred = member.Size()[axis];
    }
    if (_expands[axis]) sizes.flexible = std::max(sizes.flexible, 1.0f);
    return sizes;
}

// Along the list sizes add up; across it the largest one counts. Three children of 50 with a
// spacing of 10 and a padding of 5 on both sides ask for 150 + 20 + 10 = 180.
void ListLayout::UpdateSizes(int axis) {
    Sizes sum;
    const auto& members = Members();
    for (const RectTransform* member : members) {
        const Sizes own = SizesOf(*member, axis);
        if (axis == _axis) {
            sum = {sum.min + own.min, sum.preferred + own.preferred, sum.flexible + own.flexible};
        } else {
            sum = {std::max(sum.min, own.min), std::max(sum.preferred, own.preferred),
                   std::max(sum.flexible, own.flexible)};
        }
    }
    float fixed = Padding().Along(axis);
    // The count is unsigned, so without the check an empty list would wrap round to a huge number
    // of gaps.
    if (axis == _axis && !members.empty()) fixed += _spacing * static_cast<float>(members.size() - 1);
    sum.min += fixed;
    sum.preferred += fixed;
    SetSizes(axis, sum);
}

// Needs UpdateSizes for the same axis first, as it reads the sums stored there.
void ListLayout::Arrange(int axis) {
    const auto& members = Members();
    if (axis != _axis) {
        const float room = Room(axis);
        for (RectTransform* member : members) {
            const Sizes own = SizesOf(*member, axis);
            // Across the list each member stands for itself. In a room of 100 one that prefers 150
            // gets 100, one that stretches gets 100 too, and one with a minimum of 120 keeps 120
            // and sticks out.
            const float size = std::max(own.min, own.flexible > 0 ? room : std::min(room, own.preferred));
            if (_controls[axis]) {
                Place(*member, axis, Start(axis, size), size);
            } else {
                Place(*member, axis, Start(axis, own.preferred));
            }
        }
        return;
    }

    // Between their minimum and preferred sizes all shrink alike; what is left over goes to those that stretch.
    const Sizes sum{axis == 0 ? MinWidth() : MinHeight(), axis == 0 ? PreferredWidth() : PreferredHeight(),
                    axis == 0 ? FlexibleWidth() : FlexibleHeight()};
    // The sums already hold padding and spacing, so they are compared with the whole rectangle and
    // not with Room().
    const float whole = Object().Rect()->Size()[axis], surplus = whole - sum.preferred;
    // How far all go from minimum to preferred size: 150 of room between sums of 100 and 200 gives
    // 0.5. Below the sum of minimums it stays 0, and the members run over the end.
    const float share =
        sum.preferred > sum.min ? std::clamp((whole - sum.min) / (sum.preferred - sum.min), 0.0f, 1.0f) : 0.0f;
    // Room for each unit of flexible size. A surplus of 60 over members with 1 and 2 gives 20 for
    // each unit, so 20 and 40.
    const float stretch = surplus > 0 && sum.flexible > 0 ? surplus / sum.flexible : 0.0f;
    // The alignment matters only if room is left that nobody takes. Start() adds the padding
    // itself, so it is taken off the length here.
    float position =
        surplus > 0 && sum.flexible == 0 ? Start(axis, sum.preferred - Padding().Along(axis)) : Padding().Before(axis);
    for (RectTransform* member : members) {
        const Sizes own = SizesOf(*member, axis);
        const float size = Lerp(own.min, own.preferred, share) + own.flexible * stretch;
        if (_controls[axis]) {
            Place(*member, axis, position, size);
        } else {
            // Centred in its place: a member of 40 in a place of 100 moves in by 30.
            Place(*member, axis, position + (size - own.preferred) / 2);
        }
        position += size + _spacing;
    }
}

// ---- Grid ----------------------------------------------------------------------------------------------------------

void GridLayout::Fields(FieldVisitor& v) {
    LayoutGroup::Fields(v);
    v("cellSize", _cellSize);
    v("spacing", _spacing);
    v("columns", _columns);
    v("rows", _rows);
}

// A fixed number of columns wins over one of rows. The other number is rounded up: 7 cells in 3
// columns take 6 / 3 + 1 = 3 rows, and no cells take none.
std::pair<int, int> GridLayout::Shape(int count) const {
    const auto parts = [&](int part) { return count > 0 ? (count - 1) / part + 1 : 0; };
    if (_columns > 0) return {_columns, parts(_columns)};
    if (_rows > 0) return {parts(_rows), _rows};
    // The last cell has no spacing after it, so one is added to the room: 3 cells of 100 with gaps
    // of 10 need 320, and 330 / 110 is 3. The small extra keeps rounding errors from costing a
    // column that just fits.
    const float fitting = (Room(0) + _spacing.x + 0.001f) / (_cellSize.x + _spacing.x);
    // At least one column even if the cell is wider than the room, which also keeps parts() from
    // dividing by 0.
    const int columns = std::clamp(ToInt(fitting), 1, std::max(count, 1));
    return {columns, parts(columns)};
}

void GridLayout::UpdateSizes(int axis) {
    const int count = static_cast<int>(Members().size());
    const auto [columns, rows] = Shape(count);
    const auto length = [&](int cells) {
        const float step = _cellSize[axis] + _spacing[axis];
        return Padding().Along(axis) + (cells > 0 ? static_cast<float>(cells) * step - _spacing[axis] : 0);
    };
    // The column count would follow from the present width, which is only now being asked for. So
    // the minimum is one cell, and the preferred width that of a square: 10 cells ask for 4
    // columns.
    if (axis == 0 && _columns <= 0 && _rows <= 0) {
        // Any width will do; a square is nicest.
        const int square = static_cast<int>(std::ceil(std::sqrt(static_cast<float>(count))));
        SetSizes(axis, {length(std::min(count, 1)), length(square), 0});
    } else {
        // For a free grid the rows come from the width that the pass over axis 0 has set, so that
        // pass has to be over.
        const float size = length(axis == 0 ? columns : rows);
        SetSizes(axis, {size, size, 0});
    }
}

void GridLayout::Arrange(int axis) {
    const auto& members = Members();
    const int count = static_cast<int>(members.size());
    const auto [columns, rows] = Shape(count);
    const bool byColumns = _columns <= 0 && _rows > 0;
    // Aligns only the cells that are there: 2 cells in a grid of 4 columns are centred as 2.
    const int used = axis == 0 ? std::min(count, columns) : std::min(count, rows);
    const float step = _cellSize[axis] + _spacing[axis];
    const float start = Start(axis, static_cast<float>(used) * step - _spacing[axis]);
    for (int i = 0; i < count; ++i) {
        // With 3 fixed rows cell 5 falls in column 1 and row 2; with 4 columns it falls in column
        // 1 and row 1.
        const int column = byColumns ? i / rows : i % columns, row = byColumns ? i % rows : i / columns;
        Place(*members[i], axis, start + static_cast<float>(axis == 0 ? column : row) * step, _cellSize[axis]);
    }
}

// ---- Fitters -------------------------------------------------------------------------------------------------------

void SizeFitter::Fields(FieldVisitor& v) {
    v("horizontal", _modes[0]);
    v("vertical", _modes[1]);
}

void SizeFitter::Changed() { Part<LayoutSystem>().Mark(Object()); }

// Arrange sets the rectangle of this same object; without the second check each fit would mark it
// once more.
void SizeFitter::OnRectChanged() {
    if (IsActiveAndEnabled() && !Part<LayoutSystem>().ArrangesNext(Object())) Changed();
}

void SizeFitter::SetHorizontal(FitMode mode) {
    _modes[0] = mode;
    Changed();
}

void SizeFitter::SetVertical(FitMode mode) {
    _modes[1] = mode;
    Changed();
}

// The sizes asked for here are up to date because Measure has gone through the branch for this
// axis.
void SizeFitter::Arrange(int axis) {
    if (_modes[axis] == FitMode::Off) return;
    const LayoutSystem::Placing placing(*this);
    Object().Rect()->SetSize(
        axis, _modes[axis] == FitMode::Minimum ? MinSize(Object(), axis) : PreferredSize(Object(), axis));
}

void RatioFitter::Fields(FieldVisitor& v) {
    v("mode", _mode);
    v("ratio", _ratio);
}

void RatioFitter::Changed() { Part<LayoutSystem>().Mark(Object()); }

void RatioFitter::OnRectChanged() {
    // Also when a layout has changed it: one side rests on the other, whichever was given first.
    if (IsActiveAndEnabled()) Changed();
}

void RatioFitter::SetRatio(float ratio) {
    _ratio = ratio;
    Changed();
}

void RatioFitter::SetMode(RatioMode mode) {
    _mode = mode;
    Changed();
}

// HeightSetsWidth reads the height during the pass over widths, before heights are given. If the
// height changes later, OnRectChanged marks the object, and another round sets the width again.
void RatioFitter::Arrange(int axis) {
    // Written as a negation so that a ratio that is not a number ends here as well as 0, by which
    // the size would be divided.
    if (_mode == RatioMode::Off || !(_ratio > 0)) return;
    const LayoutSystem::Placing placing(*this);
    RectTransform& rect = *Object().Rect();
    if (_mode == RatioMode::WidthSetsHeight) {
        if (axis == 1) rect.SetSize(1, rect.Width() / _ratio);
    } else if (_mode == RatioMode::HeightSetsWidth) {
        if (axis == 0) rect.SetSize(0, rect.Height() * _ratio);
    } else if (const RectTransform* parent = Object().Parent() ? Object().Parent()->Rect() : nullptr; parent) {
        // Stretched between the parent's corners, so that it hears of a new size there.
        const bool byWidth = (parent->Width() < parent->Height() * _ratio) == (_mode == RatioMode::FitInParent);
        // In a parent of 400 by 300 with a ratio of 2, fitting goes by the width and gives 400 by
        // 200, while covering goes by the height and gives 600 by 300. Both sides are set in each
        // pass; the second one already sees the parent's new height.
        const Vector2 size = byWidth ? Vector2{parent->Width(), parent->Width() / _ratio}
                                     : Vector2{parent->Height() * _ratio, parent->Height()};
        rect.SetAnchors({0, 0}, {1, 1});
        rect.SetAnchoredPosition({0, 0});
        // With the anchors in the corners the size is given as the difference from the parent's:
        // 400 by 200 in 400 by 300 is 0 and -100.
        rect.SetSizeDelta(size - parent->Size());
    }
}

}  // namespace Engine
