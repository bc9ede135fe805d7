#include "dailychallenge/server/DailyDelivery.h"

#include "core/container/ProjectContext.h"
#include "core/runtime/Delays.h"
#include "core/serializer/Records.h"
#include "dailychallenge/DailyChallengeSettings.h"
#include "dailychallenge/state/DailyProgress.h"
#include "dailychallenge/state/Dates.h"
#include "engine/assets/ShippedFiles.h"
#include "engine/base/Clock.h"
#include "engine/base/Format.h"
#include "engine/data/ValueText.h"
#include "engine/device/Device.h"
#include "engine/net/Reachability.h"
#include "platform/config/IQuellAbController.h"
#include "platform/native/IQuellAppController.h"

#include <algorithm>

namespace dailychallenge {

namespace {

using core::ProjectContext;

engine::Path Shipped(const DailyChallengeSettings& settings, const std::string& file) {
    const std::string subfolder = settings.Subfolder.empty() ? "" : settings.Subfolder + "/";
    return engine::ShippedFile("dailychallenge/packs/" + subfolder + file).value_or(engine::Path());
}

/// Whether a month of a catalog can be played. Reports what it lacks.
bool IsValid(const DailyContent& content, bool needsPack, const char* source) {
    const bool hasPack = content.FileId != 0 || !needsPack;
    if (content.Date != 0 && hasPack) return true;
    ReportError(ErrorCode::ContentIsNotValid, content.Date == 0 ? "Date=0" : "FileId=0", source);
    return false;
}

/// The content service's catalog of daily levels, without invalid months. None if no month is valid. If
/// levels come from a folder, a month needs no pack.
std::optional<DailyCatalog> Checked(DailyCatalog catalog, bool needsPacks) {
    if (catalog.Cdn.empty() || catalog.Files.empty()) return std::nullopt;
    constexpr const char* source = "dc_content";
    std::erase_if(catalog.Content, [&](const DailyContent& content) {
        // A month without a cup can still be played.
        const bool lacksCup = content.Date != 0 && content.AwardId == 0;
        if (lacksCup) ReportError(ErrorCode::ContentIsNotValid, "AwardId=0", source);
        return !IsValid(content, needsPacks, source);
    });
    if (catalog.Content.empty()) return std::nullopt;
    return catalog;
}

}  // namespace

DailyDelivery::DailyDelivery(
    const DailyChallengeSettings& settings, DailyPacks& packs, const DailyProgress& progress)
    : _settings(settings), _packs(packs), _progress(progress),
      _service(*this, *ProjectContext::GetInstance<platform::VNetwork>()) {
    // A damaged pack is replaced at once, so that the code that found the damage can read the pack again.
    packs.Damaged.Add(*this, [this] {
        TakeShipped();
        Ask();
    });
    ProjectContext::GetInstance<core::LocalStorage>()->UserDataRemoved.Add(*this, [this] {
        core::DelayFrames(*this, [this] { Start(); });  // by then, all packs are deleted
    });
    ProjectContext::GetInstance<platform::IQuellAppController>()->SessionStateChanged.Add(
        *this, [this](platform::QuellSessionState state) {
            if (state == platform::QuellSessionState::started) Start();
        });
}

void DailyDelivery::Start() {
    TakeShipped();
    _start.Stop();  // a new day and a new session that begin together ask only once
    _start = engine::Run(*this, [this]() -> engine::Routine {
        co_await engine::NextFrame();
        co_await ProjectContext::GetInstance<platform::IQuellAbController>()->Arrival();
        Ask();
    });
}

void DailyDelivery::Hurry() {
    Ask();
    for (auto& [address, delivery] : _deliveries) {
        delivery.HasFailed = false;
        delivery.Running->Hurry();
    }
}

// ---- Packs that ship with the game

void DailyDelivery::TakeShipped() {
    if (!_settings.ShipsLevels || !_settings.LevelFolder.empty()) return;
    const auto bytes = engine::Files().Read(Shipped(_settings, "catalog"));
    const std::string& folder = _settings.Subfolder;
    if (!bytes && folder.empty()) return;  // this game ships no packs
    if (!bytes) return ReportError(ErrorCode::ContentIsNotValid, "Subfolder=" + folder, "dc_content_local");
    const auto catalog = core::ReadRecord<DailyCatalog>(*bytes);
    if (!catalog) {
        return ReportError(ErrorCode::ContentIsNotValid, catalog.Fault().Reason, "dc_content_local");
    }
    _packs.BeginWith(*catalog);
    const auto [first, last] = Wanted();
    std::vector<ShippedPack> packs;
    for (const DailyContent& content : catalog->Content) {
        if (!IsValid(content, true, "dc_content_local")) continue;
        const DailyFile* file = catalog->FindFile(content.FileId);
        const bool isWanted =
            catalog->IsRepeatable || (content.Date >= KeyOf(first) && content.Date <= KeyOf(last));
        if (!file || !isWanted || !_packs.Lacks(content)) continue;
        const engine::Path path = Shipped(_settings, std::to_string(file->FileId));
        if (auto pack = engine::Files().Read(path)) {
            packs.push_back({content, *file, std::move(*pack)});
        } else {
            ReportError(ErrorCode::RequestFailed, "path=" + path.string(), "dc_content_local");
        }
    }
    if (packs.empty()) return;
    _packs.SaveShipped(packs);
    PackCame.Raise();
}

// ---- Newer packs from the service

DailyDelivery::Months DailyDelivery::Wanted() const {
    constexpr int lastQuietDay = 19;
    const engine::Date today = Today();
    return {_progress.FirstMonth(), today.Day() > lastQuietDay ? today.AddMonths(1) : today};
}

void DailyDelivery::Ask() {
    if (_service.IsBusy()) return _service.TryAgain();
    const Months months = Wanted();
    const auto& app = *ProjectContext::GetInstance<platform::IQuellAppController>();
    const auto& device = engine::Device();
    const std::string version = device.Version();
    engine::HttpHeaders headers{
        {"x-quell-from", months.First.Format("M_yyyy")},
        {"x-quell-to", months.Last.Format("M_yyyy")},
        {"x-quell-status", "published"},
        {"Content-Type", "application/octet-stream"},
        {"x-quell-platform", "android"},
        {"x-quell-ram", std::to_string(device.MemoryMb())},
        {"x-quell-vaid", std::to_string(_settings.AppId)},
        {"x-quell-vuid", app.Vuid()},
        {"x-quell-app-version", version},
        {"x-quell-module-version", ModuleVersion},
        {"x-quell-screen-resolution", engine::Format("{0:0}x{1:0}", device.Size().X, device.Size().Y)},
        {"x-quell-ab", ProjectContext::GetInstance<platform::IQuellAbController>()->GroupsText()},
    };
    _service.Get(
        {
            .Url = platform::AddressAt(_settings.Server, "api/v1/dc-content").value_or(""),
            .Headers = std::move(headers),
            .HasOwnIds = true,
            .Etag = _packs.Catalog().ResponseEtag,
            .TimeOutSeconds = _settings.RequestTimeout,
            .OnFailedAttempt = [this, months](const auto& failure) { OnFailure(failure, months); },
        },
        [this, months](const platform::AskResult<DailyCatalog>& result) { OnAnswer(result, months); });
}

void DailyDelivery::OnFailure(const platform::VNetworkRequestFailedResult& failure, const Months& months) {
    Analytics.Send("dc_download_catalog_finish",
        {MonthText(months.First), MonthText(months.Last), 0, engine::NameOf(failure.Reason)});
    Failed.Raise(nullptr);
}

void DailyDelivery::OnAnswer(const platform::AskResult<DailyCatalog>& result, const Months& months) {
    const auto fail = [&](const std::string& why) {
        ReportError(ErrorCode::CantParseContent, why, "dc_content");
        Failed.Raise(nullptr);
    };
    const bool wasAnswered =
        result || result.Fault().Reason == platform::VNetworkRequestFailedReason::DataProcessingError;
    if (!wasAnswered) return OnFailure(result.Fault(), months);
    Analytics.Send("dc_download_catalog_finish", {MonthText(months.First), MonthText(months.Last), 1, ""});
    if (!result) return fail(result.Fault().Message);
    std::int64_t told = 0;
    const bool hasTime =
        engine::ParseWhole(result->Header("X-Quell-Time"), told) && told > 0 && told <= UINT32_MAX;
    if (hasTime) _serverClock = core::ServerClock(engine::Date::FromUnix(told));

    std::optional<DailyCatalog> catalog;
    if (result->New) {
        catalog = Checked(*result->New, _settings.LevelFolder.empty());
        if (!catalog) return Failed.Raise(nullptr);
    }
    _packs.Accept(std::move(catalog), result->Etag, hasTime ? static_cast<std::uint32_t>(told) : 0);
    Answered.Raise();
    FetchMissing();
}

void DailyDelivery::FetchMissing() {
    if (!_settings.LevelFolder.empty()) return;
    const std::vector<DailyFile> missing = _packs.Missing();
    if (!missing.empty()) TakeShipped();  // until the downloads end, in place of damaged packs
    for (const DailyFile& file : missing) {
        bool isOffered = false;
        for (const std::string& network : _packs.Catalog().Response.Cdn) {
            const auto address = platform::AddressAt(network, file.Url);
            if (!address) continue;
            isOffered = true;
            const auto running = _deliveries.find(*address);
            if (running == _deliveries.end() || running->second.HasFailed) Fetch(file, *address);
        }
        if (isOffered) continue;
        ReportError(ErrorCode::ContentIsNotValid, "Url=" + file.Url, "dc_content");
        Failed.Raise(&file);
    }
}

void DailyDelivery::Fetch(const DailyFile& file, const std::string& address) {
    Analytics.Send("dc_download_pack_start", {file.FileId});
    const auto reportFailure = [file](const platform::DownloadFailure& failure) {
        Analytics.Send("dc_download_pack_finish", {file.FileId, 0, engine::NameOf(failure.Reason)});
    };
    Delivery& delivery = _deliveries[address] = {.Pack = file.FileId};
    platform::WantedFile wanted{.Urls = {address}, .TimeOutSeconds = _settings.RequestTimeout};
    wanted.IsUsable = [this, file](const std::string& pack) { return _packs.Save(file, pack); };
    auto& network = *ProjectContext::GetInstance<platform::VNetwork>();
    delivery.Running = std::make_unique<platform::Download>(
        network, std::move(wanted), [this, file, address, reportFailure](const auto& result) {
            // Keeps the download's object alive until this function returns.
            const auto ended = _deliveries.extract(address);
            // The last attempt is reported twice: as an attempt, and as the end of the download.
            if (!result && !result.Fault().IsBadFile) reportFailure(result.Fault());
            if (!result) return;
            Analytics.Send("dc_download_pack_finish", {file.FileId, 1, ""});
            PackCame.Raise();
        });
    delivery.Running->NetworkFailed.Add(
        *this, [this, file, address, reportFailure](const platform::DownloadFailure& failure) {
            reportFailure(failure);
            _deliveries[address].HasFailed = true;
            const bool mayCome = std::ranges::any_of(_deliveries, [&](const auto& entry) {
                return entry.second.Pack == file.FileId && !entry.second.HasFailed;
            });
            if (!mayCome) Failed.Raise(&file);
        });
}

PopupReason DailyDelivery::WhyNothing() const {
    if (engine::IsOffline()) return PopupReason::no_internet;
    if (!_serverClock) return PopupReason::no_content;
    const engine::Date there = engine::Clock().ToLocal(_serverClock->UtcNow());
    return MonthsBetween(there, Today()) == 0 ? PopupReason::no_content : PopupReason::incorrect_date;
}

}  // namespace dailychallenge
