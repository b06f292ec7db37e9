using Hubbub.Engine.Services;

namespace Hubbub.Game.Core;

/// <summary>Opens a page in the browser: <c>clicked="LinkCrossURL"</c>.</summary>
public sealed class Linkurl : Component
{
    public string URL_1 = "";

    public void LinkCrossURL() => Device.Browse(URL_1);
}
