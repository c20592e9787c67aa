#pragma once

#include <deque>
#include <memory>

#include "engine/scene/Transform.h"
#include "engine/ui/IWheelHandler.h"
#include "engine/ui/PointerEvents.h"
#include "guild/chat/GuildChatDataManager.h"
#include "guild/chat/GuildMessageViewFactory.h"
#include "ui/shell/PageServices.h"

namespace Tavrin::Omber::GUI::Guild {

// What is left of a drag when the finger has let go: fast at first, then slower.
class Rolling {
public:
    Rolling(float velocity, float rollDuration) : _velocity(velocity), _rollDuration(rollDuration) {}

    float Velocity() const { return _velocity; }
    void Stop() { _velocity = 0; }
    // Where it stands after so many seconds.
    float Update(float position, float seconds);

private:
    float _velocity;
    float _rollDuration;
};

// The talk in a guild's room, however long: there are only rows for what is in sight and a little beyond. Whoever reads
// the newest row sees the next one come; whoever reads further up stays there.
class SwipeFunction : public Engine::Component,
                      public PagePart,
                      public Engine::IPointerDownHandler,
                      public Engine::IPointerUpHandler,
                      public Engine::IBeginDragHandler,
                      public Engine::IDragHandler,
                      public Engine::IEndDragHandler,
                      public Engine::IWheelHandler {
public:
    void Fields(Engine::FieldVisitor& v) override;
    void OnUpdate() override;
    void OnPointerDown(Engine::PointerEvent& event) override;
    void OnPointerUp(Engine::PointerEvent& event) override;
    void OnBeginDrag(Engine::PointerEvent& event) override;
    void OnDrag(Engine::PointerEvent& event) override;
    void OnEndDrag(Engine::PointerEvent& event) override;
    void Wheel(float notches) override;

    using PagePart::Initialize;
    // From the newest row on, also of those that come later. The messages outlive it, or the next call.
    void Initialize(const GuildChatDataManager& messages);
    void DeInitialize();

    // Otherwise it lies still under the finger.
    void SetInteractable(bool interactable) { _isInteractable = interactable; }
    // Room above the first row and below the last one, for what lies over the list.
    void SetTopPadding(float padding);
    void SetBottomPadding(float padding);

    // How far the list has moved up, from 0 to AnchorBottomPosY().
    float AnchorPosY() const { return _anchorPosY; }
    float AnchorBottomPosY() const;

    Engine::Signal<std::string, bool> OnPortraitClicked;  // see GuildMessageView

private:
    enum class State { Idle, Scrolling, Rolling, PointerDown };
    struct ChatViewInfo {
        GuildMessageView* View;
        int ChatIdx;
        Engine::Connections Events;
    };

    void SetAnchorPosY(float position);
    void MoveToBottom();
    void ShowLatestMessages();
    void UpdateEntryLayout();
    // A row has another height.
    void UpdateLayout();
    void UpdateHistoryMessages();
    void UpdatePreviousHistoryMessages();
    void UpdateNextHistoryMessages();
    void UpdateRollingPosition();
    void StartRolling();

    void AddFirst(int chatIdx);
    void AddLast(int chatIdx);
    ChatViewInfo MakeEntry(int chatIdx);
    void RemoveFirst();
    void RemoveLast();
    int LastPosition() const { return std::max(0, static_cast<int>(_messageList.size()) - 1); }

    Engine::Ref<Engine::RectTransform> _viewport;
    GuildMessageViewFactory::Templates _templates;
    float _topPadding = 120, _bottomPadding = 0;

    const GuildChatDataManager* _messages = nullptr;
    std::unique_ptr<GuildMessageViewFactory> _factory;
    std::deque<ChatViewInfo> _messageList;  // one after the other, the oldest first
    bool _isFilled = false, _isInteractable = false;

    State _scrollState = State::Idle;
    std::optional<Rolling> _rolling;
    float _rollingVelocity = 0;  // of the last drag
    float _draggedAt = 0;
    int _visibleStartIdx = 0, _visibleEndIdx = 0;
    float _height = 0;  // of all rows that there are
    float _anchorPosY = 0;
};

}  // namespace Tavrin::Omber::GUI::Guild
