#pragma once
#include "engine/ui/ui_image.h"

enum class OrderCardState { Completed, InProgress, Pending, Failed };
BOOST_DESCRIBE_ENUM(OrderCardState, Completed, InProgress, Pending, Failed)

/// The row of cards that shows how the level's orders went.
class OrdersListController : public Component {
 public:
  void SetupOrders(int count);                 // the first one is in progress
  void CompleteOrder(bool isSuccess);

  std::vector<Ref<UiImage>> orderCards;
  std::map<OrderCardState, PictureAsset> pictures;

  BOOST_DESCRIBE_CLASS(OrdersListController, (Component), (orderCards, pictures), (), ())

 private:
  void SetState(size_t card, OrderCardState state);

  size_t current = 0, orderCount = 0;
};
