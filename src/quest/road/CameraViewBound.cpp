/*
 * Keeps the box of the view and shares it out between team and enemies. The collider holds the
 * actual extent, while the stored width and margins say how it is divided. The resolvers compute a
 * view from the walkers' bounds, the update methods write bounds into the collider, and the group
 * getters read them back.
 */
#include "quest/road/CameraViewBound.h"

#include "engine/scene/Collider.h"
#include "engine/scene/Transform.h"
#include "ui/common/TransformControl.h"

namespace Tavrin::Omber::QuestRoad {

using namespace Engine;

void CameraViewBound::Fields(FieldVisitor& v) {
    v("_boundSize", _prop.BoundWidth);
    v("_backMargin", _prop.BackMargin);
    v("_frontMargin", _prop.FrontMargin);
    v("_bottomMargin", _prop.BottomMargin);
    v("_topMargin", _prop.TopMargin);
    v("_alignDurationBeforeBattle", _alignDurationBeforeBattle);
    v(Key("_boxCollider").Optional(), _boxCollider);
}

BoxCollider* CameraViewBound::Box() const {
    // Searched for when none is stored, then kept; as long as none is found, each call searches
    // again.
    if (!_boxCollider) _boxCollider = GetInChildren<BoxCollider>();
    return _boxCollider.Get();
}

Engine::Transform* CameraViewBound::GetActingTransform() const {
    const BoxCollider* box = Box();
    return box ? &box->Transform() : nullptr;
}

void CameraViewBound::ResetActingTransform() {
    if (const Engine::Transform* acting = GetActingTransform()) {
        TransformControlExtension::GetTransformControl(*acting).SetOriginPosition({});
    }
}

// ---- The box -------------------------------------------------------------------------------------------------------

Box3 CameraViewBound::Bounds() const {
    const BoxCollider* box = Box();
    return box ? box->Bounds() : Box3();
}

// The component goes to the middle of a box of standard size in the lower left corner, while the
// collider covers the whole bounds. With a width of 10 and bounds from x 0 to 14, the position is
// 5 and the collider's centre 2. The centre is measured from the new position, so that is set
// first.
void CameraViewBound::UpdateBounds(const Box3& currentBounds) {
    const Vector3 half(_prop.BoundWidth / 2, _prop.BoundHeight() / 2, currentBounds.extents.z);
    Transform().SetPosition(currentBounds.Min() + half);
    BoxCollider* box = Box();
    if (!box) return;
    box->Transform().SetLocalPosition({});
    box->SetCentre(currentBounds.centre - Transform().Position());
    box->SetSize(currentBounds.Size());
}

// The component stays where it is, so the new centre must be brought into the collider's local
// space.
void CameraViewBound::UpdateBoundSize(const Box3& newBounds) {
    BoxCollider* box = Box();
    if (!box) return;
    box->SetCentre(box->Transform().PointToLocal(newBounds.centre));
    box->SetSize(newBounds.Size());
}

// ---- The groups ----------------------------------------------------------------------------------------------------

float CameraViewBound::EnemyBoundWidth() const {
    // Extra width goes to the enemies: with BoundWidth 10 and side margins of 0.1, a view of 10
    // leaves them 4, one of 14 leaves 8.
    return Bounds().Size().x - _prop.BoundWidth * (1 + _prop.BackMargin + _prop.FrontMargin) * 0.5f;
}

float CameraViewBound::GroupBoundHeight() const {
    return Bounds().Size().y - (_prop.BottomMargin + _prop.TopMargin) * _prop.BoundHeight();
}

Box3 CameraViewBound::GetTeamBounds() const {
    const Box3 view = Bounds();
    const Vector3 size(TeamBoundWidth(), GroupBoundHeight(), Box() ? Box()->Size().z : 0);
    return Box3::FromSize({view.Min().x + size.x / 2 + _prop.BoundWidth * _prop.BackMargin / 2,
                           view.Min().y + size.y / 2 + _prop.BottomMargin * _prop.BoundHeight(), view.centre.z},
                          size);
}

// Measured from the upper right corner, the team's box from the lower left; both still span the
// same heights, since the height is what the two margins leave.
Box3 CameraViewBound::GetEnemyBounds() const {
    const Box3 view = Bounds();
    const Vector3 size(EnemyBoundWidth(), GroupBoundHeight(), Box() ? Box()->Size().z : 0);
    return Box3::FromSize({view.Max().x - (size.x + _prop.BoundWidth * _prop.BackMargin) / 2,
                           view.Max().y - size.y / 2 - _prop.TopMargin * _prop.BoundHeight(), view.centre.z},
                          size);
}

// ---- Resolvers -----------------------------------------------------------------------------------------------------

namespace {

// From the middle of the walkers to the edge of the view behind them.
float DistanceToEdge(const CameraViewBoundProperty& prop) {
    return prop.BoundWidth * (1 - prop.FrontMargin + prop.BackMargin) / 4;
}

// The walkers stand on the lower margin, or lower when the tallest would reach into the upper one.
Box3 View(const CameraViewBoundProperty& prop, const Box3& focus, float left) {
    const float height = prop.BoundHeight();
    float bottom = focus.Min().y - height * prop.BottomMargin;
    // With a height of 5, margins of 0.2 below and 0.1 above, and walkers from 1 to 4.7, the
    // bottom starts at 0 and the limit is 4.5. The view therefore moves up to 0.2, which keeps the
    // upper margin at the cost of the lower.
    if (focus.Max().y > bottom + height - height * prop.TopMargin) {
        bottom = focus.Max().y + height * prop.TopMargin - height;
    }
    Box3 view;
    view.SetMinMax({left, bottom, focus.Min().z}, {left + prop.BoundWidth, bottom + height, focus.Max().z});
    return view;
}

}  // namespace

Box3 ForwardViewBoundResolver::CalculateViewBounds(const Box3& focusBounds) const {
    // With a width of 10 and side margins of 0.1 the distance is 2.5, so walkers centred at 20 get
    // a view from 17.5 to 27.5.
    return View(_prop, focusBounds, focusBounds.centre.x - DistanceToEdge(_prop));
}

Box3 BackwardViewBoundResolver::CalculateViewBounds(const Box3& focusBounds) const {
    // Mirrored, with the edge behind the walkers on the right: the same numbers give 12.5 to 22.5.
    return View(_prop, focusBounds, focusBounds.centre.x + DistanceToEdge(_prop) - _prop.BoundWidth);
}

}  // namespace Tavrin::Omber::QuestRoad
