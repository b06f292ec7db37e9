using Hubbub.Engine.UI;

namespace Hubbub.Game.Inventory;

/// <summary>A tab that keeps its icon but says its word only while it is chosen, where there is little room.</summary>
public sealed class WordTab : Toggle
{
    /// <summary>False where there is room for all words.</summary>
    public bool OnlyChosen
    {
        get;
        set
        {
            field = value;
            if (GameObject != null)
                ShowWord();
        }
    } = true;

    /// <summary>A new word shows until this is called.</summary>
    public void ShowWord() => LabelText.OrNull()?.GameObject.SetActive(IsOn || !OnlyChosen);

    protected override void OnCreate()
    {
        base.OnCreate();
        ShowWord();
    }

    protected override void OnSwitched()
    {
        base.OnSwitched();
        if (GameObject != null)
            ShowWord();
    }
}
