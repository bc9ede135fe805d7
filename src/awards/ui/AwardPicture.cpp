#include "awards/ui/AwardPicture.h"

#include "core/container/ProjectContext.h"
#include "engine/layout/Rect.h"
#include "engine/net/Reachability.h"
#include "engine/tween/Targets.h"
#include "ui/themes/ThemeManager.h"

#include <algorithm>
#include <string>
#include <utility>

namespace awards {

void AwardPicture::Fields(engine::Visitor& visit) {
    VISIT(_size,
        _lockedColorKey,
        _wonColorKey,
        _blank,
        _failed,
        _light,
        _picture,
        _stand,
        _medal,
        _emblem,
        _crown,
        _rank);
}

void AwardPicture::OnEnable() {
    if (_state == State::Failed) {
        Show(_award, _look);
    } else {
        Shine();
    }
}

void AwardPicture::Show(std::uint32_t award, AwardLook look) {
    const bool isThere = _state == State::Shown || _state == State::Loading || _state == State::Late;
    if (award == _award && look == _look && isThere) return StateChanged.Raise();
    Clear();
    if (!core::ProjectContext::GetInstance<AwardPictures>()) return;
    if (award == 0) return SetState(State::Loading);
    _award = award;
    _look = look;
    _state = State::Loading;
    Ask();
    if (_state == State::Loading) SetState(State::Loading);
}

void AwardPicture::Ask() {
    auto& pictures = *core::ProjectContext::GetInstance<AwardPictures>();
    pictures.Get(_award, _size, engine::Guard(*this, [this, award = _award](AwardPictures::Picture picture) {
        if (award != _award || _state == State::Shown) return;
        const bool isThere = picture != nullptr;
        if (isThere) Draw(std::move(picture));
        SetState(isThere ? State::Shown : State::Failed);
    }));
}

/// Asks again for a missing picture: as soon as there is a network, then after longer and longer pauses.
/// Until the picture is there, a sign shows that it's missing.
engine::Routine AwardPicture::AskAgain() {
    constexpr float first = 10, longest = 80;  // seconds between two attempts to get the picture
    for (float pause = first; IsAwake(); pause = std::min(2 * pause, longest)) {
        if (engine::IsOffline()) {
            while (engine::IsOffline()) co_await engine::RealSeconds(1);
            pause = first;
        } else {
            co_await engine::RealSeconds(pause);
        }
        if (IsAwake()) Ask();
    }
}

void AwardPicture::Clear() {
    _award = 0;
    _picture->SetSprite(nullptr);
    _emblem->SetSprite(nullptr);
    SetState(State::Empty);
}

void AwardPicture::Draw(AwardPictures::Picture picture) {
    const auto& pictures = *core::ProjectContext::GetInstance<AwardPictures>();
    const auto* meta = pictures.Find(_award);
    // For a tournament, the picture is only the emblem on the medal.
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
    _picture->Color = ui::ThemeColor(_look.IsWon ? _wonColorKey : _lockedColorKey, GetNode());
    _picture->MarkDirty();
}

void AwardPicture::SetState(State state) {
    _state = state;
    const bool isMissing = state == State::Failed || state == State::Late;
    _blank->SetActive(state == State::Loading || isMissing);
    _failed->SetActive(isMissing);
    if (state != State::Shown) {
        for (engine::Node* node : {&*_stand, &_picture->GetNode(), &_crown->GetNode()})
            node->SetActive(false);
    }
    Shine();
    if (state != State::Failed) {
        _askingAgain.Stop();
    } else if (!_askingAgain.Running()) {
        _askingAgain = engine::Run(*this, [this] { return AskAgain(); });
    }
    StateChanged.Raise();
}

void AwardPicture::Shine() {
    constexpr float way = 130, seconds = 1.2f;
    engine::Kill(_shine);
    _patience.Stop();
    _light->GetNode().SetActive(_state == State::Loading);
    if (_state != State::Loading || !IsAwake()) return;
    _shine = engine::MoveX(*_light, way, seconds).From(-way).Loops(-1);
    _patience = engine::Run(*this, [this] { return Await(); });
}

engine::Routine AwardPicture::Await() {
    // `longest`: after so many seconds, the picture counts as late. `step`: seconds between two checks
    // whether there is a network.
    constexpr float longest = 6, step = 0.6f;
    for (float waited = 0; waited < longest; waited += step) {
        co_await engine::Seconds(step);
        if (engine::IsOffline()) break;
    }
    SetState(State::Late);
}

}  // namespace awards
