using System.Numerics;
using network;

namespace Hubbub.LocalServer.Matches;

/// <summary>Who may hurt whom in a mode, what comes of it, and who has won.</summary>
internal abstract class Rules
{
    public const int Humans = 1, Zombies = 2;

    /// <summary>Seconds between two blows; nobody strikes faster, whatever his client says.</summary>
    public const double StrikePause = 0.3;

    private const int FullHealth = 100, FullSpeed = 1000, UsualAvatar = 100, ThrowsStones = 2, Dashes = 19;

    // How far blows and throws reach, with what a slow connection adds to it
    private const float Arm = 4.5f, Throw = 30;

    /// <summary>How long a match lasts at most.</summary>
    public abstract float Seconds { get; }

    public abstract int WinnerAtTheEnd { get; }

    /// <summary>None for a mode that cannot be won here yet.</summary>
    public static Rules? For(int mode) => mode switch
    {
        1 => new Infection(),
        _ => null,
    };

    public static void MakeHuman(Fighter fighter)
    {
        var unit = fighter.Unit;
        (unit.dataID, unit.teamTag) = (fighter.Player.@public?.avatar?.dataID ?? UsualAvatar, Humans);
        (unit.hp, unit.maxHP, unit.moveSpeed) = (FullHealth, FullHealth, FullSpeed);
        fighter.Player.game = new TPlayerGame { team = Humans };
        fighter.Game.equipSkills.AddRange([ThrowsStones, Dashes]);
    }

    /// <summary>Somebody came into the field, perhaps in the middle of a match.</summary>
    public abstract void HandleJoined(Match match, Fighter fighter);

    public abstract int DamageOf(Fighter attacker);
    public abstract void HandleHit(Match match, Fighter attacker, Fighter target);

    /// <summary>Looked at all the time; none while it is open.</summary>
    public abstract int? FindWinner(Match match);

    /// <summary>Writes the result into his record.</summary>
    public abstract void Reward(Fighter fighter, int winnerTeam);

    public virtual bool CanReach(Fighter attacker, Fighter target, int skill) =>
        Vector3.Distance(attacker.Place, target.Place) <= (skill == 0 ? Arm : Throw);
}
