using network;

namespace Hubbub.LocalServer.Matches;

/// <summary>
/// Turns people into things. Each chooses one of three, or asks for three others. Foes see a thing that runs, and once it has kept still for a
/// moment it is one of many.
/// </summary>
internal sealed class Disguises(Match match)
{
    private const int KindsInPlay = 6,
        Choices = 3;

    private const double SecondsToSettle = 2;
    private const float SpeedThatShows = 1,
        DistanceToSee = 4.5f;

    /// <summary>
    /// The unit rows that hiders can turn into. A crate is none of them: maps are full of boxes that look like it, and nobody would know which
    /// of them count.
    /// </summary>
    public static readonly int[] All = [210003, 210009, 210010, .. Enumerable.Range(210011, 14)];

    private readonly Dictionary<Fighter, (int[] Things, double At)> _offers = [];
    private readonly Dictionary<Fighter, double> _showsUntil = [];

    /// <summary>The kinds of things that hiders can be in this match.</summary>
    public int[] Kinds { get; } = Shuffle(All, KindsInPlay);

    public void PutOn(Fighter hider)
    {
        (hider.Unit.dataID, hider.SeenFrom) = (ServerRandom.Pick(Kinds), 0);
        hider.PutWeaponAway();
        match.Things.Buffs.Give(hider, BuffRows.Unarmed); // hides a button that would do nothing
        hider.Game.equipSkills.Clear();
        hider.Game.equipSkills.Add(SkillIDs.HIDEANDSEEK_FREEZE);
    }

    /// <summary>Lets foes see a hider who moves. To be called in each step in which they have their eyes open.</summary>
    public void Show(Fighter hider)
    {
        var isHunted = match.Fighters.Exists(foe => !foe.IsPlayer && foe.Foe == hider);
        if (isHunted || hider.Velocity.Length() > SpeedThatShows || match.Now < hider.HurtAt + SecondsToSettle)
            _showsUntil[hider] = match.Now + SecondsToSettle;
        var isSeen = match.Now < _showsUntil.GetValueOrDefault(hider);
        if (hider.SeenFrom > 0 == isSeen)
            return;
        hider.SeenFrom = isSeen ? DistanceToSee : 0;
        if (!isSeen)
            match.Combat.HideHearts(hider); // they would give it away
        match.Update(hider);
        if (hider.IsPlayer)
            match.TellScore(); // the goal says so
    }

    /// <summary>A hider who settles down cannot stir by mistake, and the camera is free.</summary>
    public void Settle(Fighter hider, bool isSettled)
    {
        var buffs = hider.Unit.buffs!.buffs;
        buffs.RemoveAll(static buff => buff.dataID == BuffIDs.HIDEANDSEEK_FREEZE);
        if (isSettled)
            buffs.Add(new TBuff { dataID = BuffIDs.HIDEANDSEEK_FREEZE, untilAt = uint.MaxValue });
        hider.Game.observing = isSettled;
        match.Update(hider);
        match.Tell(new RoomPlayerUpdated { player = hider.RoomRecord });
    }

    public void Offer(Fighter hider)
    {
        _offers[hider] = (Shuffle(Kinds, Choices), match.Now);
        Remind(hider);
    }

    /// <summary>Sends the offer again if it is still open.</summary>
    public void Remind(Fighter hider)
    {
        if (_offers.TryGetValue(hider, out var offer))
            hider.Edge?.Send(
                new ChangeObject
                {
                    change_slot1 = offer.Things[0],
                    change_slot2 = offer.Things[1],
                    change_slot3 = offer.Things[2],
                    playerID = hider.Unit.id,
                }
            );
    }

    /// <summary>Answers a choice. Who has none, or chose before, stays the same.</summary>
    public SelectObject.Result Choose(Fighter hider, SelectObject choice)
    {
        if (!_offers.TryGetValue(hider, out var offer) || (uint)choice.select_slot >= Choices)
            return new SelectObject.Result();
        if (choice.re_roll)
            offer = _offers[hider] = (Shuffle(Kinds, Choices), match.Now);
        var isOpen = choice.re_roll || !match.HasSeen(hider, offer.At); // chance chose while other things were on their way
        if (!isOpen)
        {
            hider.Unit.dataID = offer.Things[choice.select_slot];
            _offers.Remove(hider);
            match.Update(hider);
        }
        return new SelectObject.Result
        {
            select_slot1 = offer.Things[0],
            select_slot2 = offer.Things[1],
            select_slot3 = offer.Things[2],
            re_roll = isOpen,
        };
    }

    /// <summary>Takes the offers back: it is too late to become something else.</summary>
    public void Close()
    {
        foreach (var hider in _offers.Keys)
            hider.Edge?.Send(new ChangeObject { playerID = -1 });
        _offers.Clear();
    }

    private static int[] Shuffle(int[] kinds, int count) => [.. kinds.OrderBy(static _ => ServerRandom.Current.Next()).Take(count)];
}
