# Plays one script twice, each time as a new player: with the same seed the pictures must be the same, byte for byte.
foreach(run one two)
  file(WRITE ${run}.txt "seed 7\nstart MainRoom\nrandom 40\nscreenshot ${run}.png\nexpect noerrors\n")
  execute_process(COMMAND ${DRIVE} ${run}.txt COMMAND_ERROR_IS_FATAL ANY)
endforeach()
execute_process(COMMAND ${CMAKE_COMMAND} -E compare_files one.png two.png COMMAND_ERROR_IS_FATAL ANY)
