#include "awards/ui/AwardPicture.h"

#include "awards/AwardsFacade.h"
#include "core/container/ProjectContext.h"
#include "engine/base/Clock.h"
#include "engine/layout/Rect.h"
#include "engine/net/Reachability.h"
#include "engine/tween/Sequence.h"
#include "engine/tween/Targets.h"
#include "ui/popups/RewardPopup.h"
#include "ui/themes/ThemeManager.h"

#include <string>
#include <utility>

namespace awards {

void ShowAward(ui::RewardPage& page, std::uint32_t award) {
    auto* pictures = core::ProjectContext::GetInstance<AwardPictures>();
    if (!pictures) return page.ShowMissing();
    pictures->Get(award, AwardResourceType::Thumbnail, engine::Guard(page, [&page](auto picture) {
        if (picture) {
            page.ShowPicture(std::move(picture));
        } else {
            page.ShowMissing();
        }
    }));
}

void AwardPicture::Fields(engine::Visitor& visit) {
    VISIT(_size, _isAwaited, _skipFadeAnimations, _lockedColorKey, _wonColorKey);
    VISIT(_blank, _failed, _light, _picture, _crown, _rank);
}

void AwardPicture::OnCreate() {
    auto* awards = core::ProjectContext::GetInstance<AwardsFacade>();
    if (!_isAwaited || !awards) return;
    awards->Catalog().Updated.Add(*this, [this](bool isOfUse) {
        if (isOfUse && _award != 0 && _state != State::Shown) Ask();
    });
}

void AwardPicture::OnEnable() {
    TryAgain();
    Shine();
}

void AwardPicture::TryAgain() {
    const bool isMissing = _state == State::Failed || _state == State::Late;
    // An awaited picture may have failed already, and nothing asks for it until there is a newer catalog.
    if (!isMissing && !(_isAwaited && _state == State::Loading)) return;
    _state = State::Empty;
    Show(_award, _look);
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
    _askedAt = engine::Clock().Time;
    Ask();
    if (_state == State::Loading) SetState(State::Loading);
}

void AwardPicture::Ask() {
    auto& pictures = *core::ProjectContext::GetInstance<AwardPictures>();
    pictures.Get(_award, _size, engine::Guard(*this, [this, award = _award](AwardPictures::Picture picture) {
        if (award != _award || _state == State::Shown) return;
        if (picture) {
            Draw(std::move(picture));
            SetState(State::Shown);
        } else if (!_isAwaited) {
            SetState(State::Failed);
        } else {
            _askingLater.Stop();
            _askingLater = engine::Run(*this, [this] { return AskLater(); });
        }
    }));
}

/// Asks for an awaited picture again: without a network as soon as there is one, else after some seconds.
engine::Routine AwardPicture::AskLater() {
    constexpr float pause = 10;  // seconds
    auto& catalog = core::ProjectContext::GetInstance<AwardsFacade>()->Catalog();
    if (!catalog.IsLoaded()) catalog.Update();
    if (!engine::IsOffline()) co_await engine::RealSeconds(pause);
    while (engine::IsOffline()) co_await engine::RealSeconds(1);
    Ask();
}

void AwardPicture::Clear() {
    _award = 0;
    _picture->SetSprite(nullptr);
    SetState(State::Empty);
}

void AwardPicture::Draw(AwardPictures::Picture picture) {
    _picture->GetNode().SetActive(true);
    _picture->SetSprite(std::move(picture));
    _picture->SetColor(ui::ThemeColor(_look.IsWon ? _wonColorKey : _lockedColorKey, GetNode()));
    const auto* crown = core::ProjectContext::GetInstance<AwardPictures>()->Settings().FindCrown(_look.Crown);
    const bool hasCrown = crown && _look.Rank > 0;
    _crown->GetNode().SetActive(hasCrown);
    if (!hasCrown) return;
    _crown->SetSprite(crown->CrownSprite.Get());
    _rank->SetText(std::to_string(_look.Rank));
    _rank->Get<engine::Label>()->SetColor(crown->RankColor);
}

void AwardPicture::SetState(State state) {
    engine::Kill(_arrival);
    _state = state;
    const bool isMissing = state == State::Failed || state == State::Late;
    _blank->SetActive(state == State::Loading || isMissing);
    _failed->SetActive(isMissing);
    if (state != State::Shown) {
        for (engine::Node* node : {&_picture->GetNode(), &_crown->GetNode()}) node->SetActive(false);
    }
    if (state == State::Shown || state == State::Empty) _askingLater.Stop();
    if (state == State::Shown) Arrive();
    Shine();
    StateChanged.Raise();
}

/// An awaited picture appears at once only if the blank cup was hardly seen. Otherwise that one fades away
/// first.
void AwardPicture::Arrive() {
    constexpr float hardlySeen = 0.3f, fade = 0.3f;  // seconds
    if (!_isAwaited || _skipFadeAnimations || engine::Clock().Time - _askedAt < hardlySeen) return;
    _blank->SetActive(true);
    engine::Sequence arrival(*this);
    arrival.Append(engine::Fade(*_blank->Get<engine::Image>(), 0, fade));
    arrival.Append(engine::Fade(*_picture, _picture->Color.A, fade).From(0));
    arrival.OnKill([this] {
        if (!_blank) return;
        _blank->SetActive(false);
        engine::Image& blank = *_blank->Get<engine::Image>();
        blank.SetColor(blank.Color.WithAlpha(1));
    });
    _arrival = arrival;
}

void AwardPicture::Shine() {
    constexpr float way = 130, seconds = 1.2f;
    engine::Kill(_shine);
    if (_state != State::Late) _patience.Stop();
    _light->GetNode().SetActive(_state == State::Loading);
    if (_state != State::Loading || !IsAwake()) return;
    _shine = engine::MoveX(*_light, way, seconds).From(-way).Loops(-1);
    if (_isAwaited) _patience = engine::Run(*this, [this] { return Await(); });
}

/// Shows the sign after some seconds, or at once without a network. When the network goes or comes, the wait
/// begins anew.
engine::Routine AwardPicture::Await() {
    constexpr float longest = 6, untilOffline = 0.6f, step = 0.1f;  // seconds
    for (float waited = 0; waited < longest && !engine::IsOffline(); waited += step) {
        co_await engine::Seconds(step);
    }
    const bool isOffline = engine::IsOffline();
    _failed->SetActive(true);
    _light->GetNode().SetActive(false);
    if (isOffline) co_await engine::Seconds(untilOffline);
    SetState(State::Late);
    while (engine::IsOffline() == isOffline) co_await engine::Seconds(step);
    SetState(State::Loading);
}

}  // namespace awards
