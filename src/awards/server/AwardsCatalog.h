#pragma once

#include "awards/server/AwardRecords.h"
#include "awards/server/ServerMarks.h"
#include "core/storage/SavedBytes.h"
#include "core/storage/SavedRecord.h"
#include "engine/base/Event.h"
#include "engine/run/Routine.h"

#include <optional>
#include <string>
#include <unordered_map>
#include <vector>

namespace awards {

class AwardsServer;
struct AwardBook;

/// What is known of each award: its kind, title, pictures. The latest answer of the server stands first, then
/// what the game ships with. An answer never takes away what stood on a shelf.
class AwardsCatalog final : public engine::Tracked {
public:
    /// `book` may be absent: then there is nothing until the server has answered once.
    AwardsCatalog(core::LocalStorage& storage,
        AwardsServer& server,
        core::SavedRecord<ServerMarks>& marks,
        std::shared_ptr<const AwardBook> book);

    const AwardsCatalogResponseAwardModel* Find(std::uint32_t id) const;
    bool IsLoaded() const { return !_byId.empty(); }
    const std::vector<std::string>& Cdns() const { return _catalog.cdn; }
    /// The version of a picture that comes with the game; none if it doesn't.
    std::optional<std::uint8_t> ShippedVersion(const std::string& picture) const;

    /// Asks for a newer one, in the player's language. Nothing while a question is under way.
    void Update();
    bool IsUpdating() const { return _isUpdating; }
    /// The player waits for the answer: it isn't asked for again.
    void Hurry();
    /// The question has ended; false: there was no answer of use.
    engine::Event<bool> Updated;

private:
    /// Awards that a newer catalog leaves out keep what was known of them.
    bool AddForgotten(AwardsCatalogResponseModel& newer) const;
    void Apply(AwardsCatalogResponseModel catalog);
    void FollowLanguage();
    engine::Routine Ask();

    core::LocalStorage& _storage;
    AwardsServer& _server;
    core::SavedRecord<ServerMarks>& _marks;
    core::SavedBytes _file;
    std::shared_ptr<const AwardBook> _book;
    AwardsCatalogResponseModel _catalog;  // the server's
    AwardsCatalogResponseModel _shipped;
    std::unordered_map<std::uint32_t, const AwardsCatalogResponseAwardModel*> _byId;
    bool _isUpdating = false;
    std::string _askedLanguage;
};

}  // namespace awards
