using Hubbub.Engine.UI;

namespace Hubbub.Game.Matches;

/// <summary>Lets a player choose what to carry through a story.</summary>
public sealed class Popup_SelectWeapon : UIPopup_Base
{
    /// <summary>Its children are "Icon", "Text", "TextLevel" and "Select", the mark of the weapon at hand.</summary>
    public Button prefabButton = null!;

    private readonly List<Button> _cells = [];
    private Callback? _callback;

    /// <param name="index">The choice, or -1 when the player wants none.</param>
    public delegate void Callback(int index);

    /// <param name="items">Rows of the item table. Those that the player does not own yet are there to be wished for.</param>
    public void Initialize(IReadOnlyList<int> items, Callback? callback)
    {
        _callback = callback;
        prefabButton.GameObject.SetActive(false);
        while (_cells.Count < items.Count)
            _cells.Add(prefabButton.Clone(prefabButton.Transform.Parent, active: true));
        for (var i = 0; i < _cells.Count; i++)
        {
            _cells[i].GameObject.SetActive(i < items.Count);
            if (i < items.Count)
                Show(_cells[i], i, items[i]);
        }
    }

    public override void OnClickToCancel()
    {
        GameManager.Get().PlayFX("SFX_UI_Popup_Close");
        if (cancelable)
            Choose(-1);
    }

    private void Show(Button cell, int index, int dataID)
    {
        var (row, player) = (ResourceItem.Get(dataID), MyPlayer.Get());
        var owned = player?.GetItemByDataID(dataID, checkUntilAt: false, checkCount: false);
        cell.Get<Image>("Icon")?.Sprite = row?.sprite;
        cell.Get<Text>("Text")?.Text = row?.name ?? "";
        cell.Get<Text>("TextLevel")?.Text = LocalizerUtility.L("LV", owned?.level ?? 1);
        cell.Get("Select")?.SetActive(player?.@public.storyWeapon?.dataID == dataID);
        cell.Interactable = player == null || owned != null;
        cell.Clicked.Set(() => Choose(index));
    }

    private void Choose(int index)
    {
        _callback?.Invoke(index);
        Hide();
    }
}
