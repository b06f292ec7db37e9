/*
 * Checks that the text form of a tile atlas is read into the right pixels, and that a mistake in
 * it is reported with its line number.
 */
using Hubbub.Engine.Maths;

namespace Hubbub.Game.Tests.Voxel;

public class AtlasPictureTests
{
    [Fact]
    public void TilesArePaintedFromColoursAndDrawings()
    {
        var picture = AtlasPicture.Read(
            """
            # two tiles, one above the other
            tiles 1 2
            ink w #FFFFFF
            0 0 #8CCB5A  grass
            0 1  a dot in the upper left corner
            w.......
            ........
            ........
            ........
            ........
            ........
            ........
            ........
            """
        );
        Assert.Equal((8, 16), (picture.Width, picture.Height));
        Assert.Equal(Color.Parse("#8CCB5A"), picture.Pixels[0]);
        // Pixel rows run from the bottom up, so the upper left corner of tile 0 1 starts row 15,
        // at index 120.
        Assert.Equal((Color.White, Color.Clear), (picture.Pixels[15 * 8], picture.Pixels[15 * 8 + 1]));
    }

    [Theory]
    [InlineData("", "empty")]
    [InlineData("0 0 #FFFFFF", "Line 1")]
    [InlineData("tiles 1 1\n1 0 #FFFFFF", "Line 2: There is no tile 1 0")]
    [InlineData("tiles 1 1\n0 0 #GGGGGG", "Line 2")]
    [InlineData("tiles 1 1\n\n0 0\nxx", "Line 3")]
    public void AMistakeIsNamedWithItsLine(string text, string message) =>
        Assert.Contains(message, Assert.Throws<FormatException>(() => AtlasPicture.Read(text)).Message);
}
