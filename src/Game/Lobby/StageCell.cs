/*
 * Fills the rows of a stage list and passes clicks on to the owner of the list. Show remembers the
 * mode and sets the texts and colours; both row types call it from Initialize, and a click hands
 * the remembered mode to the callback given there. A row that is used again needs a new
 * Initialize, or it reports its former mode.
 */
using Hubbub.Engine.UI;

namespace Hubbub.Game.Lobby;

/// <summary>A stage or an episode in a list.</summary>
public abstract class StageCell : UICell
{
    public Text textTitle = null!,
        textDesc = null!;
    public GameObject objSelected = null!,
        objLocked = null!;

    /// <summary>Of the title, while the row is selected and while it is not.</summary>
    public Color colorOn = Color.White,
        colorOff = Color.White;

    protected int mode { get; private set; } = -1;

    protected void Show(int mode, int selectedMode)
    {
        this.mode = mode;
        var isSelected = mode == selectedMode;
        var map = ModeInfo.MapOf(mode);
        objSelected.SetActive(isSelected);
        // A mode without a map still gets a title, from NameOf, but an empty description.
        textTitle.Text = map?.name ?? ModeInfo.NameOf(mode);
        textTitle.Color = isSelected ? colorOn : colorOff;
        textDesc.Text = map?.shortDesc ?? "";
        textDesc.Color = isSelected ? Color.Black : Color.White;
    }
}

public sealed class Cell_PVEMode_Type : StageCell
{
    public GameObject objCleared = null!,
        objNew = null!;

    private Action<int>? callback;

    public void Initialize(int mode, int selectedMode, Action<int>? callback)
    {
        this.callback = callback;
        Show(mode, selectedMode);
    }

    public override void OnClickToButton() => callback?.Invoke(mode);
}

public sealed class Cell_StoryMode_Type : StageCell
{
    private IReadOnlyList<int> devModes = [];
    private Action<int, IReadOnlyList<int>>? callback;

    /// <param name="devModes">Episodes that are announced and cannot be played yet.</param>
    public void Initialize(int mode, IReadOnlyList<int> devModes, int selectedMode, Action<int, IReadOnlyList<int>>? callback)
    {
        this.devModes = devModes;
        this.callback = callback;
        Show(mode, selectedMode);
        if (!devModes.Contains(mode))
            return;
        // Must follow Show, which has just written the map's own description and its black or
        // white colour.
        textDesc.Text = LocalizerUtility.L("Popup_StoryMode_ComingSoon");
        textDesc.Color = textTitle.Color;
    }

    /// <summary>
    /// An announced episode is reported like any other; the list goes along and lets the receiver
    /// tell it apart.
    /// </summary>
    public override void OnClickToButton() => callback?.Invoke(mode, devModes);
}
