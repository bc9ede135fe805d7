#pragma once

#include "platform/packed/RpkPackageParserBase.h"

namespace platform {

/// For packages that stay open and are asked often, such as the game's levels.
class QuickRpkPackageParser : public RpkPackageParserBase {
public:
    QuickRpkPackageParser() : RpkPackageParserBase({.Resources = RpkTable::Sorted}) {}
};

/// For packages that are asked a few times.
class SimpleRpkPackageParser : public RpkPackageParserBase {
public:
    SimpleRpkPackageParser() : RpkPackageParserBase({.Resources = RpkTable::Listed}) {}
};

/// Knows how many resources each category has, and has none itself.
class CategoriesOnlyRpkPackageParser : public RpkPackageParserBase {
public:
    CategoriesOnlyRpkPackageParser() : RpkPackageParserBase({.Categories = RpkTable::Sorted}) {}
};

class CategorizedQuickRpkPackageParser : public RpkPackageParserBase {
public:
    CategorizedQuickRpkPackageParser()
        : RpkPackageParserBase({.Resources = RpkTable::Sorted, .Categories = RpkTable::Sorted}) {}
};

class CategorizedSimpleRpkPackageParser : public RpkPackageParserBase {
public:
    CategorizedSimpleRpkPackageParser()
        : RpkPackageParserBase({.Resources = RpkTable::Listed, .Categories = RpkTable::Listed}) {}
};

}  // namespace platform
