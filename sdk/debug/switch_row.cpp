#include "sdk/debug/switch_row.h"
#include "sdk/debug/status_color.h"
#include "sdk/save/saved_data.h"

bool SwitchRow::IsOn() const { return SavedData::GetInt(SaveKey()) == 1; }

void SwitchRow::Press() {
  SavedData::SetInt(SaveKey(), !IsOn());
  Show();
  Changed();
}

void SwitchRow::Show() {
  title->SetText(Title());
  buttonLabel->SetText(IsOn() ? "Enabled" : "Disabled");
  status->color = StatusColor(IsOn());
}
