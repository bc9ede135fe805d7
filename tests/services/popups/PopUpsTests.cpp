#include "engine/base/Services.h"
#include "engine/debug/TestApp.h"
#include "services/features/Feature.h"
#include "services/popups/Invitations.h"
#include "services/popups/PopUpSources.h"
#include "services/popups/PopUpsProvidersController.h"
#include "tests/core/TestServices.h"

#include <gtest/gtest.h>

#include <string>

namespace services {
namespace {

/// Has so many popups to show.
struct Offers final : IPopUpSource {
    struct Provider final : IPopUpProvider {
        explicit Provider(Offers& offers) : Of(offers) {}
        bool TryShowPopUp() override {
            auto& invitations = engine::Service<Invitations>();
            if (Of.PopUps == 0 || (Of.Invites && !invitations.MayCome())) return false;
            --Of.PopUps;
            if (Of.Invites) invitations.PopUpCame();
            return Of.Story += Of.Name, true;
        }
        void Subscribe() override { Of.Story += std::string{'+', Of.Name}; }
        void Unsubscribe() override { Of.Story += std::string{'-', Of.Name}; }
        Offers& Of;
    };
    Offers(char name, int popups, std::string& story) : Name(name), PopUps(popups), Story(story) {}
    std::unique_ptr<IPopUpProvider> CreatePopUpProvider(PopUpPlace) override {
        return std::make_unique<Provider>(*this);
    }
    const char Name;
    int PopUps;
    std::string& Story;
    bool Invites = false;
};

TEST(PopUpsProviders, OnePopupAtATimeInTheFeaturesTurns) {
    engine::TestApp app;
    core::TestServices services;
    std::string story;
    Offers last('b', 2, story), first('a', 1, story);
    Feature features, leaving;
    features.AddPopUps(last);  // waits until there is a place for it
    services->Bind(std::make_unique<PopUpSources>());
    leaving.AddPopUps(first, 1);
    {
        PopUpsProvidersController popups(PopUpPlace::MainScreen);
        while (popups.TryShowPopUp()) story += ' ';
        EXPECT_EQ(std::exchange(story, ""), "a b b ");
        popups.Subscribe();
        popups.Subscribe();
        EXPECT_EQ(std::exchange(story, ""), "+a+b");
        leaving.End();
        EXPECT_EQ(std::exchange(story, ""), "-a") << "the screen forgets a feature that has ended";
    }
    EXPECT_EQ(story, "-b") << "a screen that is gone wants no popups";
}

TEST(PopUpsProviders, NewsComeBeforeInvitationsOfWhichOneIsEnough) {
    engine::TestApp app;
    core::TestServices services;
    std::string story;
    Offers first('a', 2, story), last('b', 1, story);
    first.Invites = true;
    services->Bind(std::make_unique<PopUpSources>());
    Feature features;
    features.AddPopUps(first, 1);
    features.AddPopUps(last, 2);
    PopUpsProvidersController popups(PopUpPlace::MainScreen);
    while (popups.TryShowPopUp()) story += ' ';
    EXPECT_EQ(story, "b a ");
}

}  // namespace
}  // namespace services
