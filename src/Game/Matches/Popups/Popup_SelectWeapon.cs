using Hubbub.Engine.UI;

namespace Hubbub.Game.Matches;

/// <summary>Lets a player choose what to carry through a story.</summary>
public sealed class Popup_SelectWeapon : UIPopup_Base
{
    public Cell_StoryWeapon prefabButton = null!;

    private readonly List<Cell_StoryWeapon> cells = [];
    private IReadOnlyList<int> _items = [];
    private Callback? _callback;

    /// <param name="index">The choice, or -1 when the player wants none.</param>
    public delegate void Callback(int index);

    /// <param name="title">Not shown; nor is the description.</param>
    /// <param name="items">Rows of the item table. The bare hand stands in for one that the player does not own, and gets no tile.</param>
    public void Initialize(string title, string desc, IReadOnlyList<int> items, Callback? callback)
    {
        _callback = callback;
        _items = items;
        Refresh();
    }

    public override void HandleEvent(GameEvent e)
    {
        if (e.type == GameEventType.MY_PLAYER_UPDATED && GameManager.Get().IsOpen(this))
            Refresh();
    }

    public override void Refresh()
    {
        prefabButton.GameObject.SetActive(false);
        while (cells.Count < _items.Count)
            cells.Add(prefabButton.Clone(prefabButton.Transform.Parent, active: true));
        for (var i = 0; i < cells.Count; i++)
        {
            var isOffered = i < _items.Count && _items[i] != ItemIDs.HAND;
            cells[i].GameObject.SetActive(isOffered);
            if (!isOffered)
                continue;
            var index = i;
            cells[i].Show(_items[i]);
            cells[i].GetComponent<Button>()!.Clicked.Set(() => Choose(index));
        }
    }

    public override void OnClickToCancel()
    {
        Play_Close();
        if (cancelable)
            Choose(-1);
    }

    private void Choose(int index)
    {
        _callback?.Invoke(index);
        Hide();
    }
}
