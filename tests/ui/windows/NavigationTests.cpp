#include "core/RegisterTypes.h"
#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "engine/data/Paths.h"
#include "engine/data/Types.h"
#include "engine/debug/TestApp.h"
#include "engine/input/Input.h"
#include "engine/scene/Scenes.h"
#include "engine/tween/Targets.h"
#include "ui/RegisterTypes.h"
#include "ui/windows/AbstractWindowController.h"
#include "ui/windows/AbstractWindowViewController.h"
#include "ui/windows/WindowsManager.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <cctype>

namespace ui {
namespace {

std::string
    story;  // what happened to which window: s subscribed, u unsubscribed, + shown, - hidden, x unloaded

template <char Name>
class TestWindow : public AbstractWindowViewController {
public:
    std::string ScreenId() const override { return std::string(1, Name); }

protected:
    void OnSubscribe() override { Tell('s'); }
    void OnUnsubscribe() override { Tell('u'); }
    void ShowLogic(const Callback& done) override {
        Tell('+');
        AbstractWindowViewController::ShowLogic(done);
    }
    void HideLogic(const Callback& done) override {
        Tell('-');
        AbstractWindowViewController::HideLogic(done);
    }
    void OnUnload() override { Tell('x'); }

private:
    static void Tell(char what) { story += std::string{Name, what, ' '}; }
};
using A = TestWindow<'a'>;
using B = TestWindow<'b'>;
using Popup = TestWindow<'p'>;

struct Gift {
    int Hints = 0;
};
class GiftView final : public AbstractWindowView {};
class GiftWindow final : public AbstractWindowController<GiftView>, public IOpen<Gift> {
public:
    std::string ScreenId() const override { return "gift"; }
    void Open(Gift gift) override { Hints += gift.Hints; }
    int Hints = 0;

protected:
    void OnEscape() override {
        if (Hints == 0) return AbstractWindowController::OnEscape();
        --Hints;
    }
};

/// Its content is broken: found when it is given, or only when it is shown.
class BrokenWindow final : public AbstractWindowViewController, public IOpen<std::string> {
public:
    std::string ScreenId() const override { return "broken"; }
    void Open(std::string when) override { Fail(_when = std::move(when), "given"); }
    static inline bool LacksParts = false;

protected:
    void OnInit() override { Fail(LacksParts ? "made" : "", "made"); }
    void ShowLogic(const Callback& done) override {
        Fail(_when, "shown");
        AbstractWindowViewController::ShowLogic(done);
    }

private:
    static void Fail(const std::string& when, const char* now) {
        if (when == now) throw std::invalid_argument("no road");
    }
    std::string _when;
};

/// Slides for half a second.
class Slide final : public IWindowTransition {
public:
    void Transition(engine::Node& from, engine::Node& to, Callback done) override {
        (void)from;
        engine::ScaleX(to, 1, 0.5f).OnComplete(std::move(done));
    }
};

/// Fades for a fifth of a second each way.
class SlowLook final : public engine::Component, public IShowAnimation, public IHideAnimation {
public:
    void Fields(engine::Visitor&) {}
    void PlayShow(Callback showLogic, Callback onComplete) override {
        showLogic();
        Restart(std::move(onComplete));
    }
    void PlayHide(Callback hideLogic, Callback onComplete) override {
        Restart([=] {
            hideLogic();
            onComplete();
        });
    }

private:
    void Restart(Callback onComplete) {
        engine::Kill(_animation);
        _animation = engine::After(*this, 0.2f, std::move(onComplete));
    }
    engine::Tween _animation;
};

class NavigationTest : public testing::Test {
protected:
    explicit NavigationTest(const engine::TestApp::Options& options = {}) : _app(options) {
        core::RegisterTypes();
        RegisterTypes();
        engine::Types().Add<A>("A");
        engine::Types().Add<B>("B");
        engine::Types().Add<Popup>("Popup");
        engine::Types().Add<GiftView, SlowLook, BrokenWindow>();
        engine::Paths().Shipped = _app.Data() + "/assets";
        Write("a", "<Node name='a'><A/><TouchReceiver/></Node>");
        Write("b", "<Node name='b'><B isOneOff='true'/><TouchReceiver/></Node>");
        Write("p", "<Node name='p'><Popup/><TouchReceiver/></Node>");
        Write("broken", "<Node name='broken'><BrokenWindow/><TouchReceiver/></Node>");
        Write("g", "<Node name='g'><GiftView/></Node>");
        Write("wide", "<Node name='wide'><GiftView/></Node>");
        Write("windows",
            "<UiSceneSettings><phone>"
            "<item type='A' template='a'/><item type='B' template='b' orientation='portrait'/>"
            "<item type='Popup' template='p'/><item type='BrokenWindow' template='broken'/>"
            "<item type='GiftView' template='g' orientation='portrait'/>"
            "<item type='GiftView' template='wide' orientation='landscape'/>"
            "</phone></UiSceneSettings>");
        Write("root", "<Node name='ui'><Rect anchors='0 0 1 1'/><WindowsManager settings='windows'/></Node>");
        _manager = engine::Instantiate(*engine::Assets().Get<engine::Template>("root")).Get<WindowsManager>();
        _manager->Initialize(nullptr);
        story.clear();
    }
    void Write(const std::string& name, const std::string& text) {
        ASSERT_TRUE(engine::Files().Write(engine::Paths().Shipped / (name + ".xml"), text));
    }
    std::string TakeStory() {
        if (!story.empty()) story.pop_back();
        return std::exchange(story, {});
    }
    engine::TestApp _app;
    WindowsManager* _manager = nullptr;
};

TEST_F(NavigationTest, AWindowTakesThePlaceOfAnotherAndGivesItBack) {
    _manager->Open<A>();
    EXPECT_EQ(TakeStory(), "a+ as");
    _manager->Open<B>();
    EXPECT_EQ(TakeStory(), "au a- b+ bs");
    EXPECT_EQ(_manager->Back(nullptr)->ScreenId(), "a");
    EXPECT_EQ(TakeStory(), "bu b- bx a+ as") << "a one-off window is unloaded when it is closed";
    EXPECT_FALSE(_manager->IsOpened<B>());
}

TEST_F(NavigationTest, ANewScreenIsNotSeenBeforeTheLastOneHasGone) {
    Write("a", "<Node name='a'><A/><TouchReceiver/><SlowLook/></Node>");
    _manager->Open<A>();
    _app.Run(1);
    const B& next = *_manager->Open<B>();
    _app.Run(0.1);
    EXPECT_FALSE(next.GetNode().ActiveInTree());
    _app.Run(0.3);
    EXPECT_TRUE(next.GetNode().ActiveInTree());
}

TEST_F(NavigationTest, UnderAPopupTheWindowStaysDrawnButTakesNoInput) {
    A& below = *_manager->Open<A>();
    _manager->Open<Popup>({.IsPopup = true});
    EXPECT_EQ(TakeStory(), "a+ as au p+ ps");
    EXPECT_TRUE(below.GetNode().Active());
    EXPECT_FALSE(below.Get<engine::TouchReceiver>()->Enabled());
    _manager->Back(nullptr);
    EXPECT_EQ(TakeStory(), "pu p- as");

    Write("feature", "<UiSceneSettings><phone><item type='B' template='b'/></phone></UiSceneSettings>");
    const auto feature = engine::Assets().Get<UiSceneSettings>("feature");
    _manager->AddUiSceneSettings(feature);
    _manager->Open<B>({.Windows = feature});
    _manager->Open<Popup>({.IsPopup = true});
    EXPECT_FALSE(below.GetNode().Active());
    _manager->RemoveSceneSettings(feature);
    EXPECT_TRUE(below.GetNode().Active()) << "the feature's window between them has gone";
    EXPECT_EQ(_manager->GetTop()->ScreenId(), "p");
}

TEST_F(NavigationTest, BackWaitsForATransitionAndSurvivesItsWindow) {
    _manager->Open<A>();
    B& above = *_manager->Open<B>({.Transition = std::make_shared<Slide>()});
    EXPECT_EQ(_manager->Back(nullptr), nullptr) << "still on its way";
    _app.Run(0.6);
    TakeStory();
    EXPECT_EQ(_manager->Back(std::make_shared<Slide>())->ScreenId(), "a");
    engine::Destroy(above.GetNode());
    engine::Destroy(dynamic_cast<A*>(_manager->GetTop())->GetNode());  // what the slide moves
    _app.Run(0.1);
    TakeStory();
    _manager->Open<Popup>({.IsPopup = true});
    EXPECT_EQ(TakeStory(), "p+ a+ ps") << "the window below is made anew";
    EXPECT_NE(_manager->Back(nullptr), nullptr) << "the back key lives on";
}

TEST_F(NavigationTest, AWindowThatCantOpenLeavesThePlayerWhereTheyWere) {
    int told = 0;
    WindowsManager::Static().OpeningFailed.Add(*_manager, [&told](IWindowsManager&) { ++told; });
    A& before = *_manager->Open<A>();
    int tries = 0;
    for (const std::string when : {"made", "given", "shown"}) {
        BrokenWindow::LacksParts = when == "made";
        const OpenOptions ways[] = {{}, {.IsPopup = true}, {.Transition = std::make_shared<Slide>()}};
        for (const OpenOptions& options : ways) {
            SCOPED_TRACE(when + (options.IsPopup ? ", a popup" : options.Transition ? ", slides" : ""));
            _manager->Open<BrokenWindow>(when, options);
            _app.Run(0.5);
            EXPECT_EQ(_manager->GetTop(), &before);
            EXPECT_TRUE(before.IsSubscribed());
            EXPECT_TRUE(before.GetNode().Active());
            EXPECT_FALSE(engine::Scenes().Find("broken"));
            EXPECT_EQ(told, ++tries);
        }
    }
    EXPECT_TRUE(_manager->Open<BrokenWindow>("never"));
    EXPECT_EQ(_manager->GetTop()->ScreenId(), "broken") << "another one may be sound";
}

TEST_F(NavigationTest, SeveralStepsAtOnce) {
    _manager->Open<A>();
    _manager->Open<Popup>({.IsPopup = true});
    _manager->Open<B>({.IsPopup = true});
    _manager->Open<GiftWindow>(Gift{3}, {.IsPopup = true});
    TakeStory();
    EXPECT_EQ(_manager->BackToSelectWindow<A>()->ScreenId(), "a");
    EXPECT_EQ(TakeStory(), "b- bx p- as");
    engine::Log().Silent = true;
    EXPECT_EQ(_manager->Back(7, nullptr), nullptr);
    EXPECT_EQ(_manager->GetTop()->ScreenId(), "a");
    _manager->Open<Popup>({.IsPopup = true});
    _manager->Open<B>({.IsPopup = true});
    EXPECT_TRUE(_manager->Close<Popup>());
    EXPECT_EQ(_manager->GetTop()->ScreenId(), "b") << "closed from the middle";
    EXPECT_EQ(_manager->Back(nullptr)->ScreenId(), "a");
}

TEST_F(NavigationTest, DataComesBeforeTheWindowAndOnlyIfItIsNotOnTop) {
    GiftWindow& gift = *_manager->Open<GiftWindow>(Gift{3});
    EXPECT_EQ(_manager->Open<GiftWindow>(Gift{4}), &gift);
    EXPECT_EQ(gift.Hints, 3);
}

TEST_F(NavigationTest, AOneOffWindowIsNewEvenIfTheLastOneIsStillClosing) {
    Write("g", "<Node name='g'><GiftView isOneOff='true'/><TouchReceiver/><SlowLook/></Node>");
    _manager->Open<A>();
    _manager->Open<GiftWindow>(Gift{3}, {.IsPopup = true});
    _app.Run(1);
    _manager->Back(nullptr);
    _app.Run(0.1);
    const GiftWindow& next = *_manager->Open<GiftWindow>(Gift{4}, {.IsPopup = true});
    _app.Run(1);
    EXPECT_EQ(next.Hints, 4);
    EXPECT_TRUE(next.IsSubscribed());
}

TEST_F(NavigationTest, TurningTheDeviceChangesTheViewAndTheBackKeyHasItsOwnWay) {
    _manager->Open<A>();
    GiftWindow& gift = *_manager->Open<GiftWindow>(Gift{2});
    EXPECT_EQ(gift.GetView()->Name, "g");
    _app.Device().Turn();
    _manager->OnResized();
    EXPECT_EQ(gift.GetView()->Name, "wide");
    _app.Device().Turn();
    _manager->OnResized();
    EXPECT_EQ(gift.GetView()->Name, "g") << "made once for each way";

    _app.Back();
    _app.Back();
    EXPECT_EQ(gift.Hints, 0);
    EXPECT_EQ(_manager->GetTop(), &gift);
    _app.Back();
    EXPECT_EQ(_manager->GetTop()->ScreenId(), "a");
    _app.Back();
    EXPECT_EQ(_manager->GetTop()->ScreenId(), "a") << "there is nothing to go back to";

    _app.Device().Turn();
    _manager->OnResized();
    EXPECT_TRUE(_manager->Open<B>()) << "its one look has to do for both ways";
}

/// Says that it will tell its end, and never does.
class Endless final : public IWindowTransition {
public:
    void Transition(engine::Node&, engine::Node&, Callback done) override { _done = std::move(done); }

private:
    Callback _done;
};

TEST_F(NavigationTest, AnAnimationWithoutAnEndLocksNobodyIn) {
    engine::Log().Silent = true;
    _manager->Open<A>();
    const auto endless = std::make_shared<Endless>();
    const B& next = *_manager->Open<B>({.Transition = endless});
    _app.Run(1);
    EXPECT_FALSE(next.IsSubscribed());
    _app.Run(10);
    EXPECT_TRUE(next.IsSubscribed());
}

TEST_F(NavigationTest, WhatFollowsAPopupComesBeforeTheWindowBelowTakesInput) {
    _manager->Open<A>();
    _manager->Open<Popup>({.IsPopup = true});
    story.clear();
    for (int i = 0; i < 2; ++i) {
        _manager->WindowClosed.Add(*_manager, [this](IWindowController&) {
            if (story.find('b') == story.npos)
                _manager->OpenNext([this] { _manager->Open<B>({.IsPopup = true}); });
        });
    }
    _manager->Back(nullptr);
    _app.Run(0.1);
    EXPECT_EQ(story, "pu p- b+ bs ");
    _manager->Back(nullptr);
    _app.Run(0.1);
    EXPECT_EQ(story, "pu p- b+ bs bu b- bx b+ bs ") << "the second one waits until the first has gone";
    _manager->Back(nullptr);
    _app.Run(0.1);
    EXPECT_EQ(story, "pu p- b+ bs bu b- bx b+ bs bu b- bx as ");
}

TEST_F(NavigationTest, WhatFollowsAPopupWaitsForPopupsAlone) {
    _manager->Open<A>();
    _manager->Open<Popup>({.IsPopup = true});
    _manager->OpenNext([this] { _manager->Open<B>(); });
    _manager->OpenNext([this] { _manager->Open<Popup>({.IsPopup = true}); });
    _manager->Back(nullptr);
    _app.Run(0.1);
    EXPECT_EQ(_manager->GetTop()->ScreenId(), "p") << "the screen that came before it stays below";
    bool hasFollowed = false;
    _manager->OpenNext([&] { hasFollowed = true; });
    _manager->Back(nullptr);
    _app.Run(0.1);
    EXPECT_TRUE(hasFollowed) << "over a screen that followed a popup itself";
}

/// Asks something as soon as it can be touched.
class Greeting final : public TestWindow<'g'> {
protected:
    void OnSubscribe() override { Manager().Open<Popup>({.IsPopup = true}); }
};

TEST_F(NavigationTest, AWindowMayOpenAnotherOneAtOnce) {
    engine::Types().Add<Greeting>();
    Write("greeting", "<Node name='greeting'><Greeting multiTouch='disabled'/><TouchReceiver/></Node>");
    Write("more",
        "<UiSceneSettings><phone><item type='Greeting' template='greeting'/></phone></UiSceneSettings>");
    _manager->AddUiSceneSettings(engine::Assets().Get<UiSceneSettings>("more"));
    Greeting& below = *_manager->Open<Greeting>();
    EXPECT_EQ(_manager->GetTop()->ScreenId(), "p");
    EXPECT_FALSE(below.IsSubscribed());
    EXPECT_FALSE(below.Get<engine::TouchReceiver>()->Enabled());
    EXPECT_TRUE(engine::Input().MultiTouch);
}

TEST_F(NavigationTest, AWindowGoesWithItsFeatureAndTheOthersWorkOn) {
    class Party final : public TestWindow<'f'> {};
    engine::Types().Add<Party>("Party");
    Write("party", "<Node name='party'><Party multiTouch='disabled'/><TouchReceiver/></Node>");
    Write(
        "feature", "<UiSceneSettings><phone><item type='Party' template='party'/></phone></UiSceneSettings>");
    const auto feature = engine::Assets().Get<UiSceneSettings>("feature");
    for (const bool isOnTop : {true, false}) {
        SCOPED_TRACE(isOnTop ? "on top" : "below a popup");
        _manager->AddUiSceneSettings(feature);
        _manager->Open<A>();
        _manager->Open<Party>();
        EXPECT_FALSE(engine::Input().MultiTouch);
        if (!isOnTop) _manager->Open<Popup>({.IsPopup = true});
        _manager->RemoveSceneSettings(feature);
        _app.Run(0.1);
        EXPECT_TRUE(engine::Input().MultiTouch);
        ASSERT_TRUE(_manager->GetTop());
        EXPECT_EQ(_manager->GetTop()->ScreenId(), isOnTop ? "a" : "p");
        EXPECT_TRUE(_manager->GetTop()->IsSubscribed());
        _manager->CloseAll();
    }
}

TEST_F(NavigationTest, WhatClosesFurtherDownLeavesTheBackKeyAlone) {
    _manager->Open<A>();
    _manager->Open<B>({.IsPopup = true});
    const GiftWindow& gift = *_manager->Open<GiftWindow>(Gift{2}, {.IsPopup = true});
    _manager->Close<B>();
    _app.Back();
    EXPECT_EQ(gift.Hints, 1);
    EXPECT_EQ(_manager->GetTop(), &gift);
    _manager->Close<GiftWindow>();
    _app.Back();
    EXPECT_EQ(gift.Hints, 1);
}

TEST_F(NavigationTest, NobodyOpensAWindowWhileAllOfThemGo) {
    _manager->WindowClosed.Add(
        *_manager, [this](IWindowController&) { _manager->Open<Popup>({.IsPopup = true}); });
    _manager->Open<A>();
    _manager->Unload();
    EXPECT_EQ(_manager->GetTop(), nullptr);
    EXPECT_TRUE(_manager->Open<A>());
}

/// What a scene's windows look like after code has replaced templates.
class RestyledTest : public NavigationTest {
protected:
    using NavigationTest::NavigationTest;

    template <class T>
    bool Replace(const std::string& name, const std::string& component, bool isTablet = false) {
        Write(name, "<Node name='" + name + "'><" + component + "/><TouchReceiver/></Node>");
        return _manager->ReplaceTemplate<T>(engine::Assets().Get<engine::Template>(name), isTablet);
    }
    template <class T>
    std::string Look() {
        return _manager->Open<T>()->GetView()->Name;
    }
    std::string LookAfterTurn() {
        _app.Device().Turn();
        _manager->OnResized();
        return _manager->GetTop()->GetView()->Name;
    }
};

TEST_F(RestyledTest, AWindowGetsItsNewLookWhoeverOpensIt) {
    EXPECT_FALSE(Replace<A>("no_a", "B")) << "another window";
    EXPECT_FALSE(Replace<A>("tablet_a", "A", true)) << "tablets have no template of their own";
    EXPECT_TRUE(Replace<A>("own_a", "A"));
    EXPECT_EQ(Look<A>(), "own_a");

    Look<B>();
    EXPECT_TRUE(Replace<B>("own_b", "B"));
    EXPECT_EQ(Look<B>(), "b") << "it was already made";
    _manager->Back(nullptr);
    EXPECT_EQ(Look<B>(), "own_b");

    _manager->Unload();
    _manager = engine::Instantiate(*engine::Assets().Get<engine::Template>("root")).Get<WindowsManager>();
    _manager->Initialize(nullptr);
    EXPECT_EQ(Look<A>(), "own_a") << "in the next scene";
}

TEST_F(RestyledTest, AnOpenWindowKeepsItsLookWhenTheDeviceTurns) {
    EXPECT_EQ(Look<GiftWindow>(), "g");
    EXPECT_TRUE(Replace<GiftView>("own_g", "GiftView"));
    EXPECT_EQ(LookAfterTurn(), "wide");
    EXPECT_EQ(LookAfterTurn(), "g");
    _manager->Unload();
    EXPECT_EQ(Look<GiftWindow>(), "own_g");
    EXPECT_EQ(LookAfterTurn(), "wide") << "only the first template was replaced";
}

class RestyledTabletTest : public RestyledTest {
protected:
    RestyledTabletTest() : RestyledTest({.Device = "tablet"}) {}
};

TEST_F(RestyledTabletTest, ATabletShowsTheNewLookOfThePhoneIfItHasNoOther) {
    EXPECT_TRUE(Replace<A>("own_a", "A"));
    EXPECT_EQ(Look<A>(), "own_a");
}

/// Steps that come before the last one has ended, in any order.
TEST_F(NavigationTest, HoweverStepsMeetTheScreenIsRightInTheEnd) {
    Write("slow_a", "<Node name='a'><A/><TouchReceiver/><SlowLook/></Node>");
    Write("slow_b", "<Node name='b'><B isOneOff='true'/><TouchReceiver/><SlowLook/></Node>");
    Write("slow_p", "<Node name='p'><Popup/><TouchReceiver/><SlowLook/></Node>");
    Write("slow_g", "<Node name='g'><GiftView isOneOff='true'/><TouchReceiver/><SlowLook/></Node>");
    Write("slow",
        "<UiSceneSettings><phone><item type='A' template='slow_a'/><item type='B' template='slow_b'/>"
        "<item type='Popup' template='slow_p'/><item type='GiftView' "
        "template='slow_g'/></phone></UiSceneSettings>");
    Write("slow_root", "<Node name='ui'><Rect anchors='0 0 1 1'/><WindowsManager settings='slow'/></Node>");
    auto& windows =
        *engine::Instantiate(*engine::Assets().Get<engine::Template>("slow_root")).Get<WindowsManager>();
    windows.Initialize(nullptr);
    engine::Log().Silent = true;

    // What should be open, bottom first. A capital is a popup.
    std::string open;
    const auto lower = [](char name) { return static_cast<char>(std::tolower(name)); };
    const auto find = [&](char name) { return open.find_last_of({name, static_cast<char>(name - 32)}); };
    const auto put = [&](char name) {
        if (open.empty() || lower(open.back()) != lower(name)) open += name;
    };
    const auto isReady = [&] { return windows.GetTop() && windows.GetTop()->IsSubscribed(); };
    const auto back = [&](std::size_t steps) {
        if (open.size() >= steps) open.resize(open.size() > 1 ? std::max(open.size() - steps, 1ul) : 0);
    };

    // Somebody who answers the end of a window with the next one.
    bool isKeen = false;
    const engine::Tracked somebody;  // gone before the windows, which close once more at the end
    const auto ask = [&] {
        put('P');
        windows.Open<Popup>({.IsPopup = true});
    };
    windows.WindowClosed.Add(somebody, [&](IWindowController&) {
        if (isKeen && engine::Random().Int(0, 4) == 0) ask();
    });

    const auto slide = std::make_shared<Slide>();
    const std::pair<const char*, std::function<void()>> steps[] = {
        {"a", [&] { put('a'), windows.Open<A>(); }},
        {"b", [&] { put('b'), windows.Open<B>(); }},
        {"gift", [&] { put('g'), windows.Open<GiftWindow>(Gift{1}); }},
        {"p popup", ask},
        {"b popup", [&] { put('B'), windows.Open<B>({.IsPopup = true}); }},
        {"gift popup", [&] { put('G'), windows.Open<GiftWindow>(Gift{1}, {.IsPopup = true}); }},
        {"a slides", [&] { put('a'), windows.Open<A>({.Transition = slide}); }},
        {"b slides", [&] { put('b'), windows.Open<B>({.Transition = slide}); }},
        {"p slides", [&] { put('P'), windows.Open<Popup>({.IsPopup = true, .Transition = slide}); }},
        {"back",
            [&] {
                if (isReady()) back(1);
                windows.Back(nullptr);
            }},
        {"back sliding",
            [&] {
                if (isReady()) back(1);
                windows.Back(slide);
            }},
        {"back twice", [&] { back(2), windows.Back(2, nullptr); }},
        {"back to a",
            [&] {
                if (find('a') != std::string::npos) open.resize(find('a') + 1);
                windows.BackToSelectWindow<A>();
            }},
        {"close b",
            [&] {
                if (find('b') != std::string::npos) open.erase(find('b'), 1);
                windows.Close<B>();
            }},
        {"close gift",
            [&] {
                if (find('g') != std::string::npos) open.erase(find('g'), 1);
                windows.Close<GiftWindow>();
            }},
        {"close all", [&] { open.clear(), windows.CloseAll(); }},
    };
    const auto expectOrder = [&] {
        std::string shown, reachable;
        for (const auto& window : windows.GetNode().Children()) {
            if (!window->Active()) continue;
            shown += window->Name;
            if (window->Get<engine::TouchReceiver>()->Enabled()) reachable += window->Name;
        }
        const std::string top(1, lower(open.back()));
        EXPECT_EQ(windows.GetTop()->GetView()->Name, top);
        EXPECT_EQ(reachable, top);
        EXPECT_EQ(shown.substr(shown.size() - 1), top) << "behind " << shown;
        for (const char name : shown) EXPECT_NE(find(name), std::string::npos) << name << " is a ghost";
        const std::size_t screen = open.find_last_of("abg");
        for (const char name : open.substr(screen == std::string::npos ? 0 : screen)) {
            EXPECT_NE(shown.find(lower(name)), std::string::npos) << name << " isn't drawn";
        }
    };
    for (int round = 0; round < 500 && !HasFailure(); ++round) {
        std::string way = open + ": ";
        isKeen = round % 2 == 1;
        for (int i = engine::Random().Int(2, 6); i > 0; --i) {
            const auto& [name, act] = steps[engine::Random().Int(0, static_cast<int>(std::size(steps)))];
            act();
            const bool isSoon = engine::Random().Int(0, 2) != 0;
            if (isSoon) _app.Run(0.1);
            way += name + std::string(isSoon ? ", 0.1 s, " : ", ");
        }
        isKeen = false;
        SCOPED_TRACE(way + "open: " + open);
        if (round % 4 > 1 && !open.empty()) {
            _app.Run(2);
            expectOrder();
        }
        const IWindowController* before = windows.GetTop();
        put('g');
        GiftWindow& last = *windows.Open<GiftWindow>(Gift{1});
        _app.Run(2);
        expectOrder();
        EXPECT_EQ(windows.GetTop(), &last);
        EXPECT_TRUE(&last == before || last.Hints > 0) << "it has lost its data";
        while (open.size() > 1 && !HasFailure()) {
            back(1);
            windows.Back(nullptr);
            _app.Run(1);
            expectOrder();
        }
    }
    windows.Unload();  // which tells of the ends, too
}

}  // namespace
}  // namespace ui
