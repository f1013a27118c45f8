#pragma once

void RegisterFrameUi();        // popups, badges and what moves or lays out interface elements
