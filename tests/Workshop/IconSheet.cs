/*
 * Makes one rectangle for each icon name of the host's interface, named after the icon whose shape
 * it shows.
 */
using Hubbub.Engine.Hosting;
using Hubbub.Engine.Objects;
using Hubbub.Engine.UI;

namespace Hubbub.Workshop;

/// <summary>Every icon that there is.</summary>
public sealed class IconSheet : Grid
{
    protected override void OnCreate()
    {
        foreach (var name in Host.Current.Interface.IconNames)
            GameObject.CreateRectangle(name, Transform).AddComponent<Icon>().Shape = name;
    }
}
