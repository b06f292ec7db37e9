using network;

namespace Hubbub.LocalServer.Matches;

/// <summary>Lets players choose the skill on their second button. An offer counts once, and only for what was in it.</summary>
internal sealed class SkillOffers(Match match)
{
    private const int SecondButton = 1;

    /// <summary>Seconds after which a line is gone by itself, and is shown again to those who wait for the others' choice.</summary>
    private const float SecondsBetweenNotices = 4;

    /// <summary>Seconds to choose. After that players take what is marked, and the match begins.</summary>
    public const float SecondsToChoose = 30;

    private static readonly Text StillChoosing = new("Server_Match_StillChoosing");

    private readonly Dictionary<Fighter, ShowSelectSkill> _open = [];

    /// <summary>What players took along last. They have it again in the next match, also if they do not choose anew.</summary>
    private readonly Dictionary<Fighter, int> _chosen = [];
    private int _lastID;
    private double _noticedAt;

    /// <summary>Somebody has yet to choose.</summary>
    public bool AreOpen => match.People.Any(Occupies);

    /// <summary>
    /// Offers a player skills to choose from. They come with the new field, which would hide what came before it. The skill that the player
    /// has comes first, as one that can be kept. Who comes too late to choose has it, too.
    /// </summary>
    public void Offer(Fighter fighter, IEnumerable<int> skills)
    {
        if (!fighter.IsPlayer)
            return;
        var usual = fighter.Game.equipSkills[SecondButton];
        var kept = fighter.Game.equipSkills[SecondButton] = _chosen.GetValueOrDefault(fighter, usual);
        if (!match.HasTimeToChoose)
            return;
        var offer = _open[fighter] = new ShowSelectSkill { hashID = ++_lastID };
        offer.dataIDs.AddRange(new[] { kept, usual }.Union(skills));
    }

    /// <summary>Sends a player the offer that is still open. Who comes back into a running match has to run.</summary>
    public void Remind(Fighter fighter)
    {
        if (match.IsPlaying)
            Withdraw(fighter);
        else if (_open.TryGetValue(fighter, out var offer))
            fighter.Edge?.Send(offer);
    }

    /// <summary>Takes the offer back: the player has no second button any more.</summary>
    public void Withdraw(Fighter fighter) => _open.Remove(fighter);

    /// <summary>Takes all offers back: it is too late to choose.</summary>
    public void Close() => _open.Clear();

    /// <summary>The choice covers the player's screen, who can neither walk nor see much.</summary>
    public bool Occupies(Fighter fighter) => _open.ContainsKey(fighter);

    public void Choose(Fighter fighter, SelectSkill choice)
    {
        if (!_open.TryGetValue(fighter, out var offer) || offer.hashID != choice.hashID || !offer.dataIDs.Contains(choice.dataID))
            return;
        _open.Remove(fighter);
        fighter.Game.equipSkills[SecondButton] = _chosen[fighter] = choice.dataID;
        match.Tell(new RoomPlayerUpdated { player = fighter.RoomRecord });
        match.Explain(fighter);
        _noticedAt = 0;
    }

    /// <summary>Tells those who have chosen why it does not begin.</summary>
    public void Step()
    {
        if (match.IsPlaying || !AreOpen || match.Now < _noticedAt + SecondsBetweenNotices)
            return;
        _noticedAt = match.Now;
        foreach (var person in match.People)
            if (!Occupies(person))
                match.Talk.ShowCaption(StillChoosing, to: person);
    }
}
