# Makes the assets that the program reads, in build/assets. Target `assets`: art, fonts and content, made in seconds
# and needed by every test. Target `sounds`: the Ogg files.
set(ASSETS "" CACHE PATH "Folder with assets that another build has made; none are made here then")
if(ASSETS)
  set(assets ${ASSETS})
else()
  set(assets ${CMAKE_BINARY_DIR}/assets)
endif()
set_source_files_properties(${CMAKE_SOURCE_DIR}/src/engine/system/Files.cpp DIRECTORY ${CMAKE_SOURCE_DIR}/src
  PROPERTIES COMPILE_DEFINITIONS ASSETS_FOLDER="${assets}")
if(ASSETS)
  add_custom_target(assets)
  add_custom_target(sounds)
  return()
endif()

# ---- Art: the SVGs of a folder become an atlas, in two densities
find_package(PkgConfig REQUIRED)
pkg_check_modules(RSVG REQUIRED IMPORTED_TARGET librsvg-2.0)
find_package(fmt REQUIRED)
find_library(STB stb REQUIRED)
add_executable(pack_atlas tools/pack_atlas.cpp)
target_link_libraries(pack_atlas PRIVATE PkgConfig::RSVG fmt::fmt ${STB})

set(art ${CMAKE_SOURCE_DIR}/assets/art)
set(made)

# art_atlas(NAME PICTURE...): build/assets/art/NAME@2.atlas and NAME@4.atlas
function(art_atlas name)
  list(TRANSFORM ARGN PREPEND ${art}/ OUTPUT_VARIABLE pictures)
  list(TRANSFORM pictures REPLACE "[^/]+$" index.tsv OUTPUT_VARIABLE indices)
  list(REMOVE_DUPLICATES indices)
  list(TRANSFORM ARGN REPLACE "\\.svg$" "" OUTPUT_VARIABLE names)
  foreach(density 2 4)
    set(atlas ${assets}/art/${name}@${density}.atlas)
    add_custom_command(OUTPUT ${atlas} DEPENDS pack_atlas ${indices} ${pictures} VERBATIM
      COMMENT "Drawing ${name}@${density}.atlas"
      COMMAND pack_atlas ${atlas} ${art} ${density} ${names})
    list(APPEND made ${atlas})
  endforeach()
  set(made ${made} PARENT_SCOPE)
endfunction()

# What all titles share is one texture. Every other folder is one of its own, together with the emblem of its name.
file(MAKE_DIRECTORY ${assets}/art)
file(GLOB common RELATIVE ${art} CONFIGURE_DEPENDS ${art}/kit/*.svg ${art}/samples/*.svg)
art_atlas(common ${common})
file(GLOB own RELATIVE ${art} CONFIGURE_DEPENDS ${art}/*/*.svg)
list(REMOVE_ITEM own ${common})
set(folders)
foreach(picture ${own})
  cmake_path(GET picture PARENT_PATH folder)
  if(folder STREQUAL emblems)
    cmake_path(GET picture STEM folder)
  endif()
  list(APPEND folders ${folder})
  list(APPEND pictures_${folder} ${picture})
endforeach()
list(REMOVE_DUPLICATES folders)
foreach(folder ${folders})
  art_atlas(${folder} ${pictures_${folder}})
endforeach()

# ---- Files taken as they are
function(copy_asset from to)
  add_custom_command(OUTPUT ${assets}/${to} DEPENDS ${from} VERBATIM COMMENT "Copying ${to}"
    COMMAND ${CMAKE_COMMAND} -E copy ${from} ${assets}/${to})
  set(made ${made} ${assets}/${to} PARENT_SCOPE)
endfunction()

file(GLOB_RECURSE content RELATIVE ${CMAKE_SOURCE_DIR}/assets CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/assets/content/*)
foreach(file LICENSES.md sound/index.tsv ${content})
  copy_asset(${CMAKE_SOURCE_DIR}/assets/${file} ${file})
endforeach()

find_path(QUICKSAND Quicksand-Bold.ttf PATHS /usr/share/fonts/truetype/quicksand REQUIRED
  DOC "Folder of the Quicksand font")
foreach(weight Regular Medium Bold)
  copy_asset(${QUICKSAND}/Quicksand-${weight}.ttf fonts/Quicksand-${weight}.ttf)
endforeach()
# Names may be typed in alphabets that Quicksand doesn't have.
find_file(DEJAVU DejaVuSans-Bold.ttf PATHS /usr/share/fonts/truetype/dejavu REQUIRED)
copy_asset(${DEJAVU} fonts/DejaVuSans-Bold.ttf)

# The program looks into these folders, so what has lost its source must go.
file(GLOB_RECURSE present ${assets}/art/* ${assets}/content/*)
list(REMOVE_ITEM present ${made})
if(present)
  file(REMOVE ${present})
endif()

add_custom_target(assets ALL DEPENDS ${made})
add_dependencies(engine assets)

# ---- Sound: `render` itself sees which recipes have changed
file(GLOB_RECURSE recipes CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/assets/sound/*)
add_custom_command(OUTPUT ${CMAKE_BINARY_DIR}/sounds.stamp DEPENDS ${recipes} VERBATIM
  COMMENT "Playing the sounds into files"
  COMMAND ${CMAKE_SOURCE_DIR}/assets/sound/render ${assets}/sound
  COMMAND ${CMAKE_COMMAND} -E touch ${CMAKE_BINARY_DIR}/sounds.stamp)
add_custom_target(sounds ALL DEPENDS ${CMAKE_BINARY_DIR}/sounds.stamp)
add_dependencies(varnel sounds)
