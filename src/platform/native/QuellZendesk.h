#pragma once

#include "core/container/Service.h"
#include "engine/data/Json.h"
#include "platform/config/IConfigController.h"
#include "platform/config/IQuellAbController.h"
#include "platform/native/IQuellAppController.h"
#include "platform/native/IQuellUtils.h"
#include "platform/native/UnreadMessages.h"

#include <string>

namespace platform {

/// The ids of the fields in a ticket that the game fills in. The support desk gives these ids, and
/// assets/settings contains them.
struct TicketFields {
    void Fields(engine::Visitor& visit);
    std::string AbGroups;
    std::string Vuid;
    std::string InstallDate;
    std::string FreeStorageBytes;
    std::string GameplayLanguage;
    std::string IsAdFree;  // in a ticket, this field contains "yes" or "no"
};

/// The support desk, where players write to the makers. The service must be initialised before the desk can
/// open.
class IQuellZendesk {
public:
    virtual ~IQuellZendesk() = default;
    virtual void ShowUserTickets() = 0;
    virtual void ShowHelpCenter() = 0;
    virtual void StartNewRequest() = 0;
    virtual void SendTicketWithoutUI(const std::string& description) = 0;
    /// Sets a field of every ticket from now on, by the desk's id for it.
    virtual void SetCustomParameter(const std::string& fieldId, const std::string& value) = 0;
    virtual const TicketFields& FieldIds() const = 0;

    virtual int MessagesCount() const = 0;  // number of answers that the player hasn't read
    virtual void RequestUnreadMessagesCount() = 0;
    engine::Event<int> UpdateMessagesCount;
    engine::Event<> ZendeskClosed;
};

class QuellZendesk final : public core::Service<IQuellAppController, IQuellUtils>, public IQuellZendesk {
public:
    explicit QuellZendesk(TicketFields fieldIds) : _fieldIds(std::move(fieldIds)) {}

    void ShowUserTickets() override { Open("ShowUserTickets"); }
    void ShowHelpCenter() override { Open("ShowHelpCenter"); }
    void StartNewRequest() override { Open("StartNewRequest"); }
    void SendTicketWithoutUI(const std::string& description) override;
    void SetCustomParameter(const std::string& fieldId, const std::string& value) override;
    const TicketFields& FieldIds() const override { return _fieldIds; }
    int MessagesCount() const override { return _unread.Count(); }
    void RequestUnreadMessagesCount() override;

private:
    void Start(IQuellAppController& app, IQuellUtils& utils) override;
    void Open(const char* screen);
    void OnFocus(bool isFocused);
    std::string Payload();

    TicketFields _fieldIds;
    IQuellUtils* _utils = nullptr;
    engine::Json _fields;
    UnreadMessages _unread;
    bool _isOpen = false;
};

}  // namespace platform
