using System.Numerics;
using Hubbub.LocalServer.Matches;
using network;

namespace Hubbub.Workshop;

/// <summary>Whether bots who seek treat a disguised hider like the things around.</summary>
public static class DisguiseSurvey
{
    private const float DistanceBeside = 2.2f,
        DistanceToNote = 1.5f;
    private const int FirstThing = 210_000;

    /// <summary>The part of the time in which a seeker stands beside a hider whom nobody has noticed, and beside a thing.</summary>
    public static (double Hider, double Thing) Measure(IEnumerable<int> seeds)
    {
        var (besideHiders, hiders, besideThings, things) = (0.0, 0.0, 0.0, 0.0);
        foreach (var seed in seeds)
        {
            using var room = new SurveyRoom(RoomMode.HIDEANDSEEK, seed);
            var act = Habit.Find("is new here").Begin();
            while (room.Match.Record.state < RoomState.WILL_ENDED)
            {
                room.Advance(act);
                if (!room.Match.IsPlaying || room.Match.SecondsPlayed < 25)
                    continue;
                var seekers = room.Match.Living(Rules.Zombies).Where(static seeker => seeker is { IsPlayer: false, Foe: null }).ToArray();
                var notes = room.Player.Things.Where(static thing => thing.dataID == UnitRows.Note).ToArray();
                foreach (var hider in room.Match.Living(Rules.Humans).Where(static hider => hider.SeenFrom == 0))
                    if (!Array.Exists(notes, note => Vector3.Distance(Fighter.PositionOf(note), hider.Position) < DistanceToNote))
                        (besideHiders, hiders) = (besideHiders + Count(hider.Position), hiders + 1);
                foreach (var thing in room.Player.Things.Where(static thing => thing.dataID > FirstThing))
                    (besideThings, things) = (besideThings + Count(Fighter.PositionOf(thing)), things + 1);

                int Count(Vector3 position) =>
                    Array.Exists(seekers, seeker => Vector3.Distance(seeker.Position, position) < DistanceBeside) ? 1 : 0;
            }
        }
        return (besideHiders / hiders, besideThings / things);
    }
}
