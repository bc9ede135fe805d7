#include "services/rateus/RateUsController.h"

#include "core/container/ProjectContext.h"
#include "core/runtime/Delays.h"
#include "engine/assets/Assets.h"
#include "engine/base/Guarded.h"
#include "engine/device/Device.h"
#include "platform/config/IConfigController.h"
#include "platform/delivery/ResourcesProvider.h"
#include "platform/native/AndroidInvoker.h"
#include "platform/native/IQuellUtils.h"

namespace services {

using platform::AndroidInvoker;
using platform::AndroidModule;
using RateUsAnalytics::Placement;
using RateUsAnalytics::Reason;
using RateUsAnalytics::Type;

namespace {

/// The kind of window that asks for a rating. `impression` is the number of the question, counted from 1.
Type TypeOf(RateUsMode mode, int impression) {
    switch (mode) {
    case RateUsMode::CustomRate:
        return Type::custom;
    case RateUsMode::FilteredRate:
        return Type::filtred;
    case RateUsMode::FilteredRateForFirstPlacement:
        return impression == 1 ? Type::filtred : Type::standart;
    case RateUsMode::FilteredRateFromSecondPlacement:
        return impression >= 2 ? Type::filtred : Type::standart;
    case RateUsMode::Native:
        break;
    }
    return Type::standart;
}

}  // namespace

void RateUsController::Start(
    core::LocalStorage& storage, platform::IConfigController& config, platform::IQuellUtils& utils) {
    _logic = std::make_unique<RateUsLogicController>(_defaults, storage, config, utils);
    // This file has the counts of an older version of the game, which asked for ratings without this service.
    constexpr auto counted = "settings/rate_us_counters";
    if (engine::Assets().Exists(std::string(counted) + ".xml")) {
        _logic->MigrateFromCustomRate(*engine::Assets().Get<RateUsData>(counted));
    }
    utils.RateDialogStateChanged.Add(*this, [this](platform::RateDialogState state) {
        if (state != platform::RateDialogState::shown) return;
        _logic->PlayerAsked(false);
        _logic->MomentPassed();
    });
    core::ProjectContext::AddCallback<platform::ResourcesProvider>(
        *this, [this](platform::ResourcesProvider& resources) {
            _texts = std::make_unique<RateUsTexts>(resources);
        });
    SetInitialized();
}

// ---- Asking

bool RateUsController::ShowRateDialog(Placement placement) {
    if (!IsInitialized()) return false;
    const RateUsConfig config = _logic->GetConfig();
    const bool isTime = _logic->IsTime();
    if (isTime) {
        _logic->PlayerAsked(true);
        Show(config, placement, Reason::planned);
    } else {
        const Type type = TypeOf(config.Mode, _logic->ActualImpressionIndex() + 1);
        RateUsAnalytics::SendFailedEvent(_logic->SuccessCounter(), type, placement, _logic->WhyNot());
    }
    _logic->MomentPassed();
    return isTime;
}

bool RateUsController::ShowRateDialogForced(Placement placement) {
    if (!IsInitialized()) return false;
    const RateUsConfig config = _logic->GetConfig();
    const bool canShow = _logic->CanShowRateUs(config);
    if (canShow) Show(config, placement, Reason::extended);
    _logic->MomentPassed();
    return canShow;
}

void RateUsController::Show(const RateUsConfig& config, Placement placement, Reason reason) {
    const Type type = TypeOf(config.Mode, _logic->ActualImpressionIndex());
    _lastReason = reason;
    RateUsAnalytics::SendDisplayEvent(_logic->SuccessCounter(), type, placement, reason);
    if (type == Type::standart) OpenNativeDialog();
    if (type == Type::custom) _windows->OpenRateWindow(placement);
    if (type == Type::filtred) _windows->OpenFilteredRateWindow(placement, config.NoButtonMode);
}

void RateUsController::SetPreferredLanguage(const std::string& code) {
    core::ProjectContext::AddCallback<RateUsController>(*this, [code](RateUsController& self) {
        self._logic->SetPreferredLanguageCode(code);
        (void)self.Content();  // the fonts are loaded before a window needs them
    });
}

// ---- For the windows that ask for a rating

std::shared_ptr<const core::FeatureContent> RateUsController::Content() {
    if (!_texts) return nullptr;
    std::vector<std::string> languages = engine::Device().Languages();
    languages.insert(languages.begin(), _logic->PreferredLanguageCode());
    return _texts->Content(languages);
}

void RateUsController::OpenNativeDialog() {
    constexpr float delay = 0.5f;  // seconds
    core::InvokeAction(
        *this, [] { AndroidInvoker::CallStatic(AndroidModule::RateUsHelper, "ShowRateUsDialog"); }, delay);
}

bool RateUsController::OpenAppInStore() {
    return engine::Guarded("the store", [] {
        AndroidInvoker::CallStatic(
            AndroidModule::RateUsHelper, "OpenAppInPlayStore", engine::Device().PackageId());
    });
}

void RateUsController::OpenFeedbackWindow() {
    RateUsAnalytics::SendDisplayEvent(
        _logic->SuccessCounter(), Type::feedback, Placement::filter, _lastReason);
    _windows->OpenFeedbackWindow();
}

void RateUsController::SendAction(
    Type type, Placement placement, RateUsAnalytics::PopupAction action, std::string_view scenario) const {
    RateUsAnalytics::SendActionEvent(_logic->SuccessCounter(), type, placement, action, scenario);
}

}  // namespace services
