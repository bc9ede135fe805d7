#include "tournaments/ui/CalibrationWindow.h"

#include "core/container/ProjectContext.h"
#include "core/localization/TextIn.h"
#include "core/runtime/Delays.h"
#include "engine/base/Format.h"
#include "engine/scene/Clone.h"
#include "engine/tween/Targets.h"
#include "tournaments/ui/popups/TournamentPopups.h"

#include <algorithm>
#include <utility>

namespace tournaments {

namespace {

/// Splits a text that ends with a part in `<c_desc_h>`: returns what is before this part, and the part
/// itself.
std::pair<std::string, std::string> Split(const std::string& text) {
    constexpr std::string_view begin = "<c_desc_h>", end = "</c_desc_h>";
    const std::size_t at = text.find(begin);
    if (at == std::string::npos) return {text, ""};
    const std::size_t from = at + begin.size();
    return {text.substr(0, text.find_last_not_of(' ', at - 1) + 1),
        text.substr(from, text.find(end, from) - from)};
}

}  // namespace

void CalibrationWindow::Fields(engine::Visitor& visit) {
    TournamentWindow::Fields(visit);
    VISIT(_description, _levels, _steps, _hand);
}

void CalibrationWindow::OnSubscribe() {
    TournamentWindow::OnSubscribe();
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
    const auto& texts = *core::ProjectContext::GetInstance<core::LocalizationController>();
    const TournamentsSettings& settings = Tournaments().Settings();
    const std::string& key =
        _levelsToGo == 1 ? settings.CalibrationOneLevelLeftKey : settings.CalibrationManyLevelsLeftKey;
    const std::string text = core::TextIn(core::FeatureScope::Of(GetNode()), texts, key);
    const auto [description, levels] = Split(engine::Format(text, std::to_string(_levelsToGo)));
    _description->SetText(description);
    _levels->SetText(levels);

    constexpr float atFirst = 40, beforeLast = 8;  // degrees that the dial's hand swings to each side
    const int most = std::max(standings.LevelsAtFirst, _levelsToGo);
    ShowSteps(most - _levelsToGo, most);
    const float share = most <= 1 ? 0 : static_cast<float>(_levelsToGo - 1) / static_cast<float>(most - 1);
    Swing(_levelsToGo == 0 ? 0 : beforeLast + (atFirst - beforeLast) * std::max(share, 0.0f));
}

void CalibrationWindow::ShowSteps(int won, int all) {
    const auto& steps = _steps->Children();
    while (static_cast<int>(steps.size()) < all) engine::Clone(*steps.front(), _steps.Get());
    for (int i = 0; i < static_cast<int>(steps.size()); ++i) {
        engine::Node& step = *steps[i];
        step.SetActive(i < all);
        step.Find("won")->SetActive(i < won);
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
