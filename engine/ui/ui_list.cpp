/*
 * Fills a scrolling list from a source while reusing a small set of cells. Build ties the list to
 * a source and starts afresh, Rebuild reads the count again and refills the cells in use, and both
 * end in FillView, which picks the visible range, swaps cells through `spare`, measures and places
 * them. LateStep calls it again once the view has moved or changed its length. `lengths` and
 * `measured` run parallel by item index, and `cells` stays sorted by it.
 */
#include "engine/ui/ui_list.h"

// Items lie one after another along the content, from its top or left. Only those in view have cells, which are
// objects copied from the template, taken over from items that went out of view. An item's length is known once its
// cell was filled; until then it counts as long as the others on average, and what is in view stays where it is when
// an item before it turns out longer.

void UiList::Build(UiListSource* newSource) {
  source = newSource;
  // The source must be an Entity too: otherwise this is null, IsBuilt is false and Rebuild does
  // nothing.
  owner = dynamic_cast<Entity*>(newSource);
  for (Cell& cell : cells) spare.push_back(cell.object);
  cells.clear();
  lengths.clear();
  measured.clear();
  if (!content || !source) return;
  // Pins the content to its top or left along the list, so that position 0 is the first item and a
  // change of length moves only the far end.
  Vec2 min = content->AnchorMin(), max = content->AnchorMax(), pivot = content->Hook();
  (vertical ? min.y : min.x) = (vertical ? max.y : max.x) = (vertical ? pivot.y : pivot.x) = vertical ? 1 : 0;
  content->SetAnchors(min, max);
  content->SetPivot(pivot);
  Vec2 at = content->AnchoredPosition();
  (vertical ? at.y : at.x) = 0;
  content->SetAnchoredPosition(at);
  Rebuild();
}

void UiList::Rebuild() {
  if (!IsBuilt() || !content) return;
  size_t count = size_t(std::max(0, source->GetItemCount()));
  float known = 0;
  int seen = 0;
  for (size_t i = 0; i < lengths.size(); ++i)
    if (measured[i]) known += lengths[i], ++seen;
  // New items count as long as the mean of the measured ones. With none measured, an initial size
  // of 600 and `leastCells` of 6 give 100 each, plus spacing.
  float guess = seen ? known / seen : 100 + spacing;
  if (!seen && leastCells > 0 && count > 0)
    if (float whole = source->GetInitialContentSize(); whole > 0) guess = whole / std::min<size_t>(leastCells, count) + spacing;
  // Only added items get the guess; the others keep what they had.
  lengths.resize(count, guess);
  measured.resize(count, false);
  std::erase_if(cells, [&](const Cell& cell) {
    if (cell.object && cell.index < int(count)) return false;
    spare.push_back(cell.object);
    return true;
  });
  for (size_t i = 0; i < cells.size(); ++i) SetLength(cells[i].index, source->SetCell(cells[i].object.Get(), cells[i].index));
  shownStart = -1;
  FillView();
}

float UiList::Start(int index) const {
  float start = 0;
  for (int i = 0; i < index; ++i) start += lengths[i];
  return start;
}

float UiList::ViewStart() const {
  Rect area = ContentArea(), view = Box()->LocalArea();
  return vertical ? area.Top() - view.Top() : view.x - area.x;
}

void UiList::SetLength(int index, float length) {
  // The cell's own size is wanted, so the cell must already be in `cells`; FillView makes it
  // first.
  if (length < 0) {
    const Cell* cell = nullptr;
    for (const Cell& one : cells)
      if (one.index == index) cell = &one;
    UiRect* rect = cell && cell->object ? cell->object->Find<UiRect>() : nullptr;
    length = rect ? (vertical ? rect->Height() : rect->Width()) : 0;
  }
  length += spacing;
  float change = length - lengths[index];
  // Worked out before the lengths change below. Only a first measurement counts: an item guessed
  // at 100 that turns out 130 moves the content by 30, so what is in view stays put.
  bool isBefore = measured[index] ? false : Start(index) + 0.5f < ViewStart();
  lengths[index] = length;
  if (!measured[index]) {
    measured[index] = true;
    // The first one says best how long the rest will be.
    if (std::count(measured.begin(), measured.end(), true) == 1)
      for (size_t i = 0; i < lengths.size(); ++i) lengths[i] = length;
  }
  if (isBefore && change != 0) MoveContent(vertical ? Vec2{0, change} : Vec2{-change, 0});
}

UiList::Cell& UiList::MakeCell(int index) {
  SceneObject* object = nullptr;
  // Spare objects may have been destroyed meanwhile; those are dropped.
  while (!object && !spare.empty()) {
    object = spare.back().Get();
    spare.pop_back();
  }
  if (!object) object = cellTemplate.Instantiate(content->Object());
  if (object) object->SetActive(true);
  // Inserting before the first higher index keeps the cells sorted.
  auto after = std::ranges::find_if(cells, [&](const Cell& cell) { return cell.index > index; });
  return *cells.insert(after, {index, object});
}

void UiList::Place(const Cell& cell) {
  UiRect* rect = cell.object ? cell.object->Find<UiRect>() : nullptr;
  if (!rect) return;
  float start = Start(cell.index), length = lengths[cell.index] - spacing;
  Vec2 min = rect->AnchorMin(), max = rect->AnchorMax(), low = rect->OffsetMin(), high = rect->OffsetMax();
  (vertical ? min.y : min.x) = (vertical ? max.y : max.x) = vertical ? 1 : 0;
  // Only the axis along the list is set; the cell keeps its anchors and offsets across it. A start
  // of 220 and a length of 100 give offsets from -320 to -220.
  if (vertical) low.y = -start - length, high.y = -start; else low.x = start, high.x = start + length;
  rect->SetAnchors(min, max);
  rect->SetOffsets(low, high);
}

void UiList::SizeContent() {
  float whole = std::max(0.0f, Start(int(lengths.size())) - spacing);
  if (vertical) content->SetHeight(whole); else content->SetWidth(whole);
}

void UiList::FillView() {
  SizeContent();
  for (int round = 0; round < 8; ++round) {      // what is measured now may bring more into view
    float from = ViewStart(), to = from + ViewLength();
    int first = 0, last = -1;
    float at = 0;
    for (int i = 0; i < int(lengths.size()); at += lengths[i++]) {
      // With items of 100 and a view from 250 to 450, items 0 and 1 end before it and item 4
      // starts at 400, so 2 to 4 are shown.
      if (at + lengths[i] <= from) first = i + 1;
      if (at < to) last = i;
    }
    first = std::clamp(first, 0, std::max(0, int(lengths.size()) - 1));
    last = std::min(std::max(last, first + leastCells - 1), int(lengths.size()) - 1);

    // Cells out of range are released before new ones are made, so they can be reused in the same
    // round.
    std::erase_if(cells, [&](const Cell& cell) {
      if (cell.index >= first && cell.index <= last && cell.object) return false;
      if (cell.object) spare.push_back(cell.object);
      return true;
    });
    bool isNew = false;
    for (int i = first; i <= last; ++i) {
      if (CellOf(i)) continue;
      Cell cell = MakeCell(i);
      if (!cell.object) return;                  // no template: logged there
      SetLength(i, source->SetCell(cell.object.Get(), i));
      isNew = true;
    }
    if (!isNew) break;
    SizeContent();
  }
  // Switched off only now, so that an object reused above isn't turned off and on again.
  for (const Ref<SceneObject>& object : spare)
    if (object) object->SetActive(false);
  for (const Cell& cell : cells) Place(cell);
  shownStart = ViewStart();
  shownLength = ViewLength();
}

SceneObject* UiList::CellOf(int index) const {
  for (const Cell& cell : cells)
    if (cell.index == index) return cell.object.Get();
  return nullptr;
}

void UiList::JumpTo(int index, bool toMiddle) { ScrollToItem(index, 0, toMiddle); }

void UiList::ScrollToItem(int index, float seconds, bool toMiddle) {
  if (!IsBuilt() || lengths.empty() || !content) return;
  index = std::clamp(index, 0, int(lengths.size()) - 1);
  // The length includes the spacing, which is added back to centre the item alone: a view of 400
  // and an item of 100 leave 150 before it.
  float target = Start(index) - (toMiddle ? (ViewLength() - lengths[index] + spacing) / 2 : 0);
  float longest = std::max(0.0f, (vertical ? content->Height() : content->Width()) - ViewLength());
  float by = std::clamp(target, 0.0f, longest) - ViewStart();
  Vec2 move = vertical ? Vec2{0, by} : Vec2{-by, 0};
  Stop();
  if (seconds > 0) {
    // LateStep notices the moving view and fills in cells along the way.
    content->MoveTo(content->AnchoredPosition() + move, seconds).SetEase(Ease::OutQuad).SetUnscaled();
  } else {
    MoveContent(move);
    FillView();
  }
}

void UiList::LateStep() {
  UiScrollView::LateStep();
  // The base class goes first, so that a scroll it makes is filled in the same frame.
  if (IsBuilt() && content && (ViewStart() != shownStart || ViewLength() != shownLength)) FillView();
}
