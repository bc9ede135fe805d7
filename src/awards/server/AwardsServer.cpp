#include "awards/server/AwardsServer.h"

#include <utility>

namespace awards {

using platform::Answering, platform::AskResult, platform::Question;

namespace {

Question QuestionTo(const std::string& url) {
    return {.Url = url, .Headers = {{"Content-Type", "application/octet-stream"}}};
}

}  // namespace

AwardsServer::AwardsServer(platform::VNetwork& network, std::shared_ptr<const AwardsManagerSettings> settings)
    : _settings(std::move(settings)), _catalog(*this, network), _migrate(*this, network),
      _userAwards(*this, network), _posts(*this, network) {}

template <class T, class Body>
Answering<T> AwardsServer::PostUnlessDown(platform::Ask<T>& ask, Question question, const Body& body) {
    const auto answer = std::make_shared<std::optional<AskResult<T>>>();
    const auto take = [this, answer](const AskResult<T>& result) {
        const int code = result ? 0 : result.Fault().ResponseCode;
        _isDown |= code >= 500 && code <= 599;
        *answer = result;
    };
    const bool isSent = !_isDown && ask.Post(std::move(question), body, take).Ok();
    if (!isSent) *answer = platform::VNetworkRequestFailedResult{};
    return Answering<T>(answer);
}

Answering<std::string> AwardsServer::AskCatalog(
    const std::string& etag, const std::string& language, const std::vector<std::string>& groups) {
    auto question = QuestionTo(_settings->AwardsServer + "awards");
    question.Headers.emplace_back("accept-language", language);
    question.Etag = etag;
    question.OnFailedAttempt = [this](const platform::VNetworkRequestFailedResult& failure) {
        _catalogLacksNetwork = failure.Reason == platform::VNetworkRequestFailedReason::NoInternet;
    };
    return PostUnlessDown(_catalog, std::move(question), AwardsCatalogRequestModel{groups, {}});
}

void AwardsServer::TryCatalogWithNetwork() {
    if (std::exchange(_catalogLacksNetwork, false)) _catalog.TryAgain();
}

Answering<AwardsMigrationResponseModel> AwardsServer::Migrate(const std::vector<std::string>& names) {
    return PostUnlessDown(
        _migrate, QuestionTo(_settings->AwardsServer + "migrate"), AwardsMigrationRequestModel{names});
}

Answering<UserAwardsResponseModel> AwardsServer::AskUserAwards(std::int64_t since) {
    auto question = QuestionTo(_settings->ProfileServer);
    if (since > 0) question.Headers.emplace_back("x-quell-from", std::to_string(since));
    return _userAwards.Get(std::move(question));
}

Answering<UserClaimedAwardsModel> AwardsServer::Post(const UserClaimedAwardsModel& awards) {
    return _posts.Post(QuestionTo(_settings->ProfileServer), awards);
}

void AwardsServer::ForgetPlayer() {
    _migrate.Cancel();
    _userAwards.Cancel();
    _posts.Cancel();
}

}  // namespace awards
