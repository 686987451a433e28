// What the system's libraries keep until the program ends is not ours to free: the leak sanitizer passes over it.
extern "C" const char* __lsan_default_suppressions() { return "leak:libfontconfig\n"; }
