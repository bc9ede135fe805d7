#pragma once

#include "awards/server/AwardRecords.h"
#include "core/storage/SavedBytes.h"
#include "engine/base/Event.h"
#include "engine/run/Routine.h"

#include <optional>
#include <string>
#include <unordered_map>
#include <vector>

namespace awards {

class AwardsServer;
struct AwardBook;

/// What the game knows of each award: kind, title, pictures. The server's latest answer comes first, then
/// what ships with the game.
class AwardsCatalog final : public engine::Tracked {
public:
    /// `book` may be none. Then the catalog is empty until the server has answered once.
    AwardsCatalog(core::LocalStorage& storage,
        AwardsServer& server,
        std::shared_ptr<const AwardBook> book);

    const AwardsCatalogResponseAwardModel* Find(std::uint32_t id) const;
    bool IsLoaded() const { return !_byId.empty(); }
    const std::vector<std::string>& Cdns() const { return _catalog.cdn; }
    /// The version of a picture that ships with the game, or none.
    std::optional<std::uint8_t> ShippedVersion(const std::string& picture) const;

    /// Asks the server for a newer catalog in the player's language, unless a question is already open.
    void Update();
    bool IsUpdating() const { return _isUpdating; }
    /// Repeats an open question for the catalog at once, because the player is waiting. If the question fails
    /// now, it isn't repeated again.
    void Hurry();
    /// Raised when a question for the catalog has ended. The value is false if there was no valid answer.
    engine::Event<bool> Updated;

private:
    void Apply(AwardsCatalogResponseModel catalog);
    void FollowLanguage();
    engine::Routine Ask();

    AwardsServer& _server;
    core::SavedBytes _file;
    std::shared_ptr<const AwardBook> _book;
    AwardsCatalogResponseModel _catalog;  // the server's latest catalog
    AwardsCatalogResponseModel _shipped;
    std::unordered_map<std::uint32_t, const AwardsCatalogResponseAwardModel*> _byId;
    bool _isUpdating = false;
    std::string _askedLanguage;
    std::string _etag;  // the tag of the answer in this run; empty: the next answer has the whole catalog
};

}  // namespace awards
