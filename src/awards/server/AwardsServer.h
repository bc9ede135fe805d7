#pragma once

#include "awards/AwardsSettings.h"
#include "awards/server/AwardRecords.h"
#include "platform/network/Ask.h"

#include <functional>
#include <memory>
#include <string>
#include <vector>

namespace awards {

/// The questions to both servers. When the awards server answers with an error of its own (500 to 599), it is
/// left alone for the rest of the run, and further questions to it fail in the next frame. The profile isn't:
/// what it didn't take would be missing on the player's other devices.
class AwardsServer final : public engine::Tracked {
public:
    AwardsServer(platform::VNetwork& network, std::shared_ptr<const AwardsManagerSettings> settings);

    /// The catalog's bytes, as they will be stored. The mark is that of the one we have.
    void AskCatalog(const std::string& mark,
        const std::string& language,
        std::vector<std::string> groups,
        platform::Ask<std::string>::Done done);
    /// The player waits: the question under way isn't repeated.
    void HurryCatalog() { _catalog.Hurry(); }

    /// The numbers of awards that older games knew by names. None: it failed.
    void Migrate(std::vector<std::string> names,
        std::function<void(const std::vector<AwardsMigrationResponseAwardModel>*)> done);

    /// What the profile holds that is newer than that answer of it; 0: everything.
    void AskUserAwards(std::int64_t since, platform::Ask<UserAwardsResponseModel>::Done done);

    /// Hands over what the player has won. Hears what the profile confirms; none: it failed.
    void Post(const UserClaimedAwardsModel& awards,
        std::function<void(const std::vector<UserClaimedAwardModel>*)> done);

    /// The player's data are deleted: nothing of theirs is sent or answered any more.
    void ForgetPlayer();

private:
    platform::Question QuestionTo(const std::string& url) const;
    void Follow(const platform::VNetworkRequestFailedResult& failure);
    /// Calls it with the first failure in a later frame, if the awards server is left alone.
    bool IsRefused(std::function<void(const platform::VNetworkRequestFailedResult&)> failed);

    std::shared_ptr<const AwardsManagerSettings> _settings;
    int _errorCode = 0;  // that stopped the awards server; 0: it may be asked
    platform::Ask<std::string> _catalog;
    platform::Ask<AwardsMigrationResponseModel> _migrate;
    platform::Ask<UserAwardsResponseModel> _userAwards;
    platform::Ask<UserClaimedAwardsModel> _posts;
};

}  // namespace awards
