namespace Hubbub.Game.Units;

// What floats above it, and its mark on the small map.
public abstract partial class MovableUnit
{
    // Zones of a map that change what is shown
    public const string DuelZone = "Makgora";
    public const string TeamZone = "ChangeTeamZone";
    private const string Checkpoint = "index_";

    private static readonly Color AllyMark = new(0, 0.6f, 1);
    private static readonly Color EnemyMark = new(1, 0.2f, 0);

    private readonly Dictionary<string, int> _entered = [];
    private IMapMarker? _minimapItem;
    private bool _showHP;
    private double _showHPUntil = double.MaxValue;

    /// <summary>Stands where teams are changed; nobody shoots at those.</summary>
    public bool isMinning => scene.room.mode == RoomMode.TOWN && _entered.ContainsKey(TeamZone);

    private bool HasPVEBar => scene.room.isPVEMode && (isLocalPlayer || resUnit.ContainsTag(Tag.MONSTER));

    public void Say(string text) => starter.Say(name: null, text, color: 0xFFFFFFFF, enableLongText: false, delay: 4.5f);

    public void PlayEmotion(int emotionID) => unitSkin?.PlayEmotion(emotionID);

    /// <summary>Stands in a zone of that name.</summary>
    public bool IsIn(string key) => _entered.ContainsKey(key);

    /// <summary>It came into a zone of the map. Zones of one name may overlap.</summary>
    public void Enter(string key)
    {
        _entered[key] = _entered.GetValueOrDefault(key) + 1;
        RefreshHP();
        if (scene.room.isJumpMode && key.Contains(Checkpoint))
            scene.room.HandleLocation(tunit.playerID, key);
    }

    public void Exit(string key)
    {
        if (_entered.GetValueOrDefault(key) > 1)
            _entered[key]--;
        else
            _entered.Remove(key);
        RefreshHP();
    }

    public void ClearEntered(string key)
    {
        _entered.Remove(key);
        RefreshHP();
    }

    /// <summary>The names of friends; in a town those of all players.</summary>
    public void RefreshName()
    {
        var room = scene.room;
        var isHidden =
            isLocalPlayer && room is { isStoryMode: true, isIdle: false }
            || !isMyAlly
            || starter.panelSay.GameObject.ActiveSelf
            || tunit.name == ""
            || resUnit.ContainsTag(Tag.HIDE_NAME);
        if (room.mode == RoomMode.TOWN && type == UnitType.PLAYER)
            isHidden = false;
        starter.ShowName(!isHidden && !tunit.dead && !HasPVEBar, withPlate: !room.isPVEMode);
    }

    public void RefreshHP()
    {
        var room = scene.room;
        var shows = room.modeManager;
        var isAlly = isMyAlly;
        starter.ShowHPNumber(room.isPVEMode ? tunit.hp : null);
        _showHP = room.mode switch
        {
            RoomMode.TOWN => IsIn(DuelZone),
            RoomMode.HIDEANDSEEK => true,
            _ => room.isPVEMode || (shows.isDisplayOtherHP || isLocalPlayer) && tunit.maxHP > 9,
        };
        if (room.mode == RoomMode.TOWN && isLocalPlayer)
            scene.EnteredSetButtonChangeTeamZoneAndTownAutoAttack(_showHP, isMinning, !HasBuff(BuffIDs.TOWN_TRANSFORMING_OBJECT));
        _showHP &= (isAlly ? shows.isDisplayAllyHP : shows.isDisplayEnemyHP) && tunit.hp >= 0;
        if (!_showHP)
            return;

        // Foes show theirs for a while after each hit.
        if (isAlly || room.mode == RoomMode.TOWN)
            _showHPUntil = double.MaxValue;
        else if (_showHPUntil == double.MaxValue)
            _showHPUntil = 0;
        starter.ShowHP(tunit.hp, tunit.maxHP, isAlly, isSingle: shows.isSingleHP || room.isPVEMode);
    }

    /// <summary>Clan and title stand in the room's record of its player.</summary>
    public void RefreshOrigin()
    {
        var player = scene.room.GetTPlayerByID(tunit.playerID)?.@public;
        starter.ShowOrigin(player?.clanName ?? "", player?.title?.GetData()?.name ?? "");
        RefreshName(); // its plates come and go with what they say
    }

    private void ShowName()
    {
        starter.SetName(tunit, isZombie);
        starter.SetChatBalloon(tunit.dataChatBalloonID);
        RefreshName();
    }

    private void UpdateHPBar()
    {
        var room = scene.room;
        var visible = room.isPVEMode
            ? HasPVEBar
            : (room.mode == RoomMode.TOWN || room.isStarted)
                && _showHP
                && Time.Now < _showHPUntil
                && (room.mode != RoomMode.HIDEANDSEEK || tunit.teamTag == MyPlayerUnit.Get()?.tunit.teamTag);
        starter.HPBar.SetActive(visible);
    }

    public void RefreshMinimap()
    {
        if (_minimapItem == null)
            return;
        var isFurnishing = scene.room.mode == RoomMode.CUSTOM && type == UnitType.FURNITURE;
        var isKnown = isMyAlly && !isNeutral || HasBuffByTag(Tag.SHOW_OUTLINE) || resUnit.ContainsTag(Tag.SHOW_MINIMAP);
        var isPrey = !isMyAlly && !isZombie && MyPlayerUnit.Get() is { isZombie: true };
        _minimapItem.Show(isKnown && !isFurnishing && !tunit.dead, GetMarkerColor(), isPrey);
    }

    /// <summary>Tells friend from foe: on the map, and in the list of players.</summary>
    public Color GetMarkerColor()
    {
        if (resUnit.miniMapColor is { } own)
            return new Color(own.X, own.Y, own.Z);
        if (isMyAlly)
            return AllyMark;
        return tunit.teamTag == Constants.TeamTag.INDIVIDUAL ? Color.White : EnemyMark;
    }

    /// <summary>Its team changed. When that was the player's own, everybody is seen with other eyes.</summary>
    public void RefreshTeamTag(bool forced)
    {
        var changed = _oldTeamTag != tunit.teamTag;
        if (!changed && !forced)
            return;
        RefreshName();
        RefreshMinimap();
        RefreshTeamBuff();
        RefreshVisibility();
        RefreshHP();
        _oldTeamTag = tunit.teamTag;
        if (!changed || !isLocalPlayer)
            return;
        foreach (var unit in scene.units)
            unit.RefreshTeamTag(forced: true);
    }
}
