#include "engine/ui/TextEditor.h"

#include <cmath>
#include <numbers>

#include "engine/ui/Canvas.h"

namespace Engine {
namespace {

constexpr float kHeight = 96, kEdge = 24, kTickSize = 72, kTickEdge = (kHeight - kTickSize) / 2;
constexpr Color kShade{0.15f, 0.05f, 0.21f, 0.55f}, kPaper{1, 0.97f, 0.9f, 1}, kInk{0.29f, 0.14f, 0.07f, 1},
    kHoney{1, 0.73f, 0.26f, 1};

// A sheet with round corners and an edge in ink.
class Paper : public Graphic {
public:
    void BuildMesh(MeshBuilder& mesh) override { AddSheet(mesh, 28, kPaper); }

protected:
    void AddSheet(MeshBuilder& mesh, float radius, const Engine::Color& color) const {
        constexpr float kLine = 5;
        const Engine::Rect sheet = Rect().Rect();
        AddSheet(mesh, sheet.Min(), sheet.Max(), radius, kInk);
        AddSheet(mesh, sheet.Min() + Vector2{kLine, kLine}, sheet.Max() - Vector2{kLine, kLine}, radius - kLine, color);
    }

private:
    static void AddSheet(MeshBuilder& mesh, Vector2 min, Vector2 max, float radius, const Engine::Color& color) {
        constexpr int kSteps = 8, kCount = 4 * (kSteps + 1);  // of a corner, and all around
        const Vector2 low = min + Vector2{radius, radius}, high = max - Vector2{radius, radius};
        const Vector2 corners[] = {high, {low.x, high.y}, low, {high.x, low.y}};
        const int middle = mesh.Add({(min + max) / 2, color, {}});
        for (int i = 0; i < kCount; ++i) {
            const int corner = i / (kSteps + 1), step = i % (kSteps + 1);
            const float angle = (corner + static_cast<float>(step) / kSteps) * std::numbers::pi_v<float> / 2;
            mesh.Add({corners[corner] + Vector2{std::cos(angle), std::sin(angle)} * radius, color, {}});
            mesh.AddTriangle(middle, middle + 1 + (i + 1) % kCount, middle + 1 + i);
        }
    }
};

class Tick final : public Paper {
public:
    void BuildMesh(MeshBuilder& mesh) override {
        Paper::AddSheet(mesh, kTickSize / 2, kHoney);
        AddLine(mesh, {-17, 1}, {-5, -12});
        AddLine(mesh, {-5, -12}, {17, 13});
    }

private:
    static void AddLine(MeshBuilder& mesh, Vector2 from, Vector2 to) {
        constexpr float kHalf = 4;
        const Vector2 along = (to - from) * (kHalf / (to - from).Length()), across{-along.y, along.x};
        const int first = mesh.Add({from - along - across, kInk, {}});
        mesh.Add({from - along + across, kInk, {}});
        mesh.Add({to + along + across, kInk, {}});
        mesh.Add({to + along - across, kInk, {}});
        mesh.AddTriangle(first, first + 1, first + 2);
        mesh.AddTriangle(first + 2, first + 3, first);
    }
};

SceneObject* Part(const char* name, SceneObject* parent, Vector2 anchorMin, Vector2 anchorMax, Vector2 min,
                  Vector2 max) {
    SceneObject* object = SceneObject::Create(name, parent);
    object->Rect()->SetAnchors(anchorMin, anchorMax);
    object->Rect()->SetOffsets(min, max);
    return object;
}

}  // namespace

TextEditor::TextEditor(std::string text, bool manyLines) : _text(std::move(text)) {
    SceneObject* root = SceneObject::Create("TextEditor", nullptr, Space::Rect);
    _root = root;
    root->KeepAcrossScenes();
    root->SetLayer(Layers::UI);
    auto* scaler = root->AddComponent<CanvasScaler>();
    scaler->SetMode(ScaleMode::Expand);
    root->AddComponent<Canvas>()->SetSortingOrder(1 << 20);

    const float height = manyLines ? 4 * kHeight : kHeight;
    Part("Shade", root, {0, 0}, {1, 1}, {}, {})->AddComponent<Graphic>()->SetColor(kShade);
    SceneObject* paper = Part("Paper", root, {0, 1}, {1, 1}, {kEdge, -kEdge - height}, {-kEdge, -kEdge});
    paper->AddComponent<Paper>();
    SceneObject* line =
        Part("Line", paper, {0, 0}, {1, 1}, {1.5f * kEdge, 20}, {-1.5f * kEdge - kTickSize - kTickEdge, -20});
    line->AddComponent<RectMask>();
    Label* label = Part("Text", line, {0, 0}, {1, 1}, {}, {})->AddComponent<Label>();
    label->Change([&](TextSettings& settings) {
        settings.size = 40;
        settings.color = kInk;
        settings.alignment = manyLines ? TextAnchor::UpperLeft : TextAnchor::MiddleLeft;
    });

    // It lies beside the field, so that a touch on it ends the edit as one beside the paper does.
    const Vector2 corner{-kEdge - kTickEdge, -kEdge - height + kTickEdge};
    Part("Done", root, {1, 1}, {1, 1}, corner - Vector2{kTickSize, 0}, corner + Vector2{0, kTickSize})
        ->AddComponent<Tick>();

    auto* field = paper->AddComponent<InputField>();
    _field = field;
    field->Use(*label, manyLines, true);
    field->SetText(_text);
    field->Changed.Connect(_connections, [this](const std::string& changed) { _text = changed; });
    field->EndEdit.Connect(_connections, [this](const std::string&) {
        _isDone = true;
        _wasCancelled = _field && _field->WasCancelled();
        Close();
    });
    field->Begin();
}

void TextEditor::SetText(std::string text) {
    _text = text;
    if (InputField* field = _field.Get()) field->SetText(std::move(text));
}

void TextEditor::Close() {
    _connections.Disconnect();
    if (SceneObject* root = _root.Get()) Destroy(root);
    _root = nullptr;
}

}  // namespace Engine
