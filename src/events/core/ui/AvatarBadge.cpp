#include "events/core/ui/AvatarBadge.h"

#include "engine/tween/Sequence.h"
#include "engine/tween/Targets.h"

namespace events {

namespace {

constexpr engine::Curve Soft{0.25f, 0.1f, 0.25f, 1};
constexpr engine::Curve Springy{0.01f, 1.48f, 0.4f, 1.1f};

}  // namespace

void AvatarBadge::Fields(engine::Visitor& visit) {
    VISIT(_press, _ring, _avatar, _body, _lock, _shine);
}

void AvatarBadge::OnCreate() {
    _press->OnClick.Add(*this, &AvatarBadge::Bounce);
}

void AvatarBadge::Show(const std::optional<NextAvatar>& avatar) {
    GetNode().SetActive(avatar.has_value());
    if (!avatar) return;
    _avatar->Show(avatar->Id);
    for (const char* end : {"start", "end"}) _ring->GetNode().Find(end)->SetActive(avatar->Progress > 0);
    _ring->SetUnfinished(avatar->Progress);
}

void AvatarBadge::Bounce() {
    engine::Kill(_bounce);
    engine::Node& body = _body->GetNode();
    body.Scale = {1, 1};
    _bounce = engine::Sequence(*this)
                  .Unscaled()
                  .Append(engine::Scale(body, 1.2f, 0.1f).Ease(Soft))
                  .Call([this] { Clicked.Raise(); })
                  .Append(engine::Scale(body, 1, 0.2f).Ease(Soft));
}

void AvatarBadge::Enter() {
    engine::Kill(_move, engine::Finish::Complete);
    engine::Node& picture = _avatar->GetNode();
    const float size = picture.Scale.X;
    const engine::Vec2 rest = _body->Pos;
    _body->Pos.X = _body->Width() * 1.5f;
    picture.Scale = _lock->Scale = {0, 0};
    _shine->Pos = {-20, 25};
    _move = engine::Sequence(*this)
                .Unscaled()
                .Append(engine::Move(*_body, rest, 0.5f).Ease(Soft))
                .Insert(0.5f, engine::Scale(picture, size, 0.35f).Ease(Springy))
                .Insert(0.5f, engine::Scale(*_lock, 1, 0.35f).Ease(Springy))
                .Insert(1.05f, engine::Move(*_shine, {20, -27}, 1).Ease(Soft));
}

}  // namespace events
