namespace Hubbub.Game.Inventory;

/// <summary>One way to make an item better: a tab of <see cref="Popup_Inventory_Management"/>.</summary>
public abstract class UpgradePanel : UIPanel_New
{
    /// <summary>The text that explains it.</summary>
    public abstract string DescKey { get; }

    /// <summary>Whether such items have this tab at all.</summary>
    public abstract bool Suits(ResourceItem row);

    /// <summary>Shows the item. Called again whenever it or the bag has changed.</summary>
    public abstract void Initialize(TItem data);

    /// <summary>What could be used up for something: neither worn nor locked nor the item itself.</summary>
    protected static IEnumerable<TItem> Spare(TItem besides) =>
        BagSection.Visible.Where(item => item.id != besides.id && !item.locked && !MyPlayer.Get()!.IsEquipped(item.id));

    /// <summary>Asks the server for the work. The player reads a refusal, and hears a success.</summary>
    internal static void Send(long id, int type, IEnumerable<long> materials, Action<UpgradeItem.Result>? done = null)
    {
        var request = new UpgradeItem { id = id, type = type };
        request.materialIDs.AddRange(materials);
        WorldClient
            .Get()
            .SendPacket(
                request,
                reply =>
                {
                    if (reply?.Get<UpgradeItem.Result>() is not { } result || !GameManager.Get().HandleCommonStatus(result))
                        return;
                    GameManager.Get().PlayFX(SoundOf(type));
                    done?.Invoke(result);
                },
                withLoading: true
            );
    }

    private static string SoundOf(int type) =>
        type switch
        {
            UpgradeItemType.OPTION_ACCESSORY or UpgradeItemType.CHANGE_AVATAR_JOB => "SFX_UI_Option_Change",
            UpgradeItemType.PROMOTION or UpgradeItemType.BADGE_MERGER => "SFX_UI_Promote",
            UpgradeItemType.BADGE_EQUIP or UpgradeItemType.BADGE_UNEQUIP => "SFX_UI_Acquire_Default",
            _ => "SFX_UI_Upgrade",
        };
}
