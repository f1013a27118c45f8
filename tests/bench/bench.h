#pragma once

int RunPeers();      // `bench peers`
