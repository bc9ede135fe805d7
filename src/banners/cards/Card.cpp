#include "banners/cards/Card.h"

#include "engine/layout/LayoutPass.h"
#include "engine/tween/Sequence.h"
#include "engine/tween/Targets.h"
#include "ui/kit/Curves.h"
#include "ui/sound/PlaybackController.h"

#include <utility>

namespace banners {

namespace {

constexpr float Gap = 12;  // above each card; it closes when the card leaves
constexpr float ComeTime = 0.3f;
constexpr float ComeFrom = 24;  // a new card starts so many units above its place, and moves down
constexpr float LeaveTime = 0.2f;

}  // namespace

void Card::Fields(engine::Visitor& visit) {
    VISIT(_face, _header, _time, _countdown, _button, _buttonText, _badge, _place, _target);
}

void Card::Initialize(WidgetData data) {
    _data = std::move(data);
    GetNode().GetOrAdd<core::FeatureScope>().Use(_data.Feature);
    _face->SizeDelta.Y = -Gap;  // whatever size a package gives the face of its own card
    engine::CanvasGroup& group = _face->GetNode().GetOrAdd<engine::CanvasGroup>();
    group.Alpha = 0;
    group.BlocksTouches = false;  // an invisible card can't be tapped

    _header->SetActive(_data.End || _data.Button);
    _time->SetActive(_data.End.has_value());
    if (_data.End) {
        _end.Start(*_data.End, engine::Guard(*this, [this] { _time->SetActive(false); }), _data.Clock);
        _countdown->Follow(_end, _data.TimerFormatter);
    }
    _button->GetNode().SetActive(_data.Button.has_value());
    if (_data.Button) {
        _data.Button->Text.ShowIn(*_buttonText);
        _button->OnClick.Add(*this, [this] {
            ui::Playback().PlaySound(GetNode(), "button_click");
            if (_content && _content->OnButtonTap()) return;
            if (_data.Button->Click) _data.Button->Click();
        });
    }
    if (!_data.Content) return;
    engine::Node& content = engine::Instantiate(*_data.Content, _place.Get());
    if (auto* own = content.Get<CardContent>()) _content = *own;
    if (_data.FillContent) _data.FillContent(content);
}

void Card::SetButton(const CardText& text, bool canTap) {
    _button->GetNode().SetActive(!text.IsEmpty());
    text.ShowIn(*_buttonText);
    _button->SetInteractable(canTap);
    _button->GetNode().GetOrAdd<engine::CanvasGroup>().Alpha = canTap ? 1 : 0.5f;
}

void Card::ShowBadge() {
    if (_badge->Active()) return;
    _badge->SetActive(true);
    engine::Scale(*_badge, 1, ComeTime).From(engine::Vec2{}).Ease(engine::Ease::OutBack);
}

bool Card::IsWorthShowing() const {
    return _data.Content && (!_content || _content->IsWorthShowing());
}

void Card::Show() {
    engine::CanvasGroup& group = _face->GetNode().GetOrAdd<engine::CanvasGroup>();
    group.Alpha = 1;
    group.BlocksTouches = true;
    if (_data.Shown) _data.Shown();
}

void Card::Come() {
    Show();
    engine::Fade(_face->GetNode().GetOrAdd<engine::CanvasGroup>(), 1, ComeTime)
        .From(0)
        .Ease(ui::DefaultCurve)
        .Tag(this);
    engine::MoveY(*_face, 0, ComeTime).From(ComeFrom).Ease(ui::DefaultCurve);
}

void Card::Leave() {
    engine::CanvasGroup& group = _face->GetNode().GetOrAdd<engine::CanvasGroup>();
    group.BlocksTouches = false;
    engine::KillTagged(this);  // the card may still be appearing
    engine::Sequence(*this)
        .Append(engine::Fade(group, 0, LeaveTime).Ease(ui::DefaultCurve))
        .Append(engine::To(*this, &Card::_room, 0, ComeTime).Ease(ui::DefaultCurve))
        .OnComplete([this] { engine::Destroy(GetNode()); });
}

engine::LayoutWishes Card::Wishes(engine::Axis axis) {
    const engine::LayoutWishes face = engine::WishesOf(*_face, axis);
    if (axis == engine::Axis::Horizontal) return face;
    const float height = (face.Preferred + Gap) * _room;
    return {.Min = height, .Preferred = height};
}

}  // namespace banners
