// Pictures come and go by the megabyte, and many a machine takes longer to give a program new memory than that takes to paint. So the
// heap is large from the start, though none of it is taken before it is used, and it asks for large pages: one request in place of 512.
#include <cstdint>
#include <cstdlib>
#ifdef __GLIBC__
#include <malloc.h>
#include <sys/mman.h>
#include <unistd.h>

[[maybe_unused]] static const bool roomy = [] {
    constexpr int Room = 512 << 20;
    constexpr uintptr_t Page = 2 << 20;
    mallopt(M_TOP_PAD, Room);
    mallopt(M_MMAP_MAX, 0);  // so this comes from the heap, and makes it grow
    void* first = std::malloc(2 * Page);
    mallopt(M_MMAP_MAX, 65536);
    uintptr_t from = (reinterpret_cast<uintptr_t>(first) + Page - 1) / Page * Page, to = reinterpret_cast<uintptr_t>(sbrk(0)) / Page * Page;
    if (from < to) madvise(reinterpret_cast<void*>(from), to - from, MADV_HUGEPAGE);
    std::free(first);
    return true;
}();
#endif
