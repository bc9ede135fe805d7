#include "platform/native/QuellDeeplinkProvider.h"

#include "platform/native/QuellDispatcher.h"
#include "platform/native/QuellStaticUtils.h"

namespace platform {

void QuellDeeplinkProvider::Start(IQuellAppController& app) {
    app.AppStateChanged.Add(*this, [this](QuellAppState state) {
        if (state != QuellAppState::background) return;
        ClearDeeplink();
        QuellStaticUtils::ResetDeeplink();
    });
    NativeMessages().Follow(*this, "VDeeplinkActivated", [this](const std::string& text) {
        SetDeeplink(text);
        Activated.Raise();
    });
    SetDeeplink(QuellStaticUtils::GetDeeplink());
    SetInitialized();
}

void QuellDeeplinkProvider::SetDeeplink(std::string text) {
    _text = std::move(text);
    _deeplink = QuellDeeplink::TryParseDeeplink(_text);
}

}  // namespace platform
