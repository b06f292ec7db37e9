using Hubbub.Engine.Templates;
using Hubbub.Engine.UI;

namespace Hubbub.Game.PlayerGames;

/// <summary>The emotions that the player owns.</summary>
[Rectangle]
public sealed class Panel_Emoticons : Component
{
    public Button cellTemplate = null!;

    private bool _init;

    protected override void OnEnable()
    {
        if (_init)
            return;
        _init = true;
        cellTemplate.SetActive(false);
        foreach (var item in MyPlayer.Get()?.bag ?? [])
        {
            if (item.GetData() is not { type: ResourceItem.Type.AVATAR_EMOTION } emotion)
                continue;
            var cell = cellTemplate.Clone(cellTemplate.Transform.Parent, active: true);
            cell.GetComponentInChildren<Image>(includeInactive: true)!.Sprite = emotion.sprite;
            cell.Clicked.Set(() => Send(emotion.id));
        }
    }

    private void Send(int emotion)
    {
        GameManager.Get().PlayClick_Default();
        EdgeClient.Get().SendPacket(new Say { text = $"{Scene_World.EmotionMark}{emotion}" });
        GameObject.SetActive(false);
    }
}
