#pragma once

#include "banners/cards/CardContent.h"
#include "core/localization/LocalizedSdfTextField.h"
#include "engine/data/Keys.h"
#include "engine/draw/Image.h"
#include "engine/run/Routine.h"
#include "tournaments/TournamentsFacade.h"
#include "tournaments/ui/RiseMark.h"

#include <vector>

namespace tournaments {

/// The card of a player who takes part. The won level was just sent to the server, so the card waits a moment
/// for the answer. If there is none, the card says so, and the player can ask again.
///
///   loading --answer--> calibration or places
///      |  ^
///      v  | tap
///   no answer
class StandingsCard final : public banners::CardContent {
public:
    void Fields(engine::Visitor& visit);

    void Fill(TournamentsFacade& tournaments);
    /// Shows the card with made-up standings, without a tournament.
    void Fill(const StandingsState& standings, const TournamentsSettings& settings);

    /// The card waits for an answer only while it is visible.
    void OnEnable() override {
        if (_tournaments) Follow();
    }
    bool OnButtonTap() override;

private:
    enum class State { Loading, NoAnswer, Calibration, Places };

    /// A line with a name, such as "Points", and its value.
    struct Line {
        void Fields(engine::Visitor& visit);

        engine::Ref<engine::Node> Whole;
        engine::Ref<core::LocalizedSdfTextField> Name, Number;
        engine::Ref<engine::Node> Star;
        engine::Ref<RiseMark> Rise;
    };

    void Follow();
    /// What the card can show without a new answer of the server.
    State Known() const;
    void Show(State state);
    void ShowWords(const engine::TextKey& titleKey, const engine::TextKey& textKey);
    void ShowPlaces();
    void ShowLine(const Line& line, const engine::TextKey& nameKey, int rise);
    void ShowPlate(const engine::Node* part, int place = 0);
    void AwaitAnswer();
    void AwaitNetwork();

    engine::Ref<engine::Node> _picture, _offline, _spinner;  // the card shows one of these, or `_place`
    engine::Ref<core::LocalizedSdfTextField> _place;         // the player's place
    engine::Ref<core::LocalizedSdfTextField> _title, _text;
    std::vector<Line> _lines;  // if there are two boards, each has a line

    TournamentsFacade* _tournaments = nullptr;  // exists longer than every card; null: the card never changes
    const TournamentsSettings* _settings = nullptr;
    StandingsState _standings;
    State _state = State::Calibration;
    engine::RoutineHandle _wait;
};

}  // namespace tournaments
