using System.Numerics;

namespace Hubbub.LocalServer.Matches;

/// <summary>The boss of a story: whom it goes for, when it is angry or dizzy, and what the players read about it.</summary>
/// <param name="pointer">Hangs over a dizzy boss.</param>
internal sealed class StoryBoss(Match match, Episode episode, Splashes splashes, Pointer pointer, bool isHard)
{
    private const int Health = 2500,
        HealthPerEpisode = 400;
    private const float PointerHeight = 1.5f; // higher, the task on the screen covers it

    /// <summary>Of so many strikes one is for a bot: then the players see the boss from behind.</summary>
    private const int StrikesPerBot = 3;

    /// <summary>First the players have a look at it. Later it strikes from wherever it is when it reaches nobody for so long.</summary>
    private const double SecondsBeforeFight = 2.5,
        SecondsUntilStrikeFromAfar = 5;

    private static readonly Text DodgeBoss = new("Server_Story_Dodge");
    private static readonly Text MindTheMarks = new("Server_Story_Marks");
    private static readonly Text BossIsDizzy = new("Server_Story_Dizzy");

    private readonly Stones _stones = new(match);
    private bool _hasBeenDizzy;
    private double _fightsAt;
    private Text? _toldAdvice;

    /// <summary>None until it comes.</summary>
    public Fighter? Fighter { get; private set; }

    public BossTrick Trick { get; } = episode.MakeTrick(match, splashes, isHard);

    public bool IsDizzy => Fighter != null && Trick.IsDizzy(Fighter);

    /// <summary>The players have a look at it first.</summary>
    public bool IsWaiting => match.Now < _fightsAt;

    public int Percent => Fighter is { } boss ? (int)Math.Ceiling(100f * boss.Unit.hp / boss.Unit.maxHP) : 0;

    /// <summary>What players should do about it at this moment.</summary>
    public Text? Advice
    {
        get
        {
            if (Fighter is not { Unit.dead: false })
                return null;
            if (IsDizzy)
                return BossIsDizzy;
            return splashes.AreComing ? MindTheMarks : DodgeBoss;
        }
    }

    /// <summary>This strike is for a bot. It counts as struck from the moment when the circles show.</summary>
    public bool IsAfterMate => Fighter != null && Trick.Strikes > 0 && Trick.Strikes % StrikesPerBot == 0;

    /// <summary>Whom it goes for.</summary>
    public Fighter? Prey
    {
        get
        {
            var humans = match.Living(Rules.Humans);
            var isForBot = Trick.Strikes % StrikesPerBot == StrikesPerBot - 1;
            return Match.Nearest(humans.Where(human => human.Owner == null == isForBot), Fighter!.Place)
                ?? Match.Nearest(humans, Fighter.Place);
        }
    }

    /// <param name="strength">1 is easy.</param>
    public void Come(Vector3 place, Vector3 view, int speed, float strength)
    {
        var health = Health + HealthPerEpisode * (episode.Number - 1);
        Fighter = match.AddMonster(episode.Boss, place, (int)(health * MathF.Sqrt(strength)), speed);
        Fighter.PutAt(place, view);
        match.Update(Fighter);
        _stones.Mark = Fighter;
        _hasBeenDizzy = false;
        Trick.IsAngry = isHard;
        Trick.IsDizzyBetweenBlows = true; // players are told that it is dizzy once they have dodged
    }

    public void Introduce()
    {
        match.Talk.Introduce(episode.BossName);
        Cry();
    }

    /// <summary>It stands before the players, and fights in a moment.</summary>
    public void Face(Vector3 place, Vector3 view)
    {
        _fightsAt = match.Now + SecondsBeforeFight;
        Fighter!.PutAt(place, view);
        match.Update(Fighter, isCarried: true);
    }

    /// <summary>There is none in the next chapter, unless it comes again.</summary>
    public void Clear()
    {
        Fighter = null;
        _stones.Clear();
    }

    public bool Steer()
    {
        Fighter!.Foe = Prey;
        return Trick.Steer(Fighter, isImpatient: match.Now > Math.Max(Fighter.ReadyAt, _fightsAt) + SecondsUntilStrikeFromAfar);
    }

    /// <returns>It is dizzy for the first time.</returns>
    public bool Step()
    {
        if (Fighter == null)
            return false;
        _stones.Step();
        if (!Trick.IsAngry && Percent is > 0 and <= 50)
        {
            Trick.IsAngry = true;
            Cry();
        }
        if (IsDizzy && !pointer.IsShown)
            pointer.Show(Fighter.Place + Vector3.UnitY * PointerHeight);
        else if (!IsDizzy && pointer.IsShown)
            pointer.Hide();
        var isFirst = Trick.ShowStars() && !_hasBeenDizzy;
        _hasBeenDizzy |= isFirst;
        if (Advice != _toldAdvice)
        {
            _toldAdvice = Advice;
            match.TellScore();
        }
        return isFirst;
    }

    private void Cry() => match.Talk.Say(Fighter!.Unit, "", episode.BossCry, episode.BossName);
}
