using System.Globalization;
using Hubbub.Engine.Templates;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Matches;

/// <summary>The clock over the match. While the room waits, it counts the players instead.</summary>
[Rectangle]
public sealed class Panel_Timer : Component
{
    private const float SecondsBetweenLooks = 0.4f,
        SecondsOfEnd = 10;

    public Text txtTimer = null!;

    /// <summary>Of a match's last seconds.</summary>
    public Color colorAtEnd;

    private Room? _room;
    private MyPlayer? _member;
    private int? _places;
    private float _secondsLeft;

    public void Begin(Room room)
    {
        txtTimer.SetActive(!room.isPVEMode);
        if (room.isPVEMode)
            return;
        _room = room;
    }

    /// <summary>A server may have hidden it during the match.</summary>
    public void Refresh(Room room)
    {
        _secondsLeft = 0; // another state has another text, and until then the plate would be empty
        if (room is { isPVEMode: false, isIdle: true })
            txtTimer.SetActive(true);
    }

    protected override void OnUpdate()
    {
        if (_room == null || (_secondsLeft -= Time.Delta) > 0)
            return;
        _secondsLeft = SecondsBetweenLooks;
        txtTimer.Text = _room.mode == RoomMode.CLAN_HOME ? MembersIn(_room) : TimeOf(_room);
        txtTimer.Color = _room is { isPlaying: true, timer: < SecondsOfEnd } ? colorAtEnd : null;
    }

    /// <summary>A clan's home has a place for each of its members. Who leaves the clan there may stay until the door.</summary>
    private string MembersIn(Room room)
    {
        FindClan();
        _places = MyPlayer.Get()?.tclan?.maxPlayers ?? _places;
        return room.isIdle && _places is { } places ? PlayersOutOf(room, places) : "";
    }

    /// <summary>Asks once for each sign-in: after a lost connection the player is another one, who knows no clan yet.</summary>
    private void FindClan()
    {
        if (MyPlayer.Get() is not { } player || player == _member)
            return;
        _member = player;
        if (player.tclan == null)
            WorldClient.Get().Ask<GetClan.Result>(new GetClan(), result => player.tclan = result.clan, judge: Judge.None);
    }

    private static string TimeOf(Room room) =>
        room switch
        {
            { isIdle: true } => PlayersOutOf(room, room.troom.maxPlayers),
            { timer: > 0 } => string.Create(CultureInfo.InvariantCulture, $"{(int)(room.timer / 60)}:{(int)room.timer % 60:00}"),
            _ => "",
        };

    private static string PlayersOutOf(Room room, int max) =>
        string.Create(CultureInfo.InvariantCulture, $"{room.troom.players.Count}/{max}");
}
