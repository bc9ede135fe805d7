#include "tournaments/ui/CalibrationWindow.h"

#include "core/runtime/Delays.h"
#include "engine/scene/Clone.h"
#include "engine/tween/Targets.h"
#include "tournaments/ui/CalibrationText.h"
#include "tournaments/ui/popups/TournamentPopups.h"
#include "ui/themes/ThemeManager.h"

#include <algorithm>
#include <utility>

namespace tournaments {

void CalibrationWindow::Fields(engine::Visitor& visit) {
    TournamentWindow::Fields(visit);
    VISIT(_description, _levels, _steps, _hand);
}

void CalibrationWindow::OnSubscribe() {
    core::DelayFrames(*this, [this] {
        if (IsSubscribed()) ShowTutorialOnce(Tournaments());
    });
}

void CalibrationWindow::OnClosed() {
    engine::Kill(_swing);
    _reach = -1;
}

void CalibrationWindow::ShowStandings(const StandingsState& standings) {
    _levelsToGo = standings.LevelsToGo;
    ShowText();

    constexpr float atFirst = 40, beforeLast = 8;  // degrees that the dial's hand swings to each side
    const int most = std::max(standings.LevelsAtFirst, _levelsToGo);
    ShowSteps(most - _levelsToGo, most);
    const float share = most <= 1 ? 0 : static_cast<float>(_levelsToGo - 1) / static_cast<float>(most - 1);
    Swing(_levelsToGo == 0 ? 0 : beforeLast + (atFirst - beforeLast) * std::max(share, 0.0f));
}

void CalibrationWindow::ShowText() {
    const TournamentsSettings& settings = Tournaments().Settings();
    if (_levelsToGo == 0) {  // the answer to the last win has come while the window is open
        _levels->SetKey("tournaments_calibration_finish_title"_text);
        return _description->SetKey(settings.CalibrationFinishKey);
    }
    const auto text = CalibrationText::Of(
        GetNode(), _levelsToGo, settings.CalibrationOneLevelLeftKey, settings.CalibrationManyLevelsLeftKey);
    // At the end of the text, the marked part gets large letters of its own. Elsewhere it only has its color.
    const bool isAtEnd = text.After.empty();
    const engine::Color color = ui::Themes().GetColor("tn_title"_color, GetNode()).value_or(engine::Color());
    _levels->SetText(isAtEnd ? text.Marked : "");
    _description->SetText(
        isAtEnd ? text.Before
                : text.Before + "<color=" + color.ToHex() + ">" + text.Marked + "</color>" + text.After);
}

void CalibrationWindow::ShowSteps(int won, int all) {
    constexpr int mostInARow = 8;  // on small phones; for more levels, the number below has to do
    _steps->SetActive(all <= mostInARow);
    const auto& steps = _steps->Children();
    if (all > mostInARow || steps.empty()) return;  // a package's form may have no dots
    while (static_cast<int>(steps.size()) < all) engine::Clone(*steps.front(), _steps.Get());
    for (int i = 0; i < static_cast<int>(steps.size()); ++i) {
        engine::Node& step = *steps[i];
        step.SetActive(i < all);
        if (engine::Node* mark = step.Find("won")) mark->SetActive(i < won);
    }
}

void CalibrationWindow::Swing(float degrees) {
    if (std::exchange(_reach, degrees) == degrees) return;
    constexpr float oneWay = 1.6f;
    engine::Kill(_swing);
    _swing = engine::Rotate(*_hand, degrees, oneWay / 2).Ease(engine::Ease::InOutSine);
    if (degrees == 0) return;
    _swing.OnComplete([this, degrees] {
        _swing = engine::Rotate(*_hand, -degrees, oneWay)
                     .Ease(engine::Ease::InOutSine)
                     .Loops(-1, engine::Loop::Yoyo);
    });
}

}  // namespace tournaments
