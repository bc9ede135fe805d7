#include "core/RegisterTypes.h"

#include "core/localization/ArabicVowels.h"
#include "core/localization/Language.h"
#include "core/localization/LocalizationData.h"
#include "core/localization/LocalizedSdfTextField.h"
#include "core/localization/Mirroring.h"
#include "core/localization/SdfFonts.h"
#include "core/localization/TextTable.h"
#include "core/runtime/CoreDeviceOrientationManager.h"
#include "core/runtime/FaultTools.h"
#include "core/runtime/FeatureScope.h"
#include "core/runtime/SafeAreaAnchors.h"
#include "core/serializer/RecordNames.h"
#include "engine/data/Types.h"
#include "engine/scene/Node.h"

namespace core {

void RegisterTypes() {
    engine::Types()
        .Add<CoreDeviceOrientationManager,
            SafeAreaAnchors,
            FeatureScope,
            ArabicVowels,
            LocalizedSdfTextField,
            LocalizedRectTransform,
            Languages,
            SdfFontFile,
            SdfFontsSettings>();
    engine::Types().AllowInPackages<LocalizedSdfTextField, LocalizedRectTransform, SdfFontFile>();
    StartTextTables();
    AddFaultTools();
    KnownRecords().Add<LocalizationData>();
}

}  // namespace core
