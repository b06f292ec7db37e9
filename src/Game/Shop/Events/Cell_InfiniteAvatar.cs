/*
 * Shows how many days of a rented avatar are done, and offers the claim once IsDue holds. Show and
 * IsDue both read the player's item through ItemOf, and an item whose untilAt is 0 counts as
 * permanent.
 */
using Hubbub.Engine.UI;

namespace Hubbub.Game.Shop;

/// <summary>A rented avatar that becomes the player's for good after enough days.</summary>
public sealed class Cell_InfiniteAvatar : UICell
{
    public Image imgIcon = null!;
    public Text txtName = null!,
        txtDesc = null!,
        txtProgress = null!;
    public GameObject objProgress = null!,
        objCompleted = null!;
    public Bar barProgress = null!;
    public Button btComplete = null!;

    /// <summary>The goal is reached, and the avatar is not yet permanent.</summary>
    public static bool IsDue(ResourceItem row) =>
        ItemOf(row) is var item && !IsPermanent(item) && (item?.param1 ?? 0) >= row.eventInfiniteAvatarDays;

    public void Show(ResourceItem row, Action claim)
    {
        var item = ItemOf(row);
        var isPermanent = IsPermanent(item);
        var goal = row.eventInfiniteAvatarDays;
        // A permanent avatar counts as full whatever its param1 says; without an item progress is
        // 0.
        var progress = isPermanent ? goal : item?.param1 ?? 0;
        // Max prevents a division by zero. 12 of 30 days give 0.4, shown as 40%.
        var share = progress / (float)Math.Max(goal, 1);
        imgIcon.Sprite = row.sprite;
        txtName.Text = row.name;
        txtDesc.Text = isPermanent ? "" : LocalizerUtility.L("Event_InfiniteAvatars_Desc_F", progress, goal);
        txtProgress.Text = $"{share * 100:0}%";
        barProgress.Value = Math.Clamp(share, 0, 1);
        objProgress.SetActive(!isPermanent && progress < goal);
        objCompleted.SetActive(isPermanent);
        btComplete.SetActive(IsDue(row));
        btComplete.SetOnClick(claim);
    }

    private static bool IsPermanent(TItem? item) => item is { untilAt: 0 };

    /// <summary>
    /// Both checks are off, so that a rental that has run out can still be found with its progress.
    /// </summary>
    private static TItem? ItemOf(ResourceItem row) => MyPlayer.Get()?.GetItemByDataID(row.id, checkUntilAt: false, checkCount: false);
}
