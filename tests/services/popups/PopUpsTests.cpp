#include "services/popups/PopUpsProvidersController.h"

#include <gtest/gtest.h>

#include <string>

namespace services {
namespace {

/// A feature with so many popups to show.
struct Feature final : IPopUpProvider {
    Feature(char name, int popups, std::string& story) : Name(name), PopUps(popups), Story(story) {}
    bool TryShowPopUp() override {
        if (PopUps == 0) return false;
        --PopUps;
        return Story += Name, true;
    }
    void Subscribe() override { Story += std::string{'+', Name}; }
    void Unsubscribe() override { Story += std::string{'-', Name}; }

    const char Name;
    int PopUps;
    std::string& Story;
};

TEST(PopUpsProviders, OnePopupAtATimeAndTheFirstFeaturesComeFirst) {
    std::string story;
    PopUpsProvidersController::Providers features;
    features.push_back(std::make_unique<Feature>('a', 1, story));
    features.push_back(std::make_unique<Feature>('b', 2, story));
    {
        PopUpsProvidersController popups(std::move(features));
        while (popups.TryShowPopUp()) story += ' ';
        EXPECT_EQ(std::exchange(story, ""), "a b b ");
        popups.Subscribe();
        popups.Subscribe();
        EXPECT_EQ(std::exchange(story, ""), "+a+b");
    }
    EXPECT_EQ(story, "-a-b") << "a screen that is gone wants no popups";
}

}  // namespace
}  // namespace services
