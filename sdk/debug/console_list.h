#pragma once
#include "engine/scene/template.h"
#include "engine/ui/ui_scroll_view.h"

/// A console tab with a list of rows. Whoever looks at the list's end keeps seeing it while rows come.
class ConsoleList : public Component {
 public:
  void Enabled() override;
  void FrameStep() override;

  Ref<UiScrollView> scroll;                      // its content holds the rows
  Template row;

  BOOST_DESCRIBE_CLASS(ConsoleList, (Component), (scroll, row), (), ())

 protected:
  SceneObject* Rows() const { return scroll->content->Object(); }
  template <class Row> Row* AddRow() const { return row.Instantiate<Row>(Rows()); }
  /// Call it after each change: goes to the end if that was in view.
  void FollowEnd();

 private:
  int shouldScrollDown = 0;                      // frames: new rows take some to get their heights
};
