using Hubbub.Engine.Assets;
using Hubbub.Engine.Templates;
using Hubbub.Engine.UI;

namespace Hubbub.Engine.Hosting;

/// <summary>Opens a scene or a popup by itself, without the game that leads there: for pictures, tests, and whoever builds it.</summary>
public sealed class Showcase(Host host)
{
    private const string SceneFolder = "Scenes/", PopupFolder = "Popups/", Extension = ".xml";

    public static IReadOnlyList<string> Scenes(ContentLibrary content) => Names(content, SceneFolder);
    public static IReadOnlyList<string> Popups(ContentLibrary content) => Names(content, PopupFolder);

    /// <summary>Replaces what is open. The scene stands, filled with made-up data, when this returns.</summary>
    public void OpenScene(string name)
    {
        var load = host.Scenes.Load(name);
        while (!load.IsOver) host.Step(0);
        using var _ = host.Enter();
        foreach (var root in load.Scene?.Roots.ToArray() ?? []) Fill(root);
    }

    public GameObject OpenPopup(string name)
    {
        using var _ = host.Enter();
        var canvas = host.Objects.FindFirst<Canvas>() ?? GameObject.CreateRectangle("Canvas").AddComponent<Canvas>();
        var popup = Template.Create(PopupFolder + name, canvas.Transform, active: true);
        Fill(popup);
        return popup;
    }

    private static void Fill(GameObject root)
    {
        foreach (var screen in root.GetComponentsInChildren<IStandIn>()) Guarded.Run(static s => s.FillWithStandIns(), screen);
    }

    private static string[] Names(ContentLibrary content, string folder) =>
        [.. content.List(folder, Extension).Select(path => path[folder.Length..^Extension.Length])];
}
