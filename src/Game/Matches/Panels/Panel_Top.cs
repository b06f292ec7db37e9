using System.Globalization;
using Hubbub.Engine.Templates;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Matches;

/// <summary>
/// How the match stands: the clock between the two sides, and below it what they are after, as parts, keys or fires that fill up, or in words.
/// </summary>
[Rectangle]
public sealed class Panel_Top : EventBehaviour
{
    private const int Parts = 7,
        Gears = 6,
        Keys = 3,
        Fires = 4,
        BRAZIER_MAX_STACK = 6;

    /// <summary>Grandma looks.</summary>
    private const int Watched = 2;

    private const float Missing = 0.35f;

    // The sides
    public GameObject survivors = null!;
    public GameObject zombies = null!;
    public Text txtSurvivors = null!;
    public Text txtZombies = null!;
    public Text txtTimer = null!;

    // What they are after
    public GameObject goals = null!;
    public Text txtScore = null!;

    /// <summary>Stays hidden; the marks are copies of it.</summary>
    public Icon prefabMark = null!;

    public Color danger;

    /// <summary>Of the keys, in their order.</summary>
    public Color[] keys = [];

    private readonly List<Icon> _marks = [];
    private (int Survivors, int Zombies) _shown = (-1, -1);
    private int _used;

    public void ShowTime(string text) => txtTimer.Text = text;

    public override void HandleEvent(GameEvent e)
    {
        if (e.type is GameEventType.MY_ROOM_UPDATED or GameEventType.UNIT_UPDATED)
            Refresh();
    }

    public override void Refresh()
    {
        if (Scene_Game.Get() is not { } scene)
            return;
        var room = scene.room;
        survivors.SetActive(room is { isStarted: true, isPVEMode: false, isJumpMode: false, mode: not RoomMode.TUTORIAL });
        zombies.SetActive(survivors.ActiveSelf && room.mode is not (RoomMode.SQUIDGAME or RoomMode.SQUIDGAME_HARD));
        if (room.mode == RoomMode.TEMPLE && room.troom.teamScoers is [var ours, var theirs, ..])
            Show(ours, theirs);
        else
            CountSides(scene);

        _used = 0;
        if (room.isPlaying)
            ShowGoals(room);
        else if (room.isIdle)
            ShowWaiting(room);
        for (var i = _used; i < _marks.Count; i++)
            _marks[i].SetActive(false);
        txtScore.SetActive((room.isPlaying || room.isIdle) && txtScore.Text != "");
        goals.SetActive(_used > 0 || txtScore.GameObject.ActiveSelf);
    }

    public void Show(int living, int undead)
    {
        if (_shown == (living, undead))
            return;
        _shown = (living, undead);
        txtSurvivors.Text = living.ToString(CultureInfo.InvariantCulture);
        txtZombies.Text = undead.ToString(CultureInfo.InvariantCulture);
    }

    /// <summary>Either the clock runs, or it is up to the one who opened the room.</summary>
    private void ShowWaiting(Room room)
    {
        txtScore.Color = Color.White;
        txtScore.Text =
            room.mode is RoomMode.TOWN or RoomMode.CLAN_HOME or RoomMode.NO_RULE || room.isBuilding ? ""
            : room.timer > 0 ? LocalizerUtility.L("Match_StartsIn", (int)MathF.Ceiling(room.timer))
            : room.troom.masterPlayerID == room.myTRoomPlayer.id ? ""
            : LocalizerUtility.L("Match_WaitForHost");
    }

    private void CountSides(Scene_Game scene)
    {
        var (living, undead) = (0, 0);
        for (var i = 0; i < scene.units.Count; i++)
        {
            var unit = scene.units[i].tunit;
            if (unit.dead || unit.playerID == 0)
                continue;
            if (unit.teamTag == Room.TEAM_ZOMBIE)
                undead++;
            else
                living++;
        }
        Show(living, undead);
    }

    /// <summary>A map that a player made is played as the mode that it was made for.</summary>
    private void ShowGoals(Room room)
    {
        var troom = room.troom;
        var mode = room.mode == RoomMode.CUSTOM ? troom.customMapMode : room.mode;
        txtScore.Text = mode switch
        {
            RoomMode.TEMPLE => "", // stands at the sides
            RoomMode.SQUIDGAME or RoomMode.SQUIDGAME_HARD => LocalizerUtility.L(
                troom.objectiveParam1 == Watched ? "Match_Freeze" : "Match_Run"
            ),
            _ => troom.scoreText,
        };
        txtScore.Color = mode is RoomMode.SQUIDGAME or RoomMode.SQUIDGAME_HARD && troom.objectiveParam1 == Watched ? danger : Color.White;
        switch (mode)
        {
            case RoomMode.ZOMBIE_INFECTION:
                _ = int.TryParse(troom.scoreText2, CultureInfo.InvariantCulture, out var parts);
                for (var i = 0; i < Parts; i++)
                    AddMark("gear", Color.White, i < parts ? 1 : 0);
                break;
            case RoomMode.ESCAPE or RoomMode.ESCAPE_EASY:
                for (var i = 0; i < Gears; i++)
                    AddMark("gear", Color.White, i < troom.objectiveParam2 ? 1 : 0);
                for (var i = 0; troom.objectiveParam1 != 0 && i < Keys; i++)
                    AddMark("key", keys[i], troom.objectiveParam1 >> i & 1);
                break;
            case RoomMode.NEW_ESCAPE:
                var stacks = troom.objectiveParam1;
                for (var i = 0; i < Fires; i++, stacks /= BRAZIER_MAX_STACK)
                    AddMark("soul", Color.White, stacks % BRAZIER_MAX_STACK / (BRAZIER_MAX_STACK - 1f));
                break;
        }
    }

    /// <param name="share">Of it that is done.</param>
    private void AddMark(string shape, Color color, float share)
    {
        if (_used == _marks.Count)
            _marks.Add(prefabMark.Clone(prefabMark.Transform.Parent, active: true));
        var mark = _marks[_used++];
        mark.SetActive(true);
        (mark.Shape, mark.Color, mark.Alpha) = (shape, color, float.Lerp(Missing, 1, share));
    }
}
