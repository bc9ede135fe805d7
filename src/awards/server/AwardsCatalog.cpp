#include "awards/server/AwardsCatalog.h"

#include "awards/Reports.h"
#include "awards/server/AwardsServer.h"
#include "core/container/ProjectContext.h"
#include "core/data/ApplicationUtils.h"
#include "core/localization/LocalizationController.h"
#include "core/storage/Deed.h"
#include "engine/data/ValueText.h"
#include "engine/net/Reachability.h"
#include "platform/config/IQuellAbController.h"

#include <utility>

namespace awards {

namespace {

using core::HandledExceptionReason;

core::LocalizationController& Languages() {
    return *core::ProjectContext::GetInstance<core::LocalizationController>();
}

}  // namespace

int AwardsCatalogAwardMetaModel::Number(const std::string& param) const {
    const auto found = uiParams.find(param);
    if (found == uiParams.end()) return -1;
    int number = -1;
    (void)engine::ParseWhole(found->second, number);
    return number;
}

AwardsCatalog::AwardsCatalog(
    core::LocalStorage& storage, AwardsServer& server, std::shared_ptr<core::IDataProvider> values)
    : _storage(storage), _server(server),
      _file(storage,
          core::ApplicationUtils::OpsResources() / Folder,
          "Catalog",
          [](core::WriteFailureReason) {
              Failures.Report("Catalog", HandledExceptionReason::write_exception);
          }),
      _savedEtag(std::move(values), "Awards.CatalogEtag") {
    if (ReadSaved()) {
        _etag = _savedEtag.Get();
    } else {
        _savedEtag.Forget();
    }
    Languages().OnLanguageChange.Add(*this, &AwardsCatalog::FollowLanguage);
}

bool AwardsCatalog::ReadSaved() {
    if (!_file.IsOnDisk()) return false;
    const std::string bytes = _file.Read().ValueOr({});
    if (bytes.empty()) {
        Failures.Report("Catalog", HandledExceptionReason::read_exception);
        return false;
    }
    auto saved = core::ReadRecord<AwardsCatalogResponseModel>(bytes);
    if (saved) Apply(std::move(*saved));
    return saved.Ok();
}

void AwardsCatalog::Save(const std::string& catalog, const std::string& etag) {
    const core::Deed deed(_storage);
    _file.SaveLater(catalog);
    // With the tag of a catalog that isn't on the disk, the next start of the game would never get it.
    if (!etag.empty()) deed.WhenSafe(*this, [this, etag] { _savedEtag.Set(etag); });
}

void AwardsCatalog::Apply(AwardsCatalogResponseModel catalog) {
    _catalog = std::move(catalog);
    _byId.clear();
    for (const auto& award : _catalog.content) {
        // If the catalog has several entries for the same award, the first entry counts.
        if (award.meta.award_id != 0) _byId.emplace(award.meta.award_id, &award);
    }
}

const AwardsCatalogResponseAwardModel* AwardsCatalog::Find(std::uint32_t id) const {
    const auto found = _byId.find(id);
    return found == _byId.end() ? nullptr : found->second;
}

engine::Token AwardsCatalog::ProvideMetas(const std::vector<std::uint32_t>& ids,
    std::function<void(const Entries&)> onSuccess,
    std::function<void()> onInternetRequiredError) {
    const auto known = [this, ids] {
        Entries entries;
        for (const std::uint32_t id : ids) {
            if (const auto* entry = Find(id)) entries.push_back(entry);
        }
        return entries;
    };
    if (const Entries entries = known(); entries.size() == ids.size()) {
        onSuccess(entries);
        return {};
    }
    if (onInternetRequiredError && engine::IsOffline()) {
        onInternetRequiredError();
        return {};
    }
    const auto token = std::make_shared<engine::Token>();
    *token = Updated.Add(*this, [=, this](bool isOfUse) {
        Updated.Remove(*token);
        if (isOfUse) {
            onSuccess(known());
        } else if (onInternetRequiredError) {
            onInternetRequiredError();
        }
    });
    Update();
    return *token;
}

void AwardsCatalog::FollowLanguage() {
    // The catalog's titles are in one language, so a new language needs a new catalog. If a request for the
    // catalog is still running, `Ask` checks the language again after the answer.
    if (_askedLanguage != Languages().GetActual()) Update();
}

void AwardsCatalog::Update() {
    if (_isUpdating) return _server.TryCatalogWithNetwork();
    engine::Run(*this, [this] { return Ask(); });
}

engine::Routine AwardsCatalog::Ask() {
    _isUpdating = true;
    const auto& tests = *core::ProjectContext::GetInstance<platform::IQuellAbController>();
    co_await tests.Arrival();  // the server may have another catalog for each test group
    _askedLanguage = Languages().GetActual();
    auto answer = _server.AskCatalog(_etag, _askedLanguage, tests.ActualGroups());
    if (_isHurried) _server.HurryCatalog();
    const auto result = co_await std::move(answer);
    bool isOfUse = result.Ok();
    if (result && result->New) {
        auto newer = core::ReadRecord<AwardsCatalogResponseModel>(*result->New);
        isOfUse = newer.Ok();
        if (newer) {
            Save(*result->New, result->Etag);
            Apply(std::move(*newer));
            _etag = result->Etag;
        }
    }
    _isUpdating = _isHurried = false;
    Updated.Raise(isOfUse);
    if (_askedLanguage != Languages().GetActual()) Update();
}

void AwardsCatalog::Hurry() {
    _isHurried = _isUpdating;  // the question may still wait for the test groups
    _server.HurryCatalog();
}

}  // namespace awards
