#include "core/localization/LocalizationController.h"
#include "core/storage/LocalStorage.h"
#include "engine/plugins/Notifications.h"
#include "gameplay/records/UserProfileManager.h"
#include "platform/native/QuellUtils.h"
#include "services/notifications/DefaultLocalNotificationProvider.h"
#include "services/notifications/LocalNotificationScheduler.h"
#include "tests/gameplay/TestAppController.h"
#include "tests/platform/PlatformTest.h"

namespace services {
namespace {

using engine::Date;

class LocalNotificationTest : public platform::PlatformTest {
protected:
    LocalNotificationTest() {
        Services->Bind<platform::IQuellAppController>(_app);
        Services->Bind(_user);
        Services->Bind<platform::IQuellUtils, platform::QuellUtils>(_utils);
        _texts = &Services->Bind(std::make_unique<core::LocalizationController>());
        SetTime(1, 12, 0);
    }
    void SetTime(int day, int hour, int minute) {
        App.Time().Utc = Date::Of(2026, 8, day, hour, minute, 0) - App.Time().Offset;
    }
    void Allow(bool isAllowed = true) {
        engine::Notifications().IsAllowed = isAllowed;
        _scheduler.RequestPermissions();
        App.Run(0.1);
    }
    /// The times at which reminders wait, with their titles if wanted.
    static std::string Plan(const char* format = "dd HH:mm") {
        std::string plan;
        for (const auto& waiting : engine::Notifications().Waiting()) {
            plan += (plan.empty() ? "" : ", ") + waiting.What.At.Format(format);
        }
        return plan;
    }

    gameplay::TestAppController _app;
    core::LocalStorage _storage;
    gameplay::UserProfileManager _user{_storage};
    platform::QuellUtils _utils;
    core::LocalizationController* _texts = nullptr;
    LocalNotificationScheduler _scheduler{_utils, _user};
};

TEST_F(LocalNotificationTest, RemindersComeWhenThePlayerIsAwake) {
    const struct {
        const char* Name;
        int Hour, Minute;
        const char* Plan;
    } cases[] = {
        {"at noon",
            12,
            0,
            "01 15:00, 02 12:00, 03 12:00, 05 12:00, 07 12:00, 10 12:00, 13 12:00, 16 12:00, 19 12:00, 22 "
            "12:00"},
        {"late: nothing at night, and the others on the evening after",
            22,
            30,
            "03 18:58, 04 18:58, 06 18:58, 08 18:58, 11 18:58, 14 18:58, 17 18:58, 20 18:58, 23 18:58"},
        {"early",
            6,
            0,
            "02 18:58, 03 18:58, 05 18:58, 07 18:58, 10 18:58, 13 18:58, 16 18:58, 19 18:58, 22 18:58"},
    };
    Allow();
    for (const auto& [name, hour, minute, plan] : cases) {
        SCOPED_TRACE(name);
        DefaultLocalNotificationProvider provider(_scheduler, *_texts, _user);
        SetTime(1, hour, minute);
        engine::Device().Focus.Raise(false);
        EXPECT_EQ(Plan(), plan);
        engine::Device().Focus.Raise(true);
        EXPECT_EQ(Plan(), "") << "the player is back";
        engine::Device().Focus.Raise(false);
    }
    LocalNotificationScheduler nextStart(_utils, _user);
    nextStart.RequestPermissions();
    App.Run(0.1);
    EXPECT_EQ(Plan(), "") << "reminders of the last visit don't disturb the next one";
}

TEST_F(LocalNotificationTest, TextsTakeTurnsAndDaysCountFromTheFirstTimeAway) {
    DefaultLocalNotificationProvider provider(_scheduler, *_texts, _user);
    _user.SetNotificationIndex(5);
    Allow();
    engine::Device().Focus.Raise(false);
    const auto titles = [] {
        const auto& waiting = engine::Notifications().Waiting();
        return std::pair(waiting.at(1).What.Title, waiting.at(2).What.Title);
    };
    EXPECT_EQ(titles(),
        std::pair(_texts->GetValueByKey("notification_7_title"_text),
            _texts->GetValueByKey("notification_9_title"_text)));
    EXPECT_EQ(_user.NotificationIndex(), 6);
    engine::Device().Focus.Raise(true);
    SetTime(1, 17, 0);
    engine::Device().Focus.Raise(false);
    EXPECT_EQ(Plan().substr(0, 18), "01 20:00, 02 12:00");
    _user.SetNotificationIndex(255);
    engine::Device().Focus.Raise(false);
    EXPECT_EQ(_user.NotificationIndex(), 0);
}

TEST_F(LocalNotificationTest, NothingIsPlannedWithoutPermission) {
    DefaultLocalNotificationProvider provider(_scheduler, *_texts, _user);
    engine::Device().Focus.Raise(false);
    EXPECT_EQ(Plan(), "") << "not asked yet";
    Allow(false);
    engine::Device().Focus.Raise(false);
    EXPECT_EQ(Plan(), "");
}

struct TestProvider final : ILocalNotificationProvider {
    explicit TestProvider(std::vector<LocalNotificationData> reminders) : Reminders(std::move(reminders)) {}
    std::vector<LocalNotificationData> GetNotifications() override {
        if (Reminders.empty()) throw std::runtime_error("broken feature");
        return Reminders;
    }
    std::vector<LocalNotificationData> Reminders;
};

TEST_F(LocalNotificationTest, TheMostImportantOneGetsTheSecondAndABrokenFeatureHarmsNoOther) {
    const Date at = Date::Of(2026, 8, 2, 12, 0, 0);
    const auto reminder = [&](NotificationPriority priority, const char* title, double later = 0) {
        return LocalNotificationData{
            .Priority = priority, .Title = title, .TimeToShow = at + engine::Duration::Seconds(later)};
    };
    using enum NotificationPriority;
    TestProvider first({reminder(Default, "first"), reminder(Tournaments, "alone", 1)});
    TestProvider broken({});
    TestProvider second({reminder(DailyChallenges, "second", 0.4), reminder(DailyChallenges, "equal")});
    for (auto* provider : {&first, &broken, &second}) _scheduler.Add(*provider);
    Allow();
    engine::Device().Focus.Raise(false);
    const auto& waiting = engine::Notifications().Waiting();
    ASSERT_EQ(waiting.size(), 2u);
    EXPECT_EQ(waiting[0].What.Title, "second");
    EXPECT_EQ(waiting[1].What.Title, "alone");
    EXPECT_EQ(_user.NotificationIndex(), 1);
    EXPECT_TRUE(_scheduler.Remove(broken));
    EXPECT_FALSE(_scheduler.Remove(broken));
}

}  // namespace
}  // namespace services
