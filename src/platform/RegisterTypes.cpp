#include "platform/RegisterTypes.h"

#include "core/container/ProjectContext.h"
#include "core/data/Outside.h"
#include "core/serializer/RecordNames.h"
#include "engine/base/Singletons.h"
#include "engine/data/Types.h"
#include "platform/ads/BannerRectHandler.h"
#include "platform/analytics/QuellMoorAnalytics.h"
#include "platform/config/IConfigController.h"
#include "platform/contentpacks/CubbyContentProvider.h"
#include "platform/delivery/WharfRecords.h"
#include "platform/native/QuellCrashlytics.h"
#include "platform/native/QuellZendesk.h"
#include "platform/network/ServerLink.h"
#include "platform/standins/NativeScreen.h"
#include "platform/standins/StandIns.h"

namespace platform {

void RegisterTypes() {
    engine::Types().Add<BannerRectHandler, CrashReportSettings, NativeScreen, ServerLink, TicketFields>();
    core::KnownRecords()
        .Add<CachedResourceMetaV2,
            CoordContentResponseModelV2,
            CoordResponseModelV2,
            CubbyCachedContentData,
            ResourcesRequest,
            ResourcesResponseModelV2>();
}

void StartPlatform() {
    AddStandIns();
    engine::Singleton<QuellCrashlytics>();

    core::Outside& outside = core::TheOutside();
    outside.SendEvent = [](const std::string& event, const core::EventTexts& texts) {
        QuellMoorAnalytics::SendEvent(event, EventParams(texts.begin(), texts.end()));
    };
    outside.RemoteNumber = [](const std::string& key, std::int32_t otherwise) {
        const auto* config = core::ProjectContext::TryGetInstance<IConfigController>();
        return config && config->IsConfigLoaded() ? config->GetConfigValue(key, otherwise) : otherwise;
    };
}

}  // namespace platform
