#pragma once

#include "awards/state/AwardsManager.h"
#include "events/core/life/EventList.h"
#include "events/core/life/StagesBalance.h"
#include "gallery/events/SampleEvent.h"
#include "gameplay/records/GameProfileManager.h"
#include "platform/native/IQuellAppController.h"
#include "platform/packed/HashValue.h"
#include "tests/FeatureTest.h"

#include <map>
#include <memory>
#include <optional>
#include <string>
#include <utility>
#include <vector>

namespace events {

/// A package with the levels of an event. `Set` makes it from the lengths of the event's stages, and each
/// stage gets an award.
class LevelFiles final : public LevelsPackage {
public:
    void Set(const std::string& name, const std::vector<std::uint32_t>& stages, std::uint32_t hintsAt = 0) {
        StagesBalance balance;
        std::uint32_t level = 0;
        for (const std::uint32_t count : stages) {
            auto& stage = balance.Stages.emplace_back();
            for (std::uint32_t i = 0; i < count; ++i) {
                StagesBalance::Level one;
                one.LevelId = "level" + std::to_string(level++);
                stage.Levels.push_back(one);
            }
            const auto number = static_cast<std::uint32_t>(balance.Awards.size());
            balance.Awards.push_back({.AwardValue = number, .Level = level});
        }
        if (hintsAt > 0) balance.Rewards = {{EventsRewardType::Hints, hintsAt, 2}};
        _files[name] = core::WriteRecord(balance).ValueOr("");
    }
    void Put(const std::string& name, std::string bytes) { _files[name] = std::move(bytes); }
    void Break(const std::string& name) { _files[name].resize(20); }

    std::optional<std::string> Read(std::uint32_t hash) const override {
        for (const auto& [name, bytes] : _files) {
            if (platform::HashValue::Hash(name) == hash) return bytes;
        }
        return std::nullopt;
    }

private:
    std::map<std::string, std::string> _files;
};

/// The packages of an event, which all are there from the start.
class Packages final : public EventPackages {
public:
    Packages(const EventTypeInfo& kind, const LevelFiles& levels, const std::string& event)
        : _levels(levels), _content(kind, event) {}

    void Start() override {}
    void Offer(const PackageList&) override {}
    void Open() override {
        _isOpen = true;
        for (const auto type : {EventPackageType::Banner,
                 EventPackageType::Resources,
                 EventPackageType::Localization,
                 EventPackageType::Levels}) {
            Ready.Raise(type);
        }
    }
    void Hurry() override {}
    void Remove() override {}
    bool IsDownloaded(EventPackageType) const override { return true; }
    bool IsDownloaded() const override { return true; }
    bool IsReady(EventPackageType) const override { return _isOpen; }
    bool IsReady() const override { return _isOpen; }
    bool IsBusy() const override { return false; }
    std::optional<PackageCallbackReason> Trouble() const override { return std::nullopt; }
    bool IsHaveSpaceToDownload() const override { return true; }
    const EventContent& Content() const override { return _content; }
    const LevelsPackage* Levels() const override { return _isOpen ? &_levels : nullptr; }
    void ReDownload(EventPackageType, const std::string&) override {}

private:
    const LevelFiles& _levels;
    gallery::SampleEvent _content;
    bool _isOpen = false;
};

/// A test with one event of a kind in the real game. The event has just been offered. It looks like the
/// gallery's event `sample`.
template <class KindProgress>
class EventKindTest : public FeatureTest {
protected:
    EventKindTest(const EventTypeInfo& kind, std::string sample) : _kind(kind), _sample(std::move(sample)) {}
    ~EventKindTest() override { _events.reset(); }

    /// Starts the game, or starts it again, and offers the event.
    void Begin() {
        _events.reset();
        if (Game) {
            Restart();
        } else {
            Start();
        }
        Settle();
        _host.emplace(Host());
        _events.emplace(_kind, *_host);
        MasterConfigEvent offer{.Meta = {_kind.Id, 7, 1, _sample, 7 * 24 * 3600, {}}};
        for (std::uint32_t type = 1; type <= 4; ++type) {
            offer.Packages.push_back({static_cast<EventPackageType>(type), type, 1, 1, "url", 0});
        }
        offer.Awards = {{501, 0}, {502, 1}, {503, 2}};
        offer.SpecificConfigData = {0};
        _events->SetEvents({offer});
    }

    EventsHost Host() {
        return {.Settings = _settings,
            .Storage = Game->Get<core::LocalStorage>(),
            .App = Game->Get<platform::IQuellAppController>(),
            .Profile = Game->Get<gameplay::GameProfileManager>(),
            .CountedModes = {},
            .OpenPackages = [this](auto&&...) { return std::make_unique<Packages>(_kind, _levels, _sample); },
            .RemovePackages = [](const EventPackagesData&) {}};
    }
    LiveEvent& Event() { return *_events->Find(7); }
    KindProgress& Progress() { return static_cast<KindProgress&>(Event().Progress()); }

    LevelFiles _levels;
    EventsSettings _settings;
    const EventTypeInfo& _kind;
    std::optional<EventsHost> _host;
    std::optional<EventList> _events;

private:
    std::string _sample;
};

}  // namespace events
