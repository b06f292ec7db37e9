using Hubbub.Engine.Rendering;
using Hubbub.Engine.Services;
using Hubbub.Engine.Templates;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Lobby;

/// <summary>The mode that the player was in last, or the first one of the list. in PvE it also says how rested he is.</summary>
[Rectangle]
public sealed class Lobby_ModeTile : EventBehaviour
{
    internal const string LastModeKey = "LAST_MODE";

    public Image imgMode = null!;
    public Text txtMode = null!;

    /// <summary>Shown for modes that cost stamina.</summary>
    public GameObject objStamina = null!;

    protected override bool listenEdgeEvents => true;

    public override void Refresh()
    {
        var usual = GameData.Get().GetIntArray("MainModes") is [var first, ..] ? first : RoomMode.ZOMBIE_INFECTION;
        var mode = Preferences.GetInt(LastModeKey, usual);
        txtMode.Text = LocalizerUtility.L($"Mode_{mode}");
        imgMode.Sprite = Utility.LoadResource<Sprite>($"ModeIcon/modeicon_{mode}.png");
        objStamina.SetActive(RoomMode.isPVEMode(mode));
    }

    public override void HandleEvent(GameEvent e)
    {
        if (e is not { type: GameEventType.SOCKET_GOT_PACKET, args: [Packet { type: Packet.Type.JoinRoomResult } packet, ..] })
            return;
        if (packet.Get<JoinRoom.Result>()?.room is not { mode: not RoomMode.CLAN_HOME } room)
            return; // one does not play there
        Preferences.Set(LastModeKey, room.mode);
        Refresh();
    }
}
