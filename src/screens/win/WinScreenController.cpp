#include "screens/win/WinScreenController.h"

#include "banners/cards/WinScreenWidgetsProvidersRegistry.h"
#include "core/container/ProjectContext.h"
#include "gameplay/records/GameProfileManager.h"
#include "platform/ads/IAdsManager.h"
#include "services/Constants.h"
#include "services/modes/IGameModeController.h"
#include "ui/windows/InputLocker.h"

#include <string>
#include <utility>

namespace screens {

using core::ProjectContext;
namespace Constants = services::Constants;

void WinScreenController::Open(gameplay::WinPicture picture) {
    _look = services::Modes().Current().GetResultLook();
    GetWindowView().Apply(_look);
    GetWindowView().ApplyLevelPreview(std::move(picture));
    _isNew = true;
}

void WinScreenController::OnInit() {
    WinScreenView& view = GetWindowView();
    for (const auto& [type, name] : engine::NamesOf<services::WinScreenButtonType>()) {
        view.Button(type).OnClick.Add(*this, [this, way = type] { Go(way); });
    }
    const auto* profile = ProjectContext::GetInstance<gameplay::GameProfileManager>();
    view.Button(services::WinScreenButtonType::Next)
        .Note()
        .SetKey("game_screen_level_nr"_text, {std::to_string(profile->NextLevelNumber())});
    view.InterPlacementReached.Add(*this, &WinScreenController::ShowInterstitial);
    ProjectContext::GetInstance<banners::WinScreenWidgetsProvidersRegistry>()->TerminationRequest.Add(
        *this, [this](const banners::QuellWidgetId& card) {
            if (HasView()) GetWindowView().Cards().Remove(card);
        });
}

// The cards are made again each time the screen is shown, because their content may have changed.
void WinScreenController::FillCards() {
    if (!_look.HasCards) return GetWindowView().Cards().Fill({});
    GetWindowView().Cards().Fill(
        ProjectContext::GetInstance<banners::WinScreenWidgetsProvidersRegistry>()->GetWinScreenWidgetsList(
            services::Modes().ActualGameMode()));
}

void WinScreenController::Go(services::WinScreenButtonType way) {
    if (const auto act = _look.Buttons.find(way); act != _look.Buttons.end()) {
        ui::LockedClick(*this, Constants::ScreenId::WinScreen, act->second, _look.ClickSoundId);
    }
}

void WinScreenController::OnEscape() {
    if (_look.Back) ui::LockedClick(*this, Constants::ScreenId::WinScreen, _look.Back, _look.ClickSoundId);
}

void WinScreenController::OnShow(bool playAnimation, ui::Callback onComplete) {
    if (_look.HasOffers) _popups.emplace(services::PopupPlace::WinScreen);
    playAnimation = playAnimation && (_isNew || _look.HasOffers);
    FillCards();
    if (!playAnimation && !_isAdDue) GetWindowView().Land();
    AbstractWindowController::OnShow(playAnimation, std::move(onComplete));
}

void WinScreenController::ShowInterstitial() {
    if (!_look.HasOffers) return GetWindowView().Land();
    _isAdDue = true;
    ProjectContext::GetInstance<platform::IAdsManager>()->After(
        std::string(Constants::AdsPlacements::GameFinishInterstitial), *this, [this] {
            _isAdDue = false;
            // If the screen is hidden now, the buttons appear when it is shown again.
            if (HasView() && IsShown()) GetWindowView().Land();
        });
}

void WinScreenController::OnSubscribe() {
    GetWindowView().Cards().SetIsOnTop(true);
    _offers = engine::Run(*this, [this]() -> engine::Routine {
        co_await engine::EndOfFrame();
        // No popup opens while an ad may cover it. The ads service gives up on a silent ad before these 120
        // seconds are over.
        co_await engine::Until([this] { return !_isAdDue; }, engine::AtMost{120, "the end of an ad"});
        if (std::exchange(_isNew, false)) services::Modes().Current().OnWinScreenOpened();
        // If a window has opened, this routine ends here. It begins anew when that window closes.
        co_await engine::EndOfFrame();
        if (_popups && !_popups->TryShowPopUp()) _popups->Subscribe();
    });
}

void WinScreenController::OnUnsubscribe() {
    _offers.Stop();
    if (_popups) _popups->Unsubscribe();
    if (HasView()) GetWindowView().Cards().SetIsOnTop(false);
}

void WinScreenController::OnHide(bool playAnimation, ui::Callback onComplete) {
    _popups.reset();
    if (HasView()) GetWindowView().Cards().StopReveal();
    AbstractWindowController::OnHide(playAnimation, std::move(onComplete));
}

}  // namespace screens
