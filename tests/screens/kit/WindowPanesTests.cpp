#include "engine/data/Types.h"
#include "engine/tween/Tween.h"
#include "screens/ScreenTest.h"
#include "screens/kit/AbstractWindowControllerWithContent.h"

#include <gtest/gtest.h>

namespace screens {
namespace {

std::string story;

/// Takes half a second to appear.
class SlowView final : public ui::AbstractWindowView, public ui::IShowAnimation {
public:
    void PlayShow(ui::Callback showLogic, ui::Callback onComplete) override {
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
    void Tell(const char* what) { story += std::string(what) + _name + " "; }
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

TEST(WindowPanes, HearOfTheWindowsLifeInTheirOrder) {
    ScreenApp app;
    engine::Types().Add<SlowView>("SlowView");
    engine::Node& view = app.Windows->GetNode().Add("panes");
    PanesWindow window;
    window.Init(*app.Windows, view.Add<SlowView>(), nullptr);
    view.Get<SlowView>()->Init();
    const auto told = [] { return std::exchange(story, {}); };

    window.Show(true, [&] { window.Subscribe(); });
    EXPECT_EQ(told(), "show1 show2 ");
    app.App.Run(0.6);
    EXPECT_EQ(told(), "subscribe1 subscribe2 ") << "once the window stands";
    window.Unsubscribe();
    window.Hide(false, false, {});
    EXPECT_EQ(told(), "unsubscribe1 unsubscribe2 hide1 hide2 ");
    window.Unload();
    window.Unload();
    EXPECT_EQ(told(), "unload1 unload2 ");
}

}  // namespace
}  // namespace screens
