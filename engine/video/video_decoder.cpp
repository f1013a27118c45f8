#include "engine/video/video_decoder.h"
#include <dlfcn.h>

std::unique_ptr<VideoDecoder> VideoDecoder::Open(const std::string& address, const std::atomic<bool>& canceled, std::string& error) {
  using OpenVideo = VideoDecoder*(const std::string&, const std::atomic<bool>&, std::string&);
  static OpenVideo* const open = [] {
    void* library = dlopen("$ORIGIN/video_decoder.so", RTLD_NOW);      // $ORIGIN: the program's own folder
    return library ? reinterpret_cast<OpenVideo*>(dlsym(library, "OpenVideo")) : nullptr;
  }();
  if (open) return std::unique_ptr<VideoDecoder>(open(address, canceled, error));
  error = "the library that decodes videos can't be loaded";
  return nullptr;
}
