#pragma once

#include "events/core/life/EventFiles.h"
#include "events/core/life/EventGifts.h"
#include "events/core/life/LiveEvent.h"
#include "events/core/life/StagesBalance.h"

#include <algorithm>
#include <optional>
#include <string>
#include <utility>

namespace events {

/// What the progress of maps and postcards has in common: levels in stages, and a balance of what they give.
/// The player gets awards and rewards at once, in the same `core::Deed` as the win. The screen shows them
/// later.
///
/// `Data` is the record of one event, "progresses/ID". Its `ProgressData` says whether all is won, and
/// whether the screen has yet to show the latest win.
template <class Data>
class StagesProgress : public EventProgress {
public:
    std::optional<std::uint8_t> Use(const LevelsPackage& levels, std::uint8_t segment) final;
    void OnLevel(LevelMoment moment, const EventPlayRequest& request, std::uint32_t timeSec) final;

    EventLevelMode LevelMode() const final {
        return _balance && _balance->Meta.IsUniversal ? EventLevelMode::Universal : EventLevelMode::Self;
    }
    UnseenStep Unseen() const final;
    void ApplyWatchedStep() override;
    std::uint32_t Onboarding() const final { return _data->Onboarding; }
    void SetOnboarding(std::uint32_t steps) final {
        _data->Onboarding = steps;
        _data.SaveLater();
    }

protected:
    StagesProgress(LiveEvent& event, core::LocalStorage& storage, const char* folder)
        : EventProgress(event),
          _data(OpenRecord<Data>(storage, event.Info(), folder, "progresses/" + std::to_string(event.Id()))) {
    }

    /// Why a balance without faults doesn't fit this event, which began with another one; empty: it fits.
    virtual std::string FaultsNow(const StagesBalance&) const { return {}; }
    /// Adapts the stored progress to the balance, which may have changed since the last run.
    virtual void FitToBalance() = 0;
    virtual std::uint32_t LevelsWon() const = 0;
    virtual bool IsAtStageStart() const = 0;
    virtual void SetLevelProgress(const std::string& levelId, float progress) = 0;
    virtual void WinLevel(const std::string& levelId, std::uint32_t timeSec) = 0;

    auto& Now() { return _data->ProgressData; }
    const auto& Now() const { return _data->ProgressData; }
    /// Gives the player what the latest win brought.
    void GiveUnseen() {
        const UnseenStep won = Unseen();
        if (won.HasGifts()) ClaimGifts(_event, won.Award, won.Rewards);
    }

    core::SavedRecord<Data> _data;
    std::optional<StagesBalance> _balance;
};

template <class Data>
std::optional<std::uint8_t> StagesProgress<Data>::Use(const LevelsPackage& levels, std::uint8_t segment) {
    auto balance = StagesBalance::Read(
        levels,
        _event.Info().Balance,
        segment,
        [this](const StagesBalance& read) {
            const std::string faults = _event.Info().FaultsOfBalance(read);
            return faults.empty() ? FaultsNow(read) : faults;
        },
        [this](const std::string& fault, bool isDamaged) {
            const auto* package = FindPackage(_event.Offer().Packages, EventPackageType::Levels);
            const std::string name = "levels_" + std::to_string(package ? package->PackageId : 0);
            if (isDamaged) {
                _event.Meta().Failures().Report(
                    "packages", "parse_error", "ev_" + std::to_string(_event.Id()) + "_" + name, fault);
            } else {
                _event.Meta().Send("lo_validation_error", {"package_" + name, fault});
            }
        });
    if (!balance) return std::nullopt;
    _balance = std::move(*balance);
    FitToBalance();
    return segment;
}

template <class Data>
void StagesProgress<Data>::OnLevel(
    LevelMoment moment, const EventPlayRequest& request, std::uint32_t timeSec) {
    switch (moment) {
    case LevelMoment::Started:
        break;
    case LevelMoment::Moved:
        return SetLevelProgress(request.LevelId, std::clamp(request.Progress, 0.0f, 1.0f));
    case LevelMoment::Won:
        return WinLevel(request.LevelId, timeSec);
    case LevelMoment::Lost:
        return SetLevelProgress(request.LevelId, 0);
    }
}

template <class Data>
UnseenStep StagesProgress<Data>::Unseen() const {
    if (!Now().HasUnwatchedStep || !_balance) return {};
    UnseenStep step{.IsStageChange = !Now().IsCompleted && IsAtStageStart(),
        .Award = std::nullopt,
        .Rewards = _balance->RewardsAt(LevelsWon())};
    if (const auto value = _balance->AwardValueAt(LevelsWon())) step.Award = _event.Offer().AwardOf(*value);
    return step;
}

template <class Data>
void StagesProgress<Data>::ApplyWatchedStep() {
    if (!Now().HasUnwatchedStep) return;
    Now().HasUnwatchedStep = false;
    _data.SaveLater();
}

}  // namespace events
