#include "engine/data/Types.h"
#include "engine/tween/Tween.h"
#include "tests/ui/popups/WindowsTest.h"
#include "ui/windows/AbstractWindowController.h"

namespace ui {
namespace {

std::string steps;

/// Takes half a second to appear.
class SlowView final : public AbstractWindowView, public IShowAnimation {
public:
    void PlayShow(Callback showLogic, Callback onComplete) override {
        showLogic();
        engine::After(*this, 0.5f, std::move(onComplete));
    }
};

class Pane final : public AbstractWindowContent {
public:
    void ShowLogic() override { Tell("show"); }
    void OnSubscribe() override { Tell("subscribe"); }
    void OnUnsubscribe() override { Tell("unsubscribe"); }
    void HideLogic() override { Tell("hide"); }
    void OnUnload() override { Tell("unload"); }

private:
    void Tell(const char* what) { steps += what + GetNode().Name + " "; }
};

class PanesWindow final : public AbstractWindowControllerWithContent<SlowView> {
public:
    std::string ScreenId() const override { return "panes"; }
};

class WindowPanesTest : public WindowsTest {};

TEST_F(WindowPanesTest, HearOfTheWindowsLifeInTheirOrder) {
    engine::Types().Add<Pane, SlowView>();
    engine::Node& view = _manager->GetNode().Add("panes");
    for (const char* pane : {"1", "2"}) view.Add(pane).Add<Pane>();
    PanesWindow window;
    window.Init(*_manager, view.Add<SlowView>(), nullptr);
    const auto told = [] { return std::exchange(steps, {}); };

    window.Show(true, [&] { window.Subscribe(); });
    EXPECT_EQ(told(), "show1 show2 ");
    _app.Run(0.6);
    EXPECT_EQ(told(), "subscribe1 subscribe2 ") << "once the window stands";
    window.Unsubscribe();
    window.Hide(false, {});
    EXPECT_EQ(told(), "unsubscribe1 unsubscribe2 hide1 hide2 ");
    window.Unload();
    window.Unload();
    EXPECT_EQ(told(), "unload1 unload2 ");
}

}  // namespace
}  // namespace ui
