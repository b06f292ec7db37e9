using System.Numerics;
using Hubbub.LocalServer.Matches;

namespace Hubbub.Workshop;

/// <summary>How long a player who has fallen in a story lies there when the friends cannot get through.</summary>
public static class HelpSurvey
{
    /// <summary>How far away the friends are kept, in blocks. To help they kneel down much nearer.</summary>
    private const float DistanceOfBlocked = 7;

    private const float MaxSeconds = 60;

    public static float Play(int mode, int seed)
    {
        using var room = new SurveyRoom(mode, seed);
        while (!room.Match.IsPlaying || !room.Player.Me.Unit.dead)
            room.Advance(static (_, _) => { });
        var seconds = 0f;
        for (; room.Player.Me.Unit.dead && seconds < MaxSeconds; seconds += SurveyRoom.Step)
        {
            foreach (var friend in room.Match.Living(Rules.Humans).Where(static human => !human.IsPlayer))
                friend.PutAt(room.Player.Me.Position + DistanceOfBlocked * Vector3.UnitX, default);
            room.Advance(static (_, _) => { });
        }
        return seconds;
    }
}
