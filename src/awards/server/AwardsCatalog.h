#pragma once

#include "awards/server/AwardRecords.h"
#include "awards/state/KeptValue.h"
#include "core/storage/SavedBytes.h"
#include "engine/base/Event.h"
#include "engine/run/Routine.h"

#include <functional>
#include <memory>
#include <string>
#include <unordered_map>
#include <vector>

namespace awards {

class AwardsServer;

/// What the game knows of each award: kind, title, pictures. This is the server's latest answer; a new game
/// knows no awards until there is one.
class AwardsCatalog final : public engine::Tracked {
public:
    AwardsCatalog(
        core::LocalStorage& storage, AwardsServer& server, std::shared_ptr<core::IDataProvider> values);

    const AwardsCatalogResponseAwardModel* Find(std::uint32_t id) const;
    /// All awards that there are, won or not, in the server's order.
    const std::vector<AwardsCatalogResponseAwardModel>& All() const { return _catalog.content; }
    bool IsLoaded() const { return !_byId.empty(); }
    const std::vector<std::string>& Cdns() const { return _catalog.cdn; }

    /// Passes what the catalog knows of these awards to `onSuccess`, in their order. The pointers are valid
    /// during that call. If the catalog lacks some awards, it is updated first, and those that it still lacks
    /// are left out. If the update fails or there is no network, `onInternetRequiredError` is called instead.
    /// The answer may come within this call. To cancel it, remove the token from `Updated`.
    using Entries = std::vector<const AwardsCatalogResponseAwardModel*>;
    engine::Token ProvideMetas(const std::vector<std::uint32_t>& ids,
        std::function<void(const Entries&)> onSuccess,
        std::function<void()> onInternetRequiredError = {});

    /// Asks the server for a newer catalog in the player's language, unless a question is already open. If
    /// that one has found no network, it is repeated at once.
    void Update();
    bool IsUpdating() const { return _isUpdating; }
    /// Repeats an open question for the catalog at once, because the player is waiting. If the question fails
    /// now, it isn't repeated again.
    void Hurry();
    /// Raised when a question for the catalog has ended. The value is false if there was no valid answer.
    engine::Event<bool> Updated;

private:
    bool ReadSaved();
    void Save(const std::string& catalog, const std::string& etag);
    void Apply(AwardsCatalogResponseModel catalog);
    void FollowLanguage();
    engine::Routine Ask();

    core::LocalStorage& _storage;
    AwardsServer& _server;
    core::SavedBytes _file;
    KeptValue<std::string> _savedEtag;  // the tag of the catalog in the file
    AwardsCatalogResponseModel _catalog;
    std::unordered_map<std::uint32_t, const AwardsCatalogResponseAwardModel*> _byId;
    bool _isUpdating = false, _isHurried = false;
    std::string _askedLanguage;
    std::string _etag;  // the tag of the present catalog; empty: the next answer has the whole catalog
};

}  // namespace awards
