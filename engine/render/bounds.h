#pragma once
#include "engine/base/math.h"
#include "engine/render/picture.h"

/// The upright rectangle in the world around a rectangle of a local space.
Rect BoundsOf(const Rect& local, const Mat34& world);
/// What a whole drawing covers around its pivot, in units.
Rect LocalBounds(const Picture& picture, bool flipX = false, bool flipY = false);
