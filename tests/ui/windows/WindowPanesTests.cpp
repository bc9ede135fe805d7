#include "engine/data/Types.h"
#include "engine/tween/Tween.h"
#include "tests/ui/popups/WindowsTest.h"
#include "ui/windows/AbstractWindowControllerWithContent.h"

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

class Pane final : public AbstractWindowContentController<SlowView> {
public:
    Pane(SlowView& view, char name) : AbstractWindowContentController(view), _name(name) {}
    void ShowLogic() override { Tell("show"); }
    void OnSubscribe() override { Tell("subscribe"); }
    void OnUnsubscribe() override { Tell("unsubscribe"); }
    void HideLogic() override { Tell("hide"); }
    void OnUnload() override { Tell("unload"); }

private:
    void Tell(const char* what) { steps += std::string(what) + _name + " "; }
    char _name;
};

class PanesWindow final : public AbstractWindowControllerWithContent<SlowView> {
public:
    std::string ScreenId() const override { return "panes"; }

protected:
    void OnInit() override {
        AddContent<Pane>(GetWindowView(), '1');
        AddContent<Pane>(GetWindowView(), '2');
    }
};

class WindowPanesTest : public WindowsTest {};

TEST_F(WindowPanesTest, HearOfTheWindowsLifeInTheirOrder) {
    engine::Types().Add<SlowView>();
    engine::Node& view = _manager->GetNode().Add("panes");
    PanesWindow window;
    window.Init(*_manager, view.Add<SlowView>(), nullptr);
    view.Get<SlowView>()->Init();
    const auto told = [] { return std::exchange(steps, {}); };

    window.Show(true, [&] { window.Subscribe(); });
    EXPECT_EQ(told(), "show1 show2 ");
    _app.Run(0.6);
    EXPECT_EQ(told(), "subscribe1 subscribe2 ") << "once the window stands";
    window.Unsubscribe();
    window.Hide(false, false, {});
    EXPECT_EQ(told(), "unsubscribe1 unsubscribe2 hide1 hide2 ");
    window.Unload();
    window.Unload();
    EXPECT_EQ(told(), "unload1 unload2 ");
}

}  // namespace
}  // namespace ui
