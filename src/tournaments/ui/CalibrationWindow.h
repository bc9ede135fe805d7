#pragma once

#include "engine/tween/Tween.h"
#include "tournaments/ui/TournamentWindow.h"

namespace tournaments {

/// The screen for players who aren't in the standings yet. It shows how many levels they must still win. The
/// hand of its dial swings less with each won level.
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
    void ShowText();
    void ShowSteps(int won, int all);
    void Swing(float degrees);

    engine::Ref<core::LocalizedSdfTextField> _description, _levels;
    // A row with one mark for each level to win. All marks are copies of the first one.
    engine::Ref<engine::Node> _steps;
    engine::Ref<engine::Node> _hand;

    int _levelsToGo = 0;
    float _reach = -1;  // degrees that the dial's hand swings to each side; -1: it doesn't swing yet
    engine::Tween _swing;
};

}  // namespace tournaments
