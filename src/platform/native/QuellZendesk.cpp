#include "platform/native/QuellZendesk.h"

#include "core/container/ProjectContext.h"
#include "engine/base/Clock.h"
#include "engine/base/Format.h"
#include "engine/data/ValueText.h"
#include "engine/device/Device.h"
#include "platform/native/AndroidInvoker.h"
#include "platform/native/QuellDispatcher.h"

#include <cstdlib>
#include <stdexcept>

namespace platform {

namespace {

std::optional<int> ReadCount(const std::string& text) {
    int count = 0;
    return engine::ParseWhole(text, count) && count >= 0 ? std::optional(count) : std::nullopt;
}

/// A date as text, for example 2026-08-14T10:24:00.0000000Z. A local time ends with its difference from UTC,
/// such as +02:00.
std::string ToIso(engine::Date date) {
    const auto fraction = date.Ticks() % engine::Duration::PerSecond;
    const std::string time = date.Format("yyyy-MM-ddTHH:mm:ss") + engine::Format(".{0:0000000}", fraction);
    if (date.Kind() == engine::DateKind::Utc) return time + "Z";
    if (date.Kind() == engine::DateKind::None) return time;
    const engine::Duration ahead = date - engine::Clock().ToUtc(date);
    return time + engine::Format("{0}{1:00}:{2:00}",
                      ahead.Ticks < 0 ? "-" : "+",
                      std::abs(ahead.Hours()),
                      std::abs(ahead.Minutes()));
}

}  // namespace

void TicketFields::Fields(engine::Visitor& visit) {
    VISIT(AbGroups, Vuid, InstallDate, FreeStorageBytes, GameplayLanguage, IsAdFree);
}

void QuellZendesk::Start(IQuellAppController& app, IQuellUtils& utils) {
    _utils = &utils;
    NativeMessages().Follow(*this, "VTicketsCountUpdated", [this](const std::string& data) {
        _unread.OnAnswer(ReadCount(data));
        UpdateMessagesCount.Raise(_unread.Count());
    });
    engine::Device().Focus.Add(*this, &QuellZendesk::OnFocus);
    AndroidInvoker::CallStatic(AndroidModule::Zendesk, "Initialize");

    SetCustomParameter(_fieldIds.InstallDate, ToIso(app.InstallDate()));
    const auto introduce = [this, &app] { SetCustomParameter(_fieldIds.Vuid, app.Vuid()); };
    introduce();
    app.UserDataRemoved.Add(*this, [this, introduce] {
        _unread.Forget();
        UpdateMessagesCount.Raise(_unread.Count());
        introduce();
    });
    SetInitialized();

    core::ProjectContext::AddCallback<IQuellAbController>(*this, [this](IQuellAbController& ab) {
        const auto set = [this, &ab](
                             const auto&...) { SetCustomParameter(_fieldIds.AbGroups, ab.GroupsText()); };
        ab.ActualGroupsUpdated.Add(*this, set);
        set();
    });
    core::ProjectContext::AddCallback<IConfigController>(*this, [this](IConfigController& config) {
        const auto read = [this, &config] {
            _unread.RequestIntervalSeconds =
                config.GetConfigValue("zendesk_requests_interval_sec", _unread.RequestIntervalSeconds);
            _unread.DaysAfterTicket =
                config.GetConfigValue("zendesk_days_after_ticket", _unread.DaysAfterTicket);
        };
        config.ConfigUpdated.Add(*this, read);
        read();
    });
}

void QuellZendesk::SetCustomParameter(const std::string& fieldId, const std::string& value) {
    std::string clean = value;  // the desk doesn't accept line breaks, quotes and similar signs
    std::erase_if(
        clean, [](char c) { return std::string_view("\b\t\n\r\"\\").find(c) != std::string_view::npos; });
    _fields.Set(fieldId, std::move(clean));
}

std::string QuellZendesk::Payload() {
    if (!IsInitialized()) throw std::logic_error("the support desk isn't initialised yet");
    SetCustomParameter(_fieldIds.FreeStorageBytes, std::to_string(_utils->GetAvailableDiskMemoryBytes()));
    return _fields.Write();
}

void QuellZendesk::Open(const char* screen) {
    const std::string payload = Payload();
    _unread.OnDeskOpened();
    _isOpen = true;
    AndroidInvoker::CallStatic(AndroidModule::Zendesk, screen, payload);
}

void QuellZendesk::OnFocus(bool isFocused) {
    if (!isFocused || !std::exchange(_isOpen, false)) return;
    _unread.OnDeskClosed();
    RequestUnreadMessagesCount();
    ZendeskClosed.Raise();
}

void QuellZendesk::SendTicketWithoutUI(const std::string& description) {
    AndroidInvoker::CallStatic(AndroidModule::Zendesk, "SendTicketWithoutUI", Payload(), description);
}

void QuellZendesk::RequestUnreadMessagesCount() {
    if (!IsInitialized()) throw std::logic_error("the support desk isn't initialised yet");
    if (_unread.ShouldAsk()) AndroidInvoker::CallStatic(AndroidModule::Zendesk, "CheckTickets");
}

}  // namespace platform
