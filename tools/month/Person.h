#pragma once

#include "engine/data/Files.h"
#include "engine/debug/Player.h"
#include "tools/month/Diary.h"

#include <functional>
#include <string>
#include <string_view>

namespace banners {
class BannerSlot;
}
namespace ui {
class IWindowController;
}

namespace tools {

/// A simulated person who plays. It looks at the screen, answers popups, ads and questions, and finds its way
/// by the visible buttons. It writes everything into the diary. Throws if there is no way to go on.
class Person {
public:
    /// `pictures` is a folder for pictures of everything that comes between the player and the next level;
    /// empty: no pictures are taken.
    Person(Diary& diary, engine::Path pictures) : _diary(diary), _pictures(std::move(pictures)) {}

    /// Plays main levels, from any screen up to the screen after the last level.
    void WinLevels(int count);
    /// Makes three mistakes. Then the person watches a video for three new lives, or starts the level again.
    void LoseLevel(bool watchesVideo);
    void UseHints(int count);
    void GoToMenu() { GoTo(Goal::Menu); }
    void PlayToday();
    /// Plays this many missed days of this month in the calendar.
    void FillCalendar(int days);
    /// Opens an event by its banner: `lantern_road`, or `any` for the one that is running.
    void PlayEvent(const std::string& event, int levels);
    void LookAtStandings();
    void LookAtAwards();
    /// Switches a row of the settings, such as `music`.
    void Switch(const std::string& setting);
    void TakePicture(const std::string& name);
    /// Notes the events that the menu offers now.
    void LookAtEvents();

private:
    enum class Goal { Menu, Level };

    void GoTo(Goal goal);
    /// The screen that takes input after everything above it is answered.
    std::string ScreenAtRest();
    const ui::IWindowController* Top() const;
    bool IsAsked() const;
    void Answer(const ui::IWindowController& popup);
    void AnswerDevice();
    void NoteGifts(const engine::Node& popup);
    void Note(Diary::Sort sort, const std::string& what);

    void Win();
    void PlayDay();
    void Think(double seconds);
    void Tap(std::string_view path);
    void TapBanner(const std::function<bool(const banners::BannerSlot&)>& isWanted);

    engine::Player _hands;
    Diary& _diary;
    engine::Path _pictures;
    int _picturesTaken = 0;
};

}  // namespace tools
