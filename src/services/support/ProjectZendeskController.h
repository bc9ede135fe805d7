#pragma once

#include "core/container/VInitializeBase.h"

namespace core {
class LocalizationController;
}
namespace gameplay {
class UserProfileManager;
}
namespace platform {
class IQuellAppController;
class IQuellZendesk;
}  // namespace platform

namespace services {

/// Where players write to the makers: opens the support desk when it is asked for, tells it who writes, looks
/// for answers when the player comes by, and remembers that there are tickets.
class ProjectZendeskController final : public core::VInitializeBase {
public:
    using Dependencies = core::DependsOn<core::LocalizationController,
        platform::IQuellZendesk,
        gameplay::UserProfileManager,
        platform::IQuellAppController>;

    void ShowHelpCenter();
    void ShowUserTickets();
    /// Sends it without a screen, when there is a network again.
    void SendLetter(const std::string& text);

private:
    void AskForAnswers();
    bool TellPlayer();  // who writes; false while there is no desk yet
    void OnInitialize() override;
    void OnMessagesCount(int count);
    void TellLanguage();

    // The project context owns them all.
    core::LocalizationController* _texts = nullptr;
    platform::IQuellZendesk* _desk = nullptr;
    gameplay::UserProfileManager* _profile = nullptr;
    platform::IQuellAppController* _app = nullptr;
};

}  // namespace services
