namespace Hubbub.LocalServer.Matches;

/// <summary>What players last did about the zombies. Whoever only stands there, or only runs, is treated differently.</summary>
internal sealed class Liveliness(Match match)
{
    private readonly Dictionary<Fighter, Past> _pasts = [];

    /// <summary>To be called in each step.</summary>
    public void Watch(Fighter player, bool isAlone)
    {
        var past = PastOf(player);
        if (player.Velocity.LengthSquared() > 1)
            past.RanAt = past.StirredAt = match.Now;
        if (isAlone)
            past.AloneAt = match.Now;
    }

    /// <summary>A player strikes, or does something useful.</summary>
    public void HandleWork(Fighter player)
    {
        var past = PastOf(player);
        past.StirredAt = past.WorkedAt = match.Now;
    }

    /// <summary>Has not taken a step for so long.</summary>
    public bool IsRooted(Fighter player, double seconds) => match.Now >= PastOf(player).RanAt + seconds;

    /// <summary>Has not moved a finger for so long.</summary>
    public bool IsStill(Fighter player, double seconds) => match.Now >= PastOf(player).StirredAt + seconds;

    /// <summary>Has neither struck nor worked for so long.</summary>
    public bool IsIdle(Fighter player, double seconds) => match.Now >= PastOf(player).WorkedAt + seconds;

    /// <summary>Has had a zombie nearby for so long.</summary>
    public bool HasCompany(Fighter player, double seconds) => match.Now >= PastOf(player).AloneAt + seconds;

    private Past PastOf(Fighter player) => _pasts.TryGetValue(player, out var past) ? past : _pasts[player] = new Past();

    private sealed class Past
    {
        public double RanAt { get; set; }
        public double StirredAt { get; set; }
        public double WorkedAt { get; set; }
        public double AloneAt { get; set; }
    }
}
