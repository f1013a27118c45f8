/*
 * Declares how a camera's pose and lens become one Projection.
 */
#pragma once
#include "engine/render/camera.h"
#include "engine/render/draw_recorder.h"

Projection CameraProjection(const Camera& camera);
