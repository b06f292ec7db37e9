using Hubbub.Engine.Rendering;
using Hubbub.Engine.Templates;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Matches;

/// <summary>At the sides of the picture: which way to turn for the things to go to that are out of sight.</summary>
[Rectangle]
public sealed class GoalSides : Component
{
    /// <summary>The part of the picture's width, on either side, in which a thing can hardly be seen.</summary>
    private const float Rim = 0.04f;

    public MiniMap map = null!;

    // From top to bottom
    public Cell_GoalSide[] left = [];
    public Cell_GoalSide[] right = [];

    protected override void OnLateUpdate()
    {
        var (onLeft, onRight) = (0, 0);
        if (Scene_Game.Get() is { cameraType: CameraType.THIRD_PERSON, room.isPlaying: true } scene && scene.camera.OrNull() is { } camera)
        {
            var hunts = map.Goals.Any(static goal => goal.IsPrey);
            var start = (map.Target.OrNull() ?? camera.Transform).Position;
            foreach (var goal in map.Goals)
            {
                if (hunts && !goal.IsPrey) // which only humans want
                    continue;
                if (map.Goals.Any(other => IsRather(other, goal, camera, start)))
                    continue; // one of its kind is enough to go to
                if (Vector3.Dot(goal.Place - camera.Transform.Position, camera.Transform.Right) < 0)
                    Show(left, onLeft++, goal);
                else
                    Show(right, onRight++, goal);
            }
        }
        HideFrom(left, onLeft);
        HideFrom(right, onRight);
    }

    /// <summary>The player goes there rather than to the other one of that kind: it is seen already, or nearer.</summary>
    /// <param name="start">Where the player stands, not the camera: arrows on the ground lead to what is nearest from there.</param>
    private static bool IsRather(in MiniMap.Goal goal, in MiniMap.Goal other, Camera camera, Vector3 start) =>
        (goal.IsPrey ? other.IsPrey : (goal.Sprite, goal.Color) == (other.Sprite, other.Color))
        && (IsInPicture(camera, goal.Place) || Vector3.DistanceSquared(goal.Place, start) < Vector3.DistanceSquared(other.Place, start));

    private static void Show(Cell_GoalSide[] side, int place, in MiniMap.Goal goal)
    {
        if (place < side.Length)
            side[place].Show(goal);
    }

    private static void HideFrom(Cell_GoalSide[] side, int place)
    {
        for (; place < side.Length; place++)
            side[place].GameObject.SetActive(false);
    }

    /// <summary>A thing's light reaches up to the sky, so only the width counts.</summary>
    private static bool IsInPicture(Camera camera, Vector3 place)
    {
        var point = camera.WorldToScreen(place);
        var across = (point.X - camera.PixelArea.X) / camera.PixelArea.Width;
        return point.Z > 0 && across is > Rim and < 1 - Rim;
    }
}

/// <summary>An arrow to a side, and what lies there.</summary>
public sealed class Cell_GoalSide : UICell
{
    public Panel face = null!;
    public Image imgGoal = null!;

    public void Show(in MiniMap.Goal goal)
    {
        GameObject.SetActive(true);
        face.Color = goal.Color;
        imgGoal.Sprite = goal.Sprite;
    }
}
