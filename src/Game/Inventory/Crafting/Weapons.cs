namespace Hubbub.Game.Inventory;

/// <summary>The weapons that players make and improve. The count of one is that of its spare copies, so it may be 0.</summary>
internal static class Weapons
{
    public static IEnumerable<ResourceItem> All =>
        ResourceManager.Get().GetItemsByType(ResourceItem.Type.WEAPON).Where(static row => row.category > 0);

    /// <summary>The one to show first: in the player's hand, or else any that he has.</summary>
    public static TItem First =>
        All.Select(static row => Find(row.id))
            .OrderByDescending(static weapon => weapon.id > 0)
            .ThenByDescending(static weapon => MyPlayer.Get()?.IsEquipped(weapon.id))
            .First();

    /// <summary>As it lies in the bag; one that the player does not own has no id.</summary>
    public static TItem Find(int dataID) =>
        MyPlayer.Get()?.GetItemByDataID(dataID, checkUntilAt: true, checkCount: false) ?? new TItem { dataID = dataID };

    public static string LevelOf(TItem weapon) =>
        weapon.id > 0 ? LocalizerUtility.L("LV", weapon.level) : LocalizerUtility.L("Popup_Craft_NotMade");

    /// <summary>What the next level takes: copies of itself, and perhaps a tool.</summary>
    public static IReadOnlyList<(int ID, int Count)> NeedsOf(TItem weapon)
    {
        var row = weapon.GetData()!;
        var copies = (row.id, row.upgradeCount.Get(weapon.level, 0));
        var (tool, count) = (row.upgradeMaterialID.Get(weapon.level, 0), row.upgradeMaterialPrice.Get(weapon.level, 0));
        return tool > 0 && count > 0 ? [copies, (tool, count)] : [copies];
    }

    public static bool CanUpgrade(TItem weapon) =>
        weapon.id > 0
        && weapon.level < weapon.GetData()!.maxLevel
        && NeedsOf(weapon).All(static need => Workbench.CountOf(need.ID) >= need.Count);

    /// <summary>Asks the player first, and then the server.</summary>
    /// <param name="materials">Entries of the bag to use up; without any it costs story points.</param>
    /// <param name="refused">Hears the status when the player has read why not.</param>
    public static void AskToUpgrade(TItem weapon, IEnumerable<long> materials, Action<int>? refused = null)
    {
        var request = new UpgradeItem { id = weapon.id, type = UpgradeItemType.NORMAL };
        request.materialIDs.AddRange(materials);
        var name = $"{LocalizerUtility.L("LV", weapon.level)} {weapon.GetData()!.name}";
        GameManager
            .Get()
            .SpawnPopup_Alert(Popup_Alert.Type.YES_NO, LocalizerUtility.L("Popup_Craft_Upgrade_Alert_F", name), answer =>
            {
                if (answer == 1)
                    WorldClient
                        .Get()
                        .Ask<UpgradeItem.Result>(
                            request,
                            static _ => GameManager.Get().PlayFX("SFX_UI_Upgrade"),
                            onRead: refused,
                            withLoading: true
                        );
            });
    }
}
