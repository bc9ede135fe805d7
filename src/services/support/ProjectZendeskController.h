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

/// The support desk, where players write to the makers. Opens the desk, tells it who writes, checks for
/// answers when the player comes to the menu, a level or the settings, and remembers whether there are
/// tickets.
class ProjectZendeskController final : public core::Service<core::LocalStorage,
                                           core::LocalizationController,
                                           platform::IQuellZendesk,
                                           gameplay::UserProfileManager,
                                           platform::IQuellAppController> {
public:
    void ShowHelpCenter();
    void ShowUserTickets();
    void StartNewRequest();
    /// Sends a letter. Without a network the letter is kept until there is one, also over restarts.
    void SendLetter(const std::string& text);

private:
    void AskForAnswers();
    bool TellPlayer();  // tells the desk who writes; false if the desk isn't ready yet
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
    engine::RoutineHandle _sending;
};

}  // namespace services
