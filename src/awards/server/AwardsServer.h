#pragma once

#include "awards/AwardsSettings.h"
#include "awards/server/AwardRecords.h"
#include "platform/network/Ask.h"

#include <memory>
#include <string>
#include <vector>

namespace awards {

/// Sends the game's questions to the awards server and to the server with the player's profile. If the awards
/// server answers with an error from 500 to 599, it isn't asked again until the next start of the game. The
/// profile is always asked again, because awards that it doesn't get would be missing on the player's other
/// devices.
class AwardsServer final : public engine::Tracked {
public:
    AwardsServer(platform::VNetwork& network, std::shared_ptr<const AwardsManagerSettings> settings);

    /// Returns the catalog as bytes, to be stored. `etag` is the tag of the catalog that the game has.
    platform::Answering<std::string> AskCatalog(
        const std::string& etag, const std::string& language, const std::vector<std::string>& groups);
    /// Repeats an open question for the catalog at once, because the player is waiting. If the question fails
    /// now, it isn't repeated again.
    void HurryCatalog() { _catalog.Hurry(); }
    /// Repeats an open question for the catalog at once if its latest attempt found no network. After a fault
    /// of the server the question keeps its pause.
    void TryCatalogWithNetwork();

    /// Asks for the numbers of awards for which older games had only names.
    platform::Answering<AwardsMigrationResponseModel> Migrate(const std::vector<std::string>& names);
    /// Asks for the awards in the player's profile: for those since an earlier answer, if its `timestamp` is
    /// given, else for all.
    platform::Answering<UserAwardsResponseModel> AskUserAwards(std::int64_t since = 0);
    /// Sends awards to the player's profile. It answers with those that it confirms.
    platform::Answering<UserClaimedAwardsModel> Post(const UserClaimedAwardsModel& awards);

    /// Drops open questions about the player, because the player's data are deleted.
    void ForgetPlayer();

private:
    template <class T, class Body>
    platform::Answering<T> PostUnlessDown(
        platform::Ask<T>& ask, platform::Question question, const Body& body);

    std::shared_ptr<const AwardsManagerSettings> _settings;
    bool _isDown = false;  // the awards server has failed since the start of the game
    bool _catalogLacksNetwork = false;
    platform::Ask<std::string> _catalog;
    platform::Ask<AwardsMigrationResponseModel> _migrate;
    platform::Ask<UserAwardsResponseModel> _userAwards;
    platform::Ask<UserClaimedAwardsModel> _posts;
};

}  // namespace awards
