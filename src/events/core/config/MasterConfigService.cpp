#include "events/core/config/MasterConfigService.h"

#include "core/container/ProjectContext.h"
#include "core/serializer/Records.h"
#include "engine/base/Format.h"
#include "engine/data/ValueText.h"
#include "engine/device/Device.h"
#include "engine/run/App.h"
#include "engine/run/Tasks.h"
#include "events/core/packages/CoreFiles.h"
#include "events/core/reports/EventsCoreAnalytics.h"
#include "platform/config/IQuellAbController.h"
#include "platform/native/IQuellAppController.h"

namespace events {

namespace {

platform::IQuellAbController& TestGroups() {
    return *core::ProjectContext::GetInstance<platform::IQuellAbController>();
}

engine::Path StoredFile() {
    return CoreFiles() / "master_config";
}
engine::TaskPool::KeyQueue Jobs() {
    return engine::Tasks().Queue(StoredFile().string());
}

}  // namespace

MasterConfigService::MasterConfigService(const EventsSettings& settings,
    platform::VNetwork& network,
    platform::IQuellAppController& app,
    std::function<OffersQuestion()> question)
    : _settings(settings), _question(std::move(question)),
      _server(*this, network, {.Order = platform::AskOrder::NewestOnly}) {
    app.SessionStateChanged.Add(*this, [this](platform::QuellSessionState state) {
        if (state == platform::QuellSessionState::started && _isStarted) Ask();
    });
}

void MasterConfigService::Forget() {
    // An earlier write of the server's answer ends first. If the stored answer can't be deleted, the server's
    // next answer replaces it.
    Jobs().Run([file = StoredFile()] { (void)engine::Files().Remove(file); }).Wait();
}

void MasterConfigService::Start() {
    Read();
    _isStarted = true;
    if (_current) Received.Raise(MasterConfig(*_current));
    Ask();
}

void MasterConfigService::Ask() {
    engine::Run(*this, [this] { return Send(); });
}

engine::Routine MasterConfigService::Send() {
    co_await TestGroups().Arrival();
    const OffersQuestion question = _question();
    if (question.Kinds.empty()) co_return;
    engine::HttpHeaders headers{
        {"X-Quell-Version", engine::Device().Version()},
        {"X-Quell-Module-Version", CoreVersion},
        {"X-Quell-AB", TestGroups().GroupsText()},
    };
    if (!question.Held.empty()) {
        headers.emplace_back("X-Quell-Cached",
            engine::Join(question.Held, ",", [](std::uint32_t event) { return std::to_string(event); }));
    }
    if (!_settings.BannerType.empty()) headers.emplace_back("X-Quell-Banner-Type", _settings.BannerType);
    headers.emplace_back("X-Quell-Submodule-Version", question.Kinds);
    _server.Get({.Url = _settings.ConfigUrl,
                    .Headers = std::move(headers),
                    .TimeOutSeconds = static_cast<float>(_settings.TimeoutConfig)},
        [this, held = question.Held](const platform::AskResult<std::string>& result) {
            if (!result) {
                const auto& fault = result.Fault();
                return CoreMeta.Send("lo_download_error", {"config", fault.Reason, fault.Message, fault.Url});
            }
            // The server hasn't heard of events that have begun since. Its answer would end them.
            if (_question().Held != held) return Ask();
            if (Take(*result)) Received.Raise(MasterConfig(*_current));
        });
}

void MasterConfigService::Read() {
    if (!engine::Files().Exists(StoredFile())) return;
    const auto report = [](const char* reason, const std::string& message) {
        Failures.Report("master_config", reason, "cached_config", message);
    };
    const auto bytes = engine::Files().Read(StoredFile());
    if (!bytes) return report("read_exception", bytes.Fault());
    if (bytes->empty()) return report("no_data", "file bytes are null");
    auto config = core::ReadRecord<MasterConfig>(*bytes);
    if (!config) return report("parse_error", config.Fault().Reason);
    _current = std::move(*config);
    _bytes = *bytes;
}

bool MasterConfigService::Take(const platform::Answer<std::string>& reply) {
    const std::string bytes = reply.New.value_or(""), &url = _settings.ConfigUrl;
    auto answer = core::ReadRecord<MasterConfig>(bytes);
    if (!answer) {
        Failures.Report(url,
            "parse_error",
            "config",
            engine::Format(
                "response code: {0}. parse exception: {1}", reply.ResponseCode, answer.Fault().Reason));
        return false;
    }
    if (!answer->Success) {
        const std::string errors = engine::Join(answer->Errors, ", ");
        CoreMeta.Send("lo_download_error",
            {"config", "Backend", errors.empty() ? "unknown server errors (empty)" : errors, url});
        return false;
    }
    _isFresh = true;
    if (_current && _current->IsSameAs(*answer)) return true;
    _current = std::move(*answer);
    _bytes = bytes;
    Store();
    return true;
}

void MasterConfigService::Store() const {
    Jobs()
        .Run([file = StoredFile(), bytes = _bytes] { return engine::Files().WriteSpare(file, bytes); })
        .Then(engine::App::Current(), [](const engine::Result<void>& written) {
            if (!written) Failures.Report("master_config", "write_exception", "config", written.Fault());
        });
}

}  // namespace events
