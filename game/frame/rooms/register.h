/*
 * Declares the call through which RegisterFrame gets the room classes registered.
 */
#pragma once

void RegisterRooms();
