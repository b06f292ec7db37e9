using System.Reflection;

namespace Hubbub.Game;

/// <summary>What a host has to be told about this game.</summary>
public static class GameSetup
{
    public const string StartScene = Scenes.Login;

    public static IReadOnlyList<Assembly> ComponentAssemblies { get; } = [typeof(GameSetup).Assembly];

    /// <summary>Makes the texts and pictures that came with the game ready before any content is downloaded.</summary>
    public static void Prepare(Host host)
    {
        GameLayers.Define();
        DataChecks.AddTo(host.Content.Checks);
        host.Content.Checks.Add(AtlasPicture.Folder, ".txt", AtlasPicture.Check);
        Localizer.Get().Initialize();
        Log.Info($"Language: {Localizer.Get().GetLanguage()}");
        host.Interface.Hints.Layout = "Prefabs/HintBubble";
        IconSprites.AddTo(host);
        GlobalData.AddTo(host);
        Jigsaw.AddTo(host);
        host.Sprites.Add(PictureBook.Get().Find);
        host.Sprites.Add(ItemPictures.Find);
        host.Sprites.Add(TilePicture.Find);
        GameFront.Current = GameManager.Get();
    }
}
