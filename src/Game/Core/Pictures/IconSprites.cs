using Hubbub.Engine.Rendering;

namespace Hubbub.Game.Core;

/// <summary>Every icon is a sprite, too: "Icons/person" stands in for a face, "Icons/clan" for a flag.</summary>
public static class IconSprites
{
    private const string Folder = "Icons/";
    private const int Side = 192;

    public static void AddTo(Host host) =>
        host.Sprites.Add(name =>
        {
            if (name == TextureManager.DefaultPicture)
                name = Folder + "person";
            if (!name.StartsWith(Folder, StringComparison.OrdinalIgnoreCase))
                return null;
            var colors = host.Templates.Theme.Colors;
            return host.Interface.PaintIcon(name[Folder.Length..], Side, colors["soft"], colors["sun"], colors["line"]);
        });
}
