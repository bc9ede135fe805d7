#include "awards/server/AwardsServer.h"

#include "engine/run/Posted.h"

#include <utility>

namespace awards {

using platform::VNetworkRequestFailedResult;

AwardsServer::AwardsServer(platform::VNetwork& network, std::shared_ptr<const AwardsManagerSettings> settings)
    : _settings(std::move(settings)), _catalog(*this, network), _migrate(*this, network),
      _userAwards(*this, network), _posts(*this, network) {}

platform::Question AwardsServer::QuestionTo(const std::string& url) const {
    return {.Url = url, .Headers = {{"Content-Type", "application/octet-stream"}}};
}

void AwardsServer::Follow(const VNetworkRequestFailedResult& failure) {
    const int code = failure.ResponseCode;
    if (_errorCode == 0 && code >= 500 && code <= 599) _errorCode = code;
}

bool AwardsServer::IsRefused(std::function<void(const VNetworkRequestFailedResult&)> failed) {
    if (_errorCode == 0) return false;
    VNetworkRequestFailedResult refusal;
    refusal.Reason = platform::VNetworkRequestFailedReason::ResponseCode;
    refusal.ResponseCode = _errorCode;
    engine::Post(engine::Guard(*this, [failed, refusal] { failed(refusal); }));
    return true;
}

void AwardsServer::AskCatalog(const std::string& mark,
    const std::string& language,
    std::vector<std::string> groups,
    platform::Ask<std::string>::Done done) {
    if (IsRefused(done)) return;
    auto question = QuestionTo(_settings->AwardsServer + "awards");
    question.Headers.emplace_back("accept-language", language);
    question.Etag = mark;
    const auto sent = _catalog.Post(std::move(question),
        AwardsCatalogRequestModel{std::move(groups), {}},
        [this, done](const platform::AskResult<std::string>& result) {
            if (!result) Follow(result.Fault());
            done(result);
        });
    if (!sent) engine::Post(engine::Guard(*this, [done] { done(VNetworkRequestFailedResult{}); }));
}

void AwardsServer::Migrate(std::vector<std::string> names,
    std::function<void(const std::vector<AwardsMigrationResponseAwardModel>*)> done) {
    const auto fail = [done](const auto&...) { done(nullptr); };
    if (IsRefused(fail)) return;
    const auto sent = _migrate.Post(QuestionTo(_settings->AwardsServer + "migrate"),
        AwardsMigrationRequestModel{std::move(names)},
        [this, done](const auto& result) {
            if (!result) Follow(result.Fault());
            done(result && result->New ? &result->New->awards : nullptr);
        });
    if (!sent) engine::Post(engine::Guard(*this, fail));
}

void AwardsServer::AskUserAwards(std::int64_t since, platform::Ask<UserAwardsResponseModel>::Done done) {
    auto question = QuestionTo(_settings->ProfileServer);
    if (since >= 1) question.Headers.emplace_back("x-quell-from", std::to_string(since));
    _userAwards.Get(std::move(question), std::move(done));
}

void AwardsServer::Post(const UserClaimedAwardsModel& awards,
    std::function<void(const std::vector<UserClaimedAwardModel>*)> done) {
    const auto sent = _posts.Post(QuestionTo(_settings->ProfileServer), awards, [done](const auto& result) {
        done(result && result->New ? &result->New->awards : nullptr);
    });
    if (!sent) engine::Post(engine::Guard(*this, [done] { done(nullptr); }));
}

void AwardsServer::ForgetPlayer() {
    _migrate.Cancel();
    _userAwards.Cancel();
    _posts.Cancel();
}

}  // namespace awards
