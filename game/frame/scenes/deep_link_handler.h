/*
 * Ties the link route "open" to OpenScene, with sceneName as its argument.
 */
#pragma once
#include "sdk/native/deep_link_controller.h"

/// Opens a scene of the game: wobblets://deeplink/open/?sceneName=MainRoom
class DeepLinkHandler : public DeepLinkController {
 public:
  DeepLinkHandler() : DeepLinkController("wobblets", "deeplink") { Route("open", &DeepLinkHandler::OpenScene, {"sceneName"}); }

  // A name outside Scenes, or None or LoadingScene, is logged and opens nothing.
  void OpenScene(const std::string& sceneName);

  BOOST_DESCRIBE_CLASS(DeepLinkHandler, (DeepLinkController), (), (), ())
};
