/*
 * Refresh decides from the unit and the room whether the panel is seen, whether the low-health
 * glow is on and which team colour applies, then has Show paint the pieces. OnUpdate only repeats
 * the heartbeat while the glow is active.
 */
using System.Globalization;
using Hubbub.Engine.Animation;
using Hubbub.Engine.Templates;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Matches;

/// <summary>How the player's own unit fares: a piece of the bar for each part of its health.</summary>
[Rectangle]
public sealed class Panel_Health : Component
{
    /// <summary>Below this part of its health one or two more blows are the last.</summary>
    private const float LowPart = 0.35f;

    public Panel[] pieces = [];
    public Text txtHelath = null!;
    public Icon imgHealth = null!;
    public Color full;
    public Color empty;
    public float shine = 0.28f;
    public Color colorTeamRed;
    public Color colorTeamBlue;
    public Color colorTeamNormal;

    /// <summary>Beats the heart once.</summary>
    public ClipPlayer beat = null!;

    /// <summary>Glows at the edge of the picture.</summary>
    public GameObject goLow = null!;

    /// <summary>
    /// No ordinary health equals -1, so the first call of Show paints.
    /// </summary>
    private (int HP, int MaxHP) _shown = (-1, 0);

    public void Refresh(Room room)
    {
        var unit = MyPlayerUnit.Get();
        // False without a unit, which is what lets the next lines use unit without a check.
        var isShown = unit is { tunit.maxHP: > 9 } && !room.isBuilding && !room.isJumpMode;
        GameObject.SetActive(isShown);
        // With a maximum of 100, 34 lights the glow and 36 does not; a dead unit never does.
        goLow.SetActive(isShown && unit!.tunit is { dead: false, hp: > 0 } state && state.hp < state.maxHP * LowPart);
        Tint(unit, byTeam: unit != null && room.troomConfig.teamMode);
        if (unit == null)
            return;
        txtHelath.Text = Math.Max(0, unit.tunit.hp).ToString(CultureInfo.InvariantCulture);
        Show(unit.tunit.hp, unit.tunit.maxHP);
    }

    public void Show(int hp, int maxHP)
    {
        if (_shown == (hp, maxHP))
            return;
        _shown = (hp, maxHP);
        for (var i = 0; i < pieces.Length; i++)
        {
            // Rounds up, so any health above zero keeps the first piece full: with 10 pieces and
            // 31 of 100, 310 exceeds 300 at i = 3 and four are full. The long keeps the products
            // from overflowing.
            var isFull = (long)hp * pieces.Length > (long)maxHP * i;
            (pieces[i].Color, pieces[i].Shine) = (isFull ? full : empty, isFull ? shine : 0);
        }
    }

    protected override void OnUpdate()
    {
        if (goLow.ActiveSelf && !beat.IsPlaying)
            beat.Play();
    }

    private void Tint(MovableUnit? unit, bool byTeam)
    {
        // byTeam is true only with a unit. Without team mode the heart takes the TEAM_HUMAN
        // colour.
        var color = (byTeam ? unit!.tunit.teamTag : Room.TEAM_HUMAN) switch
        {
            Room.TEAM_HUMAN => colorTeamRed,
            Room.TEAM_ZOMBIE => colorTeamBlue,
            _ => colorTeamNormal,
        };
        imgHealth.Accent = color;
        txtHelath.Color = byTeam || unit == null ? color : null;
    }
}
