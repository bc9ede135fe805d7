#include "platform/native/QuellStaticUtils.h"

#include "engine/device/Device.h"
#include "platform/native/AndroidInvoker.h"
#include "platform/native/StateMessage.h"

namespace platform {

namespace {

template <class R>
R AskUtils(const char* method) {
    return AndroidInvoker::CallStatic<R>(AndroidModule::QuellUtils, method);
}

}  // namespace

bool QuellStaticUtils::IsDarkMode() {
    return AskUtils<bool>("GetIsDarkMode");
}

float QuellStaticUtils::GetDeviceScale() {
    return AskUtils<float>("GetDeviceScale");
}

engine::Json QuellStaticUtils::GetLaunchParameters() {
    return ReadMessage(AskUtils<std::string>("GetLaunchParameters"));
}

std::string QuellStaticUtils::GetDeeplink() {
    return AskUtils<std::optional<std::string>>("GetDeeplink").value_or("");
}

void QuellStaticUtils::ResetDeeplink() {
    AskUtils<void>("ResetDeeplink");
}

bool QuellStaticUtils::IsDebugBuild() {
    return engine::Bridge().Open(engine::Device().PackageId() + ".BuildConfig").Field<bool>("DEBUG");
}

}  // namespace platform
