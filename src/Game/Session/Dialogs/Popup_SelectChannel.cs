using Hubbub.Engine.UI;

namespace Hubbub.Game.Session;

/// <summary>Offers the edge servers of a world.</summary>
public sealed class Popup_SelectChannel : Popup_Select
{
    /// <summary>As high as it may get; it shrinks to a few channels.</summary>
    public ScrollView list = null!;

    public void Initialize(IReadOnlyList<string> items, bool cancelable, Callback callback)
    {
        this.cancelable = cancelable;
        Initialize(LocalizerUtility.L("Popup_SelectChannel"), "", items, callback);
        GameObject.Rectangle!.LayoutNow();
        var view = list.GameObject.Rectangle!;
        view.Height = Math.Min(view.Height, list.Content!.Height);
    }
}
