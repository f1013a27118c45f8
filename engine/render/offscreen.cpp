/*
 * Makes an OpenGL ES context that draws into an EGL pbuffer. Create sets up display, config and
 * context in that order, and Resize supplies the surface and makes the context current, at the
 * start as well as later.
 */
#include "engine/render/offscreen.h"
#include <EGL/egl.h>
#include <EGL/eglext.h>
#include <GLES3/gl3.h>
#include "engine/base/log.h"

std::unique_ptr<OffscreenContext> OffscreenContext::Create(int width, int height) {
  std::unique_ptr<OffscreenContext> made(new OffscreenContext);
  auto fail = [](const char* why) {
    LogError(std::string("nothing can be drawn off-screen: ") + why);
    return nullptr;
  };
  EGLDisplay display = eglGetPlatformDisplay(EGL_PLATFORM_SURFACELESS_MESA, EGL_DEFAULT_DISPLAY, nullptr);
  if (!display || !eglInitialize(display, nullptr, nullptr)) return fail("EGL has no surfaceless display");
  // Stored at once, so that when a later step fails, the destructor of `made` releases what exists
  // so far.
  made->display = display;
  eglBindAPI(EGL_OPENGL_ES_API);
  const EGLint wanted[] = {EGL_SURFACE_TYPE, EGL_PBUFFER_BIT, EGL_RENDERABLE_TYPE, EGL_OPENGL_ES3_BIT, EGL_RED_SIZE, 8, EGL_GREEN_SIZE, 8,
                           EGL_BLUE_SIZE, 8, EGL_ALPHA_SIZE, 8, EGL_STENCIL_SIZE, 8, EGL_NONE};
  EGLint count = 0;
  if (!eglChooseConfig(display, wanted, &made->config, 1, &count) || count == 0) return fail("EGL has no fitting buffers");
  const EGLint version[] = {EGL_CONTEXT_MAJOR_VERSION, 3, EGL_NONE};
  made->context = eglCreateContext(display, made->config, EGL_NO_CONTEXT, version);
  if (!made->context || !made->Resize(width, height)) return fail("EGL can't make an OpenGL ES 3.0 context");
  return made;
}

bool OffscreenContext::Resize(int width, int height) {
  const EGLint size[] = {EGL_WIDTH, width, EGL_HEIGHT, height, EGL_NONE};
  // The new surface is made current before the old one is destroyed. At the first call there is no
  // old one. The old one is gone even when this fails.
  void* before = std::exchange(surface, eglCreatePbufferSurface(display, config, size));
  const bool isDone = surface && eglMakeCurrent(display, surface, surface, context);
  if (before) eglDestroySurface(display, before);
  return isDone;
}

OffscreenContext::~OffscreenContext() {
  if (!display) return;
  // EGL puts off destroying what is still current, so the context is released from the thread
  // first.
  eglMakeCurrent(display, EGL_NO_SURFACE, EGL_NO_SURFACE, EGL_NO_CONTEXT);
  if (surface) eglDestroySurface(display, surface);
  if (context) eglDestroyContext(display, context);
  eglTerminate(display);
}

void OffscreenContext::Finish() {
  glFlush();                               // where the driver has a thread of its own, that one does the work
  glFinish();
}
