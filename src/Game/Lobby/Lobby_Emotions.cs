using Hubbub.Engine.Templates;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Lobby;

/// <summary>One button for each emotion that the shown avatar knows.</summary>
[Rectangle]
public sealed class Lobby_Emotions : Component
{
    /// <summary>Stays hidden; the buttons are copies of it.</summary>
    public Button prefabCell = null!;

    private readonly List<Button> _cells = [];
    private readonly List<ResourceItem> _known = [];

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
    }

    private static void Show(Button cell, ResourceItem emotion)
    {
        cell.Label = emotion.name;
        cell.GetComponentInChildren<Image>(includeInactive: true)!.Sprite = emotion.sprite;
        cell.Clicked.Set(() =>
        {
            GameManager.Get().Play_Sub();
            Scene_NewLobby.instance?.PlayEmotion(emotion.id);
        });
    }

    /// <summary>Those that anybody can do, and those of the avatar's own; of two for the same movement the first.</summary>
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
