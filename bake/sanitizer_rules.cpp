// Linked into every program of a build with SANITIZE: what the sanitizers should know of the system.

extern "C" {

void SanitizerRules() {}   // the linker is told to want it, and so takes this file

const char* __ubsan_default_options() { return "halt_on_error=1:print_stacktrace=1"; }

// The graphics driver keeps some memory until the process ends. It must stay loaded, or its leaks can't be told by name.
const char* __lsan_default_suppressions() { return "leak:_dri.so\nleak:libEGL_mesa\nleak:libgallium\nleak:libLLVM\n"; }
int dlclose(void*) { return 0; }
}
