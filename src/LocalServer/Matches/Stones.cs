using System.Numerics;
using network;

namespace Hubbub.LocalServer.Matches;

/// <summary>What bots throw.</summary>
internal static class Stones
{
    private const float HeightOfHand = 1;

    // How stones fly on the clients, so that one comes down there when it counts here
    private const float BlocksPerSecond = 15,
        RisePerSquaredBlock = 0.02f;

    /// <summary>Lets everybody see a stone fly there.</summary>
    /// <returns>When it comes down.</returns>
    public static double Throw(Match match, Fighter thrower, Vector3 place)
    {
        var way = place - thrower.Place;
        var direction = Vector3.Normalize(way + Vector3.UnitY * RisePerSquaredBlock * way.LengthSquared());
        thrower.PutAt(thrower.Place, Vector3.Normalize(way with { Y = 0 }));
        match.Tell(
            new UnitShotSkill
            {
                unitID = thrower.Unit.id,
                dataSkillID = SkillIDs.THROW_STONE,
                posX = thrower.Place.X,
                posY = thrower.Place.Y + HeightOfHand,
                posZ = thrower.Place.Z,
                dirX = direction.X,
                dirY = direction.Y,
                dirZ = direction.Z,
            }
        );
        return match.Now + way.Length() / BlocksPerSecond;
    }
}
