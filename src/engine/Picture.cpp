/*
 * Wraps a cairo image surface that all copies share and the last one frees. Whatever load()
 * returns is either empty or ARGB32, so pixels can be read as 32-bit words.
 */
#include "Picture.h"
#include <cairo.h>

Picture::Picture(cairo_surface_t* surface) : data(surface, cairo_surface_destroy) {}
Picture::Picture(int width, int height)
    : Picture(cairo_image_surface_create(CAIRO_FORMAT_ARGB32, std::max(width, 1), std::max(height, 1))) {}

Picture Picture::load(const std::string& png) {
    Picture read(cairo_image_surface_create_from_png(png.c_str()));
    // cairo returns a surface even for a failed read, so its status has to be asked.
    if (cairo_surface_status(read.surface()) != CAIRO_STATUS_SUCCESS) return {};
    if (cairo_image_surface_get_format(read.surface()) == CAIRO_FORMAT_ARGB32) return read;
    Picture same(read.width(), read.height());  // one without alpha comes as RGB
    cairo_t* cr = cairo_create(same.surface());
    cairo_set_source_surface(cr, read.surface(), 0, 0);
    cairo_paint(cr);
    cairo_destroy(cr);
    return same;
}

bool Picture::save(const std::string& png) const {
    return data && cairo_surface_write_to_png(surface(), png.c_str()) == CAIRO_STATUS_SUCCESS;
}
int Picture::width() const { return data ? cairo_image_surface_get_width(surface()) : 0; }
int Picture::height() const { return data ? cairo_image_surface_get_height(surface()) : 0; }

uint32_t* Picture::row(int y) const {
    cairo_surface_flush(surface());
    cairo_surface_mark_dirty(surface());  // whoever gets a row may write to it
    // The stride is in bytes, so it is added before the cast. There must be a surface, and y must
    // lie within it.
    return reinterpret_cast<uint32_t*>(cairo_image_surface_get_data(surface()) + y * cairo_image_surface_get_stride(surface()));
}
