#include "tools/month/Person.h"

#include "banners/carousel/BannerSlot.h"
#include "core/container/ProjectContext.h"
#include "engine/base/Clock.h"
#include "engine/base/Format.h"
#include "engine/data/ValueText.h"
#include "engine/debug/Screenshot.h"
#include "engine/debug/Script.h"
#include "engine/device/Device.h"
#include "engine/input/Button.h"
#include "engine/scene/Node.h"
#include "engine/text/Label.h"
#include "events/core/api/EventsController.h"
#include "platform/standins/NativeScreen.h"
#include "services/modes/IGameModeController.h"
#include "tools/Verbs.h"
#include "tournaments/TournamentsFacade.h"
#include "ui/kit/QuellBoosterButton.h"
#include "ui/windows/IWindowsManager.h"

#include <algorithm>
#include <stdexcept>

namespace tools {

namespace {

constexpr int LongestWait = 40;  // seconds to wait for a screen that takes input

void Do(const std::string& script) {
    OrStop(engine::Scripts().Play(script, "month"));
}

/// Screens with a button that leads to the menu or to the next level. From all other screens the back key
/// leads there.
struct KnownScreen {
    std::string_view Name, ToMenu, ToLevel;
};
constexpr KnownScreen KnownScreens[] = {
    {"main_screen", "", "start"},
    {"win_screen", "buttons/main", "buttons/next"},
    {"win_screen", "buttons/continue", "buttons/continue"},
};

/// Whether the popup is about something that has ended without a gift.
bool IsGoodbye(const ui::IWindowController& popup) {
    const auto events = core::ProjectContext::GetInstance<events::EventsController>()->Events();
    return popup.ScreenId() == "tournaments_tournament_next_time_pop_up" ||
           std::ranges::any_of(events, [](const auto& event) {
               return event && event->IsEndOpen() && event->FinishReason() == events::FinishReason::Timeout;
           });
}

std::string TextOf(std::string_view path) {
    const engine::Node* node = engine::FindShown(path);
    const auto* label = node ? node->Get<engine::Label>() : nullptr;
    return label ? label->Text : "";
}

}  // namespace

// ---- Looking at the screen

const ui::IWindowController* Person::Top() const {
    const auto* windows = core::ProjectContext::TryGetInstance<ui::IWindowsManager>();
    return windows && windows->TakesPresses() ? windows->GetTop() : nullptr;
}

bool Person::IsAsked() const {
    const auto* top = Top();
    return engine::FindShown("native_screen") || (top && top->GetView()->Find("middle/panel"));
}

std::string Person::ScreenAtRest() {
    constexpr int quiet = 5;  // the screen is at rest after so many looks without anything new
    std::string screen;
    for (int looks = 0, same = 0; looks < LongestWait * 2; ++looks) {
        _hands.Run(0.5);
        if (engine::FindShown("native_screen")) {
            AnswerDevice();
            same = 0;
            continue;
        }
        const auto* top = Top();
        if (!top) continue;
        const engine::Node& view = *top->GetView();
        if (view.Find("middle/panel")) {
            Answer(*top);
            same = 0;
            continue;
        }
        same = view.Name == screen ? same + 1 : 0;
        screen = view.Name;
        if (same == quiet) return screen;
    }
    throw std::runtime_error("the game takes no input on " + screen);
}

// ---- What comes between the player and the next level

void Person::Note(Diary::Sort sort, const std::string& what) {
    _diary.Note(sort, what);
    TakePicture(what);
}

void Person::TakePicture(const std::string& name) {
    if (_pictures.empty()) return;
    std::string file =
        engine::Format("{0:000} {1} {2}.png", ++_picturesTaken, _diary.Visits().back().When, name);
    std::ranges::replace_if(
        file, [](char c) { return c == '/' || c == ' ' || c == ':' || c == '\n'; }, '_');
    OrStop(engine::SaveScreenshot(_pictures / file));
}

/// Answers an ad as soon as it can be closed, a rating, or a question of the device.
void Person::AnswerDevice() {
    const std::string title = TextOf("native_screen/card/title");
    const bool isAd = engine::FindShown("native_screen")->Get<platform::NativeScreen>()->HidesGame();
    Note(isAd ? Diary::Sort::Ad : Diary::Sort::Rating, title);
    if (isAd) Think(6);
    for (int seconds = 0; engine::FindShown("native_screen"); ++seconds) {
        if (seconds == LongestWait) throw std::runtime_error("'" + title + "' doesn't close");
        const char* no = "native_screen/card/second";
        _hands.Tap(!isAd && engine::FindShown(no) ? no : "native_screen/card/first");
        _hands.Run(1);
    }
}

/// Notes the hints that a popup gives. They are the only gifts with a label such as "+1", in Arabic "١+".
void Person::NoteGifts(const engine::Node& popup) {
    constexpr std::string_view arabicDigits[] = {"٠", "١", "٢", "٣", "٤", "٥", "٦", "٧", "٨", "٩"};
    for (const auto* label : popup.AllBelow<engine::Label>()) {
        std::string text = label->Text;
        if (!label->GetNode().ActiveInTree() || std::erase(text, '+') == 0) continue;
        const auto arabic = std::ranges::find(arabicDigits, text);
        std::int64_t count = arabic - std::begin(arabicDigits);
        if (arabic != std::end(arabicDigits) || engine::ParseWhole(text, count))
            _diary.HintsGiven += static_cast<int>(count);
    }
}

/// Answers a popup as a friendly player would: takes gifts, and postpones offers.
void Person::Answer(const ui::IWindowController& popup) {
    constexpr std::string_view ways[] = {"middle/panel/cross",
        "middle/panel/cancel",
        "middle/panel/bottom/next",
        "middle/panel/buttons/first",
        "middle/panel/close"};
    const engine::Node& view = *popup.GetView();
    const bool isOffer = view.Name == "promo_popup";
    const bool isInvitation = popup.ScreenId().ends_with("promo_popup");  // the popup has opened by itself
    const bool isLesson = view.Find("middle/panel/bottom/next");
    if (engine::FindShown("game_window")) _diary.Complain("a popup lies over a level: " + popup.ScreenId());
    Note(isInvitation       ? Diary::Sort::Invitation
         : isLesson         ? Diary::Sort::Lesson
         : IsGoodbye(popup) ? Diary::Sort::Goodbye
                            : Diary::Sort::Popup,
        popup.ScreenId() + " " + TextOf("middle/panel/title"));
    NoteGifts(view);
    for (int seconds = 0; &popup == Top(); ++seconds) {
        if (seconds == LongestWait) throw std::runtime_error(popup.ScreenId() + " doesn't close");
        Think(2);
        const auto way = std::ranges::find_if(ways, [&](std::string_view path) {
            const engine::Node* button = view.Find(path);
            return button && button->ActiveInTree();
        });
        if (isOffer || way == std::end(ways)) {
            _hands.Back();
        } else {
            _hands.Tap(*view.Find(*way));
        }
        _hands.Run(1);
    }
}

// ---- Finding the way from screen to screen

void Person::GoTo(Goal goal) {
    constexpr int mostSteps = 12;
    for (int step = 0; step < mostSteps; ++step) {
        const std::string screen = ScreenAtRest();
        const bool isMain = services::Modes().ActualGameMode() == gameplay::GameMode::Default;
        if (goal == Goal::Menu && screen == "main_screen") return;
        if (goal == Goal::Level && screen == "game_window" && isMain) return;
        const auto button = std::ranges::find_if(KnownScreens, [&](const KnownScreen& each) {
            const std::string_view path = goal == Goal::Menu ? each.ToMenu : each.ToLevel;
            return each.Name == screen && !path.empty() && engine::FindShown(path);
        });
        if (button == std::end(KnownScreens)) {
            _hands.Back();
        } else {
            Tap(goal == Goal::Menu ? button->ToMenu : button->ToLevel);
        }
    }
    throw std::runtime_error(goal == Goal::Menu ? "no way leads to the menu" : "no way leads to a level");
}

/// Waits for buttons that can't be tapped yet, because something else must be seen or answered first.
void Person::Tap(std::string_view path) {
    // Seconds to wait for a button, after the time in which the player looked at the screen.
    constexpr double patience = 1;
    for (double start = engine::Clock().Real();;) {
        const engine::Node* node = engine::FindShown(path);
        const auto* button = node ? node->Get<engine::Button>() : nullptr;
        const auto tapped = engine::Scripts().Play("tap @" + std::string(path), "month");
        const double waited = engine::Clock().Real() - start;
        if (tapped && (!button || button->Interactable())) {
            if (waited > patience)
                _diary.Note(Diary::Sort::Wait, engine::Format("{0:0.0} s for {1}", waited, path));
            return;
        }
        if (waited > LongestWait) throw std::runtime_error(tapped ? "it can't be pressed" : tapped.Fault());
        if (!IsAsked()) {
            _hands.Run(0.1);
            continue;
        }
        ScreenAtRest();
        start = engine::Clock().Real();  // until now the game was waiting for the player
    }
}

void Person::TapBanner(const std::function<bool(const banners::BannerSlot&)>& isWanted) {
    constexpr int mostDrags = 8;
    const float width = engine::Device().Size().X / engine::Device().Scale();
    GoTo(Goal::Menu);
    for (int drag = 0; drag < mostDrags; ++drag) {
        const auto slots = engine::FindShown("strip/slots")->AllBelow<banners::BannerSlot>();
        const auto slot = std::ranges::find_if(
            slots, [&](const auto* each) { return each->GetNode().ActiveInTree() && isWanted(*each); });
        if (slot == slots.end()) break;
        const engine::Vec2 middle = engine::MiddleOf((*slot)->GetNode());
        if (middle.X > 20 && middle.X < width - 20) return _hands.Tap(middle);
        const float way = middle.X < 0 ? 150 : -150;
        _hands.Drag({(width - way) / 2, middle.Y}, {(width + way) / 2, middle.Y}, 0.3);
        _hands.Run(1);
    }
    throw std::runtime_error("the menu has no such banner in reach");
}

// ---- Playing levels

/// The player thinks for some seconds. They pass in a few long frames, so that a month of thinking takes
/// little time here.
void Person::Think(double seconds) {
    constexpr double frame = 0.25;
    for (double left = seconds; left > 0; left -= frame) _hands.Step(frame);
}

void Person::Win() {
    const auto mode = services::Modes().ActualGameMode();
    const auto standings = core::ProjectContext::GetInstance<tournaments::TournamentsFacade>()->Standings();
    Think(20);
    Do("solve");
    _diary.NoteWin(mode);
    if (standings.Phase == tournaments::Phase::Running) ++_diary.Points[standings.Id];
    ScreenAtRest();
    if (const auto* cards = engine::FindShown("cards/list"))
        _diary.NoteCards(static_cast<int>(cards->Children().size()));
}

void Person::WinLevels(int count) {
    for (; count > 0; --count) {
        GoTo(Goal::Level);
        Win();
    }
}

void Person::LoseLevel(bool watchesVideo) {
    GoTo(Goal::Level);
    Think(5);
    Do("mistake\nmistake\nmistake\nwait @rewarded_popup\nwait 1");
    _diary.Note(Diary::Sort::Popup, "second chance");
    if (!watchesVideo) return Do("tap @panel/cancel\nwait 1");
    Do("tap @ad_button\nwait @native_screen");
    AnswerDevice();
    ScreenAtRest();
}

void Person::UseHints(int count) {
    GoTo(Goal::Level);
    for (; count > 0; --count) {
        if (engine::FindShown("hint")->Get<ui::QuellBoosterButton>()->Amount() == 0)
            throw std::runtime_error("no hints are left");  // the button would offer a video
        Do("tap @hint\nwait 2\nrelease");
        ++_diary.HintsUsed;
    }
}

void Person::PlayToday() {
    TapBanner([](const auto& banner) { return banner.GetNode().Name == "dc_banner"; });
    PlayDay();
}

void Person::FillCalendar(int days) {
    GoTo(Goal::Menu);
    Tap("tab_bar/buttons/dailyChallenge");
    for (; days > 0; --days) PlayDay();
    TakePicture("calendar");
}

/// Plays a level of the calendar. Either the calendar is open, or the level already.
void Person::PlayDay() {
    if (ScreenAtRest() == "dc_calendar") Tap("controls/play");
    if (ScreenAtRest() != "game_window") throw std::runtime_error("the day's level doesn't begin");
    Win();
    const engine::Date today = engine::Clock().Now();
    ++_diary.Stars[today.Year() * 100 + today.Month()];
    Tap("buttons/continue");
    ScreenAtRest();
}

void Person::PlayEvent(const std::string& event, int levels) {
    GoTo(Goal::Menu);  // the menu, where an event that is over says so, and the next one begins
    ScreenAtRest();
    const auto events = core::ProjectContext::GetInstance<events::EventsController>()->Events();
    const auto found = std::ranges::find_if(events, [&](const auto& each) {
        return each && each->CanShowBanner() && (event == "any" || each->Meta().AnalyticsId == event);
    });
    if (found == events.end()) throw std::runtime_error(event + " isn't on");
    TapBanner([id = (*found)->Id()](const auto& banner) { return banner.Data().Id.ItemId == id; });
    for (; levels > 0; --levels) {
        // The first tap may only skip an animation of the event.
        std::string screen = ScreenAtRest();
        for (int taps = 0; taps < 3 && screen != "game_window" && screen != "main_screen"; ++taps) {
            Tap("play");
            screen = ScreenAtRest();
        }
        if (screen == "main_screen") return;  // the game is back in the menu, so the event is won
        if (screen != "game_window") throw std::runtime_error(event + " begins no level");
        Win();
        if (engine::FindShown("buttons/continue")) Tap("buttons/continue");
    }
    _hands.Run(5);  // the event may show something first
    ScreenAtRest();
}

void Person::LookAtEvents() {
    std::vector<std::string> events;
    for (const auto& event : core::ProjectContext::GetInstance<events::EventsController>()->Events()) {
        if (event && event->CanShowBanner() && event->State() == events::GeneralState::Active)
            events.push_back(event->Meta().AnalyticsId);
    }
    _diary.NoteEvents(std::move(events));
}

void Person::LookAtStandings() {
    TapBanner([](const auto& banner) { return banner.GetNode().Name == "tournament_banner"; });
    ScreenAtRest();
    TakePicture("standings");
}

void Person::Switch(const std::string& setting) {
    GoTo(Goal::Menu);
    Do("tap @tab_bar/buttons/me\nsettle\ntap @settings\nsettle\ntap @" + setting + "\nwait 1\nback\nsettle");
    _diary.Switches.try_emplace(setting, true).first->second ^= true;
}

void Person::LookAtAwards() {
    GoTo(Goal::Menu);
    Do("tap @tab_bar/buttons/me\nsettle\ntap @awards\nsettle");
    TakePicture("awards");
    Do("tap @me/bars/tab_bar/buttons/main\nsettle");
}

}  // namespace tools
