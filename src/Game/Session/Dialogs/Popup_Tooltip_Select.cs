using Hubbub.Engine.UI;

namespace Hubbub.Game.Session;

/// <summary>A short menu of things to do.</summary>
public sealed class Popup_Tooltip_Select : UIPopup_Base
{
    /// <summary>Stays hidden; each choice is a copy of it.</summary>
    public Button prefabButton = null!;

    private readonly List<Button> _choices = [];
    private Action<int>? _callback;

    /// <param name="callback">Gets the choice, or -1 when the player wants none.</param>
    public void Initialize(IReadOnlyList<string> items, Action<int>? callback)
    {
        _callback = callback;
        prefabButton.SetActive(false);
        foreach (var old in _choices)
            old.GameObject.DestroyNow();
        _choices.Clear();
        for (var i = 0; i < items.Count; i++)
        {
            var index = i;
            var choice = prefabButton.Clone(prefabButton.Transform.Parent, active: true);
            choice.Label = items[i];
            choice.Transform.SiblingIndex = i + 1;
            choice.SetOnClick(() => Choose(index));
            _choices.Add(choice);
        }
    }

    public void OnCancel()
    {
        GameManager.Get().PlayClick();
        if (cancelable)
            Choose(-1);
    }

    private void Choose(int index)
    {
        _callback?.Invoke(index);
        Hide();
    }
}
