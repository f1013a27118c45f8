/*
 * Checks that pictures survive PNG, that PNG and JPEG bytes are recognised, that cut input gives
 * no picture, and that resizing weighs colours by their alpha. The JPEG input is made here with
 * stb_image_write. Pixels are 32-bit values with red in the lowest byte and alpha in the highest.
 */
#include "engine/data/picture_file.h"
#include <gtest/gtest.h>
#define STB_IMAGE_WRITE_IMPLEMENTATION
#define STB_IMAGE_WRITE_STATIC
#define STBI_WRITE_NO_STDIO
#pragma GCC diagnostic push
#pragma GCC diagnostic ignored "-Wunused-function"
#include <stb/stb_image_write.h>
#pragma GCC diagnostic pop
#include "engine/base/random.h"
#include "tests/unit/quiet_log.h"

TEST(PictureFile, SurvivesItsPng) {
  QuietLog quiet;
  Random::Seed(3);
  Image image(37, 21);
  for (uint32_t& pixel : image.pixels) pixel = Random::Bits();
  std::string bytes = EncodePng(image);
  auto read = DecodePng(bytes);
  ASSERT_TRUE(read);
  EXPECT_EQ(read->width, 37);
  EXPECT_EQ(read->pixels, image.pixels);
  for (size_t cut : {size_t(0), size_t(20), bytes.size() / 2}) EXPECT_FALSE(DecodePng(bytes.substr(0, cut)));
  for (int i = 0; i < 500; ++i) {                    // damaged in any way: a picture or none, never harm
    std::string damaged = bytes;
    damaged[size_t(Random::Range(0, int(bytes.size())))] = char(Random::Bits());
    DecodePng(damaged);
  }
  EXPECT_EQ(EncodePng(Image()), "");
}

TEST(PictureFile, ReadsWhatTheWebSends) {
  QuietLog quiet;
  const Image image(20, 12, 0xff3060c0);
  std::string jpeg;
  // The library hands over the JPEG through a plain function pointer, so the lambda can't capture
  // and gets the string as its first argument.
  stbi_write_jpg_to_func([](void* into, void* data, int size) { static_cast<std::string*>(into)->append(static_cast<char*>(data), size_t(size)); },
                         &jpeg, image.width, image.height, 4, image.pixels.data(), 100);
  for (const std::string& bytes : {jpeg, EncodePng(image)}) {
    std::optional<Image> read = DecodePicture(bytes);
    ASSERT_TRUE(read);
    EXPECT_EQ(read->width, 20);
    // Compares the four channels one by one with a tolerance of 3, since JPEG loses precision even
    // at quality 100.
    for (int shift = 0; shift < 32; shift += 8) EXPECT_NEAR(read->At(7, 5) >> shift & 255, 0xff3060c0 >> shift & 255, 3);
    // The picture is 20 wide, so a limit of 19 refuses it.
    EXPECT_FALSE(DecodePicture(bytes, "picture", 19));
  }
  for (size_t cut : {size_t(40), jpeg.size() / 2, jpeg.size() - 20}) EXPECT_FALSE(DecodePicture(jpeg.substr(0, cut)));
  const std::string endlessTable = "\xff\xc4\x08\x0b\x10" + std::string(8, '\0') + std::string(2048, '\xff');
  // Inserted ahead of the ff da marker, so the decoder meets the table before the picture data.
  EXPECT_FALSE(DecodePicture(std::string(jpeg).insert(jpeg.find("\xff\xda"), endlessTable)));
  EXPECT_FALSE(DecodePicture("<html>"));
}

TEST(PictureFile, ResizesWithoutDarkEdges) {
  constexpr uint32_t RED = 0xFF0000FF, CLEAR_GREEN = 0x0000FF00;
  Image image(4, 2, RED);
  for (int y = 0; y < 2; ++y) image.At(2, y) = image.At(3, y) = CLEAR_GREEN;
  Image small = Resize(image, 1, 1);
  // Half of the pixels have alpha 255 and half 0, so the mean 127.5 rounds up to 0x80, while the
  // clear green adds nothing to the colour.
  EXPECT_EQ(small.At(0, 0), 0x800000FFu);            // half as strong, but still pure red
  Image large = Resize(image, 8, 5);
  EXPECT_EQ(large.At(0, 4), RED);
  EXPECT_EQ(large.At(7, 0) >> 24, 0u);
  EXPECT_EQ(Resize(Image(3, 3, RED), 7, 2).pixels, Image(7, 2, RED).pixels);
}
