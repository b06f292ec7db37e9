using System.Reflection;

namespace Hubbub.Game.Session;

/// <summary>The folder below "Prefabs/Popup" in which a pooled popup's layout lies. Without it, the layout lies there itself.</summary>
[AttributeUsage(AttributeTargets.Class, Inherited = false)]
public sealed class PopupFolderAttribute(string folder) : Attribute
{
    public string Folder { get; } = folder;

    public static string PathOf(Type popup) =>
        popup.GetCustomAttribute<PopupFolderAttribute>() is { } attribute ? $"{attribute.Folder}/{popup.Name}" : popup.Name;
}
