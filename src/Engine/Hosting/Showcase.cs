using Hubbub.Engine.Assets;
using Hubbub.Engine.Templates;
using Hubbub.Engine.UI;

namespace Hubbub.Engine.Hosting;

/// <summary>Opens a scene or a popup by itself, without the game that leads there: for pictures, tests, and whoever builds it.</summary>
public static class Showcase
{
    private const string SceneFolder = "Scenes/",
        PopupPrefix = "Popup_",
        Extension = ".xml";

    public static IReadOnlyList<string> Scenes(ContentLibrary content) =>
        [.. content.List(SceneFolder, Extension).Select(path => path[SceneFolder.Length..^Extension.Length])];

    /// <summary>Every template called Popup_…, in whatever folder.</summary>
    public static IReadOnlyList<string> Popups(ContentLibrary content) =>
        [
            .. content
                .List("", Extension)
                .Where(path => Path.GetFileName(path).StartsWith(PopupPrefix, StringComparison.Ordinal))
                .Where(path => !path.StartsWith("Parts/", StringComparison.Ordinal))
                .Select(path => path[..^Extension.Length]),
        ];

    /// <summary>Loads a scene at the end of the frame, with made-up data and with the popup, also when it is loaded again.</summary>
    public static void Open(Host host, string name, string? popup = null)
    {
        host.Scenes.Loaded += scene =>
        {
            if (scene.Name != name)
                return;
            foreach (var root in scene.Roots.ToArray())
                Fill(root);
            if (popup != null)
                OpenPopup(host, popup);
        };
        host.Scenes.Load(name);
    }

    public static GameObject OpenPopup(Host host, string name)
    {
        var canvas = host.Objects.FindFirst<Canvas>() ?? GameObject.CreateRectangle("Canvas").AddComponent<Canvas>();
        var popup = Template.Create(name, canvas.Transform, active: true);
        Fill(popup);
        return popup;
    }

    internal static void Fill(GameObject root)
    {
        foreach (var screen in root.GetComponentsInChildren<IStandIn>())
            Guarded.Run(static s => s.FillWithStandIns(), screen);
    }
}
