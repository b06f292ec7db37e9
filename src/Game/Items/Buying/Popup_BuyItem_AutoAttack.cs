/*
 * Sells one item through a server request: Initialize fills the texts and stores the item and
 * callback, OnClickToOK sends the item's id, and OnResult closes the popup and sorts the reply.
 * Initialize has to run before OK can be clicked, since the request reads the stored item.
 */
using Hubbub.Engine.UI;

namespace Hubbub.Game.Items;

/// <summary>A small offer during a match: one piece, for souls. Closing it resumes a paused match.</summary>
public sealed class Popup_BuyItem_AutoAttack : UIPopup_Base
{
    public Text textTitle = null!;
    public Text textPrice = null!;
    public Text textDesc = null!;
    public Image icon = null!;
    public Text textItemDesc = null!;

    private ResourceItem resItem = null!;
    private Action? callback;

    /// <param name="callback">Runs after a successful purchase.</param>
    public void Initialize(ResourceItem resItem, Action? callback)
    {
        this.resItem = resItem;
        this.callback = callback;
        textTitle.Text = resItem.name;
        textPrice.Text = Utility.ToMoneyNum((long)resItem.cashPrice);
        textDesc.Text = LocalizerUtility.L("Popup_BuyItem_Desc");
        icon.Sprite = resItem.sprite;
        textItemDesc.Text = resItem.desc;
    }

    public override void Hide()
    {
        // During a match the closing itself is handed to OnPause as a callback, not called here.
        if (Match.Scene is { } scene)
            scene.OnPause(false, base.Hide);
        else
            base.Hide();
    }

    public override void OnClickToOK()
    {
        GameManager.Get().PlayClick_Default();
        WorldClient.Get().Ask<BuyCashItem.Result>(new BuyCashItem { itemID = resItem.id }, OnResult, withLoading: true, judge: Judge.None);
    }

    private void OnResult(BuyCashItem.Result result)
    {
        Hide();
        // A duplicated request returns before HandleCommonStatus is asked; either way a failed
        // reply skips both callback and log.
        if (result.status == StatusCode.DUPLICATED_REQUEST || !GameManager.Get().HandleCommonStatus(result))
            return;
        callback?.Invoke();
        PlatformManager.Get().LogEvent("shop", "buy_item", "", resItem.id);
    }
}
