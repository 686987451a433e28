// A labelled sheet of drawn pictures, to look at. Sizes are the pictures' own unless a path ends in one.
//
//   art -o sheet.png                                      samples of every kind
//   art 'image/common/panel.png@620x480' image/frame/frame_{1..8}.png -o sheet.png
#include "stock/art.h"
#include <algorithm>
#include <cstdio>
#include <string>
#include <vector>

struct Kind { const char *heading, *paths; };
static const Kind kinds[] = {
    {"按钮", "common/btn140x80_green common/btn140x80_red common/btn140x80_yellow common/btn140x80_red_press common/btn140x80_red_gray common/btnsharp140_gold"},
    {"景", "background/bg_weiguo scene/zhanchang01/layer03/layer03.jpg"},
};

class Sheet {
public:
    void heading(std::string_view text) {
        cells.push_back({{}, std::string(text), 0, y += tall + 14, 0});
        x = 0, y += 34, tall = 0;
    }

    void add(std::string path) {
        int width = 0, height = 0;
        if (size_t at = path.find('@'); at != path.npos) std::sscanf(path.c_str() + at, "@%dx%d", &width, &height), path.resize(at);
        if (path.find('.') == path.npos) path += ".png";
        Picture picture = art(path.starts_with("ui/") || path.starts_with("image/") || path.starts_with("font/") ? path : "image/" + path, width, height);
        double scale = std::min({1.0, 480.0 / picture.width(), 360.0 / picture.height()}), wide = std::max(picture.width() * scale, 60.0);
        if (x + wide > Width) x = 0, y += tall, tall = 0;
        cells.push_back({picture, path.substr(path.rfind('/') + 1), x, y, scale});
        x += wide + 14, tall = std::max(tall, picture.height() * scale + 24);
    }

    Picture draw() const {
        Picture page(Width + 2 * Edge, int(y + tall) + 2 * Edge);
        Canvas c(page);
        c.box(0, 0, page.width(), page.height()).fill(rgb(0x3A352E)).grain(0.2);
        auto inside = c.at(Edge, Edge);
        for (const Cell& cell : cells) {
            if (!cell.picture) { c.text(cell.label, 0, cell.y + 14, {.size = 24, .color = Gold, .align = 0}); continue; }
            c.draw(cell.picture, cell.x, cell.y, cell.scale);
            double wide = std::max(cell.picture.width() * cell.scale, 60.0);
            auto clip = c.box(cell.x, cell.y, wide + 10, 1000).inside();
            c.text(cell.label, cell.x, cell.y + cell.picture.height() * cell.scale + 10, {.size = 12, .color = Silk, .align = 0});
        }
        return page;
    }
private:
    static constexpr int Width = 1480, Edge = 20;
    struct Cell { Picture picture; std::string label; double x, y, scale; };
    std::vector<Cell> cells;
    double x = 0, y = 0, tall = 0;
};

int main(int count, char** words) {
    Sheet sheet;
    std::string out = "sheet.png";
    bool any = false;
    for (int i = 1; i < count; i++) {
        if (std::string_view(words[i]) == "-o" && i + 1 < count) out = words[++i];
        else sheet.add(words[i]), any = true;
    }
    for (const Kind& kind : kinds) {
        if (any) break;
        sheet.heading(kind.heading);
        for (std::string_view rest = kind.paths; !rest.empty(); rest.remove_prefix(std::min(rest.find(' '), rest.size() - 1) + 1)) sheet.add(std::string(rest.substr(0, rest.find(' '))));
    }
    if (sheet.draw().save(out)) return 0;
    std::fprintf(stderr, "can't write %s\n", out.c_str());
    return 1;
}
