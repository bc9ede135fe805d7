#include "engine/input/TouchReceiver.h"
#include "gallery/ui/NoteWindow.h"
#include "gallery/ui/PopupsGallery.h"
#include "tests/ui/popups/WindowsTest.h"
#include "ui/popups/LoadingScreen.h"
#include "ui/popups/QuellPopup.h"
#include "ui/windows/Transitions.h"

namespace ui {
namespace {

/// Real windows over windows, on a tablet that can be turned.
class JourneyTest : public WindowsTest {
protected:
    JourneyTest() : WindowsTest({.Device = "tablet"}) {
        const auto tell = [this](char what) {
            return [this, what](IWindowController& window) { Tell(what + window.ScreenId())(); };
        };
        _manager->OpenWindow.Add(*_manager, tell('+'));
        _manager->WindowClosed.Add(*_manager, tell('-'));
    }
    static std::shared_ptr<IWindowTransition> Slide(QuellTransitionType type) {
        return std::make_shared<QuellTransition>(type, QuellTransitionDirection::DownToUp);
    }
    void Ask(const std::string& id) {
        _manager->Open<QuellPopupController>(
            {.TitleKey = "restart_popup_title"_text, .TextKey = "restart_popup_body"_text, .ScreenId = id},
            {.IsPopup = true});
    }
    /// The windows that fingers can reach.
    std::string Reachable() const {
        std::string names;
        for (const auto& window : _manager->GetNode().Children()) {
            const auto* receiver = window->Get<engine::TouchReceiver>();
            if (window->Active() && receiver && receiver->Enabled()) names += window->Name;
        }
        return names;
    }
};

TEST_F(JourneyTest, AfterEachStepTheStackItsInputAndItsEventsAreRight) {
    const auto forward = Slide(QuellTransitionType::Forward), back = Slide(QuellTransitionType::Back);
    const struct {
        const char* Name;
        std::function<void()> Do;
        const char* Top;     // its id, and the node that takes touches
        const char* Events;  // + opened or uncovered, - closed
    } steps[] = {
        {"the first window",
            [&] { _manager->Open<gallery::NoteWindow>("common_ok"_text); },
            "note note_window",
            "+note"},
        {"slides over it",
            [&] { _manager->Open<LoadingScreen>(QuellLoadingScreenData(), {.Transition = forward}); },
            "loading_screen loading_screen",
            "+loading_screen -note"},
        {"a popup with data", [&] { Ask("first"); }, "first popup", "+first"},
        {"a second one is dropped", [&] { Ask("second"); }, "first popup", "+first"},
        {"a window over a popup",
            [&] { _manager->Open<gallery::PopupsGallery>(); },
            "popups_gallery popups_gallery",
            "+popups_gallery -first"},
        {"the back key: the popup asks on", [&] { _app.Back(); }, "first popup", "-popups_gallery +first"},
        {"it is answered",
            [&] { _manager->Back(nullptr); },
            "loading_screen loading_screen",
            "+loading_screen -"},
        {"a popup that slides in",
            [&] {
                _manager->Open<gallery::NoteWindow>(
                    "common_ok"_text, {.IsPopup = true, .Transition = forward});
            },
            "note note_window",
            "+note"},
        {"back by a transition",
            [&] { _manager->Back(back); },
            "loading_screen loading_screen",
            "+loading_screen -note"},
        {"two more",
            [&] {
                Ask("third");
                _manager->Open<gallery::NoteWindow>("common_ok"_text, {.IsPopup = true});
            },
            "note note_window",
            "+third +note"},
        {"closed from the middle", [&] { _manager->Close<QuellPopupController>(); }, "note note_window", "-"},
        {"several steps back",
            [&] { _manager->Back(2, nullptr); },
            "note note_window",
            "-loading_screen +note -note"},
    };
    for (const bool isTurned : {false, true}) {
        for (const auto& [name, act, top, events] : steps) {
            SCOPED_TRACE(std::string(name) + (isTurned ? ", turned on the way" : ""));
            TakeStory();
            act();
            _app.Run(0.1);
            if (isTurned) _app.Device().Turn();
            _app.Run(1);
            EXPECT_EQ(_manager->GetTop()->ScreenId() + " " + Reachable(), top);
            EXPECT_EQ(TakeStory(), events);
        }
        _manager->CloseAll();
        _app.Run(1);
        EXPECT_EQ(Reachable(), "");
    }
}

TEST_F(JourneyTest, AWindowDestroyedOnItsWayLeavesTheRestWorking) {
    const auto forward = Slide(QuellTransitionType::Forward);
    const struct {
        const char* Name;
        std::function<void()> Open;
    } ways[] = {
        {"by a transition",
            [&] { _manager->Open<LoadingScreen>(QuellLoadingScreenData(), {.Transition = forward}); }},
        {"by its own animation", [&] { Ask("question"); }},
    };
    for (const auto& [name, open] : ways) {
        for (const bool isNewOne : {true, false}) {
            SCOPED_TRACE(std::string(name) + (isNewOne ? ", the new one" : ", the old one"));
            IWindowController* old = _manager->Open<gallery::NoteWindow>("common_ok"_text);
            _app.Run(1);
            open();
            _app.Run(0.1);
            engine::Destroy(*(isNewOne ? _manager->GetTop()->GetView() : old->GetView()));
            _app.Run(1);
            _manager->Back(nullptr);
            _app.Run(1);
            ASSERT_TRUE(_manager->GetTop());
            EXPECT_EQ(_manager->GetTop()->ScreenId() + " " + Reachable(), "note note_window");
            EXPECT_EQ(TextOf("note_window/middle/panel/done/face/lines/text"), "Done");
            _manager->CloseAll();
            _app.Run(1);
        }
    }
}

}  // namespace
}  // namespace ui
