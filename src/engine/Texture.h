// A picture as the screen draws it. It is found by its path, once: a real file in res/, else drawn by code. Nothing is read or
// drawn before somebody shows it or asks its size, so a game without a screen never does.
//
//   Ref<Texture> face = Texture::of("image/icon/head/1001.png");
//   Ref<Texture> panel = Texture::of("ui/image/common/panel.png", 620, 480);      // plates and grounds come in any size
#pragma once
#include "Picture.h"
#include "base/Function.h"
#include "base/Matrix.h"
#include "base/Ref.h"

class Texture : public Counted {
public:
    static Ref<Texture> of(std::string_view path, int width = 0, int height = 0);
    static Ref<Texture> of(const Picture& picture);                           // one that the game made itself,
    static Ref<Texture> of(int width, int height, Function<Picture()> draw);  // or will make when it is first seen
    static void forget(std::string_view path);                                // read it anew when next shown
    static void purge();                                                      // those that nobody holds
    static int count();                                                       // found by path and still kept

    float width() const { return size().x; }  // in units; of the picture itself, unless a size was asked for
    float height() const { return size().y; }
    void replace(const Picture& picture);  // shown from the next frame on
    Picture picture() const;               // its pixels, read or drawn now if need be

    const Ref<Counted>& place() const { return onCard; }  // the painter's note of where it lies on the card; none: not yet, or changed
    void placed(Ref<Counted> at) const;
private:
    Point size() const;
    Picture read() const;
    std::string path;
    Function<Picture()> draw;
    int wantedWidth = 0, wantedHeight = 0;
    mutable Picture pixels;  // until they are on the card; those that can't be made again stay
    mutable Point own;       // its size, once known
    mutable Ref<Counted> onCard;
};
