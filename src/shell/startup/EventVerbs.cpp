#include "core/container/ProjectContext.h"
#include "engine/data/ValueText.h"
#include "engine/debug/Script.h"
#include "engine/scene/Scenes.h"
#include "events/core/api/EventsController.h"
#include "shell/startup/Verbs.h"

#include <algorithm>

namespace shell {

namespace {

using Call = engine::ScriptBook::Call;

engine::Result<const events::EventTypeInfo*> KindIn(const Call& call, events::EventsController& events) {
    for (const events::EventList* kind : events.Kinds()) {
        if (kind->Info().Target == call.Words[0]) return &kind->Info();
    }
    return engine::Fail("no such kind of events is switched on");
}

events::EventsController* Events() {
    return core::ProjectContext::TryGetInstance<events::EventsController>();
}

bool IsOnScreen() {
    return std::ranges::any_of(
        Events()->Events(), [](const auto& event) { return event && event->IsScreenOpen(); });
}

engine::Result<void> OpenEvent(const Call& call) {
    constexpr double longest = 30;  // seconds to wait until the event is open
    if (!Events()) return engine::Fail("the game has no live events");
    const auto kind = KindIn(call, *Events());
    if (!kind) return engine::Fail(kind.Fault());
    Events()->OpenAtOnce(**kind);
    const auto isOpen = [&] {
        return std::ranges::any_of(Events()->Events(),
            [&](const auto& event) { return event && &event->Info() == *kind && event->IsScreenOpen(); });
    };
    for (double waited = 0; !isOpen(); waited += 0.1) {
        if (waited > longest) return engine::Fail("its screen doesn't open");
        call.Hands.Run(0.1);
    }
    call.Hands.Run(1);
    return {};
}

engine::Result<void> Restrict(const Call& call) {
    constexpr struct {
        std::string_view Word;
        events::KindRestriction Restriction;
        bool IsRestricted;
    } words[] = {{"hidden", events::KindRestriction::Hidden, true},
        {"shown", events::KindRestriction::Hidden, false},
        {"off", events::KindRestriction::BeginsNothingNew, true},
        {"on", events::KindRestriction::BeginsNothingNew, false}};
    if (!Events()) return engine::Fail("the game has no live events");
    const auto kind = KindIn(call, *Events());
    if (!kind) return engine::Fail(kind.Fault());
    const auto found = std::ranges::find(words, call.Words[1], [](const auto& row) { return row.Word; });
    if (found == std::end(words)) return engine::Fail("it can be hidden, shown, off or on");
    Events()->Restrict((*kind)->Id, found->Restriction, found->IsRestricted);
    return {};
}

/// The name of the button by which the player would leave the present screen for the next one. Buttons of
/// popups are searched first.
std::string_view ButtonOn() {
    constexpr std::string_view buttons[] = {"native_screen/card/first",
        "buttons/no",
        "panel/buttons/first",
        "bottom/next",
        "play",  // on an event's screen, which may cover a win screen
        "buttons/continue"};
    for (const std::string_view button : buttons) {
        if (engine::FindShown(button)) return button;
    }
    return {};
}

/// Wins levels of a live event. It begins on the event's screen and ends when that screen is back, or in the
/// menu after the event's last level.
engine::Result<void> WinLevels(const Call& call) {
    constexpr int longest = 60;  // the most seconds from one level to the next
    constexpr int quiet = 4;     // if no popup comes for this many seconds, none is expected any more
    std::int64_t left = 0;
    if (!engine::ParseWhole(call.Words[0], left) || left < 0) return engine::Fail("that is no number");
    for (int idle = 0, back = 0; idle < longest; ++idle) {
        call.Hands.Run(1);
        const std::string_view button = ButtonOn();
        const bool isInPopup = !button.empty() && button != "play" && button != "buttons/continue";
        const bool isBack = engine::FindShown("main_screen") || (Events() && IsOnScreen());
        if (left == 0 && isBack && !isInPopup) {
            if (++back == quiet) return {};
        } else if (!button.empty()) {
            call.Hands.Tap(std::string(button));
            back = 0;
        } else if (engine::FindShown("game_window")) {
            if (left == 0) return engine::Fail("this level isn't one of the event's");
            if (auto solved = engine::Scripts().Play("wait 2\nsolve\nwait @buttons/continue", "win"); !solved)
                return solved;
            --left;
            idle = 0;
        }
    }
    return engine::Fail("the way to the next level is barred");
}

}  // namespace

void AddEventVerbs() {
    auto& scripts = engine::Scripts();
    scripts.Add(
        "event", "KIND", "opens the screen of one as if the player had earned it: event map", OpenEvent);
    scripts.Add(
        "events", "KIND hidden|shown|off|on", "what that kind may do: off, it begins nothing new", Restrict);
    scripts.Add("win",
        "COUNT",
        "so many levels of the event on the screen, by taps alone; 0 only closes its popups",
        WinLevels);
}

}  // namespace shell
