/*
 * Finds objects by path, works out where they appear on the screen, and checks whether a touch
 * there would reach them. FindObject resolves the path, ScreenPointOf projects the object's
 * middle, and TouchPointOf asks the input system what is hit at that point. Failures throw with a
 * text that says what was found instead; PointInReach turns them into an empty result. IsCovered
 * uses the same point and hit, but judges by drawing order.
 */
#include "engine/testing/Touch.h"

#include "engine/core/Error.h"
#include "engine/render/Camera.h"
#include "engine/render/Screen.h"
#include "engine/scene/Collider.h"
#include "engine/scene/IBounded.h"
#include "engine/scene/MemberAddress.h"
#include "engine/scene/Scenes.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Input.h"

namespace Engine {
namespace {

std::string Quoted(std::string_view text) { return "\"" + std::string(text) + "\""; }

std::string NamesOf(const std::vector<SceneObject*>& objects) {
    constexpr std::size_t kMost = 12;
    std::string names;
    for (std::size_t i = 0; i < std::min(objects.size(), kMost); ++i) names += (i ? ", " : "") + objects[i]->Name();
    // Lists at most 12 names, so that a message about a crowded parent stays readable.
    return objects.size() > kMost ? names + " and more" : names.empty() ? "nothing" : names;
}

// As far as a path can be followed, and what there is instead of its next name.
std::string Explain(std::string_view path, const std::vector<SceneObject*>& starts) {
    const std::string fault = "there is no " + Quoted(path) + ": ";
    if (starts.empty()) {
        std::vector<SceneObject*> roots;
        App::Current().Part<Scenes>().EachObject([&](SceneObject& object) {
            if (!object.Parent() && object.IsActive()) roots.push_back(&object);
            return true;
        });
        return fault + "the scene holds " + NamesOf(roots);
    }
    SceneObject* last = starts.front();
    // Follows the first start only. For "Home/Rows/Row" without a "Row", the loop stops at "Rows",
    // and the message lists what that holds.
    for (std::size_t end = path.find('/'); end != std::string_view::npos;) {
        const std::size_t begin = end + 1;
        end = path.find('/', begin);
        SceneObject* const next = last->FindChild(path.substr(begin, end - begin));
        if (!next) break;
        last = next;
    }
    return fault + Quoted(last->Path()) + " holds " + NamesOf(last->Children());
}

const Canvas* RootCanvasOf(const SceneObject& object) {
    const Canvas* canvas = object.GetInParents<Canvas>();
    return canvas ? &canvas->Root() : nullptr;
}

// Whether an object is drawn after another of the same canvas.
bool IsLater(const SceneObject& object, const SceneObject& other) {
    std::vector<const SceneObject*> above;
    for (const SceneObject* each = &other; each; each = each->Parent()) above.push_back(each);
    for (const SceneObject* each = &object; each->Parent(); each = each->Parent()) {
        const auto common = std::ranges::find(above, each->Parent());
        if (common == above.end()) continue;
        return common == above.begin() || each->SiblingIndex() > (*std::prev(common))->SiblingIndex();
    }
    return false;
}

}  // namespace

SceneObject& FindObject(std::string_view path) {
    const std::string_view first = path.substr(0, path.find('/'));
    // The limit matters for a path without a slash: substr throws when it begins past the end,
    // while beginning at the end gives an empty rest.
    const std::string_view rest = path.substr(std::min(first.size() + 1, path.size()));
    std::vector<SceneObject*> starts;
    SceneObject* found = nullptr;
    App::Current().Part<Scenes>().EachObject([&](SceneObject& object) {
        if (object.Name() != first) return true;
        starts.push_back(&object);
        SceneObject* const target = ObjectAt(object, rest);
        // The first match is kept even if it is switched off, and gives way to an active one. The
        // search goes on until an active match turns up.
        if (target && (!found || target->IsActive())) found = target;
        return !found || !found->IsActive();
    });
    if (!found) throw Exception(Explain(path, starts));
    return *found;
}

Vector2 ScreenPointOf(const SceneObject& object) {
    const Canvas* const canvas = RootCanvasOf(object);
    // Objects in a world canvas, or in none, are seen through the main camera.
    const Camera* camera = canvas && canvas->Mode() != CanvasMode::World ? canvas->Camera() : Camera::Main();
    Vector3 middle = object.Transform().Position();
    if (object.Rect()) {
        // The rectangle is in own space around the pivot, so its centre must be converted: at 100
        // by 40 with the pivot at (0, 0) it is (50, 20). The bounds below are used as they come,
        // and an object with none of these keeps its position.
        middle = object.Transform().PointToWorld(object.Rect()->Rect().Centre());
    } else if (const IBounded* bounded = object.Get<IBounded>()) {
        middle = bounded->Bounds().centre;
    } else if (const Collider* collider = object.Get<Collider>()) {
        middle = collider->Bounds().centre;
    }
    return ScreenPoint(camera, middle);
}

Vector2 TouchPointOf(const SceneObject& object) {
    const std::string name = Quoted(object.Path());
    if (!object.IsActive()) throw Exception(name + " is switched off");
    const Vector2 point = ScreenPointOf(object), screen = App::Current().Part<Screen>().Size();
    if (!Rect(0, 0, screen.x, screen.y).Contains(point)) throw Exception(name + " lies outside the screen");
    SceneObject* const hit = App::Current().Part<Input>().ObjectAt(point);
    if (!hit) throw Exception("nothing takes touches at " + name);
    // A hit on a descendant is accepted, since the object's middle is often filled by its own
    // parts.
    if (hit != &object && !hit->IsBelow(&object)) throw Exception(Quoted(hit->Path()) + " is in the place of " + name);
    // A list's row is something else than the list, but a button's picture isn't.
    const SceneObject* const clicked = PointerHandlerOf(hit, PointerKind::Click);
    // Fails only if the object handles clicks itself and something below it would take this one.
    // An object without click handling may be touched through a descendant that has it.
    if (clicked && clicked != &object && clicked->IsBelow(&object) && HandlesPointer(object, PointerKind::Click)) {
        throw Exception(Quoted(clicked->Path()) + " is in the middle of " + name);
    }
    return point;
}

std::optional<Vector2> PointInReach(std::string_view path) {
    try {
        // A path that leads nowhere gives none as well, just like an object that is switched off,
        // off screen or behind another.
        return TouchPointOf(FindObject(path));
    } catch (const Exception&) {
        return std::nullopt;
    }
}

bool IsCovered(const SceneObject& object) {
    const SceneObject* const hit = App::Current().Part<Input>().ObjectAt(ScreenPointOf(object));
    // An ancestor that takes the touch doesn't count as cover, nor does a descendant.
    if (!hit || hit == &object || hit->IsBelow(&object) || object.IsBelow(hit)) return false;
    const Canvas* const above = RootCanvasOf(*hit);
    const Canvas* const own = RootCanvasOf(object);
    if (above == own) return own && IsLater(*hit, object);
    const auto& canvases = App::Current().Part<CanvasSystem>().Roots();
    // Between different root canvases, the one further on in the list covers the other. An object
    // outside any canvas is covered by a hit in one, but a hit outside any canvas never covers an
    // object inside one.
    return above && (!own || std::ranges::find(canvases, above) > std::ranges::find(canvases, own));
}

}  // namespace Engine
