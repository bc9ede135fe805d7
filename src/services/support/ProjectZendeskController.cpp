#include "services/support/ProjectZendeskController.h"

#include "core/container/ProjectContext.h"
#include "core/localization/LocalizationController.h"
#include "gameplay/records/UserProfileManager.h"
#include "platform/native/QuellZendesk.h"
#include "services/features/NewsCounts.h"

namespace services {

void ProjectZendeskController::OnInitialize() {
    _texts = core::ProjectContext::GetInstance<core::LocalizationController>();
    _desk = core::ProjectContext::GetInstance<platform::IQuellZendesk>();
    _profile = core::ProjectContext::GetInstance<gameplay::UserProfileManager>();
    _app = core::ProjectContext::GetInstance<platform::IQuellAppController>();

    OnMessagesCount(_desk->MessagesCount());
    _app->ContactSupport.Add(*this, &ProjectZendeskController::ShowHelpCenter);
    _desk->UpdateMessagesCount.Add(*this, &ProjectZendeskController::OnMessagesCount);
    _desk->RequestUnreadMessagesCount();
    _texts->OnLanguageChange.Add(*this, &ProjectZendeskController::TellLanguage);
    TellLanguage();
    SetInitialized();
}

void ProjectZendeskController::OnMessagesCount(int count) {
    if (auto* news = core::ProjectContext::GetInstance<NewsCounts>()) news->Set("support", count);
    if (count > 0) _profile->SetHasAnyZendeskTickets(true);
}

void ProjectZendeskController::TellLanguage() {
    _desk->SetCustomParameter(_desk->FieldIds().GameplayLanguage, _texts->GetActual());
}

void ProjectZendeskController::ShowHelpCenter() {
    _desk->SetCustomParameter(_desk->FieldIds().Vuid, _app->Vuid());
    _desk->SetCustomParameter(_desk->FieldIds().IsAdFree, _profile->IsAdsEnabled() ? "no" : "yes");
    _desk->ShowHelpCenter();
}

}  // namespace services
