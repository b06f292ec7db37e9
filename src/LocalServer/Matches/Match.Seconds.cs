namespace Hubbub.LocalServer.Matches;

// What a mode need not do itself, once in each second of a match: who is left alone recovers, arrows lead players, and hunters see the hunted.
internal sealed partial class Match
{
    private readonly Waymarks _arrows;
    private int _second;

    private void StepSeconds()
    {
        for (; _second < (int)SecondsPlayed; Rules.HandleSecond(++_second))
        {
            var settings = Rules.Settings;
            if (settings.HealthPerSecond > 0)
                foreach (var person in People.Where(person => !person.Unit.dead && Now > person.HurtAt + settings.SecondsToRecover))
                    Combat.Heal(person, settings.HealthPerSecond);
            foreach (var player in People.Where(static person => person.IsPlayer))
                _arrows.Lead(player, player.Unit.dead ? null : Rules.DestinationOf(player));
            if (settings.ShowsHunted)
                ShowHunted();
        }
    }

    /// <summary>
    /// Marks the humans on the map of players who hunt. With a player among the humans, who would see friends marked like foes, they only
    /// get a red line round them.
    /// </summary>
    private void ShowHunted()
    {
        var (isHunted, isAmongThem) = (PlayersIn(Rules.Zombies).Any(), PlayersIn(Rules.Humans).Any());
        foreach (var human in Living(Rules.Humans).ToArray())
        {
            Things.Buffs.Switch(human, BuffRows.Scent, isHunted && !isAmongThem);
            Things.Buffs.Switch(human, BuffRows.Stench, isHunted && isAmongThem);
        }
    }
}
