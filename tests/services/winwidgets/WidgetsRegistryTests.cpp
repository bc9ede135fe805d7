#include "engine/debug/TestApp.h"
#include "services/winwidgets/WinScreenWidgetsProvidersRegistry.h"

#include <gtest/gtest.h>

namespace services {
namespace {

using gameplay::GameMode;

struct Cards final : IWidgetsProvider {
    explicit Cards(std::vector<int> priorities) : Priorities(std::move(priorities)) {}
    std::vector<WidgetData> GetWidgetsData(GameMode mode) override {
        std::vector<WidgetData> cards;
        for (const int priority : Priorities) {
            if (mode == GameMode::Default) cards.push_back({.Priority = priority});
        }
        return cards;
    }
    std::vector<int> Priorities;
};

TEST(WidgetsRegistry, GivesTheCardsOfAllFeaturesInTheirOrderUntilTheGameEnds) {
    engine::TestApp app;
    WinScreenWidgetsProvidersRegistry registry;
    Cards first({5, 1}), second({3});
    registry.Register(first);
    registry.Register(second);

    std::vector<int> order;
    for (const auto& card : registry.GetWinScreenWidgetsList(GameMode::Default))
        order.push_back(card.Priority);
    EXPECT_EQ(order, (std::vector{1, 3, 5}));
    EXPECT_TRUE(registry.GetWinScreenWidgetsList(GameMode::DailyChallenge).empty());

    QuellWidgetId removed;
    registry.TerminationRequest.Add(registry, [&](const QuellWidgetId& card) { removed = card; });
    first.TerminationRequest.Raise({1, 2, 3});
    EXPECT_EQ(removed, (QuellWidgetId{1, 2, 3}));

    registry.Unload();
    registry.Register(second);
    EXPECT_TRUE(registry.GetWinScreenWidgetsList(GameMode::Default).empty());
}

}  // namespace
}  // namespace services
