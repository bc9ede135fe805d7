#include "platform/native/QuellDispatcher.h"

#include "engine/base/Singletons.h"
#include "platform/native/AndroidInvoker.h"

namespace platform {

QuellDispatcher::QuellDispatcher()
    : _moduleVersion(AndroidInvoker::GetModuleVersion(AndroidModule::JbridgePlugin)) {
    const auto handler = std::make_shared<const std::function<void(const std::string&, const std::string&)>>(
        [this](const std::string& message, const std::string& data) { OnMessage(message, data); });
    AndroidInvoker::CallStatic(
        AndroidModule::WrapperAndroid, "SetJbridgeMessageHandler", R"({"logs":False})", handler);
}

void QuellDispatcher::OnMessage(const std::string& message, const std::string& data) {
    if (const auto found = _listeners.find(message); found != _listeners.end()) found->second.Raise(data);
}

QuellDispatcher& NativeMessages() {
    return engine::Singleton<QuellDispatcher>();
}

}  // namespace platform
