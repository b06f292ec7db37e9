using Hubbub.Engine.Services;

namespace Hubbub.Game.Core;

/// <summary>Opens a page in the browser: <c>clicked="LinkCrossURL"</c>. Without an address its object hides.</summary>
public sealed class Linkurl : Component
{
    public string URL_1 = "";

    public void LinkCrossURL() => Links.Browse(URL_1);

    protected override void OnStart() => GameObject.SetActive(WebAddress.TryParse(URL_1, out _));
}
