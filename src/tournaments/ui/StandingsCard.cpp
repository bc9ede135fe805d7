#include "tournaments/ui/StandingsCard.h"

#include "core/container/ProjectContext.h"
#include "core/localization/LocalizationController.h"
#include "engine/net/Reachability.h"
#include "tournaments/ui/CalibrationText.h"

#include <string>
#include <utility>

namespace tournaments {

void StandingsCard::Line::Fields(engine::Visitor& visit) {
    VISIT(Whole, Name, Number, Star, Rise);
}

void StandingsCard::Fields(engine::Visitor& visit) {
    VISIT(_picture, _offline, _spinner, _place, _title, _text, _lines);
}

void StandingsCard::Fill(TournamentsFacade& tournaments) {
    _tournaments = &tournaments;
    _settings = &tournaments.Settings();
    tournaments.Changed.Add(*this, &StandingsCard::Follow);
    _standings = tournaments.Standings();
    _picture->Get<engine::Image>()->SetSprite(_standings.Look.Banner);
    Follow();
}

void StandingsCard::Fill(const StandingsState& standings, const TournamentsSettings& settings) {
    _settings = &settings;
    _standings = standings;
    Show(standings.LevelsToGo > 0 ? State::Calibration : State::Places);
}

bool StandingsCard::OnButtonTap() {
    if (_state != State::NoAnswer) return false;
    Show(engine::IsOffline() ? State::NoAnswer : State::Loading);
    return true;
}

void StandingsCard::Follow() {
    StandingsState standings = _tournaments->Standings();
    if (standings.Id != _standings.Id) {
        // The tournament has gone. The card keeps what it shows, but there is nothing left to open or to wait
        // for.
        _standings.Phase = Phase::Over;
        return Show(_state == State::Loading ? State::NoAnswer : _state);
    }
    _standings = std::move(standings);
    const State known = Known();
    if (known != State::NoAnswer || engine::IsOffline()) return Show(known);
    if (_state != State::Loading || !_wait.Running()) Show(State::Loading);
}

StandingsCard::State StandingsCard::Known() const {
    if (engine::IsOffline() || !_standings.IsUpToDate || !_standings.IsKnown()) return State::NoAnswer;
    return _standings.LevelsToGo > 0 ? State::Calibration : State::Places;
}

// ---- What the card shows

void StandingsCard::Show(State state) {
    _state = state;
    _wait.Stop();
    const bool isKnown = state == State::Calibration || state == State::Places;
    const engine::TextKey button =
        isKnown ? "tournaments_widget_see_all"_text : "tournaments_win_screen_retry_button"_text;
    SetButton(_standings.IsOn() ? button : engine::TextKey(),
        isKnown || (state == State::NoAnswer && !engine::IsOffline()));
    switch (state) {
    case State::Loading:
        ShowWords("tournaments_leaderboards_title"_text, {});
        ShowPlate(_spinner.Get());
        return AwaitAnswer();
    case State::NoAnswer:
        ShowWords(
            "tournaments_widget_no_internet_header"_text, "tournaments_widget_calibration_no_internet"_text);
        ShowPlate(_offline.Get());
        return AwaitNetwork();
    case State::Calibration: {
        const auto text = CalibrationText::Of(GetNode(),
            _standings.LevelsToGo,
            _settings->WidgetCalibrationSingleLevelKey,
            _settings->WidgetCalibrationLevelKey);
        ShowWords("tournaments_widget_title"_text, {});
        _text->GetNode().SetActive(true);
        _text->SetText(text.Before + text.Marked + text.After);
        return ShowPlate(_picture.Get());
    }
    case State::Places:
        ShowPlaces();
    }
}

void StandingsCard::ShowWords(const engine::TextKey& titleKey, const engine::TextKey& textKey) {
    _title->GetNode().SetActive(true);
    _title->SetKey(titleKey);
    _text->GetNode().SetActive(!textKey.empty());
    _text->SetKey(textKey);
    for (const Line& line : _lines) line.Whole->SetActive(false);
}

void StandingsCard::ShowPlaces() {
    ShowWords({}, {});
    const BoardState& first = _standings.Boards.front();
    const PlayerRowState* player = first.Player();
    if (_standings.Boards.size() > 1) {
        _title->GetNode().SetActive(false);
        for (std::size_t i = 0; i < _lines.size(); ++i) {
            const BoardState& board = _standings.Boards[i];
            ShowLine(_lines[i],
                board.Type == LeaderboardType::total_score ? "tournaments_widget_total_score"_text
                                                           : "tournaments_widget_best_score"_text,
                board.Rise);
            _lines[i].Number->SetKey("tournaments_widget_place"_text, {std::to_string(board.PlayerRow + 1)});
        }
        return ShowPlate(_picture.Get());
    }
    const bool isTotal = first.Type == LeaderboardType::total_score;
    const std::string& ownName =
        isTotal ? _settings->WidgetSecondRowTotalCustomKey : _settings->WidgetSecondRowMaxCustomKey;
    const engine::TextKey usualName = !isTotal ? "tournaments_widget_best_score"_text
                                      : _settings->UseStarIconOnWidget
                                          ? "tournaments_widget_total_stars"_text
                                          : "tournaments_widget_total_score"_text;
    _title->SetKey("tournaments_leaderboards_title"_text);
    const Line& line = _lines.front();
    ShowLine(line, ownName.empty() ? usualName : ownName, first.Rise);
    const auto& texts = *core::ProjectContext::GetInstance<core::LocalizationController>();
    line.Number->SetText(texts.FormatNumber(player ? player->Points : 0));
    line.Star->SetActive(_settings->UseStarIconOnWidget);
    ShowPlate(nullptr, first.PlayerRow + 1);
}

void StandingsCard::ShowLine(const Line& line, const engine::TextKey& nameKey, int rise) {
    line.Whole->SetActive(true);
    line.Name->SetKey(nameKey);
    line.Star->SetActive(false);
    line.Rise->Show(rise);
}

void StandingsCard::ShowPlate(const engine::Node* part, int place) {
    for (const auto& each : {_picture, _offline, _spinner}) each->SetActive(each.Get() == part);
    _place->GetNode().SetActive(!part);
    if (!part) _place->SetText(std::to_string(place));
}

// ---- Waiting for the server or the network

void StandingsCard::AwaitAnswer() {
    _wait = engine::Run(*this, [this]() -> engine::Routine {
        constexpr int patience = 7;  // seconds to wait for the server's answer
        _tournaments->Refresh();
        // The player can't ask again while a question is under way, so the button doesn't offer it yet.
        for (int second = 0; second < patience || _tournaments->IsAsking(); ++second) {
            if (engine::IsOffline()) break;
            co_await engine::Seconds(1);
        }
        Show(Known());
    });
}

/// The player can ask again as soon as there is a network.
void StandingsCard::AwaitNetwork() {
    if (!engine::IsOffline()) return;
    _wait = engine::Run(*this, [this]() -> engine::Routine {
        while (engine::IsOffline()) co_await engine::Seconds(1);
        if (_standings.IsOn()) SetButton("tournaments_win_screen_retry_button"_text);
    });
}

}  // namespace tournaments
