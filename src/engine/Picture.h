// Pixels in memory: BGRA, premultiplied. Copies share them.
#pragma once
#include <cstdint>
#include <memory>
#include <string>
#include <string_view>

typedef struct _cairo_surface cairo_surface_t;

class Picture {
public:
    Picture() = default;
    Picture(int width, int height);               // clear
    static Picture load(const std::string& png);  // none when it can't be read
    bool save(const std::string& png) const;
    int width() const;
    int height() const;
    uint32_t* row(int y) const;  // from the top
    cairo_surface_t* surface() const { return data.get(); }
    explicit operator bool() const { return data != nullptr; }
private:
    explicit Picture(cairo_surface_t* surface);
    std::shared_ptr<cairo_surface_t> data;
};
