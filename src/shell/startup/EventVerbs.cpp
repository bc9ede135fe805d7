#include "shell/startup/EventVerbs.h"

#include "core/container/ProjectContext.h"
#include "engine/data/ValueText.h"
#include "engine/debug/Script.h"
#include "engine/scene/Scenes.h"
#include "events/core/api/EventsController.h"

#include <algorithm>

namespace shell {

namespace {

using Call = engine::ScriptBook::Call;

engine::Result<events::EventType*> KindIn(const Call& call, events::EventsController& events) {
    for (const events::EventList* kind : events.Kinds()) {
        const auto& info = kind->Kind().Info();
        if (info.Target == call.Words[0]) return &kind->Kind();
    }
    return engine::Fail("no such kind of events is switched on");
}

events::EventsController* Events() {
    return core::ProjectContext::TryGetInstance<events::EventsController>();
}

engine::Result<void> OpenEvent(const Call& call) {
    constexpr double longest = 30;  // seconds
    if (!Events()) return engine::Fail("the game has no live events");
    const auto kind = KindIn(call, *Events());
    if (!kind) return engine::Fail(kind.Fault());
    Events()->OpenAtOnce(**kind);
    const auto isOpen = [&] {
        return std::ranges::any_of(Events()->Events(),
            [&](const auto& event) { return event && &event->Kind() == *kind && event->IsScreenOpen(); });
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
    Events()->Restrict((*kind)->Info().Id, found->Restriction, found->IsRestricted);
    return {};
}

/// From the event's screen to the next one after a win; popups on the way are closed by their first button.
engine::Result<void> WinLevels(const Call& call) {
    constexpr int longest = 90;  // seconds for a level
    std::int64_t wanted = 0;
    if (!engine::ParseWhole(call.Words[0], wanted) || wanted < 1) return engine::Fail("that is no number");
    int idle = 0;
    for (std::int64_t won = 0; won < wanted || !engine::FindShown("play"); ++idle) {
        if (idle > longest) return engine::Fail("the way to the next level is barred");
        call.Hands.Run(1);
        if (engine::FindShown("game_window")) {
            call.Hands.Run(2);
            if (auto solved = engine::Scripts().Play("solve", "win"); !solved) return solved;
            ++won;
            idle = 0;
            call.Hands.Run(2);
            continue;
        }
        for (const char* button : {"panel/buttons/first", "bottom/next", "buttons/continue", "play"}) {
            if (!engine::FindShown(button)) continue;
            if (won == wanted && button == std::string_view("play")) return {};
            call.Hands.Tap(button);
            break;
        }
        if (won == wanted && engine::FindShown("main_screen")) return {};
    }
    return {};
}

}  // namespace

void AddEventVerbs() {
    auto& scripts = engine::Scripts();
    scripts.Add("event", "KIND", OpenEvent);
    scripts.Add("events", "KIND hidden|shown|off|on", Restrict);
    scripts.Add("win", "COUNT", WinLevels);
}

}  // namespace shell
