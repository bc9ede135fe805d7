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
    void OnOpened(const StandingsState& standings) override { Show(standings); }
    void OnChanged(const StandingsState& standings) override { Show(standings); }
    void OnSubscribe() override;
    void OnClosed() override;

private:
    void Show(const StandingsState& standings);
    void ShowSteps(int won, int all);
    void Swing(float degrees);

    engine::Ref<core::LocalizedSdfTextField> _description, _levels;
    engine::Ref<engine::Node> _steps;  // one mark for each level; the others are copies of the first
    engine::Ref<engine::Node> _hand;

    int _levelsToGo = 0;
    float _reach = -1;  // degrees that the hand swings to each side; -1: it doesn't swing yet
    engine::Tween _swing;
};

}  // namespace tournaments
