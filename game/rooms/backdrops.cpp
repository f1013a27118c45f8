/*
 * Fits backdrops to the screen: the picture is measured again on each frame, the sky when it is
 * created and when the aspect ratio changes.
 */
#include "game/rooms/backdrops.h"
#include "engine/scene/authored.h"
#include "game/frame/input/aspect_ratio.h"

void BackgroundUI::FrameStep() {
  if (!img->picture) return;
  const Vec2 canvas = canvasTransform->Size(), picture = img->picture->size;
  // A 3:2 picture on a canvas of 2000 by 1000 gets max(2000, 1500) = 2000 as its width, so it is
  // stretched.
  rectTransform->SetSize({std::max(canvas.x, canvas.y * picture.x / picture.y), canvas.y});
}

void GradientBackground::Created() {
  AspectRatioListener::OnAspectRatioChanged.Add(this, &GradientBackground::UpdateSize);
  UpdateSize(gameCamera->Aspect());
}

void GradientBackground::UpdateSize(float aspect) {
  const float halfView = gameCamera->orthographicSize, height = 2 * halfView * YSize;
  Object()->SetLocalScale({2 * halfView * aspect, height, 1});
  const Vec3 place = Position();
  // With halfView 5 and YSize 0.5 the height is 5, and the centre lies 2.5 above the camera.
  SetPosition({place.x, halfView - height / 2 + gameCamera->Position().y, place.z});
  skyRenderer->topColor = activeGradient.At(0);
  skyRenderer->middleColor = activeGradient.At(0.5f);
  skyRenderer->bottomColor = activeGradient.At(1);
  skyRenderer->middle = Middle;
}

REGISTER_COMPONENT(BackgroundUI, GradientBackground)
