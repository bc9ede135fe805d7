#pragma once

#include "core/container/Service.h"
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
class ProjectZendeskController final : public core::Service<core::LocalStorage,
                                           core::LocalizationController,
                                           platform::IQuellZendesk,
                                           gameplay::UserProfileManager,
                                           platform::IQuellAppController> {
public:
    void ShowHelpCenter();
    void ShowUserTickets();
    void StartNewRequest();
    /// It goes out by itself. Without a network it is kept until there is one, also over restarts.
    void SendLetter(const std::string& text);

private:
    void AskForAnswers();
    bool TellPlayer();  // who writes; false while there is no desk yet
    void Start(core::LocalStorage& storage,
        core::LocalizationController& texts,
        platform::IQuellZendesk& desk,
        gameplay::UserProfileManager& profile,
        platform::IQuellAppController& app) override;
    void OnMessagesCount(int count);
    void SendLetters();

    platform::IQuellZendesk* _desk = nullptr;
    gameplay::UserProfileManager* _profile = nullptr;
    platform::IQuellAppController* _app = nullptr;
    std::optional<core::SavedRecord<UnsentLetters>> _letters;
    engine::RoutineHandle _nextTry;
};

}  // namespace services
