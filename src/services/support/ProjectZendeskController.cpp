#include "services/support/ProjectZendeskController.h"

#include "core/container/ProjectContext.h"
#include "core/localization/LocalizationController.h"
#include "engine/net/Reachability.h"
#include "gameplay/records/UserProfileManager.h"
#include "platform/config/IQuellAbController.h"
#include "platform/native/QuellZendesk.h"
#include "services/Constants.h"
#include "services/features/NewsCounts.h"
#include "ui/windows/WindowsManager.h"

#include <algorithm>

namespace services {

namespace {

namespace ScreenId = Constants::ScreenId;

/// Screens that show whether the desk has an answer, or lead there. When one opens, the desk is asked.
constexpr std::string_view ScreensWithNews[] = {
    ScreenId::MainScreen, ScreenId::GameScreen, ScreenId::Options, ScreenId::Settings, ScreenId::MeTab};

}  // namespace

void ProjectZendeskController::Start(core::LocalStorage& storage,
    core::LocalizationController& texts,
    platform::IQuellZendesk& desk,
    gameplay::UserProfileManager& profile,
    platform::IQuellAppController& app) {
    _desk = &desk;
    _profile = &profile;
    _app = &app;

    OnMessagesCount(desk.MessagesCount());
    app.ContactSupport.Add(*this, &ProjectZendeskController::ShowHelpCenter);
    desk.UpdateMessagesCount.Add(*this, &ProjectZendeskController::OnMessagesCount);
    AskForAnswers();
    ui::WindowsManager::Static().OpenWindow.Add(
        *this, [this](ui::IWindowController& window, ui::IWindowsManager&) {
            if (std::ranges::find(ScreensWithNews, window.ScreenId()) != std::end(ScreensWithNews))
                AskForAnswers();
        });
    app.AppStateChanged.Add(*this, [this](platform::QuellAppState state) {
        if (state == platform::QuellAppState::foreground) AskForAnswers();
    });
    const auto tellLanguage = [&texts, &desk] {
        desk.SetCustomParameter(desk.FieldIds().GameplayLanguage, texts.GetActual());
    };
    texts.OnLanguageChange.Add(*this, tellLanguage);
    tellLanguage();
    _letters.emplace(storage, "com.quellmoor.support", "unsent_letters");
    SetInitialized();
    SendLetters();
}

void ProjectZendeskController::OnMessagesCount(int count) {
    if (auto* news = core::ProjectContext::GetInstance<NewsCounts>()) news->Set("support", count);
    if (count > 0) _profile->SetHasAnyZendeskTickets(true);
}

void ProjectZendeskController::AskForAnswers() {
    _desk->RequestUnreadMessagesCount();  // the desk itself limits how often it is asked
}

void ProjectZendeskController::ShowHelpCenter() {
    if (TellPlayer()) _desk->ShowHelpCenter();
}

void ProjectZendeskController::ShowUserTickets() {
    if (TellPlayer()) _desk->ShowUserTickets();
}

void ProjectZendeskController::StartNewRequest() {
    if (TellPlayer()) _desk->StartNewRequest();
}

void ProjectZendeskController::SendLetter(const std::string& text) {
    if (!IsInitialized()) return;
    (*_letters)->Letters.push_back(text);
    _letters->SaveLater();
    SendLetters();
}

void ProjectZendeskController::SendLetters() {
    if (_sending.Running() || (*_letters)->Letters.empty()) return;
    _sending = engine::Run(*this, [this]() -> engine::Routine {
        co_await core::ProjectContext::GetInstance<platform::IQuellAbController>()->Arrival();
        // The player's id may arrive some seconds after the network. Letters wait for it, but not for ever.
        int waitsForId = 0;
        while (engine::IsOffline() || (_app->Vuid().empty() && ++waitsForId <= 3))
            co_await engine::RealSeconds(5);
        TellPlayer();
        for (const std::string& letter : (*_letters)->Letters) _desk->SendTicketWithoutUI(letter);
        (*_letters)->Letters.clear();
        _letters->SaveLater();
    });
}

bool ProjectZendeskController::TellPlayer() {
    if (!IsInitialized()) return false;
    _desk->SetCustomParameter(_desk->FieldIds().Vuid, _app->Vuid());
    _desk->SetCustomParameter(_desk->FieldIds().IsAdFree, _profile->IsAdsEnabled() ? "no" : "yes");
    return true;
}

}  // namespace services
