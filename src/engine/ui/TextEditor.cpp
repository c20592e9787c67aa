#include "engine/ui/TextEditor.h"

#include "engine/ui/Canvas.h"

namespace Engine {
namespace {

constexpr float kHeight = 96, kEdge = 24;
constexpr Color kShade{0.15f, 0.05f, 0.21f, 0.55f}, kPaper{1, 0.97f, 0.9f, 1}, kInk{0.29f, 0.14f, 0.07f, 1};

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
    paper->AddComponent<Graphic>()->SetColor(kPaper);
    paper->AddComponent<RectMask>();
    Label* label = Part("Text", paper, {0, 0}, {1, 1}, {kEdge, 8}, {-kEdge, -8})->AddComponent<Label>();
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
