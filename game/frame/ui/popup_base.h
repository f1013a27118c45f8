#pragma once
#include "engine/ui/ui_button.h"

BOOST_DEFINE_ENUM_CLASS(PopupState, Inactive, BeginShow, BeginHide, Active, CoolDown)

/// A panel that springs open by itself and belongs to no PopupsManager.
class PopupBase : public Component {
 public:
  virtual void Init() {}                       // for whoever loads it
  virtual void Hide();                         // base first
  virtual void Show();                         // base first: it begins to grow
  PopupState State() const { return state; }

  void FirstFrame() override;
  void FrameStep() override;

  PopupState defaultState = PopupState::BeginHide;
  float smoothTime = 0.1f;                     // seconds

  BOOST_DESCRIBE_CLASS(PopupBase, (Component), (Hide, Show, defaultState, smoothTime), (), ())

 protected:
  void Grow();

  PopupState state = PopupState::Inactive;
  float scale = 0, velocity = 0;
};

/// On a close button: hides the panel when it is clicked. No scene uses it: the button's own `"click": ["..:PopupBase.Hide"]` does
/// the same.
class UIButtonClosePopupOnClick : public Component {
 public:
  void Close();
  void Created() override;

  Ref<PopupBase> popup;

  BOOST_DESCRIBE_CLASS(UIButtonClosePopupOnClick, (Component), (Close, popup), (), ())
};
