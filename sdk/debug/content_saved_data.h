/*
 * Declares the tab for named snapshots and the row that stands for one of them. The tab makes,
 * sorts and destroys the rows, and each row refers back to the tab to report an outcome or to ask
 * before deleting.
 */
#pragma once
#include "engine/scene/template.h"
#include "engine/ui/ui_field.h"
#include "sdk/debug/confirmation_dialog_popup.h"
#include "sdk/debug/game_snapshots.h"

class ContentSavedData;

/// A snapshot in the list, with buttons that load and delete it.
class SavedDataSnapshotEntry : public Component {
 public:
  // Has to come before Load and Delete, which use the snapshot and the tab that it stores.
  void Init(ContentSavedData* tab, GameSnapshot itsSnapshot);
  void Load();
  void Delete();

  // Read by the tab too, which sorts the rows by its name and date.
  GameSnapshot snapshot;
  Ref<UiText> label;

  BOOST_DESCRIBE_CLASS(SavedDataSnapshotEntry, (Component), (Load, Delete, label), (), ())

 private:
  Ref<ContentSavedData> content;
};

/// The console tab that keeps the game's progress under a name, and brings it back.
class ContentSavedData : public Component {
 public:
  // The numbers of both enums are places in the dropdowns, so a new value needs its option at the
  // same place.
  enum class SortByParameter { Name, Date };
  enum class SortByOrder { ASC, DSC };

  void CreateSnapshot();
  void ResetSavedData();
  void SetInfoText(std::string text, bool isGood);

  void Created() override;
  void Enabled() override;
  void Disabled() override;

  Template row;
  Ref<SceneObject> rows;
  Ref<ConfirmationDialogPopup> popup;
  Ref<UiText> info_text;
  Ref<UiField> create_snapshot_input;
  Ref<UiButton> create_snapshot_button;
  Ref<UiDropdown> sort_parameter_dropdown, sort_order_dropdown;

  BOOST_DESCRIBE_CLASS(ContentSavedData, (Component),
                       (CreateSnapshot, ResetSavedData, row, rows, popup, info_text, create_snapshot_input, create_snapshot_button, sort_parameter_dropdown,
                        sort_order_dropdown), (), ())

 private:
  // Makes all rows anew from the stored snapshots, and ends with Sort.
  void List();
  void Sort();
  void RemoveRows();
  void CheckName();

  // In the order shown, once sorted. Emptied when the tab hides.
  std::vector<Ref<SavedDataSnapshotEntry>> entries;
};
