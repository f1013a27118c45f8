#include "engine/video/video_decoder.h"
#include <dlfcn.h>
#include <filesystem>

std::unique_ptr<VideoDecoder> VideoDecoder::Open(const std::string& address, const std::atomic<bool>& canceled, std::string& error) {
  using OpenVideo = VideoDecoder*(const std::string&, const std::atomic<bool>&, std::string&);
  static OpenVideo* const open = [] {
    // By its full path: "$ORIGIN" would be the sanitizers' folder where they run, as they stand between.
    void* library = dlopen((std::filesystem::read_symlink("/proc/self/exe").parent_path() / "video_decoder.so").c_str(), RTLD_NOW);
    return library ? reinterpret_cast<OpenVideo*>(dlsym(library, "OpenVideo")) : nullptr;
  }();
  if (open) return std::unique_ptr<VideoDecoder>(open(address, canceled, error));
  error = "the library that decodes videos can't be loaded";
  return nullptr;
}
