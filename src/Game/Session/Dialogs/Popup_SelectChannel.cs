namespace Hubbub.Game.Session;

/// <summary>Offers the edge servers of a world.</summary>
public sealed class Popup_SelectChannel : Popup_Select
{
    public void Initialize(IReadOnlyList<string> items, bool cancelable, Callback callback)
    {
        this.cancelable = cancelable;
        Initialize(LocalizerUtility.L("Popup_SelectChannel"), "", items, callback);
    }
}
