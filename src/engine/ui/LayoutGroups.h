#pragma once

#include "engine/text/TextLayout.h"
#include "engine/ui/Layout.h"

namespace Engine {

// Free room inside a rectangle.
struct Padding {
    float left = 0, right = 0, top = 0, bottom = 0;

    static constexpr RecordForm kForm = RecordForm::Positional;
    void Fields(FieldVisitor& v) {
        v("left", left);
        v("right", right);
        v("top", top);
        v("bottom", bottom);
    }
    float Along(int axis) const { return axis == 0 ? left + right : top + bottom; }
    float Before(int axis) const { return axis == 0 ? left : top; }
    friend bool operator==(const Padding&, const Padding&) = default;
};

// Sizes given by hand. What is below 0 is left to others.
class LayoutElement : public Component, public ILayoutElement {
public:
    void Fields(FieldVisitor& v) override;
    void OnEnable() override { Changed(); }
    void OnDisable() override { Changed(); }
    void OnFieldsChanged() override { Changed(); }

    // Lists and grids leave the object out.
    bool IgnoresLayout() const { return _ignoresLayout; }

    float MinWidth() const override { return _minWidth; }
    float PreferredWidth() const override { return _preferredWidth; }
    float FlexibleWidth() const override { return _flexibleWidth; }
    float MinHeight() const override { return _minHeight; }
    float PreferredHeight() const override { return _preferredHeight; }
    float FlexibleHeight() const override { return _flexibleHeight; }
    int LayoutPriority() const override { return _priority; }
    void SetMinWidth(float value) { Set(_minWidth, value); }
    void SetPreferredWidth(float value) { Set(_preferredWidth, value); }
    void SetFlexibleWidth(float value) { Set(_flexibleWidth, value); }
    void SetPreferredHeight(float value) { Set(_preferredHeight, value); }
    void SetLayoutPriority(int value) { Set(_priority, value); }

private:
    void Changed();
    template <class T>
    void Set(T& member, T value) {
        if (member == value) return;
        member = value;
        Changed();
    }

    bool _ignoresLayout = false;
    float _minWidth = -1, _preferredWidth = -1, _flexibleWidth = -1;
    float _minHeight = -1, _preferredHeight = -1, _flexibleHeight = -1;
    int _priority = 1;
};

// Base of what shares its room among its children. Inactive children take none.
class LayoutGroup : public Component, public ILayoutElement, public ILayoutController {
public:
    void Fields(FieldVisitor& v) override;
    void OnEnable() override { Changed(); }
    void OnDisable() override { Changed(); }
    void OnFieldsChanged() override { Changed(); }
    void OnRectChanged() override { ChangedByLayout(); }
    void OnChildrenChanged() override { ChangedByLayout(); }

    const Engine::Padding& Padding() const { return _padding; }
    void SetPadding(const Engine::Padding& padding) { Set(_padding, padding); }

    bool HoldsChildren() const override { return true; }
    float MinWidth() const override { return _asked[0].min; }
    float PreferredWidth() const override { return _asked[0].preferred; }
    float FlexibleWidth() const override { return _asked[0].flexible; }
    float MinHeight() const override { return _asked[1].min; }
    float PreferredHeight() const override { return _asked[1].preferred; }
    float FlexibleHeight() const override { return _asked[1].flexible; }

protected:
    struct Sizes {
        float min = 0, preferred = 0, flexible = 0;
    };

    // The children that take room.
    const std::vector<RectTransform*>& Members();
    // Sets a member's distance from the left or top edge, and its size.
    void Place(RectTransform& member, int axis, float position, float size);
    // Its distance alone; the member keeps its size.
    void Place(RectTransform& member, int axis, float position);
    // Before things of this length, as far as the alignment leaves free room there.
    float Start(int axis, float length) const;
    float Room(int axis) const;
    void SetSizes(int axis, const Sizes& sizes) { _asked[axis] = sizes; }

    template <class T>
    void Set(T& member, const T& value) {
        if (member == value) return;
        member = value;
        Changed();
    }
    void Changed();

private:
    void ChangedByLayout();

    Engine::Padding _padding;
    TextAnchor _alignment = TextAnchor::UpperLeft;
    Sizes _asked[2];
    std::vector<RectTransform*> _members;
};

// Base of the two lists.
class ListLayout : public LayoutGroup {
public:
    void Fields(FieldVisitor& v) override;
    void UpdateSizes(int axis) override;
    void Arrange(int axis) override;

    float Spacing() const { return _spacing; }
    void SetSpacing(float spacing) { Set(_spacing, spacing); }
    // Whether the list sizes its children along an axis, or takes them as they are.
    void SetControls(bool width, bool height);
    // Whether children share the free room though they don't ask for it.
    void SetExpands(bool width, bool height);

protected:
    explicit ListLayout(int axis) : _axis(axis) {}

private:
    Sizes SizesOf(const RectTransform& member, int axis) const;

    int _axis;
    float _spacing = 0;
    bool _controls[2] = {true, true}, _expands[2] = {false, false};
};

class HorizontalLayout : public ListLayout {
public:
    HorizontalLayout() : ListLayout(0) {}
};

class VerticalLayout : public ListLayout {
public:
    VerticalLayout() : ListLayout(1) {}
};

// Cells of one size, row by row from the upper left. With a fixed number of rows they are filled column by column.
class GridLayout : public LayoutGroup {
public:
    void Fields(FieldVisitor& v) override;
    void UpdateSizes(int axis) override;
    void Arrange(int axis) override;

    Vector2 CellSize() const { return _cellSize; }
    void SetCellSize(Vector2 size) { Set(_cellSize, size); }
    Vector2 Spacing() const { return _spacing; }
    void SetSpacing(Vector2 spacing) { Set(_spacing, spacing); }
    // 0: as many as there is room for.
    int Columns() const { return _columns; }
    void SetColumns(int columns) { Set(_columns, columns); }
    int Rows() const { return _rows; }
    void SetRows(int rows) { Set(_rows, rows); }

private:
    // How many columns and rows hold so many cells in the present width.
    std::pair<int, int> Shape(int count) const;

    Vector2 _cellSize{100, 100}, _spacing;
    int _columns = 0, _rows = 0;
};

enum class FitMode { Off, Minimum, Preferred };
const EnumTable& NamesOf(FitMode);

// Gives its object the size that the object's own elements ask for.
class SizeFitter : public Component, public ILayoutController {
public:
    void Fields(FieldVisitor& v) override;
    void OnEnable() override { Changed(); }
    void OnFieldsChanged() override { Changed(); }
    void OnRectChanged() override;

    void SetHorizontal(FitMode mode);
    void SetVertical(FitMode mode);

    bool HoldsChildren() const override { return false; }
    void Arrange(int axis) override;

private:
    void Changed();

    FitMode _modes[2] = {FitMode::Off, FitMode::Off};
};

enum class RatioMode { Off, WidthSetsHeight, HeightSetsWidth, FitInParent, CoverParent };
const EnumTable& NamesOf(RatioMode);

// Keeps its rectangle at a ratio of width to height.
class RatioFitter : public Component, public ILayoutController {
public:
    void Fields(FieldVisitor& v) override;
    void OnEnable() override { Changed(); }
    void OnFieldsChanged() override { Changed(); }
    void OnRectChanged() override;

    void SetRatio(float ratio);
    void SetMode(RatioMode mode);

    bool HoldsChildren() const override { return false; }
    void Arrange(int axis) override;

private:
    void Changed();

    RatioMode _mode = RatioMode::Off;
    float _ratio = 1;
};

}  // namespace Engine
