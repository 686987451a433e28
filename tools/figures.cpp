// Sheets of the people that code draws, to look at.
//
//   figures faces -o faces.png                        everybody, with names
//   figures faces 2002 2004 4001 -o three.png         some, larger
//   figures people -o people.png                      as they stand in battle
//   figures shows effect/vorl/ui_chenggong/ui_chenggong -o seals.png
//   figures motions 2002 -o guanyu.png                all that he does, moment by moment
//   figures motions 2002 4001 -m skill1 -o great.png  one motion of some
#include "base/number.h"
#include "engine/Pose.h"
#include "engine/stock.h"
#include "rules/hero/qoAvatarTable.h"
#include "stock/people/hero.h"
#include <algorithm>
#include <cmath>
#include <cstdio>
#include <string>
#include <vector>

static Picture page(int width, int height) {
    Picture sheet(width, height);
    Canvas(sheet).box(0, 0, width, height).fill(rgb(0x3A352E));
    return sheet;
}

// Each cell is drawn in units of a hundredth of its width, so the numbers below hold for either
// size. Without names the whole avatar table is drawn, and size has to be chosen before whom is
// filled with it.
static Picture faces(std::vector<std::string> whom) {
    double size = whom.empty() ? 118 : 330;
    if (whom.empty())
        for (auto& avatar : qoAvatarTable) whom.push_back(std::to_string(avatar.templateId));
    // Three names at 330 pixels give min(3, 5) = 3 columns and (3 + 2) / 3 = 1 row; the whole
    // table at 118 gets up to 15 columns. The lower bound of 1 keeps the division for rows from
    // being one by zero when there is nobody to draw.
    int columns = std::max(1, std::min(int(whom.size()), int(1800 / size))), rows = (int(whom.size()) + columns - 1) / columns;
    Picture sheet = page(int(columns * size), int(rows * size * 1.3));
    Canvas c(sheet);
    for (int i = 0; i < int(whom.size()); i++) {
        // i / columns is a division of whole numbers and so gives the row; it has to stay in front
        // of the factor size, which is a double.
        auto place = c.at(i % columns * size, i / columns * size * 1.3, size / 100);
        Look look = lookOf(whom[i]);
        {
            // inside and bust have to end with this block: the name is written at y 124, below the
            // box, which ends at 120, and in the units of the cell rather than those of the bust.
            auto inside = c.box(2, 2, 96, 118).inside();
            c.box(2, 2, 96, 118).fill(mix(kingdomColor(look.kingdom), Parchment, 0.55), mix(kingdomColor(look.kingdom), Ink, 0.3));
            c.circle(50, 52, 38).fill(fade(light(Parchment, 0.3), 0.75));
            auto bust = c.at(6, 24, 0.88);
            drawBust(c, look);
        }
        // Somebody whom the table lacks gets his id alone as a label.
        auto* avatar = qoAvatarTable.find(toInt(numberOf(whom[i])));
        c.text(whom[i] + " " + (avatar ? avatar->name : ""), 50, 124, {.size = 9.5, .color = Silk});
    }
    return sheet;
}

// Draws a pose as it stands, its origin at (x, y), which are the feet for a person. The caller
// must have played and sought the moment already. The shadow comes first so that the pieces cover
// it, and they are painted in the order of the skeleton's list.
static void show(Canvas& c, Pose& pose, double x, double y, double size, bool shadow = true) {
    auto feet = c.at(x, y, size);
    if (shadow) c.oval(0, 0, 40, 7).fill(fade(Ink, 0.25));
    for (auto& piece : pose.data->pieces) {
        auto at = pose.placeOf(piece);
        if (at.alpha <= 0) continue;
        // It moves nothing, but its end takes back the transform below; otherwise each piece would
        // be turned and shifted by those before it as well.
        auto turned = c.at(0, 0);
        // In a pose y grows upwards, on the canvas downwards. Turning y round on both sides
        // changes the sign of the two mixed terms and of the shift in y: a piece at (10, 50) lands
        // 50 units above the feet. Cairo's order is xx, yx, xy, yy, x0, y0.
        cairo_matrix_t m{at.xx, -at.xy, -at.yx, at.yy, at.x, -at.y};
        cairo_transform(c.cr, &m);
        Picture picture = piece.picture->picture();
        // The matrix places the middle of a picture, hence the start at minus half its size.
        c.draw(picture, -picture.width() / 2.0, -picture.height() / 2.0, 1, std::min(at.alpha, 1.f));
    }
}

// One row for a motion, twelve moments in each. The name of a motion is looked for within only,
// not the other way round: "idle,skill1" takes both of these, while "skill" does not take skill1.
static Picture motions(const std::vector<std::string>& whom, std::string_view only) {
    constexpr double wide = 150, high = 190;
    struct Row {
        // motion points into the list of data, so a row holds both.
        Ref<SkeletonData> data;
        const SkeletonData::Motion* motion;
        std::string label;
    };
    std::vector<Row> rows;
    for (auto& hero : whom) {
        auto data = stock.skeleton(hero);
        if (data)
            for (auto& motion : data->motions)
                if (only.empty() || only.find(motion.name) != only.npos) rows.push_back({data, &motion, hero + " " + motion.name});
    }
    constexpr int columns = 12;
    Picture sheet(int(columns * wide), int(rows.size() * high));
    Canvas c(sheet);
    c.box(0, 0, sheet.width(), sheet.height()).fill(light(Parchment, 0.2), Silk);
    for (size_t row = 0; row < rows.size(); row++) {
        Pose pose(rows[row].data);
        pose.play(rows[row].motion->name);
        for (int i = 0; i < columns; i++) {
            // Divided by 11 for 12 pictures, so that the first shows the start and the last the
            // very end: a motion of 1.1 seconds is shown every 0.1.
            pose.seek(rows[row].motion->length * i / (columns - 1));
            show(c, pose, (i + 0.5) * wide, (row + 1) * high - 20, 0.8);
        }
        c.text(rows[row].label, 6, row * high + 12, {.size = 14, .color = Ink, .align = 0});
    }
    return sheet;
}

// Every motion of some skeletons, as large as fits.
static Picture shows(const std::vector<std::string>& paths) {
    constexpr double wide = 220, high = 170;
    constexpr int columns = 8;
    struct Row {
        Ref<SkeletonData> data;
        const SkeletonData::Motion* motion;
        std::string label;
    };
    std::vector<Row> rows;
    for (auto& path : paths)
        if (auto data = stock.skeleton(path))
            for (auto& motion : data->motions) rows.push_back({data, &motion, path.substr(path.rfind('/') + 1) + " " + motion.name});
    Picture sheet = page(int(columns * wide), int(rows.size() * high));
    Canvas c(sheet);
    for (size_t row = 0; row < rows.size(); row++) {
        Pose pose(rows[row].data);
        pose.play(rows[row].motion->name);
        // The bounds start as 80 by 60 units around the origin. So the divisions for size never
        // meet an empty extent, and a tiny effect is enlarged at most min(220 / 80, 154 / 60),
        // about 2.57 times.
        float length = rows[row].motion->length, left = -40, right = 40, low = -30, top = 30;
        // A first pass through the motion only measures. All pictures of a row then share one
        // scale and one middle, so that growth and movement remain visible between them.
        for (int i = 0; i <= 10; i++) {
            pose.seek(length * float(i) / 10);
            for (auto& piece : pose.data->pieces) {
                auto at = pose.placeOf(piece);
                if (at.alpha < 0.1f) continue;
                // The lengths of the two axes of the matrix are the scales along the picture's own
                // width and height, whatever its turn.
                float w = std::hypot(at.xx, at.xy) * piece.picture->width() / 2, h = std::hypot(at.yx, at.yy) * piece.picture->height() / 2;
                left = std::min(left, at.x - w);
                right = std::max(right, at.x + w);
                low = std::min(low, at.y - h);
                top = std::max(top, at.y + h);
            }
        }
        // The tighter direction decides; 16 pixels of the height belong to the label. Bounds of
        // -40 to 160 and -30 to 170 give min(220 / 200, 154 / 200) = 0.77.
        double size = std::min(wide / (right - left), (high - 16) / (top - low));
        for (int i = 0; i < columns; i++) {
            auto inside = c.box(i * wide + 1, row * high + 16, wide - 2, high - 18).fill(rgb(0x6E6450)).inside();
            // Divided by the number of columns here, so the last picture shows 7/8 of the motion
            // and not its end.
            pose.seek(length * float(i) / columns);
            // Puts the middle of the bounds into the middle of the cell. With the bounds above, x
            // moves left by 60 * 0.77 = 46.2 and y down by 70 * 0.77 = 53.9; y is added because
            // the pose counts it upwards.
            show(c, pose, (i + 0.5) * wide - (left + right) / 2 * size, row * high + 16 + (high - 16) / 2 + (low + top) / 2 * size, size,
                 false);
        }
        c.text(rows[row].label, 6, row * high + 8, {.size = 13, .color = Silk, .align = 0});
    }
    return sheet;
}

// whom holds names of skeletons here, not template ids as for faces; without any, the bones of the
// avatar table serve.
static Picture people(std::vector<std::string> whom) {
    if (whom.empty())
        for (auto& avatar : qoAvatarTable) whom.push_back(avatar.bone);
    // Up to twelve people get cells of 340 by 420 pixels, five in a row; more get 119 by 147,
    // fifteen in a row.
    double size = whom.size() > 12 ? 0.7 : 2, wide = 170 * size, high = 210 * size;
    int columns = std::min(int(whom.size()), int(1800 / wide)), rows = (int(whom.size()) + columns - 1) / columns;
    Picture sheet(int(columns * wide), int(rows * high));
    Canvas c(sheet);
    c.box(0, 0, sheet.width(), sheet.height()).fill(light(Parchment, 0.2), Silk);
    for (int i = 0; i < int(whom.size()); i++) {
        Pose pose(stock.skeleton(whom[i]));
        pose.play("idle");
        show(c, pose, (i % columns + 0.5) * wide, (i / columns + 1) * high - 14 * size, size);
        // Keeps what follows the last underscore. Without one, rfind gives npos, npos + 1 wraps
        // round to 0, and the whole name stays.
        c.text(whom[i].substr(whom[i].rfind('_') + 1), i % columns * wide + 4, i / columns * high + 8,
               {.size = 12, .color = Ink, .align = 0});
    }
    return sheet;
}

// The first word chooses the sheet; options may stand anywhere after it. An -o or -m at the very
// end has no value and is taken for a name. The exit code is 2 for an unknown sheet and 1 when the
// picture can't be saved.
int main(int count, char** words) {
    std::string out = "figures.png", what = count > 1 ? words[1] : "", only;
    std::vector<std::string> whom;
    for (int i = 2; i < count; i++)
        if (std::string(words[i]) == "-o" && i + 1 < count) out = words[++i];
        else if (std::string(words[i]) == "-m" && i + 1 < count) only = words[++i];
        else whom.push_back(words[i]);
    Picture sheet;
    if (what == "faces") sheet = faces(whom);
    else if (what == "shows") sheet = shows(whom);
    else if (what == "people") sheet = people(whom);
    else if (what == "motions") sheet = motions(whom, only);
    else {
        std::puts("figures faces|people|motions|shows [ID...] [-m MOTION] [-o FILE.png]");
        return 2;
    }
    return sheet.save(out) ? 0 : 1;
}
