#include "platform/contentpacks/CubbyContentProvider.h"

#include "core/serializer/Records.h"
#include "engine/base/Log.h"
#include "engine/run/Tasks.h"
#include "platform/analytics/QuellMoorAnalytics.h"

#include <algorithm>

namespace platform {

namespace {

constexpr auto RecordFile = "cubby_content.data";
constexpr auto CubbyVersion = "1.3.0";

void Report(HandledExceptionReason reason, std::string_view object, std::string_view message) {
    constexpr FailureReports failures("cubby", CubbyVersion);
    failures.Report("cubby", reason, object, message);
}

void ReportUnreadable(const std::string& pack, const std::string& why) {
    engine::Log().Warning(pack + ": " + why);
    Report(HandledExceptionReason::read_exception, pack, "error on load asset bundle from file");
}

void ReportWrongCrc(const ContentPackRequest& wanted, const DownloadFailure& failure) {
    QuellMoorAnalytics::Create("cubby_crcfail")
        .AddParam("module", "cubby")
        .AddParam("version", CubbyVersion)
        .AddParam("path", wanted.Path)
        .AddParam("exp_crc", wanted.Crc)
        .AddParam("calc_crc", *failure.WrongCrc)
        .AddParam("cdn", failure.Url.substr(0, failure.Url.size() - wanted.Path.size()))
        .Send();
}

}  // namespace

CubbyContentProvider::CubbyContentProvider(
    VNetwork& network, core::FileDataType contentType, const std::string& subfolder)
    : _network(network), _files(contentType, engine::Path("com.quellmoor.cubby") / subfolder) {
    const auto bytes = _files.GetData(RecordFile);
    if (!bytes) return;
    if (bytes->empty()) {
        Report(HandledExceptionReason::no_data, "CachedContentProvider", "data is null or empty");
    } else if (auto cached = core::ReadRecord<CubbyCachedContentData>(*bytes)) {  // reports damage by itself
        _cached = std::move(*cached);
    }
}

void CubbyContentProvider::SaveRecord() const {
    // Another thread does this, so that no frame waits for the disk when a picture comes.
    engine::Tasks().Queue("lists of content packs").Run([files = _files, record = _cached] {
        const auto bytes = core::WriteRecord(record);
        if (bytes && files.SaveData(RecordFile, *bytes)) return;
        Report(HandledExceptionReason::write_exception, "CachedContentProvider", "issue with updating file");
    });
}

bool CubbyContentProvider::IsCached(const std::string& path) const {
    return std::ranges::find(_cached.CachedData, path) != _cached.CachedData.end();
}

bool CubbyContentProvider::ContentCached(const std::string& path) const {
    const auto file = _files.GetSaveKey(path);
    return file && IsCached(path) && engine::Files().Exists(*file);
}

ContentPack CubbyContentProvider::OpenCached(const std::string& path) {
    if (!ContentCached(path)) return nullptr;
    const engine::Path file = *_files.GetSaveKey(path);
    const auto pack = engine::Pack::Open(file);
    if (pack) return *pack;
    ReportUnreadable(file.string(), pack.Fault());
    InvalidateContent(path);
    return nullptr;
}

void CubbyContentProvider::RequestContent(ContentPackRequest request) {
    const auto same = std::ranges::find_if(
        _downloads, [&](const SharedPtr& download) { return download->First.Path == request.Path; });
    if (same != _downloads.end()) {
        (*same)->Waiting.push_back(std::move(request));
        return;
    }
    if (request.CacheAvailable) {
        if (const ContentPack pack = OpenCached(request.Path)) {
            if (request.OnSuccess) request.OnSuccess(pack);
            return;
        }
    }
    const auto download = std::make_shared<Shared>(Shared{request, {request}});
    _downloads.push_back(download);
    Start(*download);
}

void CubbyContentProvider::Start(Shared& download) {
    const ContentPackRequest& request = download.First;
    WantedFile wanted{
        .Crc = request.Crc,
        .MostBytes = 32 * 1024 * 1024,
        .TimeOutSeconds = request.TimeOutSeconds,
        .RetryDelays = request.RetryDelays,
        .Priority = request.Priority,
        .InternetCheck = request.InternetCheck,
    };
    if (download.Network < request.Cdns.size()) {
        wanted.Urls = {request.Cdns[download.Network] + request.Path};
    }
    wanted.IsUsable = [&download](const std::string& bytes) {
        const auto pack = engine::Pack::Open(bytes);
        if (!pack) ReportUnreadable(download.First.Path, pack.Fault());
        if (pack) download.Pack = *pack;
        return pack.Ok();
    };
    download.Running = std::make_unique<Download>(_network, std::move(wanted), [&](const auto& result) {
        if (!result && ++download.Network < download.First.Cdns.size()) return Start(download);
        const bool isWantedInCache = std::ranges::any_of(
            download.Waiting, [](const ContentPackRequest& waiting) { return waiting.CacheAvailable; });
        if (result && isWantedInCache) Keep(download, result->Body());
        Finish(download);
    });
    download.Running->NetworkFailed.Add(*this, [&download](const DownloadFailure& failure) {
        if (failure.WrongCrc) ReportWrongCrc(download.First, failure);
    });
}

void CubbyContentProvider::Finish(const Shared& download) {
    const auto at =
        std::ranges::find_if(_downloads, [&](const SharedPtr& other) { return other.get() == &download; });
    // The download ends before its callbacks are called, because they may request the same path again.
    const SharedPtr finished = *at;
    _downloads.erase(at);
    for (const ContentPackRequest& request : finished->Waiting) {
        engine::Guarded("answer with a content pack", [&] {
            if (finished->Pack && request.OnSuccess) request.OnSuccess(finished->Pack);
            if (!finished->Pack && request.OnFailed) request.OnFailed();
        });
    }
}

/// Writes a file to the cache. The cache's record names the file only after the whole file is written.
void CubbyContentProvider::Keep(const Shared& download, const std::string& bytes) {
    const std::string& path = download.First.Path;
    const auto tell = [waiting = download.Waiting](bool isWritten) {
        for (const ContentPackRequest& request : waiting) {
            // If the file can't be written, those requests have failed that only wanted it in the cache.
            const bool hasFailed = !isWritten && !request.OnSuccess;
            if (isWritten && request.OnCached) engine::Guarded("answer about the cache", request.OnCached);
            if (hasFailed && request.OnFailed) engine::Guarded("answer about the cache", request.OnFailed);
        }
    };
    const auto file = _files.GetSaveKey(path);
    if (!file || path == RecordFile) {
        Report(HandledExceptionReason::invalid_value, path, "the path leaves the cache's folder");
        return tell(false);
    }
    engine::Tasks()
        .Queue(file->string())
        .Run([file = *file, bytes] { return engine::Files().WriteSpare(file, bytes); })
        .Then(*this, [this, path, tell](const engine::Result<void>& written) {
            if (written) {
                if (!IsCached(path)) _cached.CachedData.push_back(path);
                SaveRecord();  // even if nothing is new in it, because the player may have deleted its file
            } else {
                Report(HandledExceptionReason::write_exception, path, written.Fault());
            }
            tell(written.Ok());
        });
}

void CubbyContentProvider::InvalidateContent(const std::string& path) {
    const auto file = _files.GetSaveKey(path);
    if (!file || path == RecordFile) return;
    // The file is deleted after all writing to it that has already begun, and before its next download.
    engine::Tasks()
        .Queue(file->string())
        .Run([path, file = *file, cache = *_files.GetSaveKey(RecordFile)] {
            const auto removed = engine::Files().Remove(file);
            if (!removed) Report(HandledExceptionReason::write_exception, path, removed.Fault());
            // Also removes the folders that become empty, up to the first one with other files.
            std::error_code fault;
            for (engine::Path folder = file.parent_path(); folder != cache.parent_path();
                 folder = folder.parent_path()) {
                if (!std::filesystem::remove(folder, fault)) break;
            }
        })
        .Wait();
    if (std::erase(_cached.CachedData, path)) SaveRecord();
}

void CubbyContentProvider::ForceUseLastAttemptRequestContent(const std::string& path) {
    for (const SharedPtr& download : _downloads) {
        if (download->First.Path != path) continue;
        download->First.RetryDelays.clear();  // for the networks that follow
        download->Running->Hurry();
    }
}

}  // namespace platform
