#include "ui/shell/ItemInfo.h"

#include <algorithm>
#include <cmath>

#include "async/util/DeltaTimer.h"
#include "engine/scene/Transform.h"
#include "engine/text/LocalizedText.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Input.h"
#include "engine/ui/Label.h"

namespace Tavrin::Omber::GUI {

using Engine::RectTransform;
using Engine::Vector2;
using Engine::Vector3;
using Tessel::Routine;

void ItemInfo::Motion::Fields(Engine::FieldVisitor& v) {
    v("duration", duration);
    v("scale", scale);
    v("alpha", alpha);
}

void ItemInfo::Fields(Engine::FieldVisitor& v) {
    v("_group", _group);
    v("_name", _name);
    v("_description", _description);
    v("_parameters", _parameters);
    v("_content", _content);
    v("_start", _start);
    v("_end", _end);
}

// An item onto which the finger has slid doesn't hear of its release.
void ItemInfo::OnUpdate() {
    if (Part<Engine::Input>().PointerWentUp()) EndShow();
    _executor.Resume(Clock().Delta());
}

void ItemInfo::Initialize() {
    _executor.Clear();
    _executor.Add(_queue.Start());
    Pose(0, 0);
    Object().SetActive(false);
}

void ItemInfo::ShowInfo(const std::string& nameKey, const std::string& descriptionKey, const RectTransform& item,
                        Vector2 direction) {
    constexpr float kWidth = 477;
    const auto corners = item.WorldCorners();
    Engine::Box3 bounds;
    bounds.SetMinMax(corners[0], corners[2]);
    ShowInfo(nameKey, descriptionKey, {}, bounds, direction, kWidth);
}

void ItemInfo::ShowInfo(const std::string& nameKey, const std::string& descriptionKey, const Parameters& parameters,
                        const Engine::Box3& bounds, Vector2 direction, float width) {
    if (_isShown || _isLocked || !_queue.Empty()) return;
    _isShown = true;
    Object().SetActive(true);
    for (const auto& [name, value] : parameters) _parameters->Set(name, value);
    _name->SetTerm(nameKey);
    _description->SetTerm(descriptionKey);
    Fit(bounds, direction, width);
    _queue.Enqueue([this] { return Open(); });
}

void ItemInfo::EndShow() {
    if (!_isShown || _isFading) return;
    _isShown = false;
    _isFading = true;
    _queue.Clear();
    _queue.Enqueue([this] { return Close(); });
}

void ItemInfo::Lock() {
    if (std::exchange(_isLocked, true)) return;
    EndShow();
}

// As wide as asked, as high as the description needs, beside the bounds, and within the page.
void ItemInfo::Fit(const Engine::Box3& bounds, Vector2 direction, float width) {
    constexpr float kBeside = 97, kAbove = 150;  // what the frame and the name take
    auto& content = dynamic_cast<RectTransform&>(_content->Transform());
    content.SetSize(0, width - kBeside);
    const float height = std::max(_content->PreferredHeight(), 53.0f);
    content.SetSize(1, height);

    auto& bubble = dynamic_cast<RectTransform&>(Transform());
    const Vector2 size{width, height + kAbove};
    bubble.SetSize(0, size.x);
    bubble.SetSize(1, size.y);

    const auto& page = dynamic_cast<const RectTransform&>(Object().Parent()->Transform());
    const Vector3 centre = page.PointToLocal(bounds.centre), extents = page.VectorToLocal(bounds.extents);
    const Engine::Rect room = page.Rect();
    const float aside = std::max(0.0f, (room.width - size.x) / 2);
    const float x = centre.x + direction.x * (size.x / 2 + std::abs(extents.x));
    const float y = centre.y + direction.y * (size.y / 2 + std::abs(extents.y));
    bubble.SetLocalPosition({std::clamp(x, room.Centre().x - aside, room.Centre().x + aside), y, 0});
}

Routine ItemInfo::Open() {
    co_yield Play(_start);
    Pose(1, 1);
}

Routine ItemInfo::Close() {
    co_yield Play(_end);
    Pose(0, 0);
    _isFading = false;
    Object().SetActive(false);
}

Routine ItemInfo::Play(const Motion& motion) {
    for (float time = 0; time < motion.duration; time += DeltaTimer::Timer().DeltaTime()) {
        const float part = time / motion.duration;
        Pose(motion.scale.Evaluate(part), motion.alpha.Evaluate(part));
        co_yield Tessel::NextFrame;
    }
}

void ItemInfo::Pose(float scale, float alpha) {
    Transform().SetLocalScale({scale, scale, scale});
    _group->SetAlpha(alpha);
}

}  // namespace Tavrin::Omber::GUI
