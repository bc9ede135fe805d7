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

/// Somebody who plays as people do: looks at what is before them, answers what comes between, and finds the
/// way by the buttons that are there. What came is written into the diary. Throws when there is no way on.
class Person {
public:
    /// `pictures`: where one is taken of all that comes between; none: nowhere.
    Person(Diary& diary, engine::Path pictures) : _diary(diary), _pictures(std::move(pictures)) {}

    /// Main levels, from wherever the player is up to the screen after the last one.
    void WinLevels(int count);
    /// Three mistakes. Then a video and three new lives, or the level begins anew.
    void LoseLevel(bool watchesVideo);
    void UseHints(int count);
    void GoToMenu() { GoTo(Goal::Menu); }
    void PlayToday();
    /// Days of this month that were left out.
    void FillCalendar(int days);
    /// By its banner: `lantern_road`, or `any` that is on.
    void PlayEvent(const std::string& event, int levels);
    void LookAtStandings();
    void LookAtAwards();
    /// A row of the settings: `music`.
    void Switch(const std::string& setting);
    void TakePicture(const std::string& name);
    /// Which ones the menu offers now.
    void LookAtEvents();

private:
    enum class Goal { Menu, Level };

    void GoTo(Goal goal);
    /// The screen that takes input once all that lay above it is answered.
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
