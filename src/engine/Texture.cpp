/*
 * Gets a texture's pixels when they are first needed, and lets them go once they lie on the card
 * if they can be made again. Textures found by path are shared through one map; those made from a
 * picture or a function belong to whoever asked. picture() fills the pixels through read(), and
 * placed() notes the card and drops them. replace() and forget() clear that note, so that the
 * painter has to place the texture anew.
 */
#include "Texture.h"
#include "base/files.h"
#include "base/log.h"
#include "stock.h"
#include <map>
#include <tuple>

using Wanted = std::tuple<std::string, int, int>;
static std::map<Wanted, Ref<Texture>, std::less<>>& textures() {
    static std::map<Wanted, Ref<Texture>, std::less<>> all;
    return all;
}

Ref<Texture> Texture::of(std::string_view path, int width, int height) {
    // The size is part of the key: one path at 620 x 480 and at 0 x 0 makes two textures. The
    // lookup itself puts in an empty Ref, which is filled at once.
    auto& texture = textures()[{std::string(path), width, height}];
    if (!texture) {
        texture = make<Texture>();
        texture->path = path;
        texture->wantedWidth = width;
        texture->wantedHeight = height;
    }
    return texture;
}

Ref<Texture> Texture::of(const Picture& picture) {
    auto texture = make<Texture>();
    texture->replace(picture);
    return texture;
}

Ref<Texture> Texture::of(int width, int height, Function<Picture()> draw) {
    auto texture = make<Texture>();
    texture->draw = std::move(draw);
    texture->wantedWidth = width;
    texture->wantedHeight = height;
    return texture;
}

void Texture::replace(const Picture& picture) {
    pixels = picture;
    own = {float(picture.width()), float(picture.height())};
    onCard = nullptr;
}

// Empties every size of that path but keeps the objects, so those who hold one see the new picture
// without asking again.
void Texture::forget(std::string_view path) {
    for (auto& [key, texture] : textures())
        if (std::get<0>(key) == path) {
            texture->pixels = {};
            texture->own = {};
            texture->onCard = nullptr;
        }
}

void Texture::purge() {
    std::erase_if(textures(), [](auto& entry) { return entry.second->holders() == 1; });
}

int Texture::count() { return int(textures().size()); }

static Picture standIn(int width, int height) {  // a grey plate with a rim: something is missing here
    Picture picture(width ? width : 64, height ? height : 64);
    for (int y = 0; y < picture.height(); y++)
        for (int x = 0; x < picture.width(); x++) {
            // The distance to the nearest edge: in a width of 64, x = 62 gives 1 and belongs to
            // the rim, x = 61 gives 2 and doesn't.
            int rim = std::min(std::min(x, y), std::min(picture.width() - 1 - x, picture.height() - 1 - y));
            picture.row(y)[x] = rim < 2 ? 0xFF1C1A17 : 0xFF77716A;
        }
    return picture;
}

Picture Texture::read() const {
    if (draw) return draw();
    // A path that begins with a slash is used as it is, and the stock hooks aren't asked about it.
    std::string file = path.starts_with('/') ? path : findAsset(path);
    Picture picture = file.empty() ? Picture() : Picture::load(file);
    if (!picture && !file.empty()) echoError("warning: broken picture " + file);
    if (!picture && stock.picture && !path.starts_with('/')) picture = stock.picture(path, wantedWidth, wantedHeight);
    if (picture) return picture;
    if (file.empty()) echoError("warning: no picture " + path);
    // An empty result would leave pixels empty, and each call of picture() would search and warn
    // again.
    return standIn(wantedWidth, wantedHeight);
}

Picture Texture::picture() const {
    if (!pixels) pixels = read();
    own = {float(pixels.width()), float(pixels.height())};
    return pixels;
}

void Texture::placed(Ref<Counted> at) const {
    onCard = std::move(at);
    // A texture made from a picture has neither draw nor path, so its pixels are the only copy and
    // must stay.
    if (draw || !path.empty()) pixels = {};
}

Point Texture::size() const {
    if (wantedWidth && wantedHeight) return {float(wantedWidth), float(wantedHeight)};
    // The hook tells the size without drawing anything. It is asked only when there is no real
    // file, whose own size would count instead.
    if (!own.x && !draw && !pixels && stock.size && !path.starts_with('/') && findAsset(path).empty()) {
        auto [width, height] = stock.size(path);
        own = {float(width), float(height)};
    }
    if (!own.x) picture();
    return own;
}
