#include "banners/cards/CardRule.h"
#include "banners/cards/WinScreenWidgetsProvidersRegistry.h"
#include "banners/carousel/CarouselLayout.h"
#include "banners/carousel/DefaultBannerAnimation.h"
#include "banners/wallets/Counting.h"
#include "core/localization/Mirroring.h"
#include "engine/debug/TestApp.h"
#include "engine/layout/Rect.h"
#include "engine/scene/Scenes.h"

#include <gtest/gtest.h>

namespace banners {
namespace {

using gameplay::GameMode;

TEST(CarouselLayout, FewBannersStandInTheMiddleAndManyKeepTheirMargins) {
    const struct {
        float View;
        int Most;
        int PerScreen;
        float Padding[4], Content[4];  // for 0 to 3 banners
    } cases[] = {
        {360, 2, 1, {180, 30, 30, 30}, {352, 360, 668, 976}},
        {700, 3, 2, {350, 200, 46, 46}, {692, 700, 700, 1008}},
        {1000, 3, 3, {500, 350, 196, 42}, {992, 1000, 1000, 1000}},
    };
    for (const auto& each : cases) {
        const BannersLayoutSettings settings{
            .PreferredSize = {300, 184}, .MaxReferencedBannersCount = each.Most};
        for (int count = 0; count < 4; ++count) {
            SCOPED_TRACE(std::to_string(count) + " banners in " + std::to_string(each.View));
            const CarouselLayout layout(settings, each.View, count);
            EXPECT_EQ(layout.PerScreen(), each.PerScreen);
            EXPECT_FLOAT_EQ(layout.Padding(), each.Padding[count]);
            EXPECT_FLOAT_EQ(layout.ContentWidth(), each.Content[count]);
        }
    }
    const BannersLayoutSettings phone{.AlternativePadding = 8};
    EXPECT_FLOAT_EQ(CarouselLayout(phone, 320, 3).BannerSize().X, 148)
        << "a narrow phone has less at its sides";
    EXPECT_FLOAT_EQ(CarouselLayout(phone, 321, 3).BannerSize().X, 140.5f);
}

TEST(DefaultBannerAnimation, ANewAnimationEndsTheLastOne) {
    engine::TestApp app;
    engine::Node& banner = engine::Scenes().Top().Add("banner");
    banner.SetActive(false);
    engine::Node &invitation = banner.Add("invitation"), &result = banner.Add("result");
    result.SetActive(false);
    auto& animation = banner.Add<DefaultBannerAnimation>();
    std::string told;
    const auto tell = [&told](const char* what) { return [&told, what] { told += what; }; };

    animation.Show(true, tell("shown, "));
    app.Run(0.4);
    EXPECT_NEAR(banner.Scale.X, 1.15f, 0.03f);
    animation.Hide(true, tell("hidden, "));
    EXPECT_EQ(banner.Scale.X, 1);
    EXPECT_FALSE(banner.Active()) << "nothing can fade here";

    auto& group = banner.Add<engine::CanvasGroup>();
    animation.Show(true, tell("shown, "));
    app.Run(0.4);
    EXPECT_NEAR(group.Alpha, 0.5f, 0.1f);
    EXPECT_FALSE(group.LetsTouchesIn());
    animation.ChangeView(invitation, result, tell("changed, "), tell("seen, "));
    app.Run(0.4);
    EXPECT_NEAR(group.Alpha, 0.5f, 0.1f);
    EXPECT_FALSE(result.Active());
    app.Run(0.8);
    EXPECT_NEAR(group.Alpha, 0.5f, 0.1f);
    EXPECT_TRUE(result.Active() && !invitation.Active());
    animation.Hide(true, tell("hidden."));
    app.Run(0.7);
    EXPECT_TRUE(banner.Active());
    app.Run(0.2);
    EXPECT_FALSE(banner.Active());
    EXPECT_EQ(told, "shown, hidden, shown, changed, seen, hidden.");
}

TEST(DefaultBannerAnimation, ABannerThatIsNotMirroredWithItsWindowKeepsItsPlace) {
    engine::TestApp app;
    engine::Node& window = engine::Scenes().Top().Add("window");
    window.Scale.X = -1;
    engine::Node& banner = window.Add("banner");
    auto& rect = banner.Add<engine::Rect>();
    rect.Pivot.X = 0;
    banner.Add<core::LocalizedRectTransform>();
    ASSERT_EQ(rect.Pivot.X, 1);
    banner.SetActive(false);
    banner.Add<DefaultBannerAnimation>().Show();
    for (int frame = 0; frame < 3; ++frame) {
        app.Step();
        EXPECT_EQ(rect.Pivot.X, 1);
    }
}

TEST(CardRule, ChoosesByModeAndProgress) {
    using enum WidgetProviderMode;
    using enum WidgetType;
    const std::vector daily{GameMode{2}}, nowhere = std::vector<GameMode>();
    const struct {
        const char* Name;
        CardRule Rule;
        WidgetType Fresh, Begun;  // after a level of the main sequence
    } cases[] = {
        {"everywhere a promo", {.WidgetProviderMode = ForcePromo}, Promo, Promo},
        {"a promo after daily levels",
            {.GameModeForPromoWidget = daily, .WidgetProviderMode = ForcePromo},
            None,
            None},
        {"everywhere progress", {.WidgetProviderMode = ForceProgress}, Progress, Progress},
        {"no mode is allowed",
            {.GameModeForProgressWidget = nowhere, .WidgetProviderMode = ForceProgress},
            None,
            None},
        {"progress where it may be", {.WidgetProviderMode = CheckGameMode}, Progress, Progress},
        {"else a promo",
            {.GameModeForProgressWidget = daily, .WidgetProviderMode = CheckGameMode},
            Promo,
            Promo},
        {"by progress", {.WidgetProviderMode = CheckEventProgress}, Promo, Progress},
        {"who has begun needs no promo",
            {.GameModeForProgressWidget = daily, .WidgetProviderMode = CheckEventProgress},
            Promo,
            None},
    };
    for (const auto& [name, rule, fresh, begun] : cases) {
        SCOPED_TRACE(name);
        EXPECT_EQ(rule.GetWidgetType(GameMode::Default, false), fresh);
        EXPECT_EQ(rule.GetWidgetType(GameMode::Default, true), begun);
    }
}

TEST(Counting, SmallNumbersGoOneByOneAndLargeOnesInNineSteps) {
    EXPECT_EQ(CountSteps(10, 13), (std::vector{11, 12, 13}));
    EXPECT_EQ(CountSteps(0, 100), (std::vector{11, 22, 33, 44, 55, 66, 77, 88, 100}));
    EXPECT_EQ(CountSteps(5, 5), std::vector<int>());
}

struct Cards final : IWidgetsProvider {
    explicit Cards(std::vector<int> priorities) : Priorities(std::move(priorities)) {}
    std::vector<WidgetData> GetWidgetsData(GameMode mode) override {
        std::vector<WidgetData> cards;
        for (const int priority : Priorities) {
            const auto id = static_cast<std::uint32_t>(priority);
            if (mode == GameMode::Default) cards.push_back({.Id = {0, 0, id}, .Priority = priority});
        }
        return cards;
    }
    std::vector<int> Priorities;
};

TEST(WidgetsRegistry, SortsTheCardsOfAllFeaturesAndRemovesThemWithTheirFeature) {
    engine::TestApp app;
    WinScreenWidgetsProvidersRegistry registry;
    Cards first({5, 1}), second({3});
    registry.Register(first);
    registry.Register(second);
    const auto order = [&](GameMode mode) {
        std::vector<int> priorities;
        for (const auto& card : registry.GetWinScreenWidgetsList(mode)) priorities.push_back(card.Priority);
        return priorities;
    };
    EXPECT_EQ(order(GameMode{2}), std::vector<int>());
    EXPECT_EQ(order(GameMode::Default), (std::vector{1, 3, 5}));

    std::string removed;
    registry.TerminationRequest.Add(
        registry, [&](const QuellWidgetId& card) { removed += StringLogValue(card); });
    second.TerminationRequest.Raise({1, 2, 3});
    EXPECT_EQ(removed, "[1.2.3]");
    registry.Unregister(first);
    EXPECT_EQ(removed, "[1.2.3][0.0.5][0.0.1]") << "a feature that ends takes its cards along";
    EXPECT_EQ(order(GameMode::Default), std::vector{3});
}

}  // namespace
}  // namespace banners
