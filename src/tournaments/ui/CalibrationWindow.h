#pragma once

#include "engine/tween/Tween.h"
#include "tournaments/ui/TournamentWindow.h"

namespace tournaments {

/// Before there are standings: how many levels the player still has to win. The fewer there are, the calmer
/// the hand of the dial.
class CalibrationWindow final : public TournamentWindow {
public:
    void Fields(engine::Visitor& visit);

    std::string ScreenId() const override { return "tournaments_calibration"; }

protected:
    std::string_view LogName() const override { return "tr_calibration"; }
    std::optional<int> LevelsToGo() const override { return _levelsToGo; }
    void OnOpened(const StandingsState& standings) override { ShowStandings(standings); }
    void OnChanged(const StandingsState& standings) override { ShowStandings(standings); }
    void OnSubscribe() override;
    void OnClosed() override;

private:
    void ShowStandings(const StandingsState& standings);
    void ShowSteps(int won, int all);
    void Swing(float degrees);

    engine::Ref<core::LocalizedSdfTextField> _description, _levels;
    engine::Ref<engine::Node> _steps;  // one for each level; the first is copied
    engine::Ref<engine::Node> _hand;

    int _levelsToGo = 0;
    float _reach = -1;  // how far the hand swings to each side; -1: it hasn't begun
    engine::Tween _swing;
};

}  // namespace tournaments
