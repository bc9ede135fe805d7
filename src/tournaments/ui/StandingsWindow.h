#pragma once

#include "core/localization/LocalizedSdfTextField.h"
#include "core/runtime/Deadline.h"
#include "engine/draw/Image.h"
#include "tournaments/TournamentsFacade.h"
#include "tournaments/ui/StandingsList.h"
#include "ui/kit/Countdown.h"
#include "ui/kit/QuellAnimatedButton.h"
#include "ui/windows/AbstractWindowViewController.h"

#include <string>
#include <string_view>

namespace tournaments {

class Gifts;

struct StandingsData {
    TournamentsFacade* Tournaments = nullptr;
    std::string From;  // for the log
};

/// The tournament that is running: who is where, how much time is left, and Play for the next level.
class StandingsWindow final : public ui::AbstractWindowViewController, public ui::IOpen<StandingsData> {
public:
    static void Fields(StandingsWindow& self, engine::Visitor& visit);

    std::string ScreenId() const override { return "tournaments_leaderboards"; }
    void Open(StandingsData data) override;

protected:
    void OnInit() override;
    void OnSubscribe() override;
    void AfterHide() override;
    void OnOrientationChanged(ui::QuellScreenOrientation) override { PlacePodium(); }

private:
    void ShowHead(const StandingsState& standings);
    void ShowBoard(const StandingsState& standings, bool isOpening);
    void Follow();
    void PlacePodium();
    void Explain();
    Gifts& AllGifts() const;

    void AnswerFailed();
    void PressPlay();
    void Leave();
    void Report(std::string_view action) const;

    engine::Ref<core::LocalizedSdfTextField> _title;
    engine::Ref<ui::Countdown> _countdown;
    engine::Ref<engine::Image> _left, _right;
    engine::Ref<StandingsList> _board;
    engine::Ref<ui::QuellAnimatedButton> _back, _play;

    StandingsData _data;
    std::string _name;     // of the tournament
    int _placeBefore = 0;  // when the window opened
    core::Deadline _end;
    enum class Failure { None, Untold, Told } _failure = Failure::None;  // of the question for the latest
};

}  // namespace tournaments
