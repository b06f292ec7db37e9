using network;

namespace Hubbub.LocalServer.Matches;

/// <summary>Pushes players into the air when they report that they have stepped on a spring.</summary>
internal sealed class Springs(Match match)
{
    /// <summary>Blocks a second. Clients press a standing unit to the ground, and a push below 33 does not lift it.</summary>
    private const float Speed = 36;

    /// <summary>Seconds. One step is reported once for each of the unit's colliders.</summary>
    private const double Pause = 0.2;

    /// <summary>By the key of the spring's zone: for how many seconds it pushes.</summary>
    private static readonly Dictionary<string, float> Durations = new() { ["spring"] = 0.035f, ["spring_high"] = 0.11f };

    private readonly Dictionary<long, double> _readyAt = [];

    /// <summary>The author flies about his map, and nothing would bring him down again.</summary>
    private bool IsBeingBuilt => match.Record is { mode: RoomMode.CUSTOM, playMode: false } && match.IsIdle;

    public void Touch(Fighter fighter, string key)
    {
        if (!Durations.TryGetValue(key, out var seconds) || IsBeingBuilt || match.Now < _readyAt.GetValueOrDefault(fighter.Unit.id))
            return;
        _readyAt[fighter.Unit.id] = match.Now + Pause;
        fighter.Owner?.Edge?.Send(
            new UnitKnockbacked3D
            {
                unitID = fighter.Unit.id,
                velY = Speed,
                duration = seconds,
            }
        );
    }
}
