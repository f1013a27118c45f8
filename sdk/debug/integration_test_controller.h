#pragma once
#include "engine/scene/component.h"
#include "sdk/debug/integration_test.h"

/// Lets a build with a console check itself: some seconds after the start, and again, later each time, until all is well.
class IntegrationTestController : public Component {
 public:
  void FirstFrame() override;
  void FrameStep() override;

  BOOST_DESCRIBE_CLASS(IntegrationTestController, (Component), (), (), ())

 private:
  void RunTests();

  std::vector<std::unique_ptr<IntegrationTest>> integration_tests;
  IntegrationTestDataRoot integration_data;
  float timer = 5, next_timer = 10;              // seconds
  bool all_tests_passed = false;
};
