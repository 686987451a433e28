// What the sanitizers must know. Without them nobody calls this.

// What the system's libraries keep until the program ends is not ours to free: the search for leaks passes over it.
extern "C" const char* __lsan_default_suppressions() { return "leak:libfontconfig\n"; }

// Thread-local memory of a library that begins at an unlucky place would be taken for something else, and crash that search.
extern "C" [[gnu::weak]] const char* sanitizerOptions();  // a program's own
extern "C" const char* __asan_default_options() {
    return sanitizerOptions ? sanitizerOptions() : "intercept_tls_get_addr=0:print_suppressions=0";
}
