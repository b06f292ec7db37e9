using Hubbub.Engine.UI;

namespace Hubbub.Game.Inventory;

/// <summary>Pins on a costume: one on the weapon, one on the hat and one on the back. A touch puts them on and takes them off.</summary>
public sealed class Panel_Inventory_Badge : UpgradePanel
{
    /// <summary>For the weapon, the hat and the back.</summary>
    public Transform[] slots = [];

    /// <summary>The pins that are on nothing.</summary>
    public Transform freeBadges = null!;

    public GameObject textEmpty = null!;

    private readonly SmallCards _worn = new(),
        _free = new();

    public override string DescKey => "Popup_Inventory_Management_Badge_Desc";

    /// <summary>The pins that are on no costume.</summary>
    internal static IEnumerable<TItem> Free
    {
        get
        {
            var pinned = BagSection
                .Visible.SelectMany(static costume => new long[] { costume.badge_weapon, costume.badge_hat, costume.badge_back })
                .ToHashSet();
            return BagSection.Visible.Where(item => ResourceItem.IsBadge(item.GetData()!.type) && !pinned.Contains(item.id));
        }
    }

    public override bool Suits(ResourceItem row) => row.type == ResourceItem.Type.AVATAR;

    public override void Initialize(TItem data)
    {
        long[] pins = [data.badge_weapon, data.badge_hat, data.badge_back];
        _worn.Clear();
        foreach (var (i, pin) in pins.Index())
            if (MyPlayer.Get()?.GetItem(pin, checkUntilAt: true, checkCount: true) is { } badge)
                _worn.Add(slots[i], badge, item => Send(data.id, UpgradeItemType.BADGE_UNEQUIP, [item.id, item.id]));

        var free = Free.ToArray();
        _free.Clear();
        foreach (var badge in free)
            _free.Add(freeBadges, badge, item => Send(data.id, UpgradeItemType.BADGE_EQUIP, [item.id]));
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
        GameManager.Get().SpawnPopup_Normal<Popup_Inventory_Merger>();
    }
}
