#include "ui/kit/ComplexImage.h"

namespace ui {

void ComplexImage::Fields(engine::Visitor& visit) {
    Graphic::Fields(visit);
    VISIT(_images, _autoApply);
}

void ComplexImage::OnFields() {
    Graphic::OnFields();
    if (!_applied) _applied = Color;
}

void ComplexImage::OnCreate() {
    if (_autoApply) Apply();
}

void ComplexImage::Apply() {
    _applied = Color;
    for (const auto& image : _images) {
        if (image) image->SetColor(Color);
    }
}

void ComplexImage::Follow() {
    if (Color != _applied) Apply();
}

void ComplexImage::Switch(bool isOn) {
    for (const auto& image : _images) {
        if (image) image->SetEnabled(isOn);
    }
}

}  // namespace ui
