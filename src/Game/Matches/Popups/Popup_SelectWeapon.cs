using Hubbub.Engine.Rendering;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Matches;

/// <summary>Lets a player choose what to carry through a story.</summary>
public sealed class Popup_SelectWeapon : UIPopup_Base
{
    /// <summary>Its children are "Icon", "Icon_On", "Text", "TextLevel" and "Select", the mark of the weapon at hand.</summary>
    public Button prefabButton = null!;

    private readonly List<Button> cells = [];
    private Callback? _callback;

    /// <param name="index">The choice, or -1 when the player wants none.</param>
    public delegate void Callback(int index);

    /// <param name="title">Not shown; nor is the description.</param>
    /// <param name="items">Rows of the item table. The bare hand stands in for one that the player does not own, and gets no tile.</param>
    public void Initialize(string title, string desc, IReadOnlyList<int> items, Callback? callback)
    {
        _callback = callback;
        prefabButton.GameObject.SetActive(false);
        while (cells.Count < items.Count)
            cells.Add(prefabButton.Clone(prefabButton.Transform.Parent, active: true));
        for (var i = 0; i < cells.Count; i++)
        {
            var isOffered = i < items.Count && items[i] != ItemIDs.HAND;
            cells[i].GameObject.SetActive(isOffered);
            if (isOffered)
                Show(cells[i], i, items[i]);
        }
    }

    public override void OnClickToCancel()
    {
        Play_Close();
        if (cancelable)
            Choose(-1);
    }

    private void Show(Button cell, int index, int dataID)
    {
        var row = ResourceItem.Get(dataID);
        var player = MyPlayer.Get();
        var owned = player?.GetItemByDataID(dataID, checkUntilAt: false, checkCount: false);
        var icon = JobIcon($"{dataID}") ?? row?.sprite;
        cell.Get<Image>("Icon")?.Sprite = icon;
        cell.Get<Image>("Icon_On")?.Sprite = JobIcon($"{dataID}_on") ?? icon;
        cell.Get<Text>("Text")?.Text = row?.name ?? "";
        cell.Get<Text>("TextLevel")?.Text = owned == null ? LocalizerUtility.L("Popup_SelectWeapon_NotOwned") : $"Lv{owned.level}";
        cell.Get("Select")?.SetActive(player?.@public.storyWeapon?.dataID == dataID);
        cell.Clicked.Set(() => Choose(index));
    }

    private static Sprite? JobIcon(string name) => Utility.LoadLocalizedResource<Sprite>($"Units/Items/Storymode_icon/job_{name}.png");

    private void Choose(int index)
    {
        _callback?.Invoke(index);
        Hide();
    }
}
