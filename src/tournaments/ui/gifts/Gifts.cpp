#include "tournaments/ui/gifts/Gifts.h"

#include "engine/input/Input.h"
#include "engine/run/Frame.h"
#include "engine/tween/Targets.h"
#include "ui/effects/Flight.h"

#include <algorithm>

namespace tournaments {

// ---- The gifts arrive

std::vector<GiftBox*> Gifts::Seen() const {
    std::vector<GiftBox*> seen = GetNode().AllBelow<GiftBox>();
    std::erase_if(seen, [](const GiftBox* gift) {
        // While the player's own row is in view, its copy at the lower edge is transparent.
        const auto* row = gift->GetNode().Parent()->InParents<engine::CanvasGroup>();
        return !gift->IsShown() || !gift->IsAwake() || (row && row->Alpha == 0);
    });
    std::ranges::sort(seen, {}, [](const GiftBox* gift) { return gift->Place().Place; });
    return seen;
}

void Gifts::SetAreHidden(bool areHidden) {
    _areHidden = areHidden;
    for (GiftBox* gift : GetNode().AllBelow<GiftBox>()) gift->SetIsAwaited(areHidden);
}

void Gifts::FlyFrom(const engine::Node& picture) {
    constexpr float pause = 0.3f, shortest = 0.3f, longerEach = 0.1f, size = 0.5f;
    constexpr engine::Curve ease(0.25f, 0.1f, 0.25f, 0.1f);
    const std::vector<GiftBox*> gifts = Seen();
    if (gifts.empty()) return;
    SetAreHidden(true);
    // All gifts land at the same time, so the gift of the last row starts first.
    const float all = shortest + longerEach * static_cast<float>(gifts.size() - 1);
    for (std::size_t i = gifts.size(); i-- > 0;) {
        const float seconds = shortest + longerEach * static_cast<float>(i);
        ui::Flight& flight = ui::Flight::Lift(picture);
        flight.GetNode().SetParent(&GetNode(), engine::Keep::World);  // if the player leaves, it goes, too
        flight.To(engine::RectOf(gifts[i]->GetNode()),
            {.Seconds = seconds, .Ease = ease, .Delay = pause + all - seconds, .Size = size});
    }
    _landing = engine::After(*this, pause + all, [this] {
        SetAreHidden(false);
        for (GiftBox* gift : Seen()) gift->Appear();
    });
}

void Gifts::Reveal() {
    if (!_landing.Active()) SetAreHidden(false);
}

// ---- The bubble

void Gifts::Open(GiftBox& gift) {
    if (_closedByTap == &gift) return;  // a second tap on the same gift only closes it
    constexpr float patience = 5.3f;  // the bubble opens within 0.3 s, and can then be read for 5 s
    if (!_bubble) _bubble = *engine::Instantiate(*_template, &GetNode()).Get<GiftBubble>();
    _bubble->GetNode().SetLast();
    _open = gift;
    _place = PlaceOf(gift);
    gift.SetIsOpen(true);
    _bubble->Show(gift.Place());
    engine::Kill(_patience);
    _patience = engine::After(*this, patience, [this] { Close(); });
}

void Gifts::Close() {
    engine::Kill(_patience);
    if (GiftBox* gift = _open.Get()) gift->SetIsOpen(false);
    _open = {};
    _bubble->Hide();
}

double Gifts::RestsFor() const {
    return engine::Forever;
}

void Gifts::OnFrame(float) {
    if (!engine::Input().AnyPressed()) return;
    _closedByTap = _open;
    if (_open) Close();
}

void Gifts::OnLate(float) {
    if (!_bubble || !_bubble->IsAwake()) return;
    const GiftBox* gift = _open.Get();
    if (!gift) return;
    const engine::Vec2 place = PlaceOf(*gift);
    // If the list scrolls, the bubble closes.
    if (!gift->IsAwake() || (place - _place).Length() > engine::DragDistance) return Close();
    _bubble->PointAt(place);
}

engine::Vec2 Gifts::PlaceOf(const GiftBox& gift) const {
    return GetNode().ToLocal(gift.GetNode().WorldPosition());
}

}  // namespace tournaments
