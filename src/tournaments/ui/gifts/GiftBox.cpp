#include "tournaments/ui/gifts/GiftBox.h"

#include "core/container/ProjectContext.h"
#include "engine/tween/Sequence.h"
#include "engine/tween/Targets.h"
#include "services/avatars/PlayerAvatars.h"
#include "tournaments/ui/gifts/Gifts.h"

#include <utility>

namespace tournaments {

void GiftBox::Fields(engine::Visitor& visit) {
    VISIT(_group, _button, _lid, _avatar);
}

void GiftBox::OnCreate() {
    _button->OnClick.Add(*this, [this] {
        if (auto* gifts = GetNode().InParents<Gifts>()) gifts->Open(*this);
    });
}

bool GiftBox::HasGift() const {
    return core::ProjectContext::GetInstance<services::PlayerAvatars>()->PictureOf(_place.Gift) != nullptr;
}

void GiftBox::Show(const PlayerRowState& place, bool isSamePlayer) {
    _place = place;
    const bool isShown = HasGift();
    if (_avatar && isShown) _avatar->Show(place.Gift);
    if (std::exchange(_isShown, isShown) != isShown && isSamePlayer) return Fade(isShown);
    engine::Kill(_fade);
    GetNode().SetActive(isShown);
    GetNode().Scale = {1, 1};
    const auto* gifts = GetNode().InParents<Gifts>();
    SetIsAwaited(gifts && gifts->AreHidden());
}

void GiftBox::Fade(bool isShown) {
    constexpr float seconds = 0.3f, small = 0.8f;
    engine::Kill(_fade);
    GetNode().SetActive(true);
    if (isShown) {
        _group->Alpha = 0;
        GetNode().Scale = {small, small};
    }
    _fade = engine::Sequence(*this)
                .Append(engine::Fade(*_group, isShown ? 1 : 0, seconds))
                .Join(engine::Scale(GetNode(), isShown ? 1 : small, seconds))
                .OnComplete([this, isShown] { GetNode().SetActive(isShown); });
}

void GiftBox::Appear() {
    constexpr float seconds = 0.3f, start = 0.5f;
    constexpr engine::Curve pastItsSize(0.25f, 1.5f, 0.65f, 1.5f);
    engine::Kill(_fade);
    GetNode().Scale = {start, start};
    _fade = engine::Scale(GetNode(), 1, seconds).Ease(pastItsSize);
}

void GiftBox::SetIsOpen(bool isOpen) {
    constexpr float seconds = 0.3f, turn = -16;
    constexpr engine::Vec2 lifted{3, 8};
    engine::Kill(_open);
    _open = engine::Sequence(*this)
                .Append(engine::Move(engine::RectOf(*_lid), isOpen ? lifted : engine::Vec2(), seconds)
                            .Ease(engine::Ease::OutBack))
                .Join(engine::Rotate(*_lid, isOpen ? turn : 0, seconds).Ease(engine::Ease::OutBack));
}

}  // namespace tournaments
