using Hubbub.Engine.Templates;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Lobby;

/// <summary>One button for each emotion that the shown avatar knows, and one that takes a picture.</summary>
[Rectangle]
public sealed class Lobby_Emotions : Component
{
    /// <summary>Stays hidden; the buttons are copies of it.</summary>
    public Button prefabCell = null!;

    public Transform trScreenshot = null!;

    /// <summary>Outside the panel, which is gone before the picture is taken.</summary>
    public Snapshot snapShot = null!;

    private Lobby_Map_Manager mapManager = null!;
    private readonly List<Button> _cells = [];
    private readonly List<ResourceItem> _known = [];

    public void Initialize(Lobby_Map_Manager mapManager) => this.mapManager = mapManager;

    public void ShowEmotions(bool value) => GameObject.SetActive(value);

    public void OnClickToHide() => ShowEmotions(false);

    public void RefreshToggle() => GameManager.Get().DispatchEvent(GameEventType.PANEL_EMOTION_CLICKED);

    public void OnClickToTakeScreenshot()
    {
        ShowEmotions(false);
        snapShot.OnClickToTakeScreenshot();
    }

    public void Refresh()
    {
        if (MyPlayer.Get() is not { } player)
            return;
        CollectKnown(player.bag);
        while (_cells.Count < _known.Count)
            _cells.Add(prefabCell.Clone(prefabCell.Transform.Parent, active: true));
        for (var i = 0; i < _cells.Count; i++)
        {
            _cells[i].GameObject.SetActive(i < _known.Count);
            if (i < _known.Count)
                Show(_cells[i], _known[i]);
        }
        trScreenshot.SetAsLastSibling();
    }

    private void Show(Button cell, ResourceItem emotion)
    {
        cell.Label = emotion.name;
        cell.GetComponentInChildren<Image>(includeInactive: true)!.Sprite = emotion.sprite;
        cell.Clicked.Set(() =>
        {
            GameManager.Get().Play_Sub();
            mapManager.PlayEmotion(emotion.id);
            ShowEmotions(false);
        });
    }

    /// <summary>Those of the costume or of its family; of two for the same movement the first.</summary>
    private void CollectKnown(List<TItem> bag)
    {
        _known.Clear();
        if (Lobby_Map_Manager.Costume is not { } costume)
            return;
        var now = WorldClient.Get().serverTime;
        foreach (var item in bag)
            if (
                item.GetData() is { type: ResourceItem.Type.AVATAR_EMOTION } emotion
                && item.IsAliveAt(now)
                && emotion.IsEmotionFor(costume)
                && !_known.Exists(known => known.actionID == emotion.actionID)
            )
                _known.Add(emotion);
    }
}
