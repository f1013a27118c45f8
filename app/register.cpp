#include "app/register.h"
#include "engine/render/renderer.h"
#include "engine/text/text_renderer.h"
#include "engine/ui/register.h"

void RegisterEverything() {
  RegisterRendering();
  RegisterText();
  RegisterInterface();
}
