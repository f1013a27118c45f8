/*
 * Gives a set the list looks of one piece; name, parts and style stay.
 */
#include "game/creatures/skins/cloth_data.h"

void ClothSetData::InitFromClothData(const ClothData& cloth) {
  icon = cloth.icon;
  cellHeightInScroll = cloth.cellHeightInScroll;
  notificationY = cloth.notificationY;
  order = cloth.order;
  isRemoveEntry = cloth.isRemoveEntry;
}
