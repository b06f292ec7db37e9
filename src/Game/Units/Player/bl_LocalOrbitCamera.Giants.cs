using Hubbub.Engine.Rendering;

namespace Hubbub.Game.Units;

// Beside a foe who is much larger than the player's unit it stays higher and farther back, or that foe would fill the picture.
public sealed partial class bl_LocalOrbitCamera
{
    private const float WidthOfGiant = 1.2f,
        WidthOfGiantFromAbove = 2; // small kitchen things are broad, too

    /// <summary>From the unit to the giant: where the camera begins to give way, and where it has done so.</summary>
    private const float DistanceToBegin = 9,
        DistanceToEnd = 5;

    private const float RetreatFromGiant = 3,
        RiseOverGiant = 0.8f,
        SecondsToRetreat = 1.2f;

    /// <summary>
    /// The same from above, where the circles around a giant must be seen, too. It goes back along its own view, and so the unit stays where
    /// it is in the picture.
    /// </summary>
    private const float RetreatAbove = 2,
        RiseAbove = 1.3f;

    /// <summary>How far from the middle of the picture a giant may be: 1 is the edge, and the controls lie before it.</summary>
    private const float LowestGiant = 0.7f,
        MaxGiantAside = 0.85f;

    /// <summary>In blocks. From the unit to the edge of the picture: where an upright one has no room for both, the giant leaves it.</summary>
    private const float OwnMargin = 2.5f;

    /// <summary>From 0 to 1.</summary>
    private float _giveWay;

    private float Retreat => retreat + RetreatFromGiant * Ease(_giveWay);
    private float Rise => rise + RiseOverGiant * Ease(_giveWay);
    private float RetreatFromAbove => RetreatAbove * Ease(_giveWay);
    private float RiseFromAbove => RiseAbove * Ease(_giveWay);

    private static float Ease(float part) => part * part * (3 - 2 * part);

    private void MakeRoomForGiants()
    {
        var wish = 0f;
        var width = enableTopView ? WidthOfGiantFromAbove : WidthOfGiant;
        if (Match.Scene is { room.mode: not RoomMode.HIDEANDSEEK } scene) // where a giant may be a thing
            for (var i = 0; i < scene.units.Count; i++)
                if (scene.units[i] is { tunit.dead: false } giant && giant.resUnit.width > width)
                    wish = Math.Max(
                        wish,
                        (DistanceToBegin - Vector3.Distance(giant.position, target!.Position)) / (DistanceToBegin - DistanceToEnd)
                    );
        var step = Time.Delta / SecondsToRetreat;
        _giveWay += Math.Clamp(Math.Min(wish, 1) - _giveWay, -step, step);
    }

    /// <summary>
    /// After a dodge to the back of a room the boss lies between the unit and the camera. That one goes straight back then, and the unit comes
    /// higher in the picture.
    /// </summary>
    private void KeepGiantsInPicture(Camera view)
    {
        var slope = MathF.Tan(float.DegreesToRadians(view.FieldOfView / 2));
        var down = float.DegreesToRadians(angleStart.X);
        var nearest = minY / MathF.Tan(down + MathF.Atan(LowestGiant * slope));
        var breadth = slope * view.PixelArea.Width / view.PixelArea.Height;
        for (var i = 0; i < Match.Scene?.units.Count; i++)
        {
            if (Match.Scene.units[i] is not { tunit.dead: false } giant || giant.resUnit.width <= WidthOfGiantFromAbove)
                continue;
            var way = giant.position - target!.Position;
            var girth = giant.resUnit.width / 2;
            distanceZToTarget = Math.Min(distanceZToTarget, way.Z - girth - nearest);
            var aside = Math.Max(0, MaxGiantAside * BreadthAt(way.Z) - girth);
            var ownAside = Math.Max(0, BreadthAt(0) - OwnMargin);
            distanceXToTarget = Math.Clamp(Math.Clamp(distanceXToTarget, way.X - aside, way.X + aside), -ownAside, ownAside);
        }

        float BreadthAt(float z) => breadth * ((z - distanceZToTarget) * MathF.Cos(down) + minY * MathF.Sin(down));
    }
}
