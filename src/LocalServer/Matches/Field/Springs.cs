using network;

namespace Hubbub.LocalServer.Matches;

/// <summary>
/// Throws players into the air when they report that they have stepped on a spring. A client adds a push to the unit's speed for as long as
/// it lasts, and takes all of that away again at its end. A single one would therefore end with a jerk: it takes several, ever weaker ones.
/// </summary>
internal sealed class Springs(Match match)
{
    /// <summary>Blocks a second. Clients press a standing unit to the ground, and a push below 33 does not lift it.</summary>
    private const float LiftSpeed = 36;

    /// <summary>Seconds from one push to the next. Each lasts a little longer, as the next one may be late.</summary>
    private const float SecondsBetweenPushes = 0.05f,
        SecondsOfOverlap = 0.03f;

    /// <summary>Seconds until the client has told how high its unit came.</summary>
    private const float SecondsToReport = 0.2f;

    /// <summary>In blocks. A unit that came less high did not leave the ground.</summary>
    private const float MinRise = 0.5f;

    /// <summary>Seconds in which whoever comes down on a spring has landed and told so. Others fly past it.</summary>
    private const float SecondsToLand = 0.5f;

    /// <summary>
    /// Seconds after a leap until which a throw may begin, and at which it ends. Clients let a unit that has been in the air for much longer
    /// keep all the speed of a push: it would fly far up into the sky.
    /// </summary>
    private const float SecondsToBegin = 0.1f,
        SecondsInAir = 0.35f;

    /// <summary>The share of the speed along the ground that a push adds in each frame. It makes up for the drag of the air.</summary>
    private const float Drive = 1 / 15f;

    /// <summary>The same for a player who leaves a swing, which carries along.</summary>
    private const float SwingDrive = 0.21f;
    private const string Swing = "swing";

    /// <summary>Springs under the soles lift a jump to three blocks.</summary>
    private static readonly float[] Soles = [11, 8, 5, 2];

    /// <summary>By the key of the spring's zone: the speeds of the pushes that follow the lift.</summary>
    private static readonly Dictionary<string, float[]> Speeds = new()
    {
        ["spring"] = [9, 6, 3],
        ["spring_high"] = [17, 14, 11, 8, 5],
        [Swing] = [17, 14, 11, 8, 5],
    };

    /// <summary>
    /// Players who are thrown. A step on a spring is reported once for each of the unit's colliders, and only the first counts.
    /// </summary>
    private readonly Dictionary<Fighter, Throw> _throws = [];

    /// <summary>The author flies about the map, and nothing would bring the unit down again.</summary>
    private bool IsBeingBuilt => match.Record is { mode: RoomMode.CUSTOM, playMode: false } && match.IsIdle;

    public void Touch(Fighter fighter, string key)
    {
        if (!Speeds.TryGetValue(key, out var speeds) || IsBeingBuilt || _throws.GetValueOrDefault(fighter) is { Pushes: > 0 })
            return;
        if (key == Swing)
            fighter.LeaptAt = null; // it has carried the player since
        _throws[fighter] = new Throw(speeds, fighter.Position.Y, match.Now) { IsSwing = key == Swing };
    }

    /// <summary>Makes the player's next jump a higher one.</summary>
    public void Raise(Fighter fighter) => _throws.TryAdd(fighter, new Throw(Soles, float.NegativeInfinity, match.Now) { Pushes = 1 });

    public void Step()
    {
        foreach (var (fighter, thrown) in _throws)
        {
            var isLanding = thrown is { Pushes: 0, IsSwing: false } && IsInAir(fighter);
            if (isLanding ? match.Now >= thrown.BeganAt + SecondsToLand : match.Now >= fighter.LeaptAt + SecondsInAir)
                _throws.Remove(fighter);
            else if (!isLanding && match.Now >= thrown.NextAt)
                Push(fighter, thrown);
        }
    }

    /// <summary>At the beginning of a leap the speed is still that of the fall before.</summary>
    private bool IsInAir(Fighter fighter) =>
        fighter.LeaptAt is { } leaptAt ? match.Now > leaptAt + SecondsToBegin : fighter.Velocity.Y < -Match.SpeedInAir;

    private void Push(Fighter fighter, Throw thrown)
    {
        var speeds = thrown.Speeds;
        var next = thrown.Pushes++;
        thrown.NextAt = match.Now + (next < speeds.Length ? SecondsBetweenPushes : SecondsToReport);
        if (next == 0)
            Send(fighter, thrown, LiftSpeed, seconds: 0); // for one frame
        else if (next <= speeds.Length)
            Send(fighter, thrown, speeds[next - 1], SecondsBetweenPushes + SecondsOfOverlap);
        else
        {
            _throws.Remove(fighter);
            // A slow client got the next push before it had made use of the lift
            if (fighter.Position.Y < thrown.Height + MinRise && MathF.Abs(fighter.Velocity.Y) < Match.SpeedInAir)
                Send(fighter, thrown, LiftSpeed, speeds.Sum() * SecondsBetweenPushes / LiftSpeed);
        }
    }

    private static void Send(Fighter fighter, Throw thrown, float speed, float seconds) =>
        fighter.Edge?.Send(
            new UnitKnockbacked3D
            {
                unitID = fighter.Unit.id,
                velX = fighter.Velocity.X * thrown.Drive,
                velY = speed,
                velZ = fighter.Velocity.Z * thrown.Drive,
                duration = seconds,
            }
        );

    /// <param name="height">The height at which it began.</param>
    private sealed class Throw(float[] speeds, float height, double beganAt)
    {
        public float[] Speeds => speeds;
        public float Height => height;
        public double BeganAt => beganAt;
        public bool IsSwing { get; init; }
        public float Drive => IsSwing ? SwingDrive : Springs.Drive;
        public int Pushes { get; set; }
        public double NextAt { get; set; }
    }
}
