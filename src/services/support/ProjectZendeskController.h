#pragma once

#include "core/container/VInitializeBase.h"
#include "core/storage/SavedRecord.h"
#include "engine/run/Routine.h"
#include "services/support/UnsentLetters.h"

#include <optional>
#include <string>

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
    using Dependencies = core::DependsOn<core::LocalStorage,
        core::LocalizationController,
        platform::IQuellZendesk,
        gameplay::UserProfileManager,
        platform::IQuellAppController>;

    void ShowHelpCenter();
    void ShowUserTickets();
    void StartNewRequest();
    /// It goes out by itself. Without a network it is kept until there is one, also over restarts.
    void SendLetter(const std::string& text);

private:
    void AskForAnswers();
    bool TellPlayer();  // who writes; false while there is no desk yet
    void OnInitialize() override;
    void OnMessagesCount(int count);
    void TellLanguage();
    void SendLetters();

    // The project context owns them all.
    core::LocalizationController* _texts = nullptr;
    platform::IQuellZendesk* _desk = nullptr;
    gameplay::UserProfileManager* _profile = nullptr;
    platform::IQuellAppController* _app = nullptr;
    std::optional<core::SavedRecord<UnsentLetters>> _letters;
    engine::RoutineHandle _nextTry;
};

}  // namespace services
