/*
 * Lists the snapshots of the game's progress and lets the user create, load, delete and sort them.
 * GameSnapshotController keeps the snapshots, and the rows are only a view of them: they are made
 * anew when the tab shows, after a snapshot is created and when a deletion is reported, and they
 * are destroyed when the tab hides. A row turns to its tab for messages and for the popup that
 * asks before deleting.
 */
#include "sdk/debug/content_saved_data.h"
#include "engine/base/text.h"
#include "engine/scene/authored.h"
#include "sdk/debug/status_color.h"
#include "sdk/util/log_text.h"

REGISTER_COMPONENT(SavedDataSnapshotEntry, ContentSavedData)

// ---- One snapshot ----

void SavedDataSnapshotEntry::Init(ContentSavedData* tab, GameSnapshot itsSnapshot) {
  content = tab;
  snapshot = std::move(itsSnapshot);
  label->SetText(ClockText(snapshot.creation_date, false) + " " + snapshot.name);
}

void SavedDataSnapshotEntry::Load() {
  const bool isLoaded = GameSnapshotController::Load(snapshot);
  content->SetInfoText("'" + snapshot.name + (isLoaded ? "' loaded." : "' failed to load."), isLoaded);
}

void SavedDataSnapshotEntry::Delete() {
  // The answer gets its own copy of the snapshot, since a new listing may destroy this row while
  // the popup is open. The row isn't removed here: the deletion event makes the tab list again.
  content->popup->Present("Delete '" + snapshot.name + "' snapshot?", "Cancel", "Delete", {}, [snapshot = snapshot] { GameSnapshotController::RemoveSnapshot(snapshot); });
}

// ---- The tab ----

void ContentSavedData::Created() {
  // The options must stand in the order of the enums, because Sort compares the chosen index with
  // their numbers. Date and DSC are both 1, so the newest snapshot comes first at the start.
  sort_parameter_dropdown->SetOptions({"Name", "Date"});
  sort_order_dropdown->SetOptions({"ASC", "DSC"});
  sort_parameter_dropdown->SetValueSilently(int(SortByParameter::Date));
  sort_order_dropdown->SetValueSilently(int(SortByOrder::DSC));
  create_snapshot_input->onChanged.Add(this, [this](const std::string&) { CheckName(); });
  for (const auto& dropdown : {sort_parameter_dropdown, sort_order_dropdown}) dropdown->onChanged.Add(this, [this](int) { Sort(); });
  // A hidden tab can let this pass, as it lists everything when it shows.
  GameSnapshotController::OnSnapshotDeletedEvent.Add(this, [this] { if (Object()->IsActive()) List(); });
}

void ContentSavedData::Enabled() {
  List();
  // The field reports only changes, so the button has to be set here for the text that it already
  // holds.
  CheckName();
}

void ContentSavedData::Disabled() { RemoveRows(); }

void ContentSavedData::CheckName() { create_snapshot_button->SetInteractable(GameSnapshotController::IsValidName(create_snapshot_input->Value())); }

void ContentSavedData::CreateSnapshot() {
  GameSnapshotController::CreateSnapshot(std::string(Trim(create_snapshot_input->Value())));
  List();
}

void ContentSavedData::ResetSavedData() {
  GameSnapshotController::ResetSavedData();
  SetInfoText("Saved data resetted", true);
}

void ContentSavedData::SetInfoText(std::string text, bool isGood) {
  info_text->SetText(std::move(text));
  info_text->color = StatusColor(isGood);
}

void ContentSavedData::RemoveRows() {
  // The list is emptied before the first row is destroyed, so nothing that runs meanwhile can
  // reach a dying row through it.
  for (const auto& entry : std::exchange(entries, {})) entry->Object()->Destroy();
}

void ContentSavedData::List() {
  RemoveRows();
  for (GameSnapshot& snapshot : GameSnapshotController::GetSnapshots())
    if (auto* entry = entries.emplace_back(row.Instantiate<SavedDataSnapshotEntry>(rows.Get())).Get()) entry->Init(this, std::move(snapshot));
  Sort();
}

void ContentSavedData::Sort() {
  // The order is below 0 if a comes first when rising. Dates 10 and 20 give -1, which puts 10
  // first under ASC and last under DSC. Equal keys give false in both directions, as a sort
  // requires, and such rows keep the order they had. Names are compared without regard to case.
  std::ranges::stable_sort(entries, [this](const auto& one, const auto& other) {
    const GameSnapshot &a = one->snapshot, &b = other->snapshot;
    const bool isByName = sort_parameter_dropdown->Value() == int(SortByParameter::Name), isUp = sort_order_dropdown->Value() == int(SortByOrder::ASC);
    const int order = isByName ? ToLower(a.name).compare(ToLower(b.name)) : a.creation_date < b.creation_date ? -1 : a.creation_date > b.creation_date;
    return isUp ? order < 0 : order > 0;
  });
  // Sorting moves only the references; this puts the objects on the screen in the same order.
  for (size_t i = 0; i < entries.size(); ++i) entries[i]->Object()->SetSiblingIndex(int(i));
}
