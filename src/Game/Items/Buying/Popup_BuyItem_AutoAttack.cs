using Hubbub.Engine.Templates;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Items;

/// <summary>A small offer during a match: one thing, for souls. A world that stood still for it goes on afterwards.</summary>
public sealed class Popup_BuyItem_AutoAttack : UIPopup_Base, IStandIn
{
    public Image icon = null!;
    public Text textTitle = null!,
        textDesc = null!,
        textPrice = null!;

    private ResourceItem _resItem = null!;
    private Action? _callback;

    /// <param name="callback">Runs after the purchase.</param>
    public void Initialize(ResourceItem resItem, Action? callback)
    {
        (_resItem, _callback) = (resItem, callback);
        icon.Sprite = resItem.sprite;
        (textTitle.Text, textDesc.Text, textPrice.Text) = (resItem.name, resItem.desc, Utility.ToMoneyNum((long)resItem.cashPrice));
    }

    public override void Hide()
    {
        if (Match.Scene is { } scene)
            scene.OnPause(false, base.Hide);
        else
            base.Hide();
    }

    public override void OnClickToOK()
    {
        GameManager.Get().PlayClick_Default();
        var callback = _callback;
        WorldClient.Get().Ask<BuyCashItem.Result>(new BuyCashItem { itemID = _resItem.id }, _ => callback?.Invoke(), withLoading: true);
        Hide();
    }

    public void FillWithStandIns()
    {
        LobbySamples.Prepare();
        Initialize(ResourceItem.Get(ItemIDs.AUTO_ATTACK)!, null);
    }
}
