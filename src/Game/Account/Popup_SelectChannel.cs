/*
 * Shows one button for each server and answers through a single callback. Initialize has to run
 * first, since it stores the callback and builds the buttons; a pick and a cancel both end in
 * Choose.
 */
using Hubbub.Engine.Templates;
using Hubbub.Engine.UI;
using Hubbub.Game.Core;

namespace Hubbub.Game.Account;

/// <summary>Offers the edge servers of a world.</summary>
public sealed class Popup_SelectChannel : UIPopup, IStandIn
{
    public Button prefabButton = null!;
    public Button btCancel = null!;

    private SelectChannelCallback? _callback;

    /// <param name="index">The server's place, or -1 when the player wants none.</param>
    public delegate void SelectChannelCallback(int index);

    public void Initialize(IReadOnlyList<string> items, bool cancelable, SelectChannelCallback callback)
    {
        _callback = callback;
        this.cancelable = cancelable;
        btCancel.GameObject.SetActive(cancelable);
        prefabButton.GameObject.SetActive(false);
        for (var i = 0; i < items.Count; i++)
        {
            // A for loop has one i for all its closures, so without this copy every button would
            // answer items.Count, 3 for three servers.
            var index = i;
            var choice = prefabButton.Clone(prefabButton.Transform.Parent, active: true);
            choice.Label = items[i];
            choice.Clicked.Set(() => Choose(index));
        }
    }

    public override void OnCancel()
    {
        GameManager.Get().PlayFX("click");
        // One that cannot be cancelled still plays the click, but stays open.
        if (cancelable) Choose(-1);
    }

    public void FillWithStandIns() => Initialize(["Seoul", "Tokyo", "Frankfurt"], cancelable: true, _ => { });

    private void Choose(int index)
    {
        Hide(null);
        _callback?.Invoke(index);
    }
}
