// Names in the colour of a quality. Those colours are bright, so a name gets an ink outline wherever it stands.
//
//   colorByQuality(*ui.label("name"), item.quality);
#pragma once
#include "engine/Controls.h"
#include "rules/common/colors.h"

inline void colorByQuality(Label& name, int quality) {
    TextStyle style = name.style;
    style.color = qoColor::getItemColor(quality);
    style.outline = 2.5f;
    name.restyle(style);
}
