using Hubbub.Engine.UI;
using Hubbub.Game.Account;
using Hubbub.Game.Core;
using Hubbub.Game.Network;
using network;

namespace Hubbub.Game.Inventory;

/// <summary>Pins on a costume: one on the weapon, one on the hat and one on the back. A touch puts them on and takes them off.</summary>
public sealed class Panel_Inventory_Badge : UpgradePanel
{
    /// <summary>For the weapon, the hat and the back.</summary>
    public Transform[] slots = [];

    /// <summary>The pins that are on nothing.</summary>
    public Transform freeBadges = null!;

    public GameObject textEmpty = null!;

    private readonly SmallCards _worn = new(), _free = new();
    private TItem _avatar = null!;

    public override string DescKey => "Popup_Inventory_Management_Badge_Desc";

    /// <summary>The pins that are on no costume.</summary>
    internal static IEnumerable<TItem> Free => BagSection.Visible.Where(static item => ResourceItem.IsBadge(item.GetData()!.type)
        && MyPlayer.Get()?.bag.Exists(costume => costume.badge_weapon == item.id || costume.badge_hat == item.id || costume.badge_back == item.id) == false);

    public override bool Suits(ResourceItem row) => row.type == ResourceItem.Type.AVATAR;

    public override void Initialize(TItem data)
    {
        _avatar = data;
        long[] pins = [data.badge_weapon, data.badge_hat, data.badge_back];
        _worn.Clear();
        foreach (var (i, pin) in pins.Index())
            if (MyPlayer.Get()?.GetItem(pin, checkUntilAt: true, checkCount: true) is { } badge)
                _worn.Add(slots[i], badge, item => Send(UpgradeItemType.BADGE_UNEQUIP, item.id, item.id));

        var free = Free.ToArray();
        _free.Clear();
        foreach (var badge in free) _free.Add(freeBadges, badge, item => Send(UpgradeItemType.BADGE_EQUIP, item.id));
        textEmpty.SetActive(free.Length == 0);
    }

    public override void Hide()
    {
        base.Hide();
        _worn.Clear();
        _free.Clear();
    }

    public void OnClickToMerger()
    {
        GameManager.Get().Play_Sub();
        GameManager.Get().SpawnPopup_Normal("Inventory/" + nameof(popup_Inventory_Merger));
    }

    private void Send(int type, params ReadOnlySpan<long> pins)
    {
        var request = new UpgradeItem { id = _avatar.id, type = type };
        foreach (var pin in pins) request.materialIDs.Add(pin);
        WorldClient.Get().SendPacket(request, static reply =>
        {
            if (reply?.Get<UpgradeItem.Result>() is { } result && GameManager.Get().HandleCommonStatus(result)) GameManager.Get().Play_Get();
        }, withLoading: true);
    }
}
