#include "core/container/SceneContext.h"
#include "core/container/ScriptableContext.h"
#include "core/container/Service.h"
#include "engine/base/Log.h"
#include "engine/debug/TestApp.h"
#include "tests/core/TestServices.h"

#include <gtest/gtest.h>

#include <string>

namespace core {
namespace {

std::string story;  // who started, finished, was unloaded or died, in order

void Tell(const std::string& what) {
    story += story.empty() ? what : " " + what;
}

std::string TakeStory() {
    return std::exchange(story, {});
}

/// Finishes at once, or when the test says so.
template <class Self, class... Needs>
class Told : public Service<Needs...> {
public:
    ~Told() override { Tell(std::string("~") + Self::Name); }
    void Finish() { this->SetInitialized(); }
    bool IsSlow = false;

private:
    void Start(Needs&...) override {
        Tell(Self::Name);
        if (!IsSlow) Finish();
    }
};

struct Sounds : Told<Sounds> {
    static constexpr auto Name = "sounds";
};
struct Profile : Told<Profile, Sounds> {
    static constexpr auto Name = "profile";
};
struct Store {};  // nothing to start
struct Shop : Told<Shop, Profile, Store> {
    static constexpr auto Name = "shop";
};
struct IStore {
    virtual ~IStore() = default;
};
struct DesktopStore : IStore, Told<DesktopStore, Sounds> {
    static constexpr auto Name = "desktop store";
};
class ScenePart : public VInitializeBase, public IVUnload {
public:
    bool IsUnloaded() const override { return _isUnloaded; }
    void Unload() override {
        Tell("unloaded");
        _isUnloaded = true;
    }

private:
    void OnInitialize() override { SetInitialized(); }
    bool _isUnloaded = false;
};

class ContainerTest : public testing::Test {
protected:
    ContainerTest() {
        story.clear();
        engine::Log().Message.Add(_listener,
            [this](engine::LogKind, const std::string& text, const std::string&) { _log += text + "\n"; });
        engine::Log().Silent = true;
    }
    engine::TestApp _app;
    TestServices _services;
    engine::App& _listener = engine::App::Current();
    std::string _log;
};

TEST_F(ContainerTest, ServicesBoundInTheWrongOrderStartInTheRightOne) {
    {
        ContextBase others;
        ProjectContext::RegisterContext(others);
        others.Bind(std::make_unique<Shop>());
        others.Bind(std::make_unique<Profile>());
        others.Initialize();
        auto slow = std::make_unique<Sounds>();
        slow->IsSlow = true;
        Sounds& sounds = _services->Bind(std::move(slow));
        _services->Bind(std::make_unique<Store>());
        EXPECT_EQ(TakeStory(), "sounds") << "started, not finished";
        sounds.Finish();
        EXPECT_EQ(TakeStory(), "profile shop") << "inside the call that finished the last dependency";
    }
    EXPECT_EQ(TakeStory(), "~shop ~profile") << "who started last may use the others until its end";
}

struct Hen;
struct Egg : Told<Egg, Hen> {
    static constexpr auto Name = "egg";
};
struct Nest {
    explicit Nest(Egg&) {}
};
struct Farm : Told<Farm, Egg> {
    static constexpr auto Name = "farm";
};
struct Hen : Told<Hen, Store, Farm> {
    static constexpr auto Name = "hen";
};

std::string WithoutNamespaces(std::string text) {
    for (const std::string_view part : {"core::", "{anonymous}::", "(anonymous namespace)::"}) {
        for (auto at = text.find(part); at != text.npos; at = text.find(part)) text.erase(at, part.size());
    }
    return text;
}

TEST_F(ContainerTest, ACycleIsNamedAndALongWaitExplainsItself) {
    _services->Bind(std::make_unique<Egg>());
    _services->Bind(std::make_unique<Farm>());
    EXPECT_EQ(_log, "");
    _services->Bind(std::make_unique<Hen>());
    EXPECT_EQ(WithoutNamespaces(std::exchange(_log, {})),
        "services wait for each other and will never start: Hen > Farm > Egg > Hen\n");

    auto slow = std::make_unique<Sounds>();
    slow->IsSlow = true;
    _services->Bind(std::move(slow));
    _services->Bind(std::make_unique<Profile>());
    _app.Run(25);
    EXPECT_EQ(WithoutNamespaces(_log),
        "services that haven't started yet:\n"
        "Egg waits for Hen (waits itself)\n"
        "Farm waits for Egg (waits itself)\n"
        "Hen waits for Store (not bound), Farm (waits itself)\n"
        "Profile waits for Sounds (still starting)\n")
        << "once";
    EXPECT_EQ(TakeStory(), "sounds");
}

TEST_F(ContainerTest, OneObjectUnderSeveralTypesStartsOnceAndIsUnloadedOnce) {
    ContextBase scene;
    ProjectContext::RegisterContext(scene);
    scene.Initialize();
    auto part = std::make_shared<ScenePart>();
    scene.Bind<IVUnload, ScenePart>(part);
    scene.Bind<VInitializeBase>(part);
    EXPECT_EQ(static_cast<IVUnload*>(part.get()), ProjectContext::GetInstance<IVUnload>());
    EXPECT_THROW(scene.Bind(std::make_unique<ScenePart>()), VMultipleInstanceException);
    EXPECT_EQ(ProjectContext::GetInstance<ScenePart>(), part.get()) << "the first binding stands";
    scene.Unload();
    EXPECT_EQ(TakeStory(), "unloaded");
    EXPECT_EQ(ProjectContext::GetInstance<ScenePart>(), nullptr);
    scene.Bind(std::make_unique<Store>());
    EXPECT_EQ(ProjectContext::GetInstance<Store>(), nullptr) << "an unloaded container takes nothing in";
}

TEST_F(ContainerTest, LazyAndBuiltServicesComeWhenTheyCan) {
    int made = 0;
    _services->BindLazy<Store>([&] { return ++made == 1 ? nullptr : std::make_unique<Store>(); });
    EXPECT_EQ(ProjectContext::GetInstance<Store>(), nullptr);
    Store* store = ProjectContext::GetInstance<Store>();
    EXPECT_TRUE(store);
    EXPECT_EQ(ProjectContext::GetInstance<Store>(), store);
    EXPECT_EQ(made, 2);

    _services->BindLazy<IStore, DesktopStore>();
    _services->Bind(std::make_unique<Sounds>());
    EXPECT_EQ(TakeStory(), "sounds");
    auto* desktop = ProjectContext::GetInstance<IStore>();
    EXPECT_EQ(TakeStory(), "desktop store") << "it starts, though it was asked for by its interface";
    EXPECT_EQ(ProjectContext::GetInstance<DesktopStore>(), desktop);

    _services->Bind<Nest>(Arguments<Egg>());
    EXPECT_FALSE(ProjectContext::GetInstance<Nest>());
    _services->Bind(std::make_unique<Egg>());
    EXPECT_TRUE(ProjectContext::GetInstance<Nest>()) << "its argument need only be bound, not started";
}

TEST_F(ContainerTest, ALazyServiceIsMadeAtOnceIfSomebodyWaitsForIt) {
    _services->Bind(std::make_unique<Sounds>());
    ProjectContext::AddCallback<IStore>(_listener, [](IStore&) { Tell("told"); });
    _services->BindLazy<IStore, DesktopStore>();
    EXPECT_EQ(TakeStory(), "sounds desktop store told");
}

TEST_F(ContainerTest, CallbacksRunOnceWhenAllIsReadyAndNeverForTheDead) {
    const auto tell = [](const char* what) { return [what](auto&...) { Tell(what); }; };
    auto owner = std::make_unique<engine::Tracked>();
    ProjectContext::AddCallback<Sounds>(*owner, tell("bound"), Readiness::Bound);
    ProjectContext::AddCallback<Store, Sounds>(*owner, tell("both"));
    ProjectContext::AddCallback<Profile>(*owner, tell("never"));
    ProjectContext::AddCallback<Sounds>(*owner, tell("stopped")).Stop();
    _services->Bind(std::make_unique<Sounds>());
    _services->Bind(std::make_unique<Store>());
    EXPECT_EQ(TakeStory(), "bound sounds both");
    ProjectContext::AddCallback<Sounds>(*owner, tell("at once"));
    EXPECT_EQ(TakeStory(), "at once");
    owner.reset();
    _services->Bind(std::make_unique<Profile>());
    EXPECT_EQ(TakeStory(), "profile");
}

TEST_F(ContainerTest, AListenerCanFollowAllServices) {
    AllContexts().TypeBound.Add(_listener, [](TypeKey type) {
        Tell("+" + std::string(type.FullName().substr(type.FullName().rfind(':') + 1)));
    });
    AllContexts().ObjectInitialized.Add(_listener, [](IVInitialize& service) {
        Tell(dynamic_cast<Profile*>(&service) ? "profile:started" : "started");
    });
    _services->BindLazy<IStore, DesktopStore>();
    _services->Bind(std::make_unique<Profile>());
    EXPECT_EQ(TakeStory(), "+IStore +DesktopStore +Profile");
    _services->Bind(std::make_unique<Sounds>());
    EXPECT_EQ(TakeStory(), "+Sounds sounds profile profile:started started");
    ProjectContext::GetInstance<IStore>();
    EXPECT_EQ(TakeStory(), "desktop store started") << "it was told before that it can be found";
    EXPECT_EQ(AllContexts().GetBoundTypes().size(), 6u) << "two of them lazy and made";
}

TEST_F(ContainerTest, MisuseThrows) {
    Sounds sounds;
    sounds.Initialize();
    EXPECT_THROW(sounds.Initialize(), VMultipleInitializationException);
    try {
        sounds.Finish();
        FAIL();
    } catch (const VMultipleInitializationException& error) {
        EXPECT_STREQ(
            error.what(), "core::(anonymous namespace)::Sounds SetInitialized called multiple times");
    }
    Profile profile;
    EXPECT_THROW(_services->Bind<IVInitialize>(static_cast<IVInitialize&>(profile)), std::logic_error)
        << "its dependencies can't be seen through the interface";
}

class TestSceneContext final : public SceneContext {
    void InitContainer(ContextBase& services) override { services.Bind(std::make_unique<ScenePart>()); }
};
class TestAssetContext final : public ScriptableContext<Profile> {
    void InitContainer(ContextBase& services) override { services.Bind(std::make_unique<Store>()); }
};

TEST_F(ContainerTest, ASceneTakesItsServicesAlong) {
    for (int round = 0; round < 3; ++round) {
        engine::Node& scene = engine::Scenes().Top().Add("scene");
        scene.SetActive(false);
        scene.Add<TestSceneContext>();
        scene.Add<TestAssetContext>();
        scene.SetActive(true);
        EXPECT_TRUE(ProjectContext::GetInstance<ScenePart>());
        EXPECT_EQ(ProjectContext::GetInstance<Store>() != nullptr, round == 2) << "the asset context waits";
        engine::Destroy(scene);
        EXPECT_FALSE(ProjectContext::GetInstance<ScenePart>());
        if (round == 1) {
            _services->Bind(std::make_unique<Sounds>());
            _services->Bind(std::make_unique<Profile>());
        }
        EXPECT_FALSE(ProjectContext::GetInstance<Store>()) << "what still waited binds nothing any more";
        _app.Step();
    }
    EXPECT_EQ(_log, "");
}

template <class Context>
class GameContext final : public Context {
    void InitContainer(ContextBase& services) override {
        services.Bind(std::make_unique<Profile>());
        services.Bind(std::make_unique<Sounds>());
    }
};
class ShopContext final : public ScriptableContext<Profile> {
    void InitContainer(ContextBase& services) override {
        services.Bind(std::make_unique<Store>());
        services.Bind(std::make_unique<Shop>());
    }
};

TEST_F(ContainerTest, AScenesServicesEndInReverseOrder) {
    engine::Node& scene = engine::Scenes().Top().Add("scene");
    scene.SetActive(false);
    scene.Add<GameContext<SceneContext>>();
    scene.Add<ShopContext>();
    scene.SetActive(true);
    EXPECT_EQ(TakeStory(), "sounds profile shop");
    engine::Destroy(scene);
    _app.Step();
    EXPECT_EQ(TakeStory(), "~shop ~profile ~sounds");
}

TEST(ProjectContext, ServicesEndInReverseOrder) {
    story.clear();
    {
        engine::TestApp app;
        engine::Node& game = engine::Scenes().Top().Add("game");
        game.SetActive(false);
        game.Add<GameContext<ProjectContext>>();
        game.Add<ShopContext>();
        game.SetActive(true);
        EXPECT_EQ(TakeStory(), "sounds profile shop");
    }
    EXPECT_EQ(TakeStory(), "~shop ~profile ~sounds");
}

TEST(ProjectContext, ASecondOneDestroysItself) {
    engine::TestApp app;
    TestServices services;
    services->Bind(std::make_unique<Store>());
    {
        TestServices second;
        EXPECT_THROW(*second, engine::GoneError);
    }
    EXPECT_TRUE(ProjectContext::GetInstance<Store>());
}

}  // namespace
}  // namespace core
