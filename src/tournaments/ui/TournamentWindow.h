#pragma once

#include "core/localization/LocalizedSdfTextField.h"
#include "core/runtime/Deadline.h"
#include "engine/draw/Image.h"
#include "tournaments/ui/Visit.h"
#include "ui/kit/Countdown.h"
#include "ui/kit/QuellAnimatedButton.h"
#include "ui/windows/AbstractWindowViewController.h"

#include <optional>
#include <string>
#include <string_view>

namespace tournaments {

/// The base of the calibration and the standings. It has the tournament's colors, its name and time, the back
/// button, the question mark, and the button for the next level. The window closes when its tournament has
/// nothing more to show, with all popups above it.
class TournamentWindow : public ui::AbstractWindowViewController, public ui::IOpen<Visit> {
public:
    void Fields(engine::Visitor& visit);

    void Open(Visit visit) final;

protected:
    /// The name of this screen in analytics.
    virtual std::string_view LogName() const = 0;
    /// The number of levels that the player must still win; only the calibration has one.
    virtual std::optional<int> LevelsToGo() const { return std::nullopt; }

    virtual void OnOpened(const StandingsState& standings) = 0;
    virtual void OnChanged(const StandingsState& standings) = 0;
    virtual void OnClosed() = 0;

    void OnInit() override;
    void OnEscape() override { GoBack(); }
    void AfterHide() final;

    /// How the window closes when the player goes back to the screen after a level.
    virtual std::shared_ptr<ui::IWindowTransition> WayBack() const { return {}; }

    TournamentsFacade& Tournaments() const { return *_visit.Tournaments; }
    const Visit& ThisVisit() const { return _visit; }
    /// The name of the action that is reported when the player goes back.
    virtual std::string_view BackAction() const { return "close"; }
    /// What the player does to leave the window.
    void GoBack();
    /// Closes the window. Without a transition it has the windows' own animation.
    void Leave(std::string_view action, std::shared_ptr<ui::IWindowTransition> transition = {});
    /// Shows the pictures at both sides of the head.
    void ShowSky(float alpha);
    void ReportSeen() const;
    void Report(std::string_view action) const;

private:
    void ShowHead(const StandingsState& standings);
    void CountDown(const StandingsState& standings);
    void Follow();
    void PressPlay();

    engine::Ref<core::LocalizedSdfTextField> _title;
    engine::Ref<ui::Countdown> _countdown;
    engine::Ref<engine::Image> _left, _right;
    engine::Ref<ui::QuellAnimatedButton> _back, _help, _play;

    Visit _visit;
    std::string _id, _name;  // the id and name of the tournament
    core::Deadline _end;
};

}  // namespace tournaments
