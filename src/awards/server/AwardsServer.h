#pragma once

#include "awards/AwardsSettings.h"
#include "awards/server/AwardRecords.h"
#include "platform/network/Ask.h"

#include <memory>
#include <string>
#include <vector>

namespace awards {

/// The questions to both servers. When the awards server answers with an error of its own (500 to 599), it is
/// left alone for the rest of the run, and further questions to it fail at once. The profile isn't:
/// what it didn't take would be missing on the player's other devices.
class AwardsServer final : public engine::Tracked {
public:
    AwardsServer(platform::VNetwork& network, std::shared_ptr<const AwardsManagerSettings> settings);

    /// The catalog's bytes, as they will be stored. The mark is that of the one we have.
    platform::Answering<std::string> AskCatalog(
        const std::string& mark, const std::string& language, const std::vector<std::string>& groups);
    /// The player waits: the question under way isn't repeated.
    void HurryCatalog() { _catalog.Hurry(); }

    /// The numbers of awards that older games knew by names.
    platform::Answering<AwardsMigrationResponseModel> Migrate(const std::vector<std::string>& names);
    /// What the profile holds that is newer than that answer of it; 0: everything.
    platform::Answering<UserAwardsResponseModel> AskUserAwards(std::int64_t since);
    /// Hands over what the player has won. The profile answers with what it confirms.
    platform::Answering<UserClaimedAwardsModel> Post(const UserClaimedAwardsModel& awards);

    /// The player's data are deleted: nothing of theirs is sent or answered any more.
    void ForgetPlayer();

private:
    template <class T, class Body>
    platform::Answering<T> PostUnlessDown(
        platform::Ask<T>& ask, platform::Question question, const Body& body);

    std::shared_ptr<const AwardsManagerSettings> _settings;
    bool _isDown = false;  // the awards server
    platform::Ask<std::string> _catalog;
    platform::Ask<AwardsMigrationResponseModel> _migrate;
    platform::Ask<UserAwardsResponseModel> _userAwards;
    platform::Ask<UserClaimedAwardsModel> _posts;
};

}  // namespace awards
