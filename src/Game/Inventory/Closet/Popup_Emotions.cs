using Hubbub.Engine.Templates;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Inventory;

/// <summary>The emotions of one avatar, beside its model. Those that the player does not own are for sale.</summary>
public sealed class Popup_Emotions : UIPopup
{
    public Text txtAvatarName = null!;

    /// <summary>How many of them the player owns.</summary>
    public Text txtEmotions = null!;

    /// <summary>Shows the model, who stands on a <see cref="UnitStage"/> made from <see cref="stage"/>.</summary>
    public RawImage panelUnit = null!;

    public Template stage = null!;

    public UITableView table = null!;

    private ResourceItem? _resAvatar;
    private UnitStage? _stage;

    public void Initialize(int resAvatarID)
    {
        _resAvatar = ResourceItem.Get(resAvatarID);
        txtAvatarName.Text = _resAvatar?.name ?? "";
        if (_stage == null)
        {
            _stage = stage.Create<UnitStage>();
            managedObjects.Add(_stage.GameObject);
        }
        _stage.ShowIn(panelUnit);
        _stage.Bring(_resAvatar?.unit, _resAvatar, clothes: null);
        ShowEmotions();
    }

    /// <summary>A bought emotion loses its button at once, so that nobody pays for it twice.</summary>
    public override void HandleEvent(GameEvent e)
    {
        if (e.type == GameEventType.MY_PLAYER_UPDATED)
            ShowEmotions();
    }

    private static bool IsOwned(ResourceItem emotion) =>
        MyPlayer.Get()?.GetItemByDataID(emotion.id, checkUntilAt: true, checkCount: true) != null;

    private void ShowEmotions()
    {
        if (_resAvatar is not { } avatar)
            return;
        var emotions = ResourceManager
            .Get()
            .GetItemsByType(ResourceItem.Type.AVATAR_EMOTION)
            .Where(emotion => emotion.IsEmotionFor(avatar))
            .OrderBy(static emotion => emotion.shopOrder)
            .ToArray();
        txtEmotions.Text = Utility.SFormat("{0} / {1}", emotions.Count(IsOwned), emotions.Length);
        table.Initialize(emotions.Length, (row, cell) => cell.GetComponent<Cell_Emotion>()!.Show(emotions[row], IsOwned(emotions[row])));
    }
}
