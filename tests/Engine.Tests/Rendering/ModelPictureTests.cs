using Hubbub.Engine.Rendering;
using SkiaSharp;

namespace Hubbub.Engine.Tests.Rendering;

[Collection("Graphics")]
public class ModelPictureTests
{
    [Fact]
    public void AModelOrAPartOfItFillsItsPictureAndLeavesNothingBehind()
    {
        using var content = new TestContent();
        content.Write(
            "Models/Snowman.xml",
            """
            <Object>
              <BlockModel name="body"> <box size="1 1 1" at="0 0 0" color="#FF0000" glow="true" round="0"/> </BlockModel>
              <BlockModel name="head"> <box size="1 1 1" at="0 5 0" color="#0000FF" glow="true" round="0"/> </BlockModel>
            </Object>
            """
        );
        using var stage = new Stage(content.Folder);
        var pictures = stage.Renderer.Pictures;

        Assert.Equal(("#0000FF", "", "#FF0000"), Look(pictures.Get("Models/Snowman")!));
        Assert.Equal(("#0000FF", "#0000FF", "#0000FF"), Look(pictures.Get("Models/Snowman#head")!));
        Assert.Null(pictures.Get("Models/Snowwoman"));
        Assert.Equal(["#000000"], stage.Look(1, 1));
    }

    /// <summary>Near the top, in the middle and near the bottom; nothing where the picture is clear.</summary>
    private static (string, string, string) Look(Sprite sprite)
    {
        using var pixels = SKBitmap.FromImage(sprite.Texture.Image);
        return (At(0.15f), At(0.5f), At(0.85f));

        string At(float height) =>
            pixels.GetPixel(pixels.Width / 2, (int)(pixels.Height * height)) is { Alpha: 255 } color
                ? $"#{color.Red:X2}{color.Green:X2}{color.Blue:X2}"
                : "";
    }
}
