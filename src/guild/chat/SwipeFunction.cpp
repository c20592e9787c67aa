#include "guild/chat/SwipeFunction.h"

#include <cmath>

#include "engine/core/Clock.h"

namespace Tavrin::Omber::GUI::Guild {
namespace {

constexpr int INITIAL_SIZE = 20;
constexpr int QUERY_COUNT = 2;  // rows that come or go in a frame, at either end
constexpr int kBeyond = 2;      // rows that stay out of sight
constexpr float ROLLING_MULTIPLIER = 0.8f;
constexpr float ROLL_DURATION = 3;
constexpr float ROLLING_STOPPED_DELTA_THRESHOLD = 1;
constexpr float kRest = 0.1f;  // seconds without a movement: the finger throws nothing
constexpr float kNotch = 120;  // that a mouse's wheel moves the list by

}  // namespace

// Smooth damping towards where the velocity alone would lead.
float Rolling::Update(float position, float seconds) {
    if (seconds <= 0) return position;
    const float target = position + _velocity * seconds;
    const float omega = 2 / std::max(0.0001f, _rollDuration), a = omega * seconds;
    const float decay = 1 / (1 + a + 0.48f * a * a + 0.235f * a * a * a);
    const float change = position - target;
    const float step = (_velocity + omega * change) * seconds;
    const float next = target + (change + step) * decay;
    _velocity = (_velocity - omega * step) * decay;
    if ((target > position) != (next > target)) return next;
    _velocity = 0;
    return target;
}

void SwipeFunction::Fields(Engine::FieldVisitor& v) {
    v("_viewport", _viewport);
    v("_otherMessage", _templates[0]);
    v("_selfMessage", _templates[1]);
    v("_systemMessage", _templates[2]);
    v("_topPadding", _topPadding);
    v("_bottomPadding", _bottomPadding);
}

void SwipeFunction::Initialize(const GuildChatDataManager& messages) {
    DeInitialize();
    _messages = &messages;
    _factory = std::make_unique<GuildMessageViewFactory>(_templates, _viewport->Object(), Services().assets);
    _isFilled = false;
    _isInteractable = true;
}

void SwipeFunction::DeInitialize() {
    _messages = nullptr;
    _isInteractable = false;
    _messageList.clear();
    _factory.reset();
    _rolling.reset();
    _scrollState = State::Idle;
}

void SwipeFunction::OnUpdate() {
    if (!_messages) return;
    if (!std::exchange(_isFilled, true)) ShowLatestMessages();
    UpdateHistoryMessages();
    UpdateRollingPosition();
}

// ---- The rows that there are ---------------------------------------------------------------------------------------

void SwipeFunction::ShowLatestMessages() {
    _anchorPosY = _height = 0;
    const int count = _messages->MessageCount();
    for (int i = std::max(0, count - INITIAL_SIZE); i < count; ++i) AddLast(i);
    MoveToBottom();
}

void SwipeFunction::UpdateHistoryMessages() {
    if (_visibleStartIdx < 1) UpdatePreviousHistoryMessages();
    if (_visibleEndIdx >= LastPosition()) UpdateNextHistoryMessages();
}

void SwipeFunction::UpdatePreviousHistoryMessages() {
    const int first = _messageList.empty() ? 0 : _messageList.front().ChatIdx;
    const int older = std::min(first, QUERY_COUNT);
    const int dropped = std::clamp(LastPosition() - _visibleEndIdx - kBeyond, 0, QUERY_COUNT);
    for (int i = 0; i < dropped; ++i) RemoveLast();
    for (int i = 1; i <= older; ++i) AddFirst(first - i);
    if (dropped + older > 0) UpdateEntryLayout();
}

void SwipeFunction::UpdateNextHistoryMessages() {
    const bool wasEmpty = _messageList.empty();
    const int next = wasEmpty ? 0 : _messageList.back().ChatIdx + 1;
    const int newer = std::min(_messages->MessageCount() - next, wasEmpty ? QUERY_COUNT : QUERY_COUNT - 1);
    const int dropped = wasEmpty ? 0 : std::clamp(_visibleStartIdx - kBeyond, 0, QUERY_COUNT);
    const bool sawTheEnd = _visibleEndIdx == LastPosition();
    for (int i = 0; i < dropped; ++i) RemoveFirst();
    for (int i = 0; i < newer; ++i) AddLast(next + i);
    if (dropped + newer > 0) UpdateEntryLayout();
    if (sawTheEnd && newer > 0 && _scrollState == State::Idle) MoveToBottom();
}

SwipeFunction::ChatViewInfo SwipeFunction::MakeEntry(int chatIdx) {
    GuildMessageView& view = _factory->GetView(_messages->GetNextMessages(chatIdx, 1).front());
    Engine::Connections events;
    view.OnPortraitClicked.Connect(events, [this](const std::string& playerId, bool isGuildMember) {
        OnPortraitClicked.Raise(playerId, isGuildMember);
    });
    view.OnLocalizeChanged.Connect(events, [this] { UpdateLayout(); });
    return {&view, chatIdx, std::move(events)};
}

void SwipeFunction::AddLast(int chatIdx) {
    _messageList.push_back(MakeEntry(chatIdx));
    _height += _messageList.back().View->Height();
}

// What is in sight stays where it is.
void SwipeFunction::AddFirst(int chatIdx) {
    _messageList.push_front(MakeEntry(chatIdx));
    const float height = _messageList.front().View->Height();
    _height += height;
    SetAnchorPosY(_anchorPosY + height);
}

void SwipeFunction::RemoveLast() {
    _height -= _messageList.back().View->Height();
    _factory->ReturnView(*_messageList.back().View);
    _messageList.pop_back();
}

void SwipeFunction::RemoveFirst() {
    const float height = _messageList.front().View->Height();
    _height -= height;
    _factory->ReturnView(*_messageList.front().View);
    _messageList.pop_front();
    SetAnchorPosY(_anchorPosY - height);
}

// ---- Where they stand ----------------------------------------------------------------------------------------------

void SwipeFunction::SetTopPadding(float padding) {
    _topPadding = padding;
    UpdateLayout();
}
void SwipeFunction::SetBottomPadding(float padding) {
    _bottomPadding = padding;
    UpdateLayout();
}

float SwipeFunction::AnchorBottomPosY() const {
    return std::max(0.0f, _topPadding + _height + _bottomPadding - _viewport->Height());
}

void SwipeFunction::SetAnchorPosY(float position) { _anchorPosY = std::clamp(position, 0.0f, AnchorBottomPosY()); }

void SwipeFunction::MoveToBottom() {
    SetAnchorPosY(AnchorBottomPosY());
    UpdateEntryLayout();
}

void SwipeFunction::UpdateLayout() {
    _height = 0;
    for (const ChatViewInfo& entry : _messageList) _height += entry.View->Height();
    SetAnchorPosY(_anchorPosY);
    UpdateEntryLayout();
}

void SwipeFunction::UpdateEntryLayout() {
    _visibleStartIdx = _visibleEndIdx = 0;
    bool isAnyVisible = false;
    float top = _anchorPosY - _topPadding;  // from the viewport's upper edge, upwards
    for (int i = 0; i < static_cast<int>(_messageList.size()); ++i) {
        GuildMessageView& view = *_messageList[static_cast<std::size_t>(i)].View;
        Engine::RectTransform& rect = *view.Object().Rect();
        rect.SetAnchoredPosition({rect.AnchoredPosition().x, top});
        const float bottom = top - rect.Height();
        if (bottom < 0 && top > -_viewport->Height()) {
            view.Show();
            if (!std::exchange(isAnyVisible, true)) _visibleStartIdx = i;
            _visibleEndIdx = i;
        } else {
            view.Hide();
        }
        top = bottom;
    }
}

// ---- The finger ----------------------------------------------------------------------------------------------------

void SwipeFunction::OnPointerDown(Engine::PointerEvent& event) {
    if (_isInteractable && event.hovered.Get() == &Object()) _scrollState = State::PointerDown;
}

void SwipeFunction::OnPointerUp(Engine::PointerEvent&) {
    if (_scrollState == State::PointerDown) _scrollState = State::Idle;
}

void SwipeFunction::OnBeginDrag(Engine::PointerEvent&) {
    if (!_isInteractable) return;
    _scrollState = State::Scrolling;
    _rollingVelocity = 0;
}

void SwipeFunction::OnDrag(Engine::PointerEvent& event) {
    if (_scrollState != State::Scrolling) return;
    const float movement = Transform().VectorToLocal(Engine::Vector3(event.movement)).y;
    SetAnchorPosY(_anchorPosY + movement);
    UpdateEntryLayout();
    if (const float seconds = Clock().Delta(); seconds > 0) _rollingVelocity = movement / seconds;
    _draggedAt = Clock().Time();
    const Engine::SceneObject* const hovered = event.hovered.Get();
    const bool isInside = hovered == &Object() || (hovered && hovered->IsBelow(&Object()));
    if (!isInside) StartRolling();
}

void SwipeFunction::OnEndDrag(Engine::PointerEvent&) {
    if (_scrollState == State::Scrolling) StartRolling();
}

void SwipeFunction::Wheel(float notches) {
    if (!_isInteractable) return;
    SetAnchorPosY(_anchorPosY - notches * kNotch);
    UpdateEntryLayout();
}

void SwipeFunction::StartRolling() {
    const bool isThrown = Clock().Time() - _draggedAt < kRest;
    _rolling.emplace(isThrown ? _rollingVelocity * ROLLING_MULTIPLIER : 0, ROLL_DURATION);
    _scrollState = State::Rolling;
}

void SwipeFunction::UpdateRollingPosition() {
    if (_scrollState != State::Rolling) return;
    const float before = _anchorPosY;
    SetAnchorPosY(_rolling->Update(before, Clock().Delta()));
    UpdateEntryLayout();
    if (std::abs(_anchorPosY - before) > ROLLING_STOPPED_DELTA_THRESHOLD) return;
    _rolling->Stop();
    _scrollState = State::Idle;
}

}  // namespace Tavrin::Omber::GUI::Guild
