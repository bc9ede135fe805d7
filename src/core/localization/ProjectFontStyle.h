#pragma once

#include "engine/base/EnumNames.h"

namespace core {

/// The purpose of a text. It decides font and size: see assets/fonts/styles.xml.
enum class ProjectFontStyle {
    BodyDefault,
    BodyBold,
    BodyItalic,
    BodyBoldItalic,
    BodyBlack,
    CalloutDefault,
    CalloutBold,
    CalloutItalic,
    CalloutBoldItalic,
    CalloutBlack,
    Caption1Default,
    Caption1Bold,
    Caption1Italic,
    Caption1BoldItalic,
    Caption2Default,
    Caption2Bold,
    Caption2Italic,
    Caption2BoldItalic,
    Caption3Medium,
    FootnoteDefault,
    FootnoteBold,
    FootnoteItalic,
    FootnoteBoldItalic,
    FootnoteMedium,
    LargeTitleDefault,
    LargeTitleBold,
    ExtraTitleBold,
    HeadlineBold,
    HeadlineBoldItalic,
    SubheadlineDefault,
    SubheadlineBold,
    SubheadlineItalic,
    SubheadlineBoldItalic,
    Title1Default,
    Title1Bold,
    Title2Default,
    Title2Bold,
    Title3Default,
    Title3Bold,
};
engine::InCamelCase Names(ProjectFontStyle);

}  // namespace core
