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

/// What calibration and standings have in common: the tournament's colors, name and time, the way back, the
/// question mark, and Play for the next level. When another tournament begins, it closes.
class TournamentWindow : public ui::AbstractWindowViewController, public ui::IOpen<Visit> {
public:
    void Fields(engine::Visitor& visit);

    void Open(Visit visit) final;

protected:
    /// How the log calls what the player sees of it.
    virtual std::string_view LogName() const = 0;
    /// Only calibration has some.
    virtual std::optional<int> LevelsToGo() const { return std::nullopt; }

    virtual void OnOpened(const StandingsState& standings) = 0;
    virtual void OnChanged(const StandingsState& standings) = 0;
    virtual void OnClosed() = 0;

    void OnInit() override;
    void OnSubscribe() override;
    void AfterHide() final;

    /// How it closes over the screen after a level.
    virtual std::shared_ptr<ui::IWindowTransition> WayBack() const { return {}; }

    TournamentsFacade& Tournaments() const { return *_visit.Tournaments; }
    const Visit& ThisVisit() const { return _visit; }
    /// What the log hears when the player goes back.
    virtual std::string_view BackAction() const { return "close"; }
    void Leave(std::string_view action);
    /// The pictures at both sides of the head.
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
    std::string _id, _name;  // of the tournament
    core::Deadline _end;
    bool _isOver = false;  // another one has begun, or none, or there is nothing more to see of this one
};

}  // namespace tournaments
