#include "platform/contentpacks/CubbyContentProvider.h"

#include "core/data/Crc32Algorithm.h"
#include "core/serializer/Records.h"
#include "engine/run/Tasks.h"
#include "platform/analytics/QuellMoorAnalytics.h"

#include <algorithm>

namespace platform {

namespace {

constexpr auto recordFile = "cubby_content.data";
constexpr auto version = "1.3.0";

void Report(HandledExceptionReason reason, std::string object, std::string message) {
    QuellMoorAnalytics::HandledException(
        {"cubby", "cubby", reason, std::move(object), std::move(message), version});
}

}  // namespace

CubbyContentProvider::CubbyContentProvider(
    VNetwork& network, core::FileDataType contentType, const std::string& subfolder)
    : _network(network), _files(contentType, engine::Path("com.quellmoor.cubby") / subfolder) {
    const auto bytes = _files.GetData(recordFile);
    if (!bytes) return;
    if (bytes->empty()) {
        Report(HandledExceptionReason::no_data, "CachedContentProvider", "data is null or empty");
    } else if (auto cached = core::ReadRecord<CubbyCachedContentData>(*bytes)) {
        _cached = std::move(*cached);
    } else {
        Report(HandledExceptionReason::read_exception, "CachedContentProvider", cached.Fault().Reason);
    }
}

void CubbyContentProvider::SaveRecord() const {
    const auto bytes = core::WriteRecord(_cached);
    if (bytes && _files.SaveData(recordFile, *bytes)) return;
    Report(HandledExceptionReason::write_exception, "CachedContentProvider", "issue with updating file");
}

bool CubbyContentProvider::IsCached(const std::string& path) const {
    return std::find(_cached.CachedData.begin(), _cached.CachedData.end(), path) != _cached.CachedData.end();
}

ContentPack CubbyContentProvider::OpenCached(const std::string& path) {
    const auto file = _files.GetSaveKey(path);
    if (!file || !IsCached(path) || !engine::Files().Exists(*file)) return nullptr;
    const auto pack = engine::Pack::Open(*file);
    if (pack) return *pack;
    Report(HandledExceptionReason::read_exception, path, pack.Fault());
    InvalidateContent(path);
    return nullptr;
}

void CubbyContentProvider::RequestContent(ContentPackRequest request) {
    const auto same = std::find_if(_downloads.begin(), _downloads.end(), [&](const DownloadPtr& download) {
        return download->First.Path == request.Path;
    });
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
    const auto download = std::make_shared<Download>(Download{request, {request}});
    _downloads.push_back(download);
    Start(download);
}

void CubbyContentProvider::Start(const DownloadPtr& download) {
    const ContentPackRequest& wanted = download->First;
    if (download->Cdn >= wanted.Cdns.size()) return Finish(download, nullptr);
    VNetworkRequestModel model{.Url = wanted.Cdns[download->Cdn] + wanted.Path,
        .Priority = wanted.Priority,
        .TimeOutSeconds = wanted.TimeOutSeconds,
        .RetryDelays = wanted.RetryDelays};
    model.OnSuccess = engine::Guard(*this, [this, download](const VNetworkRequestSucceedResult& result) {
        OnDownloaded(download, result.Body());
    });
    model.OnFailed =
        engine::Guard(*this, [this, download](const VNetworkRequestFailedResult&) { TryNext(download); });
    download->NetworkRequest = _network.Get(std::move(model));
    if (download->NetworkRequest == 0) Finish(download, nullptr);  // the queue isn't ready
}

void CubbyContentProvider::OnDownloaded(const DownloadPtr& download, const std::string& bytes) {
    const ContentPackRequest& wanted = download->First;
    const std::uint32_t crc = core::Crc32Algorithm::Compute(bytes);
    if (wanted.Crc != 0 && crc != wanted.Crc) {
        QuellMoorAnalytics::Create("cubby_crcfail")
            .AddParam("module", "cubby")
            .AddParam("version", version)
            .AddParam("path", wanted.Path)
            .AddParam("exp_crc", wanted.Crc)
            .AddParam("calc_crc", crc)
            .AddParam("cdn", wanted.Cdns[download->Cdn])
            .Send();
        return TryNext(download);
    }
    const auto pack = engine::Pack::Open(bytes);
    if (!pack) {
        Report(HandledExceptionReason::read_exception, wanted.Path, pack.Fault());
        return TryNext(download);
    }
    const bool isWantedInCache = std::any_of(download->Waiting.begin(),
        download->Waiting.end(),
        [](const ContentPackRequest& request) { return request.CacheAvailable; });
    if (isWantedInCache) Keep(wanted.Path, bytes);
    Finish(download, *pack);
}

void CubbyContentProvider::TryNext(const DownloadPtr& download) {
    ++download->Cdn;
    Start(download);
}

void CubbyContentProvider::Finish(const DownloadPtr& download, const ContentPack& pack) {
    std::erase(_downloads, download);
    for (const ContentPackRequest& request : download->Waiting) {
        engine::Guarded("answer with a content pack", [&] {
            if (pack && request.OnSuccess) request.OnSuccess(pack);
            if (!pack && request.OnFailed) request.OnFailed();
        });
    }
}

/// The record names the file once it lies there whole.
void CubbyContentProvider::Keep(const std::string& path, const std::string& bytes) {
    const auto file = _files.GetSaveKey(path);
    if (!file || path == recordFile) {
        return Report(HandledExceptionReason::invalid_value, path, "the path leaves the cache's folder");
    }
    engine::Tasks()
        .Queue(file->string())
        .Run([file = *file, bytes] { return engine::Files().Write(file, bytes); })
        .Then(*this, [this, path](const engine::Result<void>& written) {
            if (!written) return Report(HandledExceptionReason::write_exception, path, written.Fault());
            if (IsCached(path)) return;
            _cached.CachedData.push_back(path);
            SaveRecord();
        });
}

void CubbyContentProvider::InvalidateContent(const std::string& path) {
    const auto file = _files.GetSaveKey(path);
    if (!file || path == recordFile) return;
    // After whatever is being written there, and before the next download can be.
    engine::Tasks()
        .Queue(file->string())
        .Run([file = *file] { return engine::Files().Remove(file).Ok(); })
        .Wait();
    if (std::erase(_cached.CachedData, path)) SaveRecord();
}

void CubbyContentProvider::ForceUseLastAttemptRequestContent(const std::string& path) {
    for (const DownloadPtr& download : std::vector(_downloads)) {
        if (download->First.Path == path) _network.ForceRunLastAttempt(download->NetworkRequest);
    }
}

}  // namespace platform
