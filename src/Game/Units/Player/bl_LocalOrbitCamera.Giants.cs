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
}
