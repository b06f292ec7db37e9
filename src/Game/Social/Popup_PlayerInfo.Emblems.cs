using Hubbub.Engine.UI;

namespace Hubbub.Game.Social;

// The emblem grid. It always shows the local player's emblems, whichever profile is open.
public sealed partial class Popup_PlayerInfo
{
    private const int EmblemColumns = 5,
        FewestEmblemRows = 3;
    private const float UnownedAlpha = 0.5f;

    /// <summary>The columns of a row are named by their numbers.</summary>
    public UITableView tableEmblems = null!;

    private List<ResourceItem> _emblems = [];

    private void InitEmblems()
    {
        _emblems = [.. ResourceManager.Get().GetItemsByType(ResourceItem.Type.EMBLEM).Where(static row => row.visible)];
        tableEmblems.Initialize(Math.Max(FewestEmblemRows, (_emblems.Count + EmblemColumns - 1) / EmblemColumns), FillEmblemRow);
    }

    private void FillEmblemRow(int row, GameObject cell)
    {
        for (var column = 0; column < EmblemColumns; column++)
        {
            var emblem = _emblems.GetSafe(row * EmblemColumns + column);
            var place = cell.Get($"{column}")!.Get("Contents")!;
            place.SetActive(emblem != null);
            if (emblem != null)
                FillEmblem(emblem, place);
        }
    }

    private static void FillEmblem(ResourceItem emblem, GameObject place)
    {
        var isOwned = MyPlayer.Get()?.GetItemByDataID(emblem.id, checkUntilAt: false, checkCount: false) != null;
        place.GetComponent<Panel>()?.Hint = emblem.desc;
        var icon = place.Get<Image>("Icon")!;
        icon.Sprite = emblem.sprite;
        icon.Greyscale = !isOwned;
        var name = place.Get<Text>("Name")!;
        name.Text = isOwned ? emblem.name : "?";
        name.Alpha = isOwned ? 1 : UnownedAlpha;
    }
}
