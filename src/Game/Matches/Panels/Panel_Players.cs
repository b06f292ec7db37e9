using Hubbub.Engine.Rendering;
using Hubbub.Engine.Templates;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Matches;

/// <summary>The players of the room: who they are, and in some modes how they fare.</summary>
[Rectangle]
public sealed class Panel_Players : EventBehaviour
{
    /// <summary>The squared distance that counts for a player without a unit.</summary>
    private const float Nowhere = 1000;

    public ScrollView scrollPlayerRect = null!;
    public RectTransform scrollContents = null!;

    /// <summary>The plate is as high as its list, up to this.</summary>
    public float maxHeight;

    /// <summary>Hides the list from who steers by mouse through a match. In a story and an escape it tells how the others fare, and stays.</summary>
    public ForPointer outOfTheWay = null!;

    /// <summary>Stays hidden.</summary>
    public Cell_RoomPlayer cellTemplate = null!;

    public Button btSearchNearby = null!;
    public Button btInviteFriends = null!;

    /// <summary>By the number that the server has for a player's state in an escape.</summary>
    public Sprite?[] modeEscapeStates = [];

    private readonly Dictionary<long, Cell_RoomPlayer> _usedCells = [];
    private Room? _room;

    /// <summary>Where the next cell goes during a refresh.</summary>
    private int _place;

    /// <summary>Where the player's own side begins.</summary>
    private int _ownSide;

    /// <summary>What the list was last scrolled for. Until that changes, the player may look elsewhere.</summary>
    private (int Side, float Height) _shown;

    public override void HandleEvent(GameEvent e)
    {
        if (
            e
            is { type: GameEventType.MY_ROOM_UPDATED }
                or { type: GameEventType.UNIT_UPDATED, args: [MovableUnit { type: UnitType.PLAYER }, ..] }
        )
            Refresh();
    }

    public override void Refresh()
    {
        if (_room == null)
            return;
        var troom = _room.troom;
        btSearchNearby.SetActive(_room.mode == RoomMode.TOWN);
        btInviteFriends.SetActive(_room.mode != RoomMode.TUTORIAL); // nobody else plays there
        _place = _ownSide = 0;
        if (_room.modeManager.isTeamMode)
        {
            AddTeam(troom, isFirst: true);
            AddTeam(troom, isFirst: false);
        }
        else if (_room.mode != RoomMode.TOWN)
            foreach (var player in troom.players)
                AddCell(player);
        RemoveThoseWhoLeft(troom);
        scrollPlayerRect.SetActive(_usedCells.Count > 0);
    }

    public void OnInvite()
    {
        GameManager.Get().PlayClick();
        Popup_GlobalChats.Open(Popup_GlobalChats.ToggleType.Friend, Popup_GlobalChats.InviteType.INVITE_FRIEND);
    }

    /// <summary>Lists the players from the nearest to the farthest.</summary>
    public void OnSearch()
    {
        if (_room == null || Scene_Game.Get() is not { myPlayerUnit: { } me } scene)
            return;
        GameManager.Get().PlayClick();
        var players = _room
            .troom.players.OrderBy(player =>
                scene.GetUnitByPlayerID(player.id) is { } unit ? Vector3.DistanceSquared(me.position, unit.position) : Nowhere
            )
            .ToList();
        Popup_Select
            .ShowScrolling()
            .Initialize(LocalizerUtility.L("Panel_Players_Search"), "", players.ConvertAll(player => player.@public?.name ?? ""), index =>
            {
                if (index >= 0)
                    Popup_PlayerInfo.Open(players[index].id);
            });
    }

    protected override void OnStart()
    {
        cellTemplate.SetActive(false);
        _room = Room.Get();
        outOfTheWay.Enabled = _room is { isStoryMode: false, mode: not (RoomMode.ESCAPE or RoomMode.ESCAPE_EASY) };
        base.OnStart();
    }

    protected override void OnLateUpdate()
    {
        var view = scrollPlayerRect.GameObject.Rectangle!;
        var height = Math.Min(scrollContents.Size.Y, maxHeight);
        if (view.SizeDelta.Y != height)
            view.SizeDelta = view.SizeDelta with { Y = height };
        if (_shown == (_ownSide, scrollContents.Size.Y))
            return;
        _shown = (_ownSide, scrollContents.Size.Y); // who steers by mouse cannot scroll, and would see none but foes
        scrollPlayerRect.ScrollTo(new Vector2(0, _shown.Height * _ownSide / Math.Max(1, _place)));
    }

    /// <summary>Makes or updates the player's cell, and puts it behind the last one that was added.</summary>
    private void AddCell(TPlayer data)
    {
        if (!_usedCells.TryGetValue(data.id, out var cell))
            _usedCells[data.id] = cell = cellTemplate.Clone(scrollContents, active: true);
        cell.Show(data, _room!, modeEscapeStates);
        if (cell.Transform.SiblingIndex != _place)
            cell.Transform.SiblingIndex = _place;
        _place++;
    }

    /// <summary>Somebody who has just joined has no team yet, and counts for the second.</summary>
    private void AddTeam(TRoom troom, bool isFirst)
    {
        var first = _place;
        for (var i = 0; i < troom.players.Count; i++)
        {
            if ((i < troom.teams.Count && troom.teams[i] == Room.TEAM_HUMAN) != isFirst)
                continue;
            if (troom.players[i].id == _room!.myTRoomPlayer.id)
                _ownSide = first;
            AddCell(troom.players[i]);
        }
    }

    private void RemoveThoseWhoLeft(TRoom troom)
    {
        foreach (var (id, cell) in _usedCells)
        {
            if (IsListed(troom, id))
                continue;
            cell.GameObject.Destroy();
            _usedCells.Remove(id);
        }
    }

    private static bool IsListed(TRoom troom, long id)
    {
        foreach (var player in troom.players)
            if (player.id == id)
                return true;
        return false;
    }
}
