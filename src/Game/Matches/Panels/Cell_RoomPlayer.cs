using Hubbub.Engine.Rendering;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Matches;

/// <summary>A player of the room, and in some modes the score so far.</summary>
public sealed class Cell_RoomPlayer : UICell
{
    private const float WidthOfHalo = 4;

    public PlayerFace face = null!;
    public Text txtName = null!;
    public Image imgJob = null!;
    public GameObject objDead = null!,
        objRoomMaster = null!;
    public Bar hp = null!;

    // Every hit brings a refresh, so name and face are made only when they change
    private TPlayerPublic? _named;
    private ResourceUnit? _shownAs;

    /// <param name="modeEscapeStates">By the number that the server has for a player's state in an escape.</param>
    public void Show(TPlayer data, Room room, Sprite?[] modeEscapeStates)
    {
        var unit = Scene_Game.Get()?.GetUnitByPlayerID(data.id);
        var isEscaping = room is { isPlaying: true, mode: RoomMode.ESCAPE or RoomMode.ESCAPE_EASY };
        imgJob.SetActive(room.isStoryMode || isEscaping);
        if (room.isStoryMode)
            imgJob.Sprite = ResourceItem.Get(data.game?.storyWeaponDataID ?? 0)?.sprite;
        else if (isEscaping)
            imgJob.Sprite = modeEscapeStates.ElementAtOrDefault(data.game?.modeState1 ?? 0) ?? modeEscapeStates[0];
        ShowHealth(room.isStoryMode ? unit?.tunit : null);
        txtName.Color = isEscaping && data.game?.team == Room.TEAM_ZOMBIE ? GlobalData.RedText : null;
        objRoomMaster.SetActive(data.id == room.troom.masterPlayerID);
        ShowWho(data, unit is { isZombie: true } ? unit.resUnit : null);
        ShowSide(
            room is { mode: RoomMode.TEMPLE, isIdle: false } or { modeManager.isTeamMode: true } ? ColorOfTeam(data, room.troom)
            : room is { isPlaying: true, isStoryMode: false } && unit is { tunit.teamTag: not Constants.TeamTag.INDIVIDUAL }
                ? unit.GetMarkerColor()
            : null
        );
    }

    /// <summary>The colour of the team's caps. Friends who choose their teams see who is where; the bots have none until it begins.</summary>
    private static Color? ColorOfTeam(TPlayer player, TRoom room) =>
        room.teams.ElementAtOrDefault(room.players.IndexOf(player)) switch
        {
            ModeManagerTemple.TEAM_BLUE => Scene_Game.Get()?.panelFeed.colorSurvivorName,
            ModeManagerTemple.TEAM_RED => Scene_Game.Get()?.panelFeed.colorRedName,
            _ => null,
        };

    /// <summary>Others of the player's own side have the same colour as on the map, and so have foes.</summary>
    private void ShowSide(Color? color)
    {
        var plate = face.GetComponent<Panel>()!;
        plate.Halo = color != null ? WidthOfHalo : 0;
        if (color != null)
            plate.HaloColor = color.Value;
    }

    private void ShowHealth(TUnit? unit)
    {
        objDead.SetActive(unit?.dead == true);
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
