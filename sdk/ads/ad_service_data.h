#pragma once
#include "engine/ui/ui_image.h"
#include "engine/ui/ui_text.h"
#include "sdk/ads/ad_service.h"

/// A row of the developers' console: how one ad unit does, with a button that shows it. Its object has the children "title_obj" and
/// "button_obj".
class AdServiceData : public Component {
 public:
  void Init(std::shared_ptr<AdData> ad);
  void ShowAd();
  void FrameStep() override;

  BOOST_DESCRIBE_CLASS(AdServiceData, (Component), (ShowAd), (), ())

 private:
  std::string Title() const;

  std::shared_ptr<AdData> ad_data;
  Ref<UiText> title, button_text;
  Ref<UiImage> button_image;
};
