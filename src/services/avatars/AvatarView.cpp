#include "services/avatars/AvatarView.h"

#include "core/container/ProjectContext.h"

#include <utility>

namespace services {

namespace {

PlayerAvatars& Avatars() {
    return *core::ProjectContext::GetInstance<PlayerAvatars>();
}

}  // namespace

void AvatarView::Fields(engine::Visitor& visit) {
    VISIT(_picture, _nobody);
}

void AvatarView::Show(std::uint32_t id) {
    Avatars().WornChanged.RemoveAll(*this);
    Draw(Avatars(), Avatars().PictureOf(id));
}

void AvatarView::Show(std::string_view name, std::uint32_t id) {
    Avatars().WornChanged.RemoveAll(*this);
    Draw(Avatars(), Avatars().PictureOf(name, id));
}

void AvatarView::ShowOwn() {
    Show(Avatars().Worn());
    Avatars().WornChanged.Add(*this, &AvatarView::ShowOwn);
}

void AvatarView::Draw(const PlayerAvatars& avatars, PlayerAvatars::Picture picture) {
    GetNode().SetActive(avatars.IsEnabled());
    _nobody->SetActive(!picture);
    _picture->GetNode().SetActive(picture != nullptr);
    _picture->SetSprite(std::move(picture));
}

}  // namespace services
