#include "platform/network/Download.h"

#include "engine/base/Clock.h"

namespace platform {

std::optional<std::string> AddressAt(const std::string& network, const std::string& path) {
    const bool isWeb = network.starts_with("http://") || network.starts_with("https://");
    const bool isBelow =
        engine::FileStore::Inside("/", path).has_value() && path.find(':') == std::string::npos;
    if (!isWeb || !isBelow) return std::nullopt;
    return network + (network.ends_with('/') ? "" : "/") + path;
}

Download::Download(VNetwork& network, WantedFile wanted, Done done)
    : _network(network), _wanted(std::move(wanted)), _done(std::move(done)) {
    constexpr std::size_t mostNetworks = 10;  // if the service names more networks, the others aren't tried
    if (_wanted.Urls.size() > mostNetworks) _wanted.Urls.resize(mostNetworks);
    engine::Run(*this, [this] { return Work(); });
}

Download::~Download() {
    if (_network) _network->Abort(_request);
}

engine::Routine Download::Work() {
    const auto life = GetLife();  // callbacks may destroy this object
    DownloadFailure last;
    last.Message = "no content network";
    co_await engine::Until([&] { return _network && _network->IsInitialized(); });
    for (std::size_t round = 0;; ++round) {
        bool mayPass = false;
        for (std::size_t i = 0; i < _wanted.Urls.size(); ++i) {
            const auto end = Start(i);
            co_await engine::Until([&] { return end->has_value(); });
            if ((*end)->Ok()) {
                const Done done = std::move(_done);
                if (done) done(**end);
                co_return;
            }
            last = (*end)->Fault();
            mayPass |= last.MayPassByItself;
            // Without a connection the other networks can't be reached either.
            last.EndsRound =
                i + 1 == _wanted.Urls.size() || last.Reason == VNetworkRequestFailedReason::NoInternet;
            NetworkFailed.Raise(last);
            if (!life->Lasts()) co_return;
            if (last.EndsRound) break;
        }
        if (!mayPass || _isHurried || !_wanted.InternetCheck || round == _wanted.RetryDelays.size()) break;
        const double end = engine::Clock().Time + _wanted.RetryDelays[round];
        co_await engine::Until([&] { return _isHurried || engine::Clock().Time >= end; });
    }
    const Done done = std::move(_done);
    if (done) done(last);
}

std::shared_ptr<Download::End> Download::Start(std::size_t network) {
    const auto end = std::make_shared<End>();
    VNetworkRequestModel model{
        .Url = _wanted.Urls[network],
        .File = VNetworkFile{_wanted.File, _wanted.Size, _wanted.Crc},
        .Priority = _wanted.Priority,
        .TimeOutSeconds = _wanted.TimeOutSeconds,
        .InternetCheck = _wanted.InternetCheck,
        .RetryDelays = {},
        .MostBytes = _wanted.Size ? _wanted.Size : _wanted.MostBytes,
    };
    model.OnSuccess = [end, network, asked = engine::Clock().Real(), isUsable = _wanted.IsUsable](
                          const VNetworkRequestSucceedResult& result) {
        if (!isUsable || isUsable(result.Body())) {
            const auto seconds = static_cast<float>(engine::Clock().Real() - asked);
            *end = DownloadedFile{result.Url, result.DownloadHandler, seconds};
            return;
        }
        DownloadFailure failure{{result.Url, VNetworkRequestFailedReason::DataProcessingError}, network};
        failure.ResponseCode = result.ResponseCode;
        failure.Message = "the file is of no use";
        failure.IsBadFile = true;
        *end = failure;
    };
    model.OnFailed = [end, network](const VNetworkRequestFailedResult& result) {
        DownloadFailure failure{result, network};
        const auto& came = result.DownloadHandler;
        const bool isStored = came && came->Error().empty();
        failure.IsBadFile = isStored && result.Reason == VNetworkRequestFailedReason::DataProcessingError;
        if (failure.IsBadFile) failure.MayPassByItself = false;
        if (failure.IsBadFile && came->IsOther()) failure.WrongCrc = came->Crc();
        *end = failure;
    };
    _request = _network->Get(std::move(model));
    return end;
}

}  // namespace platform
