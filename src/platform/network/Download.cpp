#include "platform/network/Download.h"

#include "core/data/Crc32Algorithm.h"
#include "engine/base/Clock.h"

namespace platform {

std::optional<std::string> AddressAt(const std::string& network, const std::string& path) {
    const bool isWeb = network.starts_with("http://") || network.starts_with("https://");
    const bool isBelow =
        engine::FileStore::Inside("/", path).has_value() && path.find(':') == std::string::npos;
    if (!isWeb || !isBelow) return std::nullopt;
    return network + (network.ends_with('/') ? "" : "/") + path;
}

/// Counts what arrives from one network.
class Download::Checks final : public engine::BodyCheck {
public:
    explicit Checks(const WantedFile& wanted) : _wantedSize(wanted.Size), _wantedCrc(wanted.Crc) {}

    void Begin() override { _size = _crc = 0; }
    bool Add(std::string_view bytes) override {
        _size += bytes.size();
        _crc = core::Crc32Algorithm::Append(_crc, bytes);
        return Judge(_wantedSize == 0 || _size <= _wantedSize);
    }
    bool End() override {
        return Judge((_wantedSize == 0 || _size == _wantedSize) && (_wantedCrc == 0 || _crc == _wantedCrc));
    }

    std::uint32_t Crc() const { return _crc; }
    bool HasRefused() const { return _hasRefused; }
    bool HasWrongCrc() const { return _hasRefused && (_wantedSize == 0 || _size == _wantedSize); }

private:
    bool Judge(bool isFine) {
        _hasRefused = !isFine;
        return isFine;
    }

    std::uint64_t _wantedSize;
    std::uint32_t _wantedCrc;
    std::uint64_t _size = 0;
    std::uint32_t _crc = 0;
    bool _hasRefused = false;
};

/// One network's chance. The request writes its end into it, and may outlive the download.
struct Download::Attempt {
    std::shared_ptr<Checks> Found;
    std::optional<engine::Result<DownloadedFile, DownloadFailure>> End;
};

Download::Download(VNetwork& network, WantedFile wanted, Done done)
    : _network(network), _wanted(std::move(wanted)), _done(std::move(done)) {
    engine::Run(*this, [this] { return Work(); });
}

Download::~Download() {
    if (_network) _network->Abort(_request);
}

engine::Routine Download::Work() {
    const auto life = GetLife();  // callbacks may end this object
    DownloadFailure last;
    last.Message = "no content network";
    co_await engine::Until([&] { return _network && _network->IsInitialized(); });
    for (std::size_t round = 0;; ++round) {
        bool mayPass = false;
        for (std::size_t i = 0; i < _wanted.Urls.size(); ++i) {
            const auto attempt = Start(i);
            co_await engine::Until([&] { return attempt->End.has_value(); });
            if (attempt->End->Ok()) {
                const Done done = std::move(_done);
                if (done) done(*attempt->End);
                co_return;
            }
            last = attempt->End->Fault();
            mayPass |= last.MayPassByItself;
            last.EndsRound =
                i + 1 == _wanted.Urls.size() ||
                last.Reason == VNetworkRequestFailedReason::NoInternet;  // the others are no nearer
            NetworkFailed.Raise(last);
            if (!life->Lasts()) co_return;
            if (last.EndsRound) break;
        }
        if (!mayPass || _isHurried || round == _wanted.RetryDelays.size()) break;
        const double end = engine::Clock().Time + _wanted.RetryDelays[round];
        co_await engine::Until([&] { return _isHurried || engine::Clock().Time >= end; });
    }
    const Done done = std::move(_done);
    if (done) done(last);
}

std::shared_ptr<Download::Attempt> Download::Start(std::size_t network) {
    const auto attempt = std::make_shared<Attempt>();
    attempt->Found = std::make_shared<Checks>(_wanted);
    VNetworkRequestModel model{
        .Url = _wanted.Urls[network],
        .File = _wanted.File,
        .Priority = _wanted.Priority,
        .TimeOutSeconds = _wanted.TimeOutSeconds,
        .RetryDelays = {},
        .MostBytes = _wanted.MostBytes,
        .Check = attempt->Found,
    };
    model.OnSuccess = [attempt, network, isUsable = _wanted.IsUsable](
                          const VNetworkRequestSucceedResult& result) {
        if (!isUsable || isUsable(result.Body())) {
            attempt->End = DownloadedFile{
                result.Url, result.DownloadHandler, attempt->Found->Crc(), result.LastAttemptSeconds};
            return;
        }
        DownloadFailure failure{{result.Url, VNetworkRequestFailedReason::DataProcessingError}, network};
        failure.ResponseCode = result.ResponseCode;
        failure.Message = "the file is of no use";
        failure.IsBadFile = true;
        attempt->End = failure;
    };
    model.OnFailed = [attempt, network](const VNetworkRequestFailedResult& result) {
        DownloadFailure failure{result, network};
        failure.IsBadFile = attempt->Found->HasRefused();
        if (failure.IsBadFile) failure.MayPassByItself = false;
        if (attempt->Found->HasWrongCrc()) failure.WrongCrc = attempt->Found->Crc();
        attempt->End = failure;
    };
    _request = _network->Get(std::move(model));
    return attempt;
}

}  // namespace platform
