#include "awards/ui/AwardPicture.h"

#include "core/container/ProjectContext.h"
#include "engine/layout/Rect.h"
#include "engine/tween/Targets.h"
#include "ui/themes/ThemeManager.h"

#include <string>
#include <utility>

namespace awards {

void AwardPicture::Fields(AwardPicture& self, engine::Visitor& visit) {
    visit("size", self._size);
    visit("blank", self._blank);
    visit("failed", self._failed);
    visit("light", self._light);
    visit("picture", self._picture);
    visit("stand", self._stand);
    visit("medal", self._medal);
    visit("emblem", self._emblem);
    visit("crown", self._crown);
    visit("rank", self._rank);
}

void AwardPicture::OnEnable() {
    _state == State::Failed ? Show(_award, _look) : Shine();
}

void AwardPicture::Show(std::uint32_t award, AwardLook look) {
    if (award == _award && look == _look && _state == State::Shown) return StateChanged.Raise();
    Clear();
    auto* pictures = core::ProjectContext::GetInstance<AwardPictures>();
    if (!pictures || award == 0) return;
    _award = award;
    _look = look;
    _state = State::Loading;
    pictures->Get(award, _size, engine::Guard(*this, [this, award](AwardPictures::Picture picture) {
        if (award != _award) return;  // it shows another one by now
        const bool isThere = picture != nullptr;
        if (isThere) Draw(std::move(picture));
        SetState(isThere ? State::Shown : State::Failed);
    }));
    if (_state == State::Loading) SetState(State::Loading);
}

void AwardPicture::Clear() {
    _award = 0;
    _picture->SetSprite(nullptr);
    _emblem->SetSprite(nullptr);
    SetState(State::Empty);
}

void AwardPicture::Retry() {
    if (_state == State::Failed) Show(_award, _look);
}

void AwardPicture::Draw(AwardPictures::Picture picture) {
    const auto& pictures = *core::ProjectContext::GetInstance<AwardPictures>();
    const auto* meta = pictures.Find(_award);
    // Of a tournament the picture is what is struck into its medals.
    const bool isMedal = meta && meta->Is(AwardBackendType::tournaments);
    const auto* crown = pictures.Settings().FindCrown(_look.Crown);
    if (!crown && isMedal) crown = pictures.Settings().FindCrown(MedalSubType::White);
    _stand->SetActive(isMedal);
    _picture->GetNode().SetActive(!isMedal);
    (isMedal ? _emblem : _picture)->SetSprite(std::move(picture));
    _crown->GetNode().SetActive(crown && crown->CrownSprite);
    if (crown) {
        _medal->SetSprite(crown->Medal.Get());
        _crown->SetSprite(crown->CrownSprite.Get());
        _emblem->Color = crown->RankColor;
        _emblem->MarkDirty();
    }
    _rank->SetText(_look.Rank ? std::to_string(_look.Rank) : "");
    _picture->Color =
        _look.IsWon ? engine::Color{1, 1, 1, 1}
                    : ui::Themes().GetColor("awards_dc_locked_cup").value_or(engine::Color{1, 1, 1, 0.38f});
    _picture->MarkDirty();
}

void AwardPicture::SetState(State state) {
    _state = state;
    _blank->SetActive(state == State::Loading || state == State::Failed);
    _failed->SetActive(state == State::Failed);
    if (state != State::Shown) {
        for (engine::Node* node : {&*_stand, &_picture->GetNode(), &_crown->GetNode()})
            node->SetActive(false);
    }
    Shine();
    StateChanged.Raise();
}

void AwardPicture::Shine() {
    constexpr float way = 130, seconds = 1.2f;
    engine::Kill(_shine);
    _light->GetNode().SetActive(_state == State::Loading);
    if (_state != State::Loading || !IsAwake()) return;
    _shine = engine::MoveX(*_light, way, seconds).From(-way).Loops(-1);
}

}  // namespace awards
