#include "engine/ui/TextEditor.h"

#include <cmath>
#include <numbers>

#include "engine/ui/Canvas.h"

namespace Engine {
namespace {

constexpr float kHeight = 96, kEdge = 24;
constexpr Color kShade{0.15f, 0.05f, 0.21f, 0.55f}, kPaper{1, 0.97f, 0.9f, 1}, kInk{0.29f, 0.14f, 0.07f, 1};

// A sheet with round corners and an edge in ink.
class Paper final : public Graphic {
public:
    void BuildMesh(MeshBuilder& mesh) override {
        constexpr float kRadius = 28, kLine = 5;
        const Engine::Rect sheet = Rect().Rect();
        AddSheet(mesh, sheet.Min(), sheet.Max(), kRadius, kInk);
        AddSheet(mesh, sheet.Min() + Vector2{kLine, kLine}, sheet.Max() - Vector2{kLine, kLine}, kRadius - kLine,
                 kPaper);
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
    paper->AddComponent<RectMask>();
    Label* label = Part("Text", paper, {0, 0}, {1, 1}, {1.5f * kEdge, 20}, {-1.5f * kEdge, -20})->AddComponent<Label>();
    label->Change([&](TextSettings& settings) {
        settings.size = 40;
        settings.color = kInk;
        settings.alignment = manyLines ? TextAnchor::UpperLeft : TextAnchor::MiddleLeft;
    });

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
