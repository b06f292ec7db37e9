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
    public float mostHeight;

    /// <summary>Stays hidden; has "Face", "Name", "Job", "Dead", "RoomMaster" and "HP".</summary>
    public GameObject cellTemplate = null!;

    public Button btSearchNearby = null!;

    /// <summary>By the number that the server has for a player's state in an escape.</summary>
    public Sprite?[] modeEscapeStates = [];

    private readonly Dictionary<long, Cell> _usedCells = [];
    private Room? _room;

    /// <summary>Where the next cell goes during a refresh.</summary>
    private int _place;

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
        _place = 0;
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
        base.OnStart();
    }

    protected override void OnLateUpdate()
    {
        var view = scrollPlayerRect.GameObject.Rectangle!;
        var height = Math.Min(scrollContents.Size.Y, mostHeight);
        if (view.SizeDelta.Y != height)
            view.SizeDelta = view.SizeDelta with { Y = height };
    }

    /// <summary>Makes or updates the player's cell, and puts it behind the last one that was added.</summary>
    private void AddCell(TPlayer data)
    {
        if (!_usedCells.TryGetValue(data.id, out var cell))
            _usedCells[data.id] = cell = new Cell(cellTemplate.Clone(scrollContents, active: true), _room!, modeEscapeStates);
        cell.Refresh(data, isRoomMaster: data.id == _room!.troom.masterPlayerID);
        if (cell.go.Transform.SiblingIndex != _place)
            cell.go.Transform.SiblingIndex = _place;
        _place++;
    }

    /// <summary>Somebody who has just joined has no team yet, and counts for the second.</summary>
    private void AddTeam(TRoom troom, bool isFirst)
    {
        for (var i = 0; i < troom.players.Count; i++)
            if ((i < troom.teams.Count && troom.teams[i] == Room.TEAM_HUMAN) == isFirst)
                AddCell(troom.players[i]);
    }

    private void RemoveThoseWhoLeft(TRoom troom)
    {
        foreach (var (id, cell) in _usedCells)
        {
            if (IsListed(troom, id))
                continue;
            cell.Destroy();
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

    private sealed class Cell(GameObject go, Room room, Sprite?[] modeEscapeStates)
    {
        private static readonly Color Zombie = new(1, 0, 0);

        private readonly PlayerFace face = go.Get<PlayerFace>("Face")!;
        private readonly Text txtName = go.Get<Text>("Name")!;
        private readonly Image job = go.Get<Image>("Job")!;
        private readonly GameObject dead = go.Get("Dead")!;
        private readonly GameObject roomMaster = go.Get("RoomMaster")!;
        private readonly Bar hp = go.Get<Bar>("HP")!;

        // Every hit brings a refresh, so name and face are made only when they change
        private TPlayerPublic? _named;
        private ResourceUnit? _shownAs;

        public GameObject go { get; } = go;

        public void Refresh(TPlayer data, bool isRoomMaster)
        {
            var unit = Scene_Game.Get()?.GetUnitByPlayerID(data.id);
            var isEscaping = room is { isPlaying: true, mode: RoomMode.ESCAPE or RoomMode.ESCAPE_EASY };
            job.SetActive(room.isStoryMode || isEscaping);
            if (room.isStoryMode)
                job.Sprite = ResourceItem.Get(data.game?.storyWeaponDataID ?? 0)?.sprite;
            else if (isEscaping)
                job.Sprite = modeEscapeStates.ElementAtOrDefault(data.game?.modeState1 ?? 0) ?? modeEscapeStates[0];
            ShowHealth(room.isStoryMode ? unit?.tunit : null);
            txtName.Color = isEscaping && data.game?.team == Room.TEAM_ZOMBIE ? Zombie : null;
            roomMaster.SetActive(isRoomMaster);
            ShowWho(data, unit is { isZombie: true } ? unit.resUnit : null);
        }

        public void Destroy() => this.go.Destroy();

        private void ShowHealth(TUnit? unit)
        {
            dead.SetActive(unit?.dead == true);
            hp.SetActive(unit != null);
            if (unit != null)
                hp.Value = unit.maxHP > 0 ? (float)unit.hp / unit.maxHP : 0;
        }

        private void ShowWho(TPlayer data, ResourceUnit? zombie)
        {
            if (data.@public == _named && zombie == _shownAs)
                return;
            _named = data.@public;
            _shownAs = zombie;
            txtName.Text = $"Lv{data.@public?.level} {data.@public?.name}";
            face.Show(data, zombie);
        }
    }
}
